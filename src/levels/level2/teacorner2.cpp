#include "levels/level2/games.h"
#include "shell/game.h"

// Four cups on four steps. At home everybody had a place.

namespace {

const SlotRules kCups{.start = {1, 3, 4, 2}, .goal = {1, 4, 2, 3}, .moves = SlotRules::Moves::ByPress};

class TeaCorner : public SlotGame {
 public:
  explicit TeaCorner(Game& game) : SlotGame(game, "zz_teacorner2", "rm_livingroom2", kCups, Help::None) {
    BindPieces();
  }

 private:
  // They are lifted off, carried past each other in front of the steps, and set down again.
  Task Change(int one, int other) override {
    Carry(one, other);
    Carry(other, one);
    co_await game_.scene.Wait(kSeconds);
  }

  void Carry(int from, int to) {
    constexpr Point kUp{-8, -30}, kDown{-8, 80};
    const std::string cup = Piece(board.value[std::size_t(from - 1)]), step = Slot(from);
    const Point there = game_.scene[Slot(to)]->position - Point(game_.scene[step]->position);
    game_.scene.Animate(cup, Property::Position,
                        {{0, smooth, Point{}},
                         {0.2 * kSeconds, smooth, kUp},
                         {0.4 * kSeconds, smooth, kDown},
                         {0.6 * kSeconds, smooth, there + kDown},
                         {0.8 * kSeconds, smooth, there + kUp},
                         {kSeconds, smooth, there}});
  }

  Task Celebrate() override {
    game_.scene[Part("spr", "slot")].Delete();
    co_await game_.Play(Part("anm", "slot_open"), "aud_zz_teacorner2_open_mmg");
  }

  // They stay where they belong.
  void DrawWon() override {
    Draw();
    game_.scene[Part("obj", "mmg")].Input(false);
  }

  static constexpr double kSeconds = 1.5;
};

}  // namespace

void AddTeaCorner(Game& game) { game.story.mini_games["teacorner2"] = std::make_unique<TeaCorner>(game); }
