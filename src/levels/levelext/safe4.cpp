#include "levels/levelext/levelext.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// The dial of Eleanor's safe. Her slip of paper tells which way it goes, so no turn can be wrong: each press
// plays the next one.

namespace {

constexpr int kNumbers = 5;
constexpr double kDialSeconds = 0.25;

struct Combination {
  static constexpr std::array kNumber{1, 4, 3, 5};  // where it stands, and where each turn takes it

  std::size_t position = 0;

  bool IsWon() const { return position + 1 == kNumber.size(); }
  bool IsSound() const { return position + 1 < kNumber.size(); }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Combination, position)

class Safe : public BoardGame<Combination> {
 public:
  explicit Safe(Game& game) : BoardGame(game, "zz_safe4", "rm_office4", Help::None) {
    BindRepeated(dial_, [this] { return Turn(); });
  }

 private:
  static float AngleOf(int number) { return float(number - 1) * 2 * float(M_PI) / kNumbers; }
  int Shown() const { return Combination::kNumber[board.position]; }

  void Draw() override { game_.scene[Part("spr", "dial")].Rotation(AngleOf(Shown())); }
  std::string NextPress() const override { return dial_; }

  Task Turn() {
    const int before = Shown();
    game_.story.sound.Effect("aud_zz_safe4_click_" + std::to_string(++board.position));
    const std::vector<Key> way{{0, smooth, AngleOf(before)},
                               {kDialSeconds * std::abs(Shown() - before), smooth, AngleOf(Shown())}};
    co_await game_.scene.Animated(Part("spr", "dial"), Property::Rotation, way);
  }

  Task Celebrate() override {
    for (const std::string& gone : {dial_, Part("anm", "use_code4")}) game_.scene[gone].Opacity(0);
    co_await game_.Play(Part("anm", "safe_open"), "aud_aud_zz_safe4_click_1_open_safe");
  }

  const std::string dial_ = Part("obj", "mmg");
};

}  // namespace

void AddSafe4(Game& game) { game.story.mini_games["safe4"] = std::make_unique<Safe>(game); }
