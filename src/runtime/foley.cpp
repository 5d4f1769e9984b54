/*
 * Makes short sound effects out of formulas alone and turns them into stereo samples. Each effect
 * adds its sound to the one wave in `Foley`, so several can be laid over each other, in time by
 * their `start`. Nearly all of them go through `Strike`, which sums fading tones, or `Rub`, which
 * filters noise. `Finish` comes last: it leaves the wave as it is, and adds the echo and sets the
 * loudness in copies. The random state is shared too, so another order of effects gives other
 * sounds.
 */
#include "runtime/foley.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <utility>

double Foley::Chance() {
  chance = chance * 1664525 + 1013904223;
  return double(chance >> 8) / double(1 << 24);
}

// The wave grows with silence up to the sample asked for. Growing may move it, so a reference
// holds only until the next call.
double& Foley::At(std::size_t sample) {
  if (sample >= wave.size()) wave.resize(sample + 1);
  return wave[sample];
}

namespace {

std::size_t SamplesIn(double seconds) { return std::size_t(std::max(0.0, seconds) * kSampleRate); }

// --- Struck

// How a material rings: its tones as multiples of the lowest, and how much shorter they last.
struct Partial {
  double pitch, loudness, length;
};
using Material = std::array<Partial, 3>;

// Struck at 400 for 0.1 s, wood gives tones of 400, 1028 and 1852 that last 0.1, 0.05 and 0.03 s.
constexpr Material kWood{{{1, 1, 1}, {2.57, 0.45, 0.5}, {4.63, 0.2, 0.3}}};
constexpr Material kMetal{{{1, 1, 1}, {2.76, 0.5, 0.7}, {5.4, 0.12, 0.4}}};
constexpr Material kGlass{{{1, 1, 1}, {2.32, 0.35, 0.6}, {4.25, 0.1, 0.3}}};
constexpr Material kComb{{{1, 1, 1}, {2, 0.22, 0.6}, {6.27, 0.07, 0.12}}};

void Strike(Foley& foley, const Stroke& stroke, const Material& material) {
  constexpr double kTouch = 0.0015, kSilence = 6.9;  // seconds; the thousandth part
  const std::size_t first = SamplesIn(stroke.start);
  for (const Partial& partial : material) {
    const double seconds = stroke.seconds * partial.length, turn = 2 * M_PI * stroke.pitch * partial.pitch;
    // The factor from one sample to the next: over the whole length it multiplies up to e^-6.9,
    // about 0.001, so the tone can stop there unheard.
    const double fall = std::exp(-kSilence / (seconds * kSampleRate));
    const double swing = 2 * fall * std::cos(turn / kSampleRate);
    // Each sample of a fading tone follows from the two before it.
    double before = 0, now = stroke.loudness * partial.loudness * fall * std::sin(turn / kSampleRate);
    for (std::size_t i = 0; i < SamplesIn(seconds); ++i) {
      // The first 1.5 ms are faded in, since a tone that starts at full strength clicks.
      foley.At(first + i) += before * std::min(1.0, double(i) / (kTouch * kSampleRate));
      before = std::exchange(now, swing * now - fall * fall * before);
    }
  }
}

// --- Rubbed

// Lets a band of tones through, like an open mouth.
class Mouth {
 public:
  double operator()(double value, double pitch, double width) {
    // The limit on the pitch keeps the step small: this kind of filter feeds back on itself and
    // runs away when the step is too large.
    const double step = 2 * std::sin(M_PI * std::min(pitch, 7000.0) / kSampleRate);
    low_ += step * band_;
    // This needs the `low_` just updated; the order of the two lines is part of the filter.
    band_ += step * (value - low_ - width * band_);
    soft_ += (band_ * width - soft_) * std::min(1.0, step * 1.5);  // no hiss
    return soft_;
  }

 private:
  double low_ = 0, band_ = 0, soft_ = 0;
};

// Noise through a mouth. `force` says how hard the hand presses, `height` how the pitch moves; both are asked
// for by the part of the stroke that is over.
void Rub(
    Foley& foley, const Stroke& stroke, double width, const std::function<double(double)>& force,
    const std::function<double(double)>& height = [](double) { return 1.0; }) {
  constexpr std::size_t kStep = 32;  // samples for which the hand keeps its force
  Mouth mouth;
  const std::size_t first = SamplesIn(stroke.start), count = SamplesIn(stroke.seconds);
  double now = 0, wanted = 0, pitch = stroke.pitch;
  for (std::size_t i = 0; i < count; ++i) {
    const double part = double(i) / double(count);
    if (i % kStep == 0) {
      // The sine makes each stroke swell from nothing and die away, whatever `force` says. `force`
      // is called in order of time, once in 32 samples, so it may keep a state between calls.
      wanted = stroke.loudness * force(part) * std::sin(M_PI * part);
      pitch = stroke.pitch * height(part);
    }
    // Closes 2% of the gap with each sample, about 48% in one step of 32, so that the jumps of
    // `wanted` aren't heard as clicks.
    now += (wanted - now) * 0.02;
    foley.At(first + i) += mouth(foley.Noise(), pitch, width) * now;
  }
}

}  // namespace

void Knock(Foley& foley, const Stroke& stroke) {
  Strike(foley, stroke, kWood);
  Rub(foley, {nullptr, stroke.start, 0.012, stroke.pitch * 4, stroke.loudness}, 1, [](double) { return 1; });
}
void Clink(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, kMetal); }
void Glass(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, kGlass); }
void Chime(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, kComb); }

void Drop(Foley& foley, const Stroke& stroke) {
  const std::size_t first = SamplesIn(stroke.start), count = SamplesIn(stroke.seconds);
  double turn = 0;
  for (std::size_t i = 0; i < count; ++i) {
    const double part = double(i) / double(count);
    // The angle is summed up because the pitch moves, from the stroke's own to nearly its double;
    // working it out from the time alone would bend the pitch wrongly.
    turn += 2 * M_PI * stroke.pitch * (1 + part) / kSampleRate;
    foley.At(first + i) += stroke.loudness * std::sin(turn) * std::exp(-5 * part) * std::min(1.0, part * 20);
  }
}

void Whoosh(Foley& foley, const Stroke& stroke) {
  Rub(
      foley, stroke, 0.7, [](double) { return 1; },
      [](double part) { return 0.6 + 0.8 * std::sin(M_PI * part); });
}

void Rustle(Foley& foley, const Stroke& stroke) {
  double crease = 0;
  Rub(foley, stroke, 0.9, [&](double) {
    // The high power makes creases rare: 0.5 becomes 0.0002, but 0.95 still 0.54. Each then fades
    // by a tenth per call.
    crease = std::max(crease * 0.9, std::pow(foley.Chance(), 12));
    return 0.25 + crease;
  });
}

void Slide(Foley& foley, const Stroke& stroke) {
  Rub(foley, stroke, 0.6, [&](double) { return 0.6 + 0.4 * foley.Chance(); });
}

void Brush(Foley& foley, const Stroke& stroke) {
  constexpr double kStroke = 0.2;  // seconds
  // Rounded to whole strokes, so that the last one ends in silence: 0.65 s has room for 3.25 and
  // gets 3.
  Rub(foley, stroke, 0.8,
      [&](double part) { return std::abs(std::sin(M_PI * part * std::round(stroke.seconds / kStroke))); });
}

// Wood that sticks and slips: a row of tiny knocks, so dense that they have a pitch of their own.
void Creak(Foley& foley, const Stroke& stroke) {
  double rate = 60;  // slips in a second
  for (double at = 0; at < stroke.seconds; at += 1 / rate) {
    const double part = at / stroke.seconds;
    // The rate wanders from its last value. The limits keep the gaps between 9 and 29 ms, shorter
    // than a knock's 50 ms, and the loop moving forward.
    rate = std::clamp(rate * (1 + 0.25 * foley.Noise()), 35.0, 110.0);
    const double loudness = stroke.loudness * std::sin(M_PI * part) * (0.5 + 0.5 * foley.Chance());
    Strike(foley, {nullptr, stroke.start + at, 0.05, stroke.pitch * (1 + 0.25 * part), loudness}, kWood);
  }
}

void Ratchet(Foley& foley, const Stroke& stroke) {
  constexpr double kTooth = 0.06;
  bool is_back = false;
  for (double at = 0; at < stroke.seconds; at += kTooth, is_back = !is_back) {
    const double loudness = stroke.loudness * (0.8 + 0.2 * foley.Chance());
    Clink(foley, {nullptr, stroke.start + at, 0.035, stroke.pitch * (is_back ? 0.84 : 1), loudness});
  }
}

void Coins(Foley& foley, const Stroke& stroke) {
  // Each pause is 0.7 of the one before, and the loudness shrinks with it. A stroke of 0.6 s has
  // pauses of 0.2, 0.14, 0.098 and so on, which makes seven clinks; one shorter than 0.06 s makes
  // none.
  double pause = stroke.seconds / 3;
  for (double at = 0; pause > 0.02; at += pause, pause *= 0.7) {
    const double pitch = stroke.pitch * (0.85 + 0.3 * foley.Chance());
    Clink(foley, {nullptr, stroke.start + at, 0.16, pitch, stroke.loudness * pause * 3 / stroke.seconds});
  }
}

void Crackle(Foley& foley, const Stroke& stroke) {
  Rub(foley, {nullptr, stroke.start, stroke.seconds, stroke.pitch, stroke.loudness}, 0.8,
      [&](double) { return 0.3 + 0.3 * foley.Chance(); });
  for (double at = 0.02; at < stroke.seconds; at += 0.01 + 0.09 * foley.Chance()) {
    const double pitch = stroke.pitch * (3 + 3 * foley.Chance());
    Strike(foley, {nullptr, stroke.start + at, 0.012, pitch, stroke.loudness * foley.Chance()}, kWood);
  }
}

void Shimmer(Foley& foley, const Stroke& stroke) {
  constexpr double kScale[] = {1, 9.0 / 8, 5.0 / 4, 3.0 / 2, 5.0 / 3, 2, 9.0 / 4};
  // The seven notes start within about the first 0.6 of the stroke and ring for half of it, so the
  // last may outlast `seconds` a little.
  const double step = stroke.seconds * 0.6 / double(std::size(kScale));
  double at = stroke.start;
  for (const double pitch : kScale) {
    const double loudness = stroke.loudness * (0.5 + 0.5 * foley.Chance());
    Strike(foley, {nullptr, at, stroke.seconds * 0.5, stroke.pitch * pitch, loudness}, kGlass);
    at += step * (0.7 + 0.6 * foley.Chance());
  }
}

// --- The room

namespace {

// One wall: it throws back what it hears, softer and duller each time.
class Wall {
 public:
  // The time must come to at least one sample, as the place in the ring is taken modulo its size.
  explicit Wall(double seconds) : air_(SamplesIn(seconds)) {}
  double operator()(double value) {
    // The oldest value is read before the new one takes its place; that makes the delay as long as
    // the ring.
    const double heard = air_[at_];
    dull_ += (heard - dull_) * 0.3;
    air_[at_] = value + dull_ * 0.5;
    at_ = (at_ + 1) % air_.size();
    return heard;
  }

 private:
  std::vector<double> air_;
  std::size_t at_ = 0;
  double dull_ = 0;
};

// The loudest moment as an ear takes it: over a while, and deaf to the very low.
double LoudestMoment(const std::vector<double>& wave) {
  constexpr std::size_t kWhile = kSampleRate / 20;
  double low = 0, sum = 0, loudest = 0;
  for (std::size_t i = 0; i < wave.size(); ++i) {
    low += (wave[i] - low) * 0.015;
    sum += (wave[i] - low) * (wave[i] - low);
    // The last stretch counts even when it is cut short, but is divided by a full one, so a very
    // brief sound measures as quieter.
    if (i % kWhile == kWhile - 1 || i + 1 == wave.size())
      loudest = std::max(loudest, std::exchange(sum, 0.0));
  }
  return std::sqrt(loudest / kWhile);
}

}  // namespace

Samples Finish(const Foley& foley, double loudness) {
  constexpr double kRoom = 0.25, kFade = 0.05, kWet = 0.22, kMostPeak = 0.5;
  const std::size_t count = foley.wave.size() + SamplesIn(kRoom);
  // The walls stand at other distances for each ear, which makes the two sides differ and the room
  // sound wide.
  std::array<std::array<Wall, 3>, 2> rooms{{{Wall(0.0197), Wall(0.0263), Wall(0.0331)},  //
                                            {Wall(0.0211), Wall(0.0251), Wall(0.0353)}}};
  std::array<std::vector<double>, 2> ears{foley.wave, foley.wave};
  double peak = 1e-9;
  for (std::size_t side = 0; side < 2; ++side) {
    ears[side].resize(count);
    for (std::size_t i = 0; i < count; ++i) {
      double& value = ears[side][i];
      double echo = 0;
      for (Wall& wall : rooms[side]) echo += wall(value);
      // The walls have heard the dry value by now, so it can be overwritten. The last 50 ms fade
      // to exactly zero.
      value = (value + echo * kWet) * std::min(1.0, double(count - 1 - i) / double(SamplesIn(kFade)));
      peak = std::max(peak, std::abs(value));
    }
  }
  // One gain for both ears keeps their balance; the loudness is measured on the first only. The
  // peak of both limits it to half the range, so the cast below can't overflow: with a wanted 0.1,
  // a measured 0.2 and a peak of 2, the limit of 0.25 wins over 0.5. The tiny floors spare silence
  // a division by zero.
  const double gain = std::min(loudness / std::max(1e-9, LoudestMoment(ears[0])), kMostPeak / peak) * 32767;
  Samples samples(count * 2);
  // The ears alternate: sample 5 is the second ear's value at place 2.
  for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = std::int16_t(ears[i % 2][i / 2] * gain);
  return samples;
}
