#include <array>
#include <vector>

#include "runtime/synth.h"

namespace {

constexpr double kBeat = 0.56;  // of the lullaby, in seconds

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

}  // namespace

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

Samples MakeMusic(const std::string& path) {
  if (!path.ends_with("/aud_maintheme_mus")) return {};
  Samples samples = PlayLullaby(std::size(kLullaby));
  Close(samples, double(std::size(kLullaby)) * 3 * kBeat);
  return samples;
}
