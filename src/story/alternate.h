#pragma once
#include <array>
#include <string>

class Scene;

// One thing with two looks that take turns: a bell that is a hat now and then.
struct Alternate {
  std::array<std::string, 2> looks;  // two objects; it begins as the first
  int least, most;                   // tenths of a second for which a look stays, drawn anew each time
  double fade;                       // seconds from one look to the other
};

// It keeps changing from now on. A press counts only while the second look is there whole.
void TakeTurns(Scene& scene, const Alternate& thing);
// It is the first again, and stays so.
void StandStill(Scene& scene, const Alternate& thing);
