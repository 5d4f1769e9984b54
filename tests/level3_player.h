#pragma once
#include "room_player.h"

// Knows the way through chapter 3, and how its puzzles are solved.
class Level3Player : public RoomPlayer {
 protected:
  Level3Player() {
    start = "level3";
    begins_in_attic = false;
    solutions["win_firewood3"] = [this] {
      for (const char* ray : {"3", "4", "6"}) PressRay(ray);
    };
    solutions["win_magicbowl3ho"] = [this] { MatchPairs(); };
    solutions["win_mgmagic3"] = [this] { AnswerMannequin(); };
    solutions["get_carcass3"] = solutions["win_mgmagic3"];
    solutions["win_radio3"] = [this] { PressUntil("win_radio3", "obj_radio3_regulator", {"", "", ""}); };
    solutions["win_gardenturtle3"] = [this] {
      PressUntil("win_gardenturtle3", "spr_gardenturtle3_item_",
                 {"4", "3", "1", "2", "4", "3", "1", "2", "3"});
    };
    solutions["get_talentcane3"] = [this] {
      Press(game().story.hints.Find("get_talentcane3").place);
      Run(3);
      game().interface.window_stack.Back();  // a bill hangs there
    };
    for (const char* game : {"mglabyrinth3", "mgchanges3"}) {  // they have tests of their own
      solutions["win_" + std::string(game)] = [this] { SkipGame(); };
    }
  }

  // Begin in a room as the story does.
  void Enter(const std::string& room) {
    StartIn(room);
    Run(30);  // a film, or a look round the room
    Rest();
  }

  void PressUntil(const std::string& won, const std::string& stem, const std::vector<std::string>& parts) {
    for (const std::string& part : parts) {
      if (game().progress.IsEventDone(won)) return;
      Press(stem + part);
      Rest();
    }
  }
  void PressRay(const std::string& ray) { PressUntil("win_firewood3", "obj_firewood3_ray_", {ray}); }

  void MatchPairs() {
    for (int pair = 1; pair <= 5; ++pair) {
      for (const char* half : {"_1", "_2"}) {
        const std::string thing = "spr_magicbowl3_obj" + std::to_string(pair) + half;
        if (!game().scene.HasObject(thing)) continue;
        Press(thing);
        Rest();
      }
    }
  }

  // It is answered by the skip button; then its frame is taken.
  void AnswerMannequin() {
    SkipGame();
    Press("spr_mgmagic3_carcass3");
    Rest();
  }
};
