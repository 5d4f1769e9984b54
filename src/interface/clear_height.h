#pragma once
#include <vector>

#include "runtime/geometry.h"

class Game;

// Captions and notices lie over the scene for a while. They come in where they hide least of what the player
// may want there.
enum class Wanted {
  Things,   // what can be found, taken or read
  Presses,  // and what can be opened or pressed, buttons too: for whatever keeps presses to itself
};
// The first of the heights at which such a band hides least. `band` is where it lies at height 0.
float ClearHeight(Game& game, Wanted wanted, const Rect& band, const std::vector<float>& heights);
