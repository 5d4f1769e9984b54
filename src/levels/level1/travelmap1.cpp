/*
 * Sets up the balloon's map and the game played on it, leaving the walking itself to WalkGame. Row
 * by row, ways lists the neighbours of stations 1 to 13, and the shortest flight from 1 is 3, 2,
 * 5, 7, 8, 10, 12, 13, 11. Stations 6 and 9 are dead ends.
 */
#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/puzzles/walk_game.h"

// The map of the travelling machine: a balloon flies from station to station, to where the chest stands.

const Net travelmap1{.ways = {{3},
                              {3, 5},
                              {1, 2, 4},
                              {3, 6},
                              {2, 7},
                              {4},
                              {5, 8},
                              {7, 9, 10},
                              {8},
                              {8, 12},
                              {13},
                              {10, 13},
                              {12, 11}},
                     .goals = {11},
                     .end = 11};

namespace {

class Balloon : public WalkGame {
 public:
  explicit Balloon(Game& game) : WalkGame(game, "zz_travelmap1", "rm_featshall1", travelmap1) {
    KeepSolved();
  }

 private:
  // Drawn anew for each call, so a recording is needed for every number that can come up.
  std::string StepSound() const override {
    return "aud_mmg_zz_travelmap1_click_" + std::to_string(game_.scene.Random(1, 3));
  }
  Task Celebrate() override { co_await game_.Play(Part("anm", "drawer_open"), "aud_zz_travelmap1_open_win"); }
};

}  // namespace

void AddTravelMap(Game& game) { game.story.mini_games["travelmap1"] = std::make_unique<Balloon>(game); }
