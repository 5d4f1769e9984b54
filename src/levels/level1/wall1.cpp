/*
 * Lets the player drag the portrait along the wall and ends the puzzle as soon as it touches its
 * old place. BindWall ties the drag to Carry, Carry keeps the portrait within bounds and starts
 * Fit, and Fit plays the ending and completes win_wall1. No drop is needed to win.
 */
#include <algorithm>

#include "interface/cursors.h"
#include "levels/level1/level1.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "story/remarks.h"

// The portrait can be taken off its hook and carried along the museum's wall. Where it used to hang, the wall
// knows it, and opens.

namespace {

constexpr const char* kPortrait = "anm_museum1_use_portrait1";
constexpr const char* kPlace = "obj_museum1_use_portrait1_2";
constexpr Rect kWall{60, 120, 900, 420};  // it never comes to lie under a button

Task Fit(Game& game) {
  const std::vector<Key> home{{0, smooth, game.scene[kPortrait]->position},
                              {0.3, smooth, game.scene[kPlace]->position}},
      fade{{0, smooth, 1}, {0.5, smooth, 0}};
  // The drag and the input end before the first wait, so that no further move can start a second
  // Fit.
  game.scene.StopDrag();
  game.Lock(true);
  game.scene[kPortrait].Input(false);
  co_await game.scene.Animated(kPortrait, Property::Position, home);
  game.story.sound.Effect("aud_rm_museum1_portrait_win");
  // Not waited for: the place fades in the same half second as the portrait.
  game.scene.Fade(kPlace, 0, 0.5);
  co_await game.scene.Animated(kPortrait, Property::Opacity, fade);
  co_await game.Play("anm_museum1_wall", "aud_rm_museum1_open_cell");
  game.Lock(false);
  game.complete("win_wall1");
  ShowBbt(game, "bbt_museum1_wall1");
}

void Carry(Game& game) {
  const Point at = game.scene.PointerIn("rm_museum1");
  // The wall reaches from 60 to 960 across and from 120 to 540 down, so a pointer at (1000, 50)
  // leaves the portrait at (960, 120).
  game.scene[kPortrait].Position({std::clamp(at.x, kWall.x, kWall.x + kWall.w),  //
                                  std::clamp(at.y, kWall.y, kWall.y + kWall.h)});
  if (game.scene.IsOver(kPortrait, kPlace)) Fit(game);
}

}  // namespace

void StartWall(Game& game) {
  game.progress.SetEventStart("win_wall1");
  game.progress.EventRecord("win_wall1")["win"] = false;
}

void BindWall(Game& game) {
  game.scene[kPortrait].Draggable(true).OnHover(HoverCursor(game, CURSOR_HAND));
  if (Object* const portrait = game.scene.Find(kPortrait)) {
    portrait->on.drag_start = [&game] { game.story.sound.Effect("aud_rm_museum1_portrait_take"); };
    portrait->on.drag_move = [&game] { Carry(game); };
    portrait->on.drop = [&game] { game.story.sound.Effect("aud_rm_museum1_portrait_drop"); };
  }
  HintRecord hint = {.type = "use", .thing = kPortrait, .place = kPlace, .room = "rm_museum1"};
  game.story.walkthrough.AddStep({"win_wall1", "rm_museum1", {"use_portrait1"}}, hint);
}
