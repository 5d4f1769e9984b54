/*
 * A lock whose wheels are set one step at a time and then tested together. Dials knows the values
 * and the goals, and Ottoman moves the pictures to match. Turn changes one value; Try rolls the
 * wheels out, lights each as right or wrong, and either leaves them there as won or rolls them
 * home and clears the board. Solve sets the goals itself and then goes through the same Try.
 */
#include "levels/levelext/levelext.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// The lock of Richard's ottoman: three wheels under three toothed rails. Each is turned a twelfth at a time;
// then all of them roll, and a wheel is right when it arrives upright.

namespace {

constexpr int kDials = 3, kSteps = 12;
constexpr double kStepSeconds = 0.3, kRollSeconds = 0.5, kLightSeconds = 0.3;
constexpr float kStep = -0.523f;  // radians

// A rail's length in steps of its wheel, and where the wheel hangs at its two ends.
constexpr struct Rail {
  int steps;
  float from, to;
} kRails[kDials] = {{7, -40, 91}, {5, -39, 90}, {6, -40, 87}};

struct Dials {
  std::array<int, kDials> value{};  // how far each is turned
  bool is_tried = false;            // they have rolled from there

  void Turn(int dial) { value[std::size_t(dial)] = (value[std::size_t(dial)] + 1) % kSteps; }
  // Rolling adds the rail's steps to those already dialled, and the sum must be a full twelve to
  // arrive upright. The first rail has 7 steps, so its wheel must be set to 5; the others need 7
  // and 6.
  static int Goal(int dial) { return kSteps - kRails[dial].steps; }
  bool IsRight(int dial) const { return value[std::size_t(dial)] == Goal(dial); }
  int FirstWrong() const {
    int dial = 0;
    while (dial < kDials && IsRight(dial)) ++dial;
    return dial;
  }
  // Right values alone don't win, for the wheels must have rolled from them. The record keeps
  // value and not is_tried, so a board read back waits for another try.
  bool IsWon() const { return is_tried && FirstWrong() == kDials; }
  bool IsSound() const {
    return std::all_of(value.begin(), value.end(), [](int n) { return n >= 0 && n < kSteps; });
  }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Dials, value)

class Ottoman : public BoardGame<Dials> {
 public:
  explicit Ottoman(Game& game) : BoardGame(game, "zz_ottoman4", "rm_den4") {
    for (int dial = 0; dial < kDials; ++dial) {
      BindRepeated(Button(dial), [this, dial] { return Turn(dial); });
    }
    Bind(Part("obj", "mmg_button_start"), [this] { return Try(); });
  }

 private:
  std::string Button(int dial) const { return Part("obj", "mmg_button", dial + 1); }
  std::string Dial(int dial) const { return Part("obj", "mmg_item", dial + 1); }
  float Angle(int dial) const { return float(board.value[std::size_t(dial)]) * kStep; }

  void Draw() override {
    for (int dial = 0; dial < kDials; ++dial) {
      game_.scene[Dial(dial)].Rotation(Angle(dial)).X(kRails[dial].from);
    }
    Light(false);
  }

  void Light(bool on) {
    game_.scene[Part("spr", "mmg_button_start")].Opacity(0);
    for (int dial = 0; dial < kDials; ++dial) {
      const std::string lamp = Part("spr", "mmg_item", dial + 1);
      game_.scene[lamp + "_right"].Opacity(on && board.IsRight(dial) ? 1 : 0);
      game_.scene[lamp + "_wrong"].Opacity(on && !board.IsRight(dial) ? 1 : 0);
    }
  }

  Scene::Awaiter Rotate(int dial, float from, float to, double seconds) {
    return game_.scene.Animated(Dial(dial), Property::Rotation, {{0, smooth, from}, {seconds, smooth, to}});
  }

  Task Turn(int dial) {
    const float from = Angle(dial);
    board.Turn(dial);
    game_.scene.Animate(Part("spr", "mmg_button", dial + 1) + "_light", Property::Opacity,
                        {{0, smooth, 0}, {kStepSeconds / 2, smooth, 1}, {kStepSeconds, smooth, 0}});
    game_.story.sound.Effect("aud_mmg_zz_ottoman4_click");
    // The target is one step on from the old angle, not the board's new one. From 11 the value
    // wraps to 0, and the wheel goes from -5.753 to -6.276 instead of spinning all the way back;
    // only then is it set to 0.
    co_await Rotate(dial, from, from + kStep, kStepSeconds);
    game_.scene[Dial(dial)].Rotation(Angle(dial));
  }

  // All of them along their rails, or home again.
  Task Roll(bool away) {
    for (int dial = 0; dial < kDials; ++dial) {
      const Rail& rail = kRails[dial];
      // Both directions are reckoned from the board, so it must keep its values until the wheels
      // are home. Home is 0 and not the dialled angle, to agree with the cleared board that
      // follows.
      const float begun = Angle(dial), arrived = begun + float(rail.steps) * kStep;
      const float home = away ? begun : 0;
      game_.scene.Animate(
          Dial(dial), Property::Rotation,
          {{0, smooth, away ? begun : arrived}, {kRollSeconds, smooth, away ? arrived : home}});
      game_.scene.Animate(
          Dial(dial), Property::X,
          {{0, smooth, away ? rail.from : rail.to}, {kRollSeconds, smooth, away ? rail.to : rail.from}});
    }
    game_.story.sound.Effect(away ? "aud_mmg_zz_ottoman4_play" : "aud_mmg_zz_ottoman4_move");
    co_await game_.scene.Wait(kRollSeconds);
  }

  // After a wrong try every wheel hangs as it did in the beginning, the right ones too.
  Task Try() {
    game_.scene[Part("spr", "mmg_button_start")].Opacity(1);
    Task rolled = Roll(true);
    co_await rolled;
    Light(true);
    board.is_tried = true;
    if (board.IsWon()) co_return;
    co_await game_.scene.Wait(kLightSeconds);
    Light(false);
    Task returned = Roll(false);
    co_await returned;
    board = {};
  }

  Task Solve() override {
    for (int dial = 0; dial < kDials; ++dial) {
      // Started without waiting, so that the wheels turn together. The present angle is read here,
      // before the next line replaces the value.
      Rotate(dial, Angle(dial), float(Dials::Goal(dial)) * kStep, kRollSeconds).start([] {});
      board.value[std::size_t(dial)] = Dials::Goal(dial);
    }
    co_await game_.scene.Wait(kRollSeconds);
    Task tried = Try();
    co_await tried;
  }

  Task Celebrate() override {
    game_.scene[Part("obj", "mmg")].Opacity(0);
    co_await game_.Play(Part("anm", "win"), "aud_mmg_zz_ottoman4_win");
  }

  std::string NextPress() const override {
    // FirstWrong gives kDials when no wheel is wrong, which leaves the start button as the next
    // press.
    const int wrong = board.FirstWrong();
    return wrong < kDials ? Button(wrong) : Part("obj", "mmg_button_start");
  }
};

}  // namespace

void AddOttoman(Game& game) { game.story.mini_games["ottoman4"] = std::make_unique<Ottoman>(game); }
