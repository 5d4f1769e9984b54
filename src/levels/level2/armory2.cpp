/*
 * Plays the weapon puzzle on top of SlotGame, adding the movement of the hooks. A refused order
 * makes the first hook swing by an angle taken from the order itself, and two orders also set
 * other hooks moving.
 */
#include "levels/level2/games.h"
#include "shell/game.h"

// Four weapons of a patient hunter. The hooks turn with the button, and only settle for the right order.

namespace {

const SlotRules kWeapons{.start = {4, 1, 2, 3}, .asks = true};

// Orders in which the first hook knocks against others.
const std::vector<int> kFarKnock{1, 3, 4, 2}, kNearKnock{1, 2, 4, 3};

class Armory : public SlotGame {
 public:
  explicit Armory(Game& game) : SlotGame(game, "zz_armory2", "rm_trophyroom2", kWeapons) { BindPieces(); }

 private:
  std::string Piece(int number) const override { return Part("spr", "weapon", number); }
  std::string Slot(int number) const override { return Part("obj", "weapon", number); }

  // How far the first hook swings out says how near the order is.
  double Swing() const {
    // The first case that fits decides. The starting order 4, 1, 2, 3 gives -0.8, while an order
    // that begins with 3 falls through to -1.57.
    const std::vector<int>& at = board.value;
    if (at[0] == 4) return at[1] == 1 ? -0.8 : -2.4;
    if (at[0] == 2 && at[1] == 1) return -0.1;
    if (at[0] == 1) return at[2] == 4 ? -0.9 : -3.14;
    return -1.57;
  }

  Task Refuse() override {
    const double swing = Swing();
    const std::vector<double> out{0, swing}, back{swing, 0}, aside{0, 0.1}, home{0.1, 0}, left{0, -1, 0},
        right{0, 1, 0};
    // The first hook stays out while the others knock, and swings back only at the end.
    co_await Turn(1, out);
    if (board.value == kFarKnock) {
      co_await Turn(3, aside, 0.1);
      co_await Turn(2, left);
      co_await Turn(3, home, 0.1);
    } else if (board.value == kNearKnock) {
      co_await Turn(3, right);
    }
    co_await Turn(1, back);
  }

  Scene::Awaiter Turn(int hook, const std::vector<double>& angles, double seconds = 0.5) {
    std::vector<Key> way;
    // The moment comes from the keys already there: three angles at half a second each fall on 0,
    // 0.5 and 1.
    for (const double angle : angles) way.push_back({double(way.size()) * seconds, smooth, angle});
    Clatter();
    return game_.scene.Animated(Slot(hook), Property::Rotation, way);
  }

  void Clatter() const { Sound("move_" + std::to_string(game_.scene.Random(1, 7))); }

  Task Celebrate() override {
    // These moments count from the start and aren't waited for, so the clatter runs under the
    // opening clip.
    for (const double moment : {0.0, 0.25, 0.42, 0.51, 0.76})
      game_.scene.After(moment, [this] { Clatter(); });
    game_.scene.After(1, [this] { game_.story.sound.Effect("aud_zz_armory2_open_mmg"); });
    co_await game_.Play(Part("anm", "cap_open"));
  }

  void DrawWon() override {
    Draw();
    // Once won, neither the way into the game nor the button takes input.
    game_.scene[Part("obj", "mmg")].Input(false);
    game_.scene[Part("obj", "button")].Input(false);
  }
};

}  // namespace

void AddArmory(Game& game) { game.story.mini_games["armory2"] = std::make_unique<Armory>(game); }
