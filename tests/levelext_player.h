#pragma once
#include "levels/levelext/desktop4.h"
#include "room_player.h"

// Knows the way through the bonus chapter, and how its puzzles are solved.
class LevelExtPlayer : public RoomPlayer {
 protected:
  LevelExtPlayer() {
    start = "levelext";
    begins_in_attic = false;
    solutions["win_safe4"] = [this] { Press("obj_safe4_mmg"); };
    solutions["win_desktop4"] = [this] { PaintWindow(); };
    solutions["win_vending4ho"] = [this] { UnpackBag(); };
    solutions["win_mgway4"] = [this] { PassGame({}); };
    solutions["win_mguniverse4"] = solutions["use_comet4"] = [this] { MendSky(); };
    solutions["win_ottoman4"] = [this] { RollWheels(); };
    solutions["win_totem4ho"] = [this] { FindBeasts(); };
    solutions["win_mgkeys4"] = [this] { PassGame({"spr_mgkeys4_cutters4", "spr_mgkeys4_lock4"}); };
    solutions["win_mgshooting4"] = [this] {
      PassGame({"spr_mgshooting4_token4", "spr_mgshooting4_oillamp4"});
    };
  }

  // Begin in a room as the story does.
  void Enter(const std::string& room) {
    StartIn(room);
    Run(30);  // a film
    Rest();
  }

  void PassGame(const std::vector<std::string>& prizes) {
    SkipGame();
    for (const std::string& prize : prizes) {
      if (game().scene.HasObject(prize)) Press(prize);
      Rest();
    }
  }

  // Each colour in its turn, wherever it belongs.
  void PaintWindow() {
    for (int colour = 1; colour <= Panes::kColours; ++colour) {
      Press("obj_desktop4_color_" + std::to_string(colour));
      Rest();
      for (int pane = 1; pane <= Panes::kPanes; ++pane) {
        if (Panes::kSolution[std::size_t(pane - 1)] != colour) continue;
        if (game().progress.IsEventDone("win_desktop4")) return;
        Press("spr_desktop4_item_" + std::to_string(pane));
        Rest();
      }
    }
  }

  // The machine of planets can't be played, nor skipped, before its comet is whole.
  void MendSky() {
    const std::string machine = "mg_mguniverse4";
    if (game().rooms.GetCurrentRoom() != machine) {
      game().rooms.GotoRoom(machine);
      Run(2);
    }
    for (int piece = 1; piece <= 4; ++piece) {
      if (!game().progress.IsEventDone("get_comet4_" + std::to_string(piece))) {
        return game().rooms.GotoRoom("rm_house4");
      }
    }
    if (!game().progress.IsEventDone("use_comet4")) DragItem("inv_comet4", "obj_mguniverse4_use_comet4");
    Rest();
    PassGame({});
  }

  // What the hint points at, until the wheels roll as they should.
  void RollWheels() {
    for (int press = 0; press < 40 && !game().progress.IsEventDone("win_ottoman4"); ++press) {
      Press(game().story.hints.Find("win_ottoman4").place);
      Rest();
    }
  }

  void FindBeasts() {
    for (int beast = 1; beast <= 6; ++beast) {
      const std::string thing = "spr_totem4_obj" + std::to_string(beast);
      if (!game().scene.HasObject(thing)) continue;
      Press(thing);
      Rest();
    }
  }

  // What is in the jugglers' bag lies in containers, and in pairs.
  void UnpackBag() {
    for (int container = 1; container <= 7; ++container) {
      const std::string lid = "obj_vending4_" + std::to_string(container);
      if (!game().scene.HasObject(lid)) continue;
      Press(lid);
      Rest();
    }
    for (int pair = 1; pair <= 4; ++pair) {
      for (const char* half : {"_1", "_2"}) {
        const std::string thing = "spr_vending4_obj" + std::to_string(pair) + half;
        if (!game().scene.HasObject(thing)) continue;
        Press(thing);
        Rest();
      }
    }
  }
};
