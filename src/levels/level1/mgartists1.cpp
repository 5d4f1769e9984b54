/*
 * Plays a matching game: sixteen buttons, and eight shadows that come up one at a time. Playbill
 * holds the rules and the state, and Artists shows them. A press changes the board first and is
 * animated afterwards, while Draw can set lamps and shadows from the board alone.
 */
#include "levels/level1/mgartists1.h"

#include "levels/level1/level1.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// The playbill behind the theatre's doors, which has lost its names: whose shadow is it?

namespace {

constexpr int kButtons = 16;
constexpr double kGlow = 0.3, kFade = 0.3, kSkip = 1, kBow = 1;

class Artists : public BoardGame<Playbill> {
 public:
  explicit Artists(Game& game) : BoardGame(game, "mg_mgartists1", "rm_street1") {
    KeepSolved();
    for (int button = 1; button <= kButtons; ++button) {
      Bind(
          Part("obj", "button", button), [this, button] { return Press(button); }, Light(button));
    }
  }

 private:
  std::string Light(int button) const { return Part("spr", "button", button) + "_light"; }
  std::string Shadow(int player) const { return Part("vid", "item", player); }
  std::string Lamp(int player) const { return Part("obj", "lamp", player); }

  void Draw() override {
    for (int player = 1; player <= Playbill::kPlayers; ++player) {
      // With player 4 on the bill, lamps 1 to 3 are lit and only shadow 4 is visible.
      game_.scene[Lamp(player)].Opacity(player <= board.CountKnown() ? 1 : 0);
      game_.scene[Shadow(player)].Opacity(player == board.current ? 1 : 0).Frame(100);
    }
  }

  void Opened() override { game_.story.sound.Effect("aud_mg_mgartists1_appear"); }
  Task Appear() override { co_await game_.Play(Shadow(1)); }

  Task Press(int button) {
    // Kept because a right press moves board.current on: after player 3 is named it is 4, yet it
    // is lamp 3 that lights and shadow 3 that goes.
    const int player = board.current;
    const bool is_right = board.Press(button);
    const std::string light = Light(button), folder = "levels/level1/mg_mgartists1/";
    const std::vector<Key> flash{{0, smooth, 0}, {kGlow, smooth, 1}, {2 * kGlow, smooth, 0}};
    game_.story.sound.Effect(is_right ? "aud_mg_mgartists1_right" : "aud_mg_mgartists1_wrong");
    game_.scene[light].Picture(folder + (is_right ? "glow_green" : "glow_red"));
    co_await game_.scene.Animated(light, Property::Opacity, flash);
    // The same sprite was given to Bind as the button's light, so its usual picture is put back
    // before either way out.
    game_.scene[light].Picture(folder + "glow_select");
    if (!is_right) co_return;

    const std::vector<Key> rise{{0, smooth, 0}, {kFade, smooth, 1}};
    co_await game_.scene.Animated(Lamp(player), Property::Opacity, rise);
    // After the last player there is no next shadow to play.
    if (board.IsWon()) co_return;
    game_.scene[Shadow(player)].Opacity(0);
    co_await game_.Play(Shadow(board.current), "aud_mg_mgartists1_change");
  }

  Task Clear() override {
    // With the first player up no lamp is lit and the right shadow is already there. The rest
    // reads the old position, so the board must not be reset before this has run.
    if (board.current == 1) co_return;
    const std::vector<Key> fade{{0, smooth, 1}, {kFade, smooth, 0}};
    for (int player = 1; player < board.current; ++player) game_.scene[Lamp(player)].Opacity(0);
    game_.story.sound.Effect("aud_mg_mgartists1_dissappear");
    co_await game_.scene.Animated(Shadow(board.current), Property::Opacity, fade);
    co_await game_.Play(Shadow(1));
  }

  Task Solve() override {
    for (int player = board.current; player <= Playbill::kPlayers; ++player) {
      game_.scene.Fade(Lamp(player), 1, kSkip, smooth);
    }
    // IsWon looks only at is_last_known; current has to stay within the eight players as well.
    board = {.current = Playbill::kPlayers, .is_last_known = true};
    co_await game_.scene.Wait(kSkip);
  }

  // All eight take a bow, and their lamps stay lit.
  Task Celebrate() override {
    for (const char* what : {"shadows", "buttons"}) game_.scene.Fade(Part("obj", what), 0, kBow, smooth);
    co_await game_.Play(Part("anm", "win"), "aud_mg_mgartists1_win");
    co_await game_.scene.Wait(kBow);
  }

  void DrawWon() override {
    game_.scene[Part("obj", "buttons")].Delete();
    for (int player = 1; player <= Playbill::kPlayers; ++player) game_.scene[Lamp(player)].Opacity(1);
    game_.scene[Part("anm", "win")].Opacity(1).Frame(100);
  }
};

}  // namespace

void AddArtists(Game& game) { game.story.mini_games["mgartists1"] = std::make_unique<Artists>(game); }
