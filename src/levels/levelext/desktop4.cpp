/*
 * Lets the player paint a window pane by pane. A press on a colour goes to Choose, which stores it
 * in the board and moves the brush; a press on a pane goes to Paint, which writes the stored
 * colour into the board. Draw reads the picture back from the board, so tints and brush position
 * follow from that one state. The animations start from the old tint, which has to be taken before
 * the board changes.
 */
#include "levels/levelext/desktop4.h"

#include "levels/levelext/levelext.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// On Eleanor's desk lies a window that has lost its colours.

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Panes, items, color)

namespace {

constexpr double kPaintSeconds = 0.3, kSkipSeconds = 2;

// Bare glass, and the colours of the palette with the places where the brush rests in them.
constexpr Tint kTints[] = {{1, 1, 1},
                           {176 / 256.0f, 69 / 256.0f, 60 / 256.0f},
                           {154 / 256.0f, 134 / 256.0f, 75 / 256.0f},
                           {58 / 256.0f, 89 / 256.0f, 48 / 256.0f},
                           {93 / 256.0f, 85 / 256.0f, 176 / 256.0f}};
// Entry 0 only fills the place, so that a colour's number can serve as the index; IsSound demands
// a colour from 1 to 4.
constexpr Point kRests[] = {{}, {1, 14}, {141, -36}, {253, -79}, {243, 34}};

class Window : public BoardGame<Panes> {
 public:
  explicit Window(Game& game) : BoardGame(game, "zz_desktop4", "rm_office4") {
    KeepSolved();
    for (int pane = 1; pane <= Panes::kPanes; ++pane) {
      BindRepeated(Pane(pane), [this, pane] { return Paint(pane); });
    }
    for (int colour = 1; colour <= Panes::kColours; ++colour) {
      BindRepeated(Part("obj", "color", colour), [this, colour] { return Choose(colour); });
    }
    Draw();
  }

 private:
  std::string Pane(int pane) const { return Part("spr", "item", pane); }
  Tint TintOf(int pane) const { return kTints[board.ColourOf(pane)]; }

  void Draw() override {
    for (int pane = 1; pane <= Panes::kPanes; ++pane) game_.scene[Pane(pane)].Colour(TintOf(pane));
    game_.scene[brush_].Position(kRests[board.color]);
  }
  // It can be admired as it was painted.
  void DrawWon() override {
    Draw();
    for (const char* done : {"mmg", "colors"}) game_.scene[Part("obj", done)].Input(false);
  }

  void Change(int pane, Tint from) {
    game_.scene.Animate(Pane(pane), Property::Tint,
                        {{0, smooth, from}, {kPaintSeconds, smooth, TintOf(pane)}});
  }

  Task Paint(int pane) {
    // Taken before the board changes, because Change reads the goal from the board: a bare pane
    // painted with colour 2 runs from kTints[0] to kTints[2].
    const Tint before = TintOf(pane);
    board.Paint(pane);
    game_.story.sound.Effect("aud_mmg_zz_desktop4_draw");
    Change(pane, before);
    co_await game_.scene.Wait(kPaintSeconds);
    // Two bare neighbours would count as alike, so the check waits for a full board. On a won
    // board no pane touches its like, and nothing flickers.
    if (board.IsPainted()) ShowMistakes();
  }

  // The whole window is painted, and yet the lid stays shut: the panes that touch their like flicker.
  void ShowMistakes() {
    for (int pane = 1; pane <= Panes::kPanes; ++pane) {
      if (!board.TouchesItsLike(pane)) continue;
      game_.scene.Animate(
          Pane(pane), Property::Opacity,
          {{0, smooth, 1}, {0.3, smooth, 0.3}, {0.6, smooth, 1}, {0.9, smooth, 0.3}, {1.2, smooth, 1}});
    }
  }

  Task Choose(int colour) {
    // The colour already held causes neither sound nor fading.
    if (colour == board.color) co_return;
    board.color = colour;
    game_.story.sound.Effect("aud_mmg_zz_desktop4_move");
    const std::vector<Key> away{{0, smooth, 1}, {kPaintSeconds, smooth, 0}},
        back{{0, smooth, 0}, {kPaintSeconds, smooth, 1}};
    // The brush jumps to its new rest while it can't be seen: 0.3 seconds to fade out, then 0.3 to
    // come back.
    co_await game_.scene.Animated(brush_, Property::Opacity, away);
    game_.scene[brush_].Position(kRests[colour]);
    co_await game_.scene.Animated(brush_, Property::Opacity, back);
  }

  Task Solve() override {
    const Panes before = board;
    board.Solve();
    // The panes change together within 0.3 seconds; the rest of the two seconds leaves the
    // solution to be looked at.
    for (int pane = 1; pane <= Panes::kPanes; ++pane) Change(pane, kTints[before.ColourOf(pane)]);
    co_await game_.scene.Wait(kSkipSeconds);
  }

  Task Celebrate() override { co_await game_.Play(Part("anm", "cap_open"), "aud_zz_desktop4_open_picture"); }

  const std::string brush_ = Part("spr", "brush");
};

}  // namespace

void AddWindow4(Game& game) { game.story.mini_games["desktop4"] = std::make_unique<Window>(game); }
