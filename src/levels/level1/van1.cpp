/*
 * Counts the strokes of a brush over the paper and shows the writing one frame further for each.
 * Dragging drives it: Take starts the sound, Rub moves the brush and counts, and LayDown puts the
 * brush back. The count lives in the board, so the picture can be drawn from it at any time.
 */
#include "interface/cursors.h"
#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/answers.h"
#include "story/puzzles/mini_game.h"
#include "story/remarks.h"

// The parchment in the van looks empty. Strokes of the make-up brush bring out what is written on it.

namespace {

// The first stroke counts at once, so 54 strokes take at least 53 pauses, or 2.65 seconds.
constexpr double kStrokeSeconds = 0.05;  // faster strokes count as one
constexpr const char* kLoop = "audio/level1/sfx/aud_mmg_zz_van1_loop";
constexpr const char* kBrush = "spr_van1_brush";
constexpr const char* kPaper = "obj_van1_paper";
constexpr const char* kPause = "tmr_van1_stroke";

struct Writing {
  static constexpr int kStrokes = 54;
  int value = 0;  // strokes so far

  bool IsWon() const { return value >= kStrokes; }
  // A full count is a win and not a sound board: 53 passes, 54 doesn't.
  bool IsSound() const { return value >= 0 && value < kStrokes; }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Writing, value)

class Van : public BoardGame<Writing> {
 public:
  explicit Van(Game& game) : BoardGame(game, "zz_van1", "rm_street1", Help::None) {
    // Read before any drag can move the brush, because LayDown returns it here.
    home_ = game.scene[kBrush]->position;
    game.scene[kBrush].Draggable(true).OnHover(HoverCursor(game, CURSOR_HAND));
    if (Object* const brush = game.scene.Find(kBrush)) {
      brush->on.drag_start = [this] { Take(); };
      brush->on.drag_move = [this] { Rub(); };
      brush->on.drop = [this] { LayDown(); };
    }
    // Whoever rubs the paper means the brush, once nothing else lies there.
    game.scene[kPaper].Depth(-1).OnPress([this] {
      const bool is_there = game_.scene.HasObject(kBrush) && game_.scene[kBrush]->input;
      is_there ? game_.scene.StartDrag(kBrush) : AnswerPress(game_);
    });
  }

 private:
  void Draw() override { game_.scene["anm_van1_writing"].Frame(board.value); }

  void Hear(bool on) {
    // Rub calls this on every move, and without the check the loop would be started over and over.
    if (is_heard_ == on) return;
    is_heard_ = on;
    if (on) {
      game_.story.sound.PlayAudio("sfx", kLoop, true);
    } else {
      game_.story.sound.StopAudio("sfx", kLoop);
    }
  }

  void Take() {
    // A first move that stays on this point is no stroke.
    last_stroke_ = game_.scene.pointer();
    game_.story.sound.Effect("aud_mmg_zz_van1_click");
    Hear(true);
  }

  void Rub() {
    Scene& scene = game_.scene;
    const Point pointer = scene.pointer();
    scene[kBrush].Position(scene.PointerIn("zz_van1"));
    const bool is_on_paper = scene.IsOver(kBrush, kPaper);
    Hear(is_on_paper);
    if (!is_on_paper || scene.TimerLeft(kPause) > 0 || pointer == last_stroke_) return;

    last_stroke_ = pointer;
    // The timer does nothing when it runs out; Rub only asks for the time left.
    scene.SetTimer(kPause, kStrokeSeconds, {}, kBrush);
    ++board.value;
    Draw();
    if (board.IsWon()) {
      scene.StopDrag();
      Hear(false);
    }
    Moved();
  }

  // It is put back where it can be found.
  void LayDown() {
    Hear(false);
    game_.scene[kBrush].Position(home_);
    ShowBbt(game_, "bbt_van1_mmg_van1");
  }

  Point home_, last_stroke_;
  bool is_heard_ = false;
};

}  // namespace

void AddVan(Game& game) { game.story.mini_games["van1"] = std::make_unique<Van>(game); }
