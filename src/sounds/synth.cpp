#include "sounds/synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "runtime/dice.h"

namespace sounds {
namespace {

// Rounds without a call to the library: it is done for every sample of every note.
std::int16_t Clamped(double value) {
  return std::int16_t(int(std::clamp(value, -32768.0, 32767.0) + 32768.5) - 32768);
}

}  // namespace

void AddTone(Samples& samples, const Timbre& timbre, double start, double seconds, double pitch,
             double loudness) {
  const std::size_t first = std::size_t(start * kSampleRate), count = std::size_t(seconds * kSampleRate);
  samples.resize(std::max(samples.size(), (first + count) * 2));
  std::vector<double> wave(count);
  for (const Timbre::Overtone& tone : timbre.overtones) {
    const double turn = 2 * M_PI * pitch * tone.pitch / kSampleRate;
    if (turn > M_PI) continue;  // too high to be played
    // Each sample of a fading sine follows from the two before it.
    const double fade = std::exp(-1 / (tone.ring * kSampleRate));
    const double one_back = 2 * fade * std::cos(turn), two_back = fade * fade;
    double before = -tone.loudness * std::sin(turn) / fade, now = 0;
    // What is left of it after that is too little to be heard.
    const std::size_t heard = std::min(count, std::size_t(tone.ring * 8 * kSampleRate));
    for (std::size_t i = 0; i < heard; ++i) {
      wave[i] += now;
      before = std::exchange(now, one_back * now - two_back * before);
    }
  }
  const double rise = 1 / (timbre.attack * kSampleRate), fall = 1 / (timbre.release * kSampleRate);
  for (std::size_t i = 0; i < count; ++i) {
    const double swell = std::min(1.0, std::min(double(i) * rise, double(count - i) * fall));
    const double value = wave[i] * swell * loudness * 32767;
    for (std::size_t side = 0; side < 2; ++side) {
      std::int16_t& sample = samples[(first + i) * 2 + side];
      sample = Clamped(sample + value);
    }
  }
}

void AddBreath(Samples& samples, const Breath& breath, double round) {
  constexpr double kBlend = 2;
  const std::size_t count = std::size_t((round + kBlend) * kSampleRate);
  samples.resize(std::max(samples.size(), count * 2));
  Dice noise(std::uint32_t(breath.pitch));
  std::array<double, 2> low{}, band{};
  for (std::size_t i = 0; i < count; ++i) {
    const double t = double(i) / kSampleRate;
    const double swell = std::sin(2 * M_PI * breath.swells * t / round + breath.pitch);
    const double step = 2 * M_PI * breath.pitch * (1 + 0.2 * swell) / kSampleRate;
    // Two noises are less loud together than twice one.
    const double blend = std::sqrt(std::min({1.0, t / kBlend, (round + kBlend - t) / kBlend}));
    // The narrower it is, the less of the noise is left.
    const double loudness =
        breath.loudness * blend * (1 + 0.6 * swell) * std::sqrt(24 / (step * breath.narrow));
    for (std::size_t side = 0; side < 2; ++side) {
      const double white = noise.Throw() - 0.5;
      low[side] += step * band[side];
      band[side] += step * (white - low[side] - band[side] / breath.narrow);
      std::int16_t& sample = samples[i * 2 + side];
      sample = Clamped(sample + band[side] * loudness * 32767);
    }
  }
}

void AddRoom(Samples& samples, double seconds, double loudness) {
  // Sound runs to and fro between walls whose distances never meet; each side hears its own.
  constexpr std::size_t kDistances[2][4] = {{1433, 1601, 1867, 2053}, {1493, 1657, 1801, 2111}};
  struct Wall {
    std::vector<double> way;
    double kept;
    std::size_t at = 0;
    double soft = 0;
  };
  samples.resize(samples.size() + std::size_t(seconds * kSampleRate) * 2);
  for (std::size_t side = 0; side < 2; ++side) {
    std::vector<Wall> walls;
    for (const std::size_t distance : kDistances[side]) {
      const double kept = std::pow(0.001, double(distance) / kSampleRate / seconds);
      walls.push_back({std::vector<double>(distance), kept});
    }
    for (std::size_t i = side; i < samples.size(); i += 2) {
      double answer = 0;
      for (Wall& wall : walls) {
        double& echo = wall.way[wall.at];
        answer += echo;
        wall.soft += (echo - wall.soft) * 0.5;  // high tones are swallowed first
        echo = samples[i] + wall.soft * wall.kept;
        if (++wall.at == wall.way.size()) wall.at = 0;
      }
      samples[i] = Clamped(samples[i] + answer * loudness / 4);
    }
  }
}

void Close(Samples& samples, double seconds) {
  const std::size_t length = std::size_t(seconds * kSampleRate) * 2;
  for (std::size_t i = length; i < samples.size(); ++i) {
    samples[i - length] = std::int16_t(std::clamp(samples[i - length] + samples[i], -32768, 32767));
  }
  samples.resize(length);
}

}  // namespace sounds
