#include "runtime/tones.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr int kRate = kSampleRate;
constexpr double kBeat = 0.56;  // of the lullaby, in seconds

// A plucked note: it begins at once and rings off.
void AddNote(Samples& samples, double start, double seconds, double pitch, double loudness) {
  const std::size_t first = std::size_t(start * kRate), count = std::size_t(seconds * kRate);
  samples.resize(std::max(samples.size(), (first + count) * 2));
  for (std::size_t i = 0; i < count; ++i) {
    const double t = double(i) / kRate;
    const double attack = std::min(1.0, t / 0.006), end = std::min(1.0, (seconds - t) / 0.02);
    const double wave = std::sin(2 * M_PI * pitch * t) + 0.25 * std::sin(4 * M_PI * pitch * t);
    const double value = wave * loudness * attack * end * std::exp(-5 * t / seconds) * 32767;
    for (std::size_t side = 0; side < 2; ++side) {
      std::int16_t& sample = samples[(first + i) * 2 + side];
      sample = std::int16_t(std::clamp(sample + value, -32768.0, 32767.0));
    }
  }
}

// A sheet of paper: noise that swells and goes.
Samples MakeRustle() {
  constexpr double kSeconds = 0.28;
  Samples samples;
  std::uint32_t noise = 1;
  double soft = 0;
  for (int i = 0; i < int(kSeconds * kRate); ++i) {
    noise = noise * 1664525 + 1013904223;
    soft += (double(noise >> 8) / double(1 << 24) - 0.5 - soft) * 0.35;
    const double t = double(i) / kRate / kSeconds;
    const double value = soft * 0.16 * std::sin(M_PI * t) * (0.6 + 0.4 * std::sin(t * 40)) * 32767;
    samples.insert(samples.end(), 2, std::int16_t(value));
  }
  return samples;
}

// What rings on at the end goes over the beginning, so that it can be played round and round.
void Close(Samples& samples, double seconds) {
  const std::size_t length = std::size_t(seconds * kRate) * 2;
  for (std::size_t i = length; i < samples.size(); ++i) {
    samples[i - length] = std::int16_t(std::clamp(samples[i - length] + samples[i], -32768, 32767));
  }
  samples.resize(length);
}

// Under a lake: a low murmur that comes and goes, and now and then a string of bubbles.
Samples MakeWater() {
  constexpr double kRound = 14, kBlend = 2;
  Samples samples;
  std::uint32_t noise = 7;
  std::array<double, 2> deep{}, soft{};
  for (int i = 0; i < int((kRound + kBlend) * kRate); ++i) {
    const double t = double(i) / kRate;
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

// --- The lullaby: sixteen bars of three beats. Pitches are half tones, 69 being A above middle C.

struct Bar {
  int chord[3];                            // one note a beat
  std::vector<std::array<int, 2>> melody;  // pitch and beats; 0 is a rest
};

const Bar kLullaby[] = {
    {{50, 57, 65}, {{69, 2}, {74, 1}}},
    {{50, 57, 65}, {{77, 2}, {76, 1}}},
    {{46, 53, 62}, {{74, 2}, {72, 1}}},
    {{53, 60, 65}, {{69, 3}}},
    {{55, 62, 70}, {{70, 2}, {74, 1}}},
    {{48, 55, 64}, {{72, 2}, {70, 1}}},
    {{53, 60, 65}, {{69, 2}, {67, 1}}},
    {{45, 52, 61}, {{69, 3}}},
    {{50, 57, 65}, {{69, 2}, {74, 1}}},
    {{50, 57, 65}, {{77, 2}, {79, 1}}},
    {{53, 60, 69}, {{81, 2}, {79, 1}}},
    {{46, 53, 62}, {{77, 3}}},
    {{45, 52, 61}, {{76, 1}, {77, 1}, {76, 1}}},
    {{45, 55, 61}, {{74, 2}, {73, 1}}},
    {{50, 57, 65}, {{74, 3}}},
    {{50, 57, 62}, {{0, 3}}},
};

double PitchOf(int half_tones) { return 440 * std::pow(2, (half_tones - 69) / 12.0); }

Samples PlayLullaby(std::size_t bars) {
  constexpr double kRing = 2.2;
  Samples samples;
  for (std::size_t bar = 0; bar < bars; ++bar) {
    double start = double(bar) * 3 * kBeat;
    for (int beat = 0; beat < 3; ++beat) {
      AddNote(samples, start + beat * kBeat, kRing, PitchOf(kLullaby[bar].chord[beat]), 0.045);
    }
    for (const auto& [pitch, beats] : kLullaby[bar].melody) {
      if (pitch > 0) {
        AddNote(samples, start, kRing, PitchOf(pitch), 0.085);
        AddNote(samples, start, kRing / 2, PitchOf(pitch + 12), 0.025);  // the comb's own overtone
      }
      start += beats * kBeat;
    }
  }
  return samples;
}

}  // namespace

bool IsSample(const std::string& path) { return path.find("/ad_temp_") != std::string::npos; }

Samples MakeTone(const std::string& path) {
  const std::string name = '_' + path.substr(path.rfind('/') + 1) + '_';
  const auto speaks_of = [&](const char* word) { return name.find(word) != std::string::npos; };
  Samples samples;
  if (IsSample(path)) {
    for (const double pitch : {523, 784}) AddNote(samples, 0, 1.2, pitch, 0.1);
  } else if (speaks_of("_wrongapply_")) {
    AddNote(samples, 0, 0.16, 196, 0.14);
    AddNote(samples, 0.09, 0.22, 165, 0.14);
  } else if (speaks_of("_get_inv_") || speaks_of("_take_")) {
    AddNote(samples, 0, 0.25, 659, 0.09);
    AddNote(samples, 0.07, 0.4, 988, 0.09);
  } else if (speaks_of("_win_")) {
    const double chord[] = {523, 659, 784, 1047};
    for (int i = 0; i < 4; ++i) AddNote(samples, i * 0.11, 0.9, chord[i], 0.08);
  } else if (speaks_of("_play_with_sound_")) {
    samples = PlayLullaby(4);
  } else if (speaks_of("_preintro_")) {
    samples = PlayLullaby(std::size(kLullaby));
  } else if (speaks_of("_paper_")) {
    samples = MakeRustle();
  } else if (speaks_of("_click_")) {
    AddNote(samples, 0, 0.07, 520, 0.1);
  }
  return samples;
}

Samples MakeAmbience(const std::string& path) {
  return path.find("_water_") == std::string::npos ? Samples() : MakeWater();
}

Samples MakeMusic(const std::string& path) {
  if (!path.ends_with("/aud_maintheme_mus")) return {};
  Samples samples = PlayLullaby(std::size(kLullaby));
  Close(samples, double(std::size(kLullaby)) * 3 * kBeat);
  return samples;
}
