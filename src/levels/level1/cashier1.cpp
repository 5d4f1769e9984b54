#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/movements.h"
#include "story/puzzles/input_code.h"

// The keypad of the ticket booth comes into view when it is dusted, and takes the shutter with it when it is
// solved.

namespace {

constexpr Board kAway{{0, 0}, {60, -130}}, kHere{{1, 1}, {0, 0}};

class Cashier : public InputCode {
 public:
  explicit Cashier(Game& game)
      : InputCode(game, "zz_cashier1", "rm_street1", {{3, 1, 2}}, Help::ResetAndSkip) {}

 private:
  Task Appear() override { return FoldBoard(game_, Part("obj", "mmg"), kAway, kHere); }

  // The keypad folds away, the shutter goes up, and the arm that barred it comes along.
  Task Celebrate() override {
    game_.interface.blackbartext.Hide();  // the order is no longer needed
    game_.scene[Part("spr", "lamps")].Opacity(1);
    Task folded = FoldBoard(game_, Part("obj", "mmg"), kHere, kAway);
    co_await folded;
    if (!game_.progress.IsEventDone("get_mechanicalarm1")) game_.story.stage.Take("get_mechanicalarm1");
    co_await game_.Play(Part("anm", "open"), "aud_zz_cashier1_open_win");
  }
};

}  // namespace

void AddCashier(Game& game) { game.story.mini_games["cashier1"] = std::make_unique<Cashier>(game); }
