#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"
#include "story/zone_work.h"

// The keypad of the ticket booth comes into view when it is dusted, and takes the shutter with it when it is
// solved.

namespace {

constexpr const char* kBoard = "obj_cashier1_mmg";
constexpr Board kAway{{0, 0}, {60, -130}}, kHere{{1, 1}, {0, 0}};

}  // namespace

// The keypad folds away, the shutter goes up, and the arm that barred it comes along.
Task OpenCashier(Game& game) {
  game.Lock(true);
  game.interface.blackbartext.Hide();  // the order is no longer needed
  game.scene["spr_cashier1_lamps"].Opacity(1);
  game.scene.Animate(kBoard, Property::Opacity, {{0, Curve::Smooth, 1}, {0.5, Curve::Smooth, 0}});
  ShowHideMmg(game, kBoard, kHere, kAway);
  co_await game.scene.Wait(0.5);
  if (!game.progress.IsEventDone("get_mechanicalarm1")) game.story.stage.Take("get_mechanicalarm1");
  co_await game.Play("anm_cashier1_open", "aud_zz_cashier1_open_win");
  game.Lock(false);
  MiniGameHide(game, "cashier1");
  game.complete("win_cashier1");
  game.story.achievements.PassingMgWin("cashier1");
}

void StartCashier(Game& game) {
  MiniGameShow(game, "cashier1");
  game.Lock(true);
  game.scene.Animate(kBoard, Property::Opacity, {{0, Curve::Smooth, 0}, {0.5, Curve::Smooth, 1}});
  ShowHideMmg(game, kBoard, kAway, kHere, [&game] { game.Lock(false); });
}

// The keypad comes into view with the booth.
void BindCashier(Game& game) {
  Module& zone = game.modules["zz_cashier1"];
  zone.open = [&game, open = zone.open] {
    if (IsMiniGameRunning(game, "cashier1")) MiniGameShow(game, "cashier1");
    open();
  };
  zone.pre_close = [&game, close = zone.pre_close] {
    MiniGameHide(game, "cashier1");
    close();
  };
}
