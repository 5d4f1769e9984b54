#include <algorithm>
#include <array>
#include <cmath>

#include "runtime/synth.h"

// Under a lake: a low murmur that comes and goes, and now and then a string of bubbles.
static Samples MakeWater() {
  constexpr double kRound = 14, kBlend = 2;
  Samples samples;
  std::uint32_t noise = 7;
  std::array<double, 2> deep{}, soft{};
  for (int i = 0; i < int((kRound + kBlend) * kSampleRate); ++i) {
    const double t = double(i) / kSampleRate;
    const double in = std::min(1.0, t / kBlend), out = std::min(1.0, (kRound + kBlend - t) / kBlend);
    const double swell = 0.65 + 0.35 * std::sin(2 * M_PI * t * 3 / kRound);
    for (std::size_t side = 0; side < 2; ++side) {
      noise = noise * 1664525 + 1013904223;
      soft[side] += (double(noise >> 8) / double(1 << 24) - 0.5 - soft[side]) * 0.03;
      deep[side] += (soft[side] - deep[side]) * 0.03;
      // Two noises are less loud together than twice one.
      const double value = deep[side] * 1.6 * swell * std::sqrt(in * out) * 32767;
      samples.push_back(std::int16_t(std::clamp(value, -32768.0, 32767.0)));
    }
  }
  for (const double start : {2.1, 6.4, 7.0, 11.3}) {
    for (int bubble = 0; bubble < 4; ++bubble) {
      AddNote(samples, start + bubble * 0.11, 0.09, 250 + 55 * bubble, 0.018);
    }
  }
  Close(samples, kRound);
  return samples;
}

Samples MakeAmbience(const std::string& path) {
  return path.find("_water_") == std::string::npos ? Samples() : MakeWater();
}
