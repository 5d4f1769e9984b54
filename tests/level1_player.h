#pragma once
#include "levels/level1/mgartists1.h"
#include "room_player.h"

// Knows the way through chapter 1, and how its puzzles are solved.
class Level1Player : public RoomPlayer {
 protected:
  Level1Player() {
    solutions["win_cashier1"] = [this] {
      for (const char* button : {"3", "1", "2"}) PressButton(button);
    };
    solutions["win_van1"] = [this] { Rub(60); };
    solutions["win_mgartists1"] = [this] {
      for (const int medallion : Playbill::kMedallions) {
        Press("obj_mgartists1_button_" + std::to_string(medallion));
        Rest();
      }
    };
    solutions["win_hallentrance1"] = [this] {
      for (const int key : {4, 6, 7, 11, 1}) PressKey(key);
    };
    solutions["win_mgsuperpuzzle1"] = [this] {
      for (const int place : {3, 9, 22, 9, 3, 5, 12, 25, 12, 5, 7, 17, 28}) {
        Press("obj_mgsuperpuzzle1_item_" + std::to_string(place));
        Rest();
      }
    };
    solutions["win_wall1"] = [this] { CarryPortrait({680, 246}); };
    solutions["win_travelmap1"] = [this] {
      for (const int station : {3, 2, 5, 7, 8, 10, 12, 13, 11}) {
        if (game().progress.IsEventDone("win_travelmap1")) return;
        Press("obj_travelmap1_item_" + std::to_string(station));
        Rest();
      }
    };
    solutions["win_mgmovement1"] = [this] { Dance(); };
    solutions["clk_diary1"] = [this] { ReadPage(); };
  }

  // Begin in a room as the story does.
  void Enter(const std::string& room) {
    StartIn(room, room == "attic1" ? "see_attic1_abduction1" : "");
    if (room == "attic1") Run(40);  // the video and the look round the room
    Rest();
  }

  void PressButton(const std::string& button) {
    if (game().progress.IsEventDone("win_cashier1")) return;
    Press("obj_cashier1_button_" + button);
    Rest();
  }

  // Draw the brush back and forth over the paper.
  void Rub(int strokes, const std::string& from = "spr_van1_brush") {
    const std::optional<Point> brush = FindPoint(from);
    ASSERT_TRUE(brush);
    const Point paper = game().scene.ToLayout(*game().scene.Find("obj_van1_paper"));
    BotPointer hand(game());
    hand.BotMouseDown(*brush);
    for (int stroke = 0; stroke < strokes && !game().progress.IsEventDone("win_van1"); ++stroke) {
      hand.BotMouseMove(paper + Point{stroke % 2 ? 30.0f : -30.0f, 0});
      Run(0.06);
    }
    hand.BotMouseUp(game().scene.pointer());
  }

  Json& Kept(const std::string& event) { return game().record.Events("std")[event]["value"]; }

  void PressKey(int key) {
    if (game().progress.IsEventDone("win_hallentrance1")) return;
    Press("obj_hallentrance1_button_" + std::to_string(key));
    Rest();
  }

  void CarryPortrait(Point to) {
    const std::optional<Point> portrait = FindPoint("anm_museum1_use_portrait1");
    ASSERT_TRUE(portrait);
    BotPointer hand(game());
    hand.BotMouseDown(*portrait);
    hand.BotMouseMove(to);
    hand.BotMouseUp(to);
    Rest();
  }

  // The pictures are put in order by the skip button; then the prizes are taken.
  void Dance() {
    SkipGame();
    Press("spr_mgmovement1_pendant1");
    Rest();
  }

  // A press anywhere puts the page down, and the chapter ends.
  void ReadPage() {
    Press("spr_statue1_note");
    Rest();
    if (game().story.notes.IsOpen()) Press("spr_statue1_note_big");
    Rest();
  }
};
