#include "levels/level1/level1.h"
#include "runtime/json.h"
#include "story/puzzles/ho_scene.h"

// The hidden-object scenes of chapter 1 that are played as their kind is.

// The orchestra pit. Eight instruments are found, and laid into their cases; some cases stand on others.
static HoPlan Instruments() {
  HoPlan plan{.name = "homusic1",
              .exit_room = "rm_theaterhall1",
              .reward = "inv_cane1",
              .entries = {{.name = "obj_1", .sound = "insert"},
                          {.name = "obj_2", .after = "obj_8", .sound = "insert"},
                          {.name = "obj_3", .after = "obj_6", .sound = "insert"},
                          {.name = "obj_4", .parts = 2, .sound = "click_2"},
                          {.name = "obj_5", .sound = "insert"},
                          {.name = "obj_6", .after = "obj_4", .sound = "insert"},
                          {.name = "obj_7", .sound = "insert"},
                          {.name = "obj_8", .after = "obj_7", .sound = "insert"},
                          {.name = "obj_win", .last = true}},
              .kind = HoPlan::Kind::Places,
              .pages = {"tutorial_ho2", "tutorial_ho3"}};
  for (int i = 0; i < 8; ++i) {
    const std::string lid = i == 3 ? "" : "case";  // the fourth one has none
    plan.entries[std::size_t(i)].locks = {{"heap"}, {lid, "opened/" + std::to_string(i)}};
  }
  return plan;
}

// Behind the sweet house, where six things have a twin.
static HoPlan Twins() {
  HoPlan plan{.name = "hoalexandra1", .exit_room = "rm_featshall1", .reward = "inv_portrait1"};
  plan.kind = HoPlan::Kind::Pairs;
  for (int i = 1; i <= 6; ++i) plan.entries.push_back({.name = "use_obj_" + std::to_string(i)});
  return plan;
}

void AddSearches(Game& game) {
  AddHoScene(game, Instruments());
  AddHoScene(game, Twins());
}
