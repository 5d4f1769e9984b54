#pragma once
#include <array>
#include <vector>

// The game's tunes, without saying who plays them. There are three beats to the bar. Pitches are half tones,
// 69 being A above middle C.
struct Bar {
  int chord[3];                            // plucked one a beat, bowed together
  std::vector<std::array<int, 2>> melody;  // pitch and beats; 0 is a rest
};
using Tune = std::vector<Bar>;

extern const Tune kLullaby;    // Mother's
extern const Tune kSnow;       // the lullaby's second bar, falling and falling, and a light at the end
extern const Tune kLamps;      // the same rise as in the lullaby, but in major
extern const Tune kDoll;       // something that is nearly the lullaby
extern const Tune kClockwork;  // patient fingers
extern const Tune kRise;       // up to where the lullaby begins
