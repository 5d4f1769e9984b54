#pragma once
#include <cstdint>
#include <vector>

// Sound as numbers, for left and right in turn.
using Samples = std::vector<std::int16_t>;
constexpr int kSampleRate = 48000;
