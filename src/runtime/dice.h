#pragma once
#include <cstdint>
#include <random>

// Quick chances for what is painted and heard: the same ones each time for the same seed. What happens in the
// game itself draws from its scene.
class Dice {
 public:
  explicit Dice(std::uint32_t seed) : engine_(seed) {}
  double Throw() { return double(engine_() >> 8) / double(1 << 24); }  // 0 to 1

 private:
  std::linear_congruential_engine<std::uint32_t, 1664525, 1013904223, 0> engine_;
};
