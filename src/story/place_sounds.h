#pragma once
#include <set>
#include <string>

#include "story/room.h"

class Game;
class Stage;

// The sounds of places: each room's ambience, and whatever hums in the room or in an open zone for as long as
// its source is there.
class PlaceSounds {
 public:
  PlaceSounds(Game& game, const Stage& stage) : game_(game), stage_(stage) {}

  void Begin(const std::string& room);  // its ambience takes over: "attic1"
  void Update();                        // something has changed there

 private:
  bool IsHumming(const story::Hum& hum) const;

  Game& game_;
  const Stage& stage_;
  std::set<std::string> humming_;  // what can be heard
};
