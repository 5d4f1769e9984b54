/*
 * Mixes notes, noise and echoes into a buffer of left and right samples in turn, and folds its end
 * over its beginning for a loop. The adding functions keep what is there already and lengthen the
 * buffer as they need, so that calls can be layered. AddRoom answers what the buffer holds when it
 * is called, so it comes after the sounds that are to echo. Close comes after everything that
 * leaves an overhang, since it cuts the buffer to the length of the loop.
 */
#include "runtime/synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace {

std::int16_t Clamped(double value) { return std::int16_t(std::lround(std::clamp(value, -32768.0, 32767.0))); }

}  // namespace

void AddNote(Samples& samples, double start, double seconds, double pitch, double loudness) {
  const Instrument pluck{0.006, 0.02, {{1, 1, seconds / 5}, {2, 0.25, seconds / 5}}};
  AddNote(samples, pluck, start, seconds, pitch, loudness);
}

void AddNote(Samples& samples, const Instrument& instrument, double start, double seconds, double pitch,
             double loudness) {
  const std::size_t first = std::size_t(start * kSampleRate), count = std::size_t(seconds * kSampleRate);
  // Only ever grows, with silence, so that a short note doesn't cut off a longer one. Two values
  // for each moment, left and right.
  samples.resize(std::max(samples.size(), (first + count) * 2));
  std::vector<double> wave(count);
  for (const Instrument::Overtone& tone : instrument.overtones) {
    const double turn = 2 * M_PI * pitch * tone.pitch / kSampleRate;
    // More than half a turn for each sample lies above half the sample rate, 24000 Hz, and would
    // come back as a wrong, lower tone.
    if (turn > M_PI) continue;  // too high to be played
    // Each sample of a fading sine follows from the two before it.
    const double fade = std::exp(-1 / (tone.ring * kSampleRate));
    const double one_back = 2 * fade * std::cos(turn), two_back = fade * fade;
    // The sample before the first, at -1, worked out from the same fading sine; the one at 0 is 0.
    // Without this pair the recurrence would start with the wrong loudness or phase.
    double before = -tone.loudness * std::sin(turn) / fade, now = 0;
    for (double& value : wave) {
      value += now;
      before = std::exchange(now, one_back * now - two_back * before);
    }
  }
  for (std::size_t i = 0; i < count; ++i) {
    const double t = double(i) / kSampleRate;
    // Rises from 0 and falls to 0 again at the end, so that the note neither starts nor stops with
    // a click.
    const double swell = std::min({1.0, t / instrument.attack, (seconds - t) / instrument.release});
    for (std::size_t side = 0; side < 2; ++side) {
      std::int16_t& sample = samples[(first + i) * 2 + side];
      sample = Clamped(sample + wave[i] * swell * loudness * 32767);
    }
  }
}

// Twelve half tones double the pitch: 81 gives 440 * 2^(12/12) = 880.
double PitchOf(int half_tones) { return 440 * std::pow(2, (half_tones - 69) / 12.0); }

void AddBreath(Samples& samples, const Breath& breath, double round) {
  constexpr double kBlend = 2;
  // Longer than the round by the blend, which Close(samples, round) lays over the beginning. There
  // the squares of both loudnesses add up to 1: half a second in, 0.25 from the start and 0.75
  // from the overhang.
  const std::size_t count = std::size_t((round + kBlend) * kSampleRate);
  samples.resize(std::max(samples.size(), count * 2));
  std::uint32_t noise = std::uint32_t(breath.pitch);
  std::array<double, 2> low{}, band{};
  for (std::size_t i = 0; i < count; ++i) {
    const double t = double(i) / kSampleRate;
    // With a whole number of swells the round ends in the phase in which it began, so the seam
    // isn't heard.
    const double swell = std::sin(2 * M_PI * breath.swells * t / round + breath.pitch);
    const double step = 2 * M_PI * breath.pitch * (1 + 0.2 * swell) / kSampleRate;
    // Two noises are less loud together than twice one.
    const double blend = std::sqrt(std::min({1.0, t / kBlend, (round + kBlend - t) / kBlend}));
    // The narrower it is, the less of the noise is left.
    const double loudness =
        breath.loudness * blend * (1 + 0.6 * swell) * std::sqrt(24 / (step * breath.narrow));
    for (std::size_t side = 0; side < 2; ++side) {
      noise = noise * 1664525 + 1013904223;
      const double white = double(noise >> 8) / double(1 << 24) - 0.5;
      // A filter with two memories for each side: it lets through what lies around the pitch, and
      // the larger `narrow` is, the less it damps and the slimmer that band becomes.
      low[side] += step * band[side];
      band[side] += step * (white - low[side] - band[side] / breath.narrow);
      std::int16_t& sample = samples[i * 2 + side];
      sample = Clamped(sample + band[side] * loudness * 32767);
    }
  }
}

void AddRoom(Samples& samples, double seconds, double loudness) {
  // Walls that throw the sound to and fro, at distances that never meet; each side hears its own.
  constexpr std::size_t kWalls[2][4] = {{1433, 1601, 1867, 2053}, {1493, 1657, 1801, 2111}};
  const std::size_t played = samples.size();
  samples.resize(played + std::size_t(seconds * kSampleRate) * 2);
  for (std::size_t side = 0; side < 2; ++side) {
    std::array<std::vector<double>, 4> echoes;
    std::array<double, 4> kept{}, soft{};
    for (std::size_t wall = 0; wall < 4; ++wall) {
      echoes[wall].resize(kWalls[side][wall]);
      // What is left after one way to the wall and back, so that after `seconds` a thousandth
      // remains. For 1433 samples and 2 seconds that is about 67 rounds, each keeping about 0.9.
      kept[wall] = std::pow(0.001, double(kWalls[side][wall]) / kSampleRate / seconds);
    }
    for (std::size_t i = 0; i < samples.size() / 2; ++i) {
      std::int16_t& sample = samples[i * 2 + side];
      double answer = 0;
      for (std::size_t wall = 0; wall < 4; ++wall) {
        // The buffer goes round: this place holds what was put there one wall length ago, and is
        // read before it is written anew.
        double& echo = echoes[wall][i % kWalls[side][wall]];
        answer += echo;
        soft[wall] += (echo - soft[wall]) * 0.5;  // walls swallow the high tones first
        echo = sample + soft[wall] * kept[wall];
      }
      sample = Clamped(sample + answer * loudness / 4);
    }
  }
}

void Close(Samples& samples, double seconds) {
  const std::size_t length = std::size_t(seconds * kSampleRate) * 2;
  // The overhang must be no longer than the loop itself. A buffer shorter than the loop is filled
  // up with silence below.
  for (std::size_t i = length; i < samples.size(); ++i) {
    samples[i - length] = std::int16_t(std::clamp(samples[i - length] + samples[i], -32768, 32767));
  }
  samples.resize(length);
}
