/*
 * Describes a net of numbered stops and lets WalkGame run the walk over it, adding only houses and
 * sounds. Each row of ways lists where one stop leads, the first row being stop 1. A street open
 * both ways therefore stands in two rows, and a change to it has to be made in both. The one-way
 * streets stand in one: 6 leads to 15 and 27 to 16, but not back.
 */
#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/puzzles/walk_game.h"

// The little town on the museum's secret door: a toy coach has to pass three houses before its spring runs
// down. Two ways lead in one direction only.

const Net town1{.ways = {{2, 3, 4, 5, 6, 7},
                         {1, 3, 4, 5, 6, 7, 8},
                         {1, 2, 4, 5, 6, 7, 9, 10},
                         {1, 2, 3, 5, 6, 7, 10, 11},
                         {1, 2, 3, 4, 6, 7, 12, 13},
                         {1, 2, 3, 4, 5, 7, 13, 14, 15, 16},
                         {1, 2, 3, 4, 5, 6, 17, 18, 19},
                         {2, 20, 21},
                         {3, 21, 22},
                         {3, 4, 23},
                         {4, 24},
                         {5, 13, 25},
                         {5, 6, 12, 14, 15, 16},
                         {6, 13, 15, 16, 25, 26},
                         {13, 14, 16, 27},
                         {6, 13, 14, 15, 18},
                         {7, 19, 28},
                         {7, 16, 27},
                         {7, 17},
                         {8, 28},
                         {8, 9, 29},
                         {9, 30, 32},
                         {10, 24, 31},
                         {11, 23, 26},
                         {12, 14},
                         {14, 24},
                         {15, 16, 18},
                         {17, 20},
                         {21, 30},
                         {22, 29},
                         {23, 32},
                         {22, 31}},
                .goals = {22, 25, 28},
                .end = 25,
                .limit = 13};

namespace {

class Town : public WalkGame {
 public:
  explicit Town(Game& game) : WalkGame(game, "mg_mgsuperpuzzle1", "rm_museum1", town1) {}

 private:
  // Somebody is at home once the coach has passed.
  void Draw() override {
    WalkGame::Draw();
    // The goals 22, 25 and 28 are stop numbers and also the numbers in the sprites' names, so
    // moving a goal means renaming its house. Each house is hidden again when its stop no longer
    // counts as visited.
    for (const int house : town1.goals) {
      game_.scene[Part("spr", "house", house)].Opacity(board.IsVisited(house) ? 1 : 0);
    }
  }

  std::string StepSound() const override { return "aud_mg_mgsuperpuzzle1_click_move"; }
  std::string ClearSound() const override { return "aud_mg_mgsuperpuzzle1_click_reset"; }
};

}  // namespace

void AddTown(Game& game) { game.story.mini_games["mgsuperpuzzle1"] = std::make_unique<Town>(game); }
