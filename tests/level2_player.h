#pragma once
#include "room_player.h"

// Knows the way through chapter 2, and how its puzzles are solved.
class Level2Player : public RoomPlayer {
 protected:
  Level2Player() {
    start = "level2";
    begins_in_attic = false;
    solutions["win_teacorner2"] = [this] {
      for (const char* cup : {"3", "4", "3", "2"}) PressCup(cup);
    };
    for (const char* game : {"mgfan2", "mgattraction2", "mgfight2", "well2"}) {
      solutions["win_" + std::string(game)] = [this] { SkipGame(); };
    }
  }

  // Begin in a room as the story does.
  void Enter(const std::string& room) {
    StartIn(room);
    Run(5);
    Rest();
  }

  void PressCup(const std::string& cup) {
    if (game().progress.IsEventDone("win_teacorner2")) return;
    Press("spr_teacorner2_item_" + cup);
    Run(2);
  }
};
