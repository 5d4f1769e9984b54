#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// The number lock of the old crate: four wheels that count from one to ten and begin again.

namespace {

// The text face has a 1 like an I; its small lowered figures are plain ones.
std::string PlainFigures(int number) {
  std::string figures;
  for (const char digit : std::to_string(number)) {
    figures += "\u2080";  // a lowered 0
    figures.back() = char(figures.back() + digit - '0');
  }
  return figures;
}

struct NumberLock {
  static constexpr int kHighest = 10;
  static constexpr std::array kSolution{4, 10, 5, 3};

  std::array<int, 4> value{1, 1, 1, 1};

  void Turn(std::size_t wheel) { value[wheel] = value[wheel] % kHighest + 1; }
  bool IsWon() const { return value == kSolution; }
  bool IsSound() const {
    return std::all_of(value.begin(), value.end(), [](int n) { return n >= 1 && n <= kHighest; });
  }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(NumberLock, value)

class Boxes : public BoardGame<NumberLock> {
 public:
  explicit Boxes(Game& game) : BoardGame(game, "zz_boxes1", "rm_attic1", Help::None) {
    for (int wheel = 1; wheel <= kWheels; ++wheel) {
      BindRepeated(Button(wheel), [this, wheel] { return Turn(wheel); });
      game.scene[Part("vid", "item", wheel)].Clip(Rect{-18, -kWheelHeight / 2, 36, kWheelHeight});
    }
    Draw();
  }

 private:
  static constexpr int kWheels = int(NumberLock::kSolution.size());
  static constexpr float kWheelHeight = 70, kRest = -18;  // they hang below their line

  std::string Button(int wheel) const { return Part("obj", "button", wheel); }
  std::string Number(int wheel) const { return Part("txt", "item", wheel); }
  int Shown(int wheel) const { return board.value[std::size_t(wheel - 1)]; }

  void Draw() override {
    for (int wheel = 1; wheel <= kWheels; ++wheel) {
      game_.scene[Number(wheel)].Words(PlainFigures(Shown(wheel))).Y(kRest);
    }
  }

  // The old number rolls out of the wheel below, the new one in from above.
  Task Turn(int wheel) {
    constexpr Curve in = Curve::Accelerating, out = Curve::Decelerating;
    constexpr double kHalf = 0.15;
    const std::string number = Number(wheel);
    const std::vector<Key> leave{{0, in, kRest}, {kHalf, in, kWheelHeight}},
        arrive{{0, out, -kWheelHeight}, {kHalf, out, kRest}};
    board.Turn(std::size_t(wheel - 1));
    game_.story.sound.Effect("aud_mmg_zz_boxes1_click_" + std::to_string(game_.scene.Random(1, 3)));
    co_await game_.scene.Animated(number, Property::Y, leave);
    game_.scene[number].Words(PlainFigures(Shown(wheel)));
    co_await game_.scene.Animated(number, Property::Y, arrive);
  }

  // The first wheel that is wrong.
  std::string NextPress() const override {
    for (int wheel = 1; wheel <= kWheels; ++wheel) {
      if (Shown(wheel) != NumberLock::kSolution[std::size_t(wheel - 1)]) return Button(wheel);
    }
    return "";
  }

  // The lid opens with its lock, and the wrapping paper is drawn aside.
  Task Celebrate() override {
    const std::string lid = Part("anm", "cap_open");
    for (const char* fixed :
         {"obj_boxes1_mmg", "obj_boxes1_items", "anm_boxes1_use_roller1", "anm_boxes1_use_spinner1"}) {
      game_.scene[fixed].AttachKeepingPlace(lid);
    }
    co_await game_.Play(lid, "aud_zz_boxes1_open_win");
    co_await game_.Play(Part("anm", "cap_open2"));
  }
};

}  // namespace

void AddBoxes(Game& game) { game.story.mini_games["boxes1"] = std::make_unique<Boxes>(game); }
