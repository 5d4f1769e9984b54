#pragma once
#include <cstdint>
#include <string>
#include <vector>

// Sounds that are made instead of read from files, as samples for left and right in turn.
using Samples = std::vector<std::int16_t>;
constexpr int kSampleRate = 48000;

// What stands in for an effect that has no file: what the words in its name sound like.
Samples MakeTone(const std::string& path);
// Is it there to try a volume by? That must be heard on every output.
bool IsSample(const std::string& path);
// What stands in for the sound of a place, as a loop: wind, water, a clock. Where nothing is, it is only
// still.
Samples MakeAmbience(const std::string& path);
// What stands in for music: the lullaby of the main theme, and pieces that grew out of it.
Samples MakeMusic(const std::string& path);
