/*
 * Makes short sounds from the words in a path, out of plucked notes, a lullaby or shaped noise.
 * The tests run in order and the first that fits decides; a name that fits none gives an empty
 * buffer.
 */
#include "runtime/tones.h"

#include <cmath>

#include "runtime/synth.h"

// A sheet of paper: noise that swells and goes.
static Samples MakeRustle() {
  constexpr double kSeconds = 0.28;
  Samples samples;
  std::uint32_t noise = 1;
  double soft = 0;
  for (int i = 0; i < int(kSeconds * kSampleRate); ++i) {
    noise = noise * 1664525 + 1013904223;
    // Moves only about a third of the way to each new random value, which takes the sharpness out
    // of the noise.
    soft += (double(noise >> 8) / double(1 << 24) - 0.5 - soft) * 0.35;
    const double t = double(i) / kSampleRate / kSeconds;
    // The first sine runs through half a turn, so the rustle starts and ends in silence; the
    // second makes it flutter.
    const double value = soft * 0.16 * std::sin(M_PI * t) * (0.6 + 0.4 * std::sin(t * 40)) * 32767;
    samples.insert(samples.end(), 2, std::int16_t(value));
  }
  return samples;
}

bool IsSample(const std::string& path) { return path.find("/ad_temp_") != std::string::npos; }

Samples MakeTone(const std::string& path) {
  // Underscores at both ends let the first and last words match like those between, and only as
  // whole words.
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
    // Each note starts 0.11 seconds after the one before and rings over it; the last ends at 0.33
    // + 0.9 = 1.23 seconds.
    for (int i = 0; i < 4; ++i) AddNote(samples, i * 0.11, 0.9, chord[i], 0.08);
  } else if (speaks_of("_play_with_sound_")) {
    samples = PlayLullaby(4);
  } else if (speaks_of("_preintro_")) {
    samples = PlayLullaby();
  } else if (speaks_of("_paper_")) {
    samples = MakeRustle();
  } else if (speaks_of("_click_")) {
    AddNote(samples, 0, 0.07, 520, 0.1);
  }
  return samples;
}
