#pragma once
#include <array>
#include <string>

class Scene;

// One thing with two looks that take turns: a bell that is a hat now and then.
struct Alternate {
  std::array<std::string, 2> looks;  // two objects
  int least, most;                   // tenths of a second for which a look stays, drawn anew each time
  double fade;                       // seconds from one look to the other
  bool is_plain = false;             // neither look is a disguise: both can be pressed
};

// It keeps changing from now on. A press counts only while a look is there whole, and not on a disguise.
void TakeTurns(Scene& scene, const Alternate& thing, int first = 0);
// It has that look, and stays so.
void StandStill(Scene& scene, const Alternate& thing, int look = 0);
