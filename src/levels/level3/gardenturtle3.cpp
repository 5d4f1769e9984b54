#include <algorithm>
#include <numeric>

#include "levels/level3/level3.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// Four small turtles on a slab with five hollows: four in a row, and one in the middle that all of them lead
// to. They want to stand in the order in which they go home.

namespace {

struct Slab {
  static constexpr std::size_t kMiddle = 4;
  // Where the hollows are, and the way home: who stands where, 0 for nobody.
  static constexpr std::array<Point, 5> kPlaces{{{-174, 72}, {-80, 114}, {77, 114}, {177, 72}, {1, -27}}};
  static constexpr std::array kHome{1, 2, 3, 4, 0};

  std::array<int, 5> value{4, 3, 1, 2, 0};

  std::size_t PlaceOf(int turtle) const {
    return std::size_t(std::find(value.begin(), value.end(), turtle) - value.begin());
  }
  static bool IsWay(std::size_t from, std::size_t to) {
    return from == kMiddle || to == kMiddle || from + 1 == to || to + 1 == from;
  }
  bool CanGo(int turtle) const { return IsWay(PlaceOf(turtle), PlaceOf(0)); }
  void Go(int turtle) { std::swap(value[PlaceOf(turtle)], value[PlaceOf(0)]); }
  bool IsWon() const { return value == kHome; }
  bool IsSound() const { return std::is_permutation(value.begin(), value.end(), kHome.begin()); }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Slab, value)

class GardenTurtle : public BoardGame<Slab> {
 public:
  explicit GardenTurtle(Game& game) : BoardGame(game, "zz_gardenturtle3", "rm_privateplot3") {
    for (int turtle = 1; turtle <= kTurtles; ++turtle) {
      Bind(Part("spr", "item", turtle), [this, turtle] { return Push(turtle); });
    }
    Draw();  // two of them are there before it begins
  }

 private:
  static constexpr int kTurtles = 4;

  void Show(const Slab& slab) {
    for (int turtle = 1; turtle <= kTurtles; ++turtle) {
      game_.scene[Part("obj", "item", turtle)].Position(Slab::kPlaces[slab.PlaceOf(turtle)]);
    }
  }
  void Draw() override { Show(board); }
  void DrawWon() override { Show({Slab::kHome}); }

  Task Push(int turtle) {
    if (!board.CanGo(turtle)) co_return;
    const std::vector<Key> way{{0, smooth, Slab::kPlaces[board.PlaceOf(turtle)]},
                               {0.5, smooth, Slab::kPlaces[board.PlaceOf(0)]}};
    game_.story.sound.Effect("aud_zz_gardenturtle3_click_" + std::to_string(game_.scene.Random(1, 4)));
    board.Go(turtle);
    co_await game_.scene.Animated(Part("obj", "item", turtle), Property::Position, way);
  }

  // They fade, and stand in order when they come back.
  Task Solve() override {
    const std::vector<Key> leave{{0, smooth, 1}, {0.3, smooth, 0}},
        come_back{{0, smooth, 0}, {0.3, smooth, 1}, {0.7, smooth, 1}};
    const std::string all = Part("obj", "items");
    co_await game_.scene.Animated(all, Property::Opacity, leave);
    board.value = Slab::kHome;
    Draw();
    co_await game_.scene.Animated(all, Property::Opacity, come_back);
  }

  Task Celebrate() override {
    co_await game_.Play(Part("anm", "stone_open"), "aud_zz_gardenturtle3_open_after");
  }
};

}  // namespace

void AddGardenTurtle(Game& game) {
  game.story.mini_games["gardenturtle3"] = std::make_unique<GardenTurtle>(game);
}
