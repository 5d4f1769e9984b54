/*
 * Reads a stream to its end in parts, then writes the samples behind a WAV header, whose sizes
 * need the total first; a sound that loops without end would never return.
 */
#include "runtime/sound_file.h"

#include <fstream>

bool SaveSound(SoundStream& sound, const std::string& path) {
  constexpr std::uint32_t kSides = 2, kSampleBytes = 2, kFormatBytes = 16, kPlain = 1;
  Samples samples;
  constexpr std::size_t kPart = kSampleRate;
  for (std::size_t given = kPart; given == kPart;) {
    const std::size_t before = samples.size();
    samples.resize(before + kPart);
    given = sound.Read(samples.data() + before, kPart);
    samples.resize(before + given);
  }

  const std::uint32_t bytes = std::uint32_t(samples.size() * kSampleBytes);
  std::ofstream file(path, std::ios::binary);
  const auto write = [&file](std::uint32_t value, int count) {
    for (int i = 0; i < count; ++i) file.put(char(value >> (8 * i)));
  };
  file << "RIFF";
  // What follows this number besides the samples: 4 bytes of "WAVE", 8 + 16 of format and 8 that
  // head the data.
  write(bytes + 36, 4);
  file << "WAVEfmt ";
  write(kFormatBytes, 4);
  write(kPlain, 2);
  write(kSides, 2);
  write(kSampleRate, 4);
  write(kSampleRate * kSides * kSampleBytes, 4);
  write(kSides * kSampleBytes, 2);
  write(kSampleBytes * 8, 2);
  file << "data";
  write(bytes, 4);
  file.write(reinterpret_cast<const char*>(samples.data()), bytes);
  return bool(file.flush());
}
