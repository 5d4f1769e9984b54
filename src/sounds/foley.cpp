/*
 * Strokes become sound by two ways that meet in Finish. What is struck only leaves a Hit in the
 * list, while what is rubbed, a drop and the slips of a creak are added at once to the samples,
 * left and right in turn. Finish has Props play the hits into those same samples, then trims,
 * measures, scales and fades the whole. Chance comes from the dice inside the Foley, so the order
 * of gestures and throws decides what is heard.
 */
#include "sounds/foley.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <utility>

#include "sounds/instruments.h"
#include "sounds/synth.h"

namespace sounds {

namespace {

constexpr double kHand = 0.12;  // the loudness of a stroke, which leaves room for several at once

// Adds what `wave` gives for each sample, by the part of the stroke that is over.
void AddWave(Foley& foley, const Stroke& stroke, const std::function<double(double)>& wave) {
  const std::size_t first = std::size_t(stroke.start * kSampleRate);
  const std::size_t count = std::size_t(stroke.seconds * kSampleRate);
  // This only ever grows, and new samples are silent, so strokes may come in any order and add up
  // where they overlap.
  foley.samples.resize(std::max(foley.samples.size(), (first + count) * 2));
  // Waves keep state from call to call, like the phase in Drop or the filter in Rub, so each
  // sample is asked for once and in order. With no samples the loop is skipped, and nothing is
  // divided by zero.
  for (std::size_t i = 0; i < count; ++i) {
    // A full wave at loudness 1 reaches 0.12 * 32767, about 3932, so eight of them fit before the
    // clamp cuts.
    const double value = wave(double(i) / double(count)) * stroke.loudness * kHand * 32767;
    for (std::size_t side = 0; side < 2; ++side) {
      std::int16_t& sample = foley.samples[(first + i) * 2 + side];
      sample = std::int16_t(std::clamp(sample + value, -32768.0, 32767.0));
    }
  }
}

// --- Struck

const Recorded kWood{kWoodblock, 60, 720}, kStick{kCastanets, 60, 1900}, kMetal{{128, 0, 0.57}, 68, 1000},
    kGlass{{128, 0, 0.36}, 80, 2165}, kSmallBells{{128, 0, 0.3}, 83, 2480}, kMonkey{{128, 0, 0.22}, 78, 612};

// Nothing sounds until Finish. The gesture isn't kept, which is why strokes made in here may pass
// nullptr for it.
void Strike(Foley& foley, const Stroke& stroke, const Recorded& thing) {
  foley.hits.push_back({thing, stroke.start, stroke.seconds, stroke.pitch, stroke.loudness});
}

// --- Rubbed

// Lets a band of tones through, like an open mouth.
class Mouth {
 public:
  double operator()(double value, double pitch, double width) {
    // A filter of this shape can run away when its step gets too large, so the pitch is capped.
    const double step = 2 * std::sin(M_PI * std::min(pitch, 7000.0) / kSampleRate);
    low_ += step * band_;
    band_ += step * (value - low_ - width * band_);
    // At its own pitch the band comes out 1 / width times as strong; multiplying by width evens
    // that. The weight stops at 1, above which it would overshoot.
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
  constexpr int kStep = 32;  // samples for which the hand keeps its force
  Mouth mouth;
  int sample = 0;
  double now = 0, wanted = 0, pitch = stroke.pitch;
  AddWave(foley, stroke, [&](double part) {
    if (sample++ % kStep == 0) {
      // The sine lets each stroke begin and end in silence, whatever force it has.
      wanted = force(part) * std::sin(M_PI * part);
      pitch = stroke.pitch * height(part);
    }
    // The force glides, or each new one would click: 2% of the way for each sample, about 48% in
    // the 32 until the next.
    now += (wanted - now) * 0.02;
    return mouth(foley.Chance() * 2 - 1, pitch, width) * now;
  });
}

}  // namespace

void Knock(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, kWood); }
void Clink(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, kMetal); }
void Glass(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, kGlass); }
// Without a key, Props picks the one nearest to the pitch; things with a key are always bent from
// that one.
void Chime(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, {kMusicBox}); }
void Piano(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, {kPiano}); }
void Cello(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, {kCello}); }
void Horn(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, {kHorn}); }
void Jingle(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, kSmallBells); }
void Chatter(Foley& foley, const Stroke& stroke) { Strike(foley, stroke, kMonkey); }

// A bubble that closes, so it rises.
void Drop(Foley& foley, const Stroke& stroke) {
  // The phase is summed up because the pitch moves, from 400 Hz to 800, say; working it out from
  // the time alone would bend it wrongly.
  double turn = 0;
  AddWave(foley, stroke, [&](double part) {
    turn += 2 * M_PI * stroke.pitch * (1 + part) / kSampleRate;
    return std::sin(turn) * std::exp(-5 * part) * std::min({1.0, part * 20, (1 - part) * 10});
  });
}

void Whoosh(Foley& foley, const Stroke& stroke) {
  Rub(
      foley, stroke, 0.7, [](double) { return 1; },
      [](double part) { return 0.6 + 0.8 * std::sin(M_PI * part); });
}

void Rustle(Foley& foley, const Stroke& stroke) {
  double crease = 0;
  Rub(foley, stroke, 0.9, [&](double) {
    // The twelfth power makes creases rare: a throw of 0.5 gives 0.0002, one of 0.95 gives 0.54.
    // Each then dies away by a tenth every 32 samples.
    crease = std::max(crease * 0.9, std::pow(foley.Chance(), 12));
    return 0.25 + crease;
  });
}

void Slide(Foley& foley, const Stroke& stroke) {
  Rub(foley, stroke, 0.6, [&](double) { return 0.6 + 0.4 * foley.Chance(); });
}

void Brush(Foley& foley, const Stroke& stroke) {
  constexpr double kStroke = 0.2;  // seconds
  // Rounding gives whole passes, so the last one ends in silence, too: one second has five.
  Rub(foley, stroke, 0.8,
      [&](double part) { return std::abs(std::sin(M_PI * part * std::round(stroke.seconds / kStroke))); });
}

// Wood that sticks and slips: a row of tiny knocks, so dense that they have a pitch of their own.
void Creak(Foley& foley, const Stroke& stroke) {
  const Timbre slip{0.0015, 0.004, {{1, 1, 0.0075}, {2.57, 0.45, 0.0035}, {4.63, 0.2, 0.002}}};
  double rate = 60;  // slips in a second
  // The step uses the rate just thrown in the body. Its clamp keeps slips 9 to 29 ms apart,
  // however the throws add up.
  for (double at = 0; at < stroke.seconds; at += 1 / rate) {
    const double part = at / stroke.seconds;
    rate = std::clamp(rate * (0.75 + 0.5 * foley.Chance()), 35.0, 110.0);
    const double loudness = stroke.loudness * std::sin(M_PI * part) * (0.5 + 0.5 * foley.Chance());
    // This goes past AddWave, so kHand has to be applied here.
    AddTone(foley.samples, slip, stroke.start + at, 0.05, stroke.pitch * (1 + 0.25 * part), loudness * kHand);
  }
}

void Ratchet(Foley& foley, const Stroke& stroke) {
  constexpr double kTooth = 0.06;
  bool is_back = false;
  for (double at = 0; at < stroke.seconds; at += kTooth, is_back = !is_back) {
    const double loudness = stroke.loudness * (0.8 + 0.2 * foley.Chance());
    Strike(foley, {nullptr, stroke.start + at, 0.035, stroke.pitch * (is_back ? 0.84 : 1), loudness}, kStick);
  }
}

void Type(Foley& foley, const Stroke& stroke) {
  constexpr double kTap = 0.03;
  // A tap has to end within the stroke, so one of 0.03 seconds or less has none.
  for (double at = 0; at + kTap < stroke.seconds; at += 0.07 + 0.06 * foley.Chance()) {
    const double pitch = stroke.pitch * (0.9 + 0.2 * foley.Chance());
    Knock(foley, {nullptr, stroke.start + at, kTap, pitch, stroke.loudness * (0.6 + 0.4 * foley.Chance())});
  }
}

void Coins(Foley& foley, const Stroke& stroke) {
  double pause = stroke.seconds / 3;
  // Pauses and loudness shrink together, by 0.7 each time. One second starts with a pause of 0.333
  // and gets eight clinks, the last at 0.08 of the loudness; the limit of 0.02 ends what would go
  // on forever.
  for (double at = 0; pause > 0.02; at += pause, pause *= 0.7) {
    const double pitch = stroke.pitch * (0.85 + 0.3 * foley.Chance());
    Clink(foley, {nullptr, stroke.start + at, 0.16, pitch, stroke.loudness * pause * 3 / stroke.seconds});
  }
}

void Crackle(Foley& foley, const Stroke& stroke) {
  Rub(foley, stroke, 0.8, [&](double) { return 0.3 + 0.3 * foley.Chance(); });
  for (double at = 0.02; at < stroke.seconds; at += 0.01 + 0.09 * foley.Chance()) {
    const double pitch = stroke.pitch * (3 + 3 * foley.Chance());
    Strike(foley, {nullptr, stroke.start + at, 0.012, pitch, stroke.loudness * foley.Chance()}, kStick);
  }
}

void Shimmer(Foley& foley, const Stroke& stroke) {
  constexpr int kScale[] = {0, 3, 5, 7, 10, 12, 15};  // half tones
  // The notes begin over about 0.6 of the stroke: in 2.1 seconds they are some 0.18 apart, give or
  // take 30%.
  const double step = stroke.seconds * 0.6 / double(std::size(kScale));
  double at = stroke.start;
  for (const int height : kScale) {
    const double loudness = stroke.loudness * (0.5 + 0.5 * foley.Chance());
    Chime(foley, {nullptr, at, stroke.seconds * 0.5, stroke.pitch * std::exp2(height / 12.0), loudness});
    at += step * (0.7 + 0.6 * foley.Chance());
  }
}

// The loudest moment as an ear takes it: over a while, and deaf to the very low.
static double LoudestMoment(const Samples& samples) {
  constexpr std::size_t kWhile = kSampleRate / 20;
  double low = 0, sum = 0, loudest = 0;
  for (std::size_t i = 0; i < samples.size() / 2; ++i) {
    const double value = samples[i * 2];
    // `low` trails the slow part of the wave, and only what differs from it counts. The left side
    // stands for both.
    low += (value - low) * 0.015;
    sum += (value - low) * (value - low);
    // The last, shorter while counts as well, but is divided by a full one below, so a very short
    // sound measures softer.
    if (i % kWhile == kWhile - 1 || i + 1 == samples.size() / 2) {
      loudest = std::max(loudest, std::exchange(sum, 0.0));
    }
  }
  return std::sqrt(loudest / kWhile);
}

Samples Finish(Foley foley, double loudness, Props& props) {
  constexpr double kRoom = 0.3, kAnswer = 0.5, kFade = 0.05, kMostPeak = 0.5;
  constexpr int kStill = 12;
  Samples& samples = foley.samples;
  // The hits come first, so that the room and the measuring take them in with everything else.
  props.Add(samples, foley.hits);
  AddRoom(samples, kRoom, kAnswer);
  while (!samples.empty() && std::abs(samples.back()) < kStill) samples.pop_back();
  // Trimming drops single values and may split a pair; a zero fills it up again, as in 7 to 8.
  samples.resize(samples.size() + samples.size() % 2);
  samples.shrink_to_fit();  // it will be kept
  double peak = 1;
  for (const std::int16_t sample : samples) peak = std::max(peak, std::abs(double(sample)));
  // The smaller gain wins. With loudness 0.1, a loudest moment of 2000 and a peak of 12000, the
  // peak allows only 1.37, not 1.64. Both divisors are at least 1, so silence is no trouble.
  const double gain = 32767 * std::min(loudness / std::max(1.0, LoudestMoment(samples)), kMostPeak / peak);
  for (std::size_t i = 0; i < samples.size(); ++i) {
    // This counts values of both sides, hence the 2, and reaches 0 at the very last.
    const double end = double(samples.size() - 1 - i) / (kFade * kSampleRate * 2);
    samples[i] = std::int16_t(samples[i] * gain * std::min(1.0, end));
  }
  // `samples` is a reference, so without the move it would be copied.
  return std::move(samples);
}

}  // namespace sounds
