#include "runtime/synth.h"

#include <algorithm>
#include <cmath>

void AddNote(Samples& samples, double start, double seconds, double pitch, double loudness) {
  const std::size_t first = std::size_t(start * kSampleRate), count = std::size_t(seconds * kSampleRate);
  samples.resize(std::max(samples.size(), (first + count) * 2));
  for (std::size_t i = 0; i < count; ++i) {
    const double t = double(i) / kSampleRate;
    const double attack = std::min(1.0, t / 0.006), end = std::min(1.0, (seconds - t) / 0.02);
    const double wave = std::sin(2 * M_PI * pitch * t) + 0.25 * std::sin(4 * M_PI * pitch * t);
    const double value = wave * loudness * attack * end * std::exp(-5 * t / seconds) * 32767;
    for (std::size_t side = 0; side < 2; ++side) {
      std::int16_t& sample = samples[(first + i) * 2 + side];
      sample = std::int16_t(std::clamp(sample + value, -32768.0, 32767.0));
    }
  }
}

double PitchOf(int half_tones) { return 440 * std::pow(2, (half_tones - 69) / 12.0); }

void Close(Samples& samples, double seconds) {
  const std::size_t length = std::size_t(seconds * kSampleRate) * 2;
  for (std::size_t i = length; i < samples.size(); ++i) {
    samples[i - length] = std::int16_t(std::clamp(samples[i - length] + samples[i], -32768, 32767));
  }
  samples.resize(length);
}
