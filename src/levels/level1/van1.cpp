#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/cursors.h"
#include "story/remarks.h"

// The parchment in the van looks empty. Strokes of the make-up brush bring out what is written on it; how
// many there have been is kept in the record of its win.

namespace {

constexpr int kStrokes = 54;
constexpr double kStrokeSeconds = 0.05;  // faster strokes count as one
constexpr const char* kLoop = "audio/level1/sfx/aud_mmg_zz_van1_loop";
constexpr const char* kBrush = "spr_van1_brush";
constexpr const char* kPaper = "obj_van1_paper";
constexpr const char* kWriting = "anm_van1_writing";
constexpr const char* kPause = "tmr_van1_stroke";

// The brush in the player's hand.
struct Hold {
  Point home, last_stroke;
  bool is_heard = false;
};

Json& Strokes(Game& game) {
  Json& strokes = game.record.Events("std")["win_van1"]["value"];
  if (!strokes.is_number_integer() || strokes < 0 || strokes >= kStrokes) strokes = 0;
  return strokes;
}

void Hear(Game& game, Hold& hold, bool on) {
  if (hold.is_heard == on) return;
  hold.is_heard = on;
  if (on) {
    game.story.sound.PlayAudio("sfx", kLoop, true);
  } else {
    game.story.sound.StopAudio("sfx", kLoop);
  }
}

void Take(Game& game, Hold& hold) {
  hold.last_stroke = game.scene.pointer();
  game.story.sound.Effect("aud_mmg_zz_van1_click");
  Hear(game, hold, true);
}

void Rub(Game& game, Hold& hold) {
  Scene& scene = game.scene;
  const Point pointer = scene.pointer();
  scene[kBrush].Position(scene.FromLayout(*scene.Find("zz_van1"), pointer));
  const bool is_on_paper = scene.IsOver(kBrush, kPaper);
  Hear(game, hold, is_on_paper);
  if (!is_on_paper || scene.TimerLeft(kPause) > 0 || pointer == hold.last_stroke) return;

  hold.last_stroke = pointer;
  scene.SetTimer(kPause, kStrokeSeconds, {}, kBrush);
  const int strokes = Strokes(game).get<int>() + 1;
  scene[kWriting].Frame(strokes);
  if (strokes < kStrokes) {
    Strokes(game) = strokes;
    return;
  }
  scene.StopDrag();
  Hear(game, hold, false);
  game.complete("win_van1");
}

// It is put back where it can be found.
void LayDown(Game& game, Hold& hold) {
  Hear(game, hold, false);
  game.scene[kBrush].Position(hold.home);
  ShowBbt(game, "bbt_van1_mmg_van1");
}

}  // namespace

void StartVan(Game& game) {
  game.progress.SetEventStart("win_van1");
  Strokes(game) = 0;
}

void BindVan(Game& game) {
  const auto hold = std::make_shared<Hold>();
  hold->home = game.scene[kBrush]->position;
  game.scene[kBrush].Draggable(true).OnHover(HoverCursor(game, CURSOR_HAND));
  if (Object* const brush = game.scene.Find(kBrush)) {
    brush->on.drag_start = [&game, hold] { Take(game, *hold); };
    brush->on.drag_move = [&game, hold] { Rub(game, *hold); };
    brush->on.drop = [&game, hold] { LayDown(game, *hold); };
  }
  // A saved game comes back in the middle of it.
  game.events.AddSubscriber(
      "win_van1",
      [&game] {
        if (!game.progress.IsEventDone("win_van1")) game.scene[kWriting].Frame(Strokes(game).get<int>());
      },
      "rm_street1");
}
