#pragma once
#include <string>
#include <vector>

#include "runtime/geometry.h"

class Game;

// A thing that can be taken in a zone of the room, where it is seen from the room.
struct SeenThing {
  Rect area;  // on the screen
  std::string zone;
};
std::vector<SeenThing> ThingsSeenFromRoom(Game& game);
