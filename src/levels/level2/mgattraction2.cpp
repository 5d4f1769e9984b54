#include <array>

#include "levels/level2/games.h"
#include "levels/level2/level2.h"
#include "shell/game.h"

// The carousel, seen from above. Each rider wants to run after what he likes best, and none of them sits
// behind it.

const SlotRules riders2{.start = {3, 7, 4, 1, 10, 9, 5, 6, 2, 8}};

namespace {

// How far each seat is turned from the first one.
constexpr std::array kTurns{0.0f,   -0.578f, -1.276f, -1.824f, -2.562f,
                            -3.14f, -3.878f, -4.426f, -5.024f, -5.542f};
constexpr Point kFirstSeat{0, -196};
constexpr double kRide = 3;

class Carousel : public SlotGame {
 public:
  explicit Carousel(Game& game) : SlotGame(game, "mg_mgattraction2", "rm_performanceplace2", riders2) {
    for (int seat = 1; seat <= int(kTurns.size()); ++seat) {
      const float turn = TurnOf(seat);
      game.scene[Slot(seat)].Position(Turned(kFirstSeat, turn)).Rotation(turn);
    }
    BindPieces();
  }

 private:
  static float TurnOf(int seat) { return kTurns[std::size_t(seat - 1)]; }

  // However his seat is turned, nobody rides on his head.
  void SitUp(int rider, int seat) { game_.scene[Rider(rider)].Rotation(-TurnOf(seat)); }
  std::string Rider(int number) const { return Piece(number) + "_rider"; }

  void Draw() override {
    SlotGame::Draw();
    for (int seat = 1; seat <= int(kTurns.size()); ++seat) SitUp(board.value[std::size_t(seat - 1)], seat);
  }
  // A piece that is held over a seat is turned as it would be there.
  void Over(int rider, int seat) override {
    if (seat == 0) return;
    game_.scene[Piece(rider)].Rotation(TurnOf(seat));
    SitUp(rider, seat);
  }
  void Heard(int) override { Sound("change"); }

  Task Celebrate() override {
    constexpr float kRound = 2 * 3.1416f;
    const std::vector<Key> round{{0, smooth, 0}, {kRide, smooth, kRound}};
    game_.scene.Animate(Part("obj", "items"), Property::Rotation, round);
    for (int seat = 1; seat <= int(kTurns.size()); ++seat) {
      const std::vector<Key> level{{0, smooth, -TurnOf(seat)}, {kRide, smooth, -TurnOf(seat) - kRound}};
      game_.scene.Animate(Rider(board.value[std::size_t(seat - 1)]), Property::Rotation, level);
    }
    co_await game_.Play(Part("anm", "win"), "aud_mg_mgattraction2_win");
  }
};

}  // namespace

void AddCarousel(Game& game) { game.story.mini_games["mgattraction2"] = std::make_unique<Carousel>(game); }
