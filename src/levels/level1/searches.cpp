#include "levels/level1/level1.h"
#include "runtime/json.h"
#include "story/puzzles/ho_scene.h"

// The hidden-object scenes of chapter 1 that are played as their kind is.

// The orchestra pit. Eight instruments are found, and laid into their cases; some cases stand on others.
static HoPlan Instruments() {
  const std::vector<std::string> lost{"heap"}, shut{"heap", "case"};
  HoPlan plan{.name = "homusic1",
              .exit_room = "rm_theaterhall1",
              .reward = "inv_cane1",
              .entries = {{.name = "obj_1", .locks = shut, .sound = "insert"},
                          {.name = "obj_2", .locks = shut, .after = "obj_8", .sound = "insert"},
                          {.name = "obj_3", .locks = shut, .after = "obj_6", .sound = "insert"},
                          {.name = "obj_4", .parts = 2, .locks = lost, .sound = "click_2"},
                          {.name = "obj_5", .locks = shut, .sound = "insert"},
                          {.name = "obj_6", .locks = shut, .after = "obj_4", .sound = "insert"},
                          {.name = "obj_7", .locks = shut, .sound = "insert"},
                          {.name = "obj_8", .locks = shut, .after = "obj_7", .sound = "insert"},
                          {.name = "obj_win", .last = true}},
              .kind = HoPlan::Kind::Places,
              .pages = {"tutorial_ho2", "tutorial_ho3"}};
  for (std::size_t i = 0; i < 8; ++i) plan.entries[i].flags = {"", "opened/" + std::to_string(i)};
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
