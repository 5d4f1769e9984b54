#pragma once
#include "room_player.h"

// Knows the way through chapter 3, and how its puzzles are solved.
class Level3Player : public RoomPlayer {
 protected:
  Level3Player() {
    solutions["win_firewood3"] = [this] {
      for (const char* ray : {"3", "4", "6"}) PressRay(ray);
    };
  }

  // Begin in a room as the story does.
  void Enter(const std::string& room) { StartIn(room); }

  void PressRay(const std::string& ray) {
    if (game().progress.IsEventDone("win_firewood3")) return;
    Press("obj_firewood3_ray_" + ray);
    Rest();
  }
};
