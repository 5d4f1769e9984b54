#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/cursors.h"
#include "story/mini_game.h"
#include "story/zone_work.h"

// The keypad of the ticket booth: its three buttons light three lamps, in one order only. Which of them comes
// next is kept in the record of its win.

namespace {

constexpr const char* kAmbience = "audio/level1/env/aud_zz_cashier1_env";
constexpr const char* kBoard = "obj_cashier1_mmg";
constexpr Board kAway{{0, 0}, {60, -130}}, kHere{{1, 1}, {0, 0}};

const std::vector<int> kSolution{3, 1, 2};

// The place in the solution that is to be played next.
Json& Next(Game& game) {
  Json& next = game.record.Events("std")["win_cashier1"]["value"];
  if (!next.is_number_integer() || next < 1 || next > kSolution.size()) next = 1;
  return next;
}

std::string Lamp(int number) { return "anm_cashier1_lamp_" + std::to_string(number); }

void ShowLamps(Game& game) {
  for (int lamp = 1; lamp <= int(kSolution.size()); ++lamp) {
    game.scene[Lamp(lamp)].Frame(lamp < Next(game) ? 100 : 0);
  }
}

// The keypad folds away, the shutter goes up, and the arm that barred it comes along.
Task OpenBooth(Game& game) {
  game.Lock(true);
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

Task PressButton(Game& game, int button) {
  const int next = Next(game);
  const bool is_right = button == kSolution[std::size_t(next - 1)];
  const std::string lamp = Lamp(is_right ? next : 0),
                    sound = is_right ? "aud_mmg_zz_cashier1_right" : "aud_mmg_zz_cashier1_wrong";
  game.Lock(true);
  co_await game.Play("anm_cashier1_button_" + std::to_string(button), "aud_mmg_zz_cashier1_click");
  co_await game.Play(lamp, sound);
  game.Lock(false);
  if (is_right && next == int(kSolution.size())) {
    OpenBooth(game);
  } else {
    Next(game) = is_right ? next + 1 : 1;
    ShowLamps(game);
  }
}

// The right buttons press themselves.
Task Skip(Game& game) {
  game.Lock(true);
  for (int lamp = Next(game); lamp <= int(kSolution.size()); ++lamp) {
    game.story.stage.AnimPlay(Lamp(lamp), {}, "aud_mmg_zz_cashier1_right");
  }
  co_await game.scene.Wait(1);
  OpenBooth(game);
}

void Reset(Game& game) {
  Next(game) = 1;
  ShowLamps(game);
}

// The keypad comes into view with the booth, and the ants can be heard until they are smoked out.
void EnterBooth(Game& game) {
  if (IsMiniGameRunning(game, "cashier1")) MiniGameShow(game, "cashier1");
  if (!game.progress.IsEventDone("use_smoker1")) game.story.sound.PlayAudio("env", kAmbience, true);
}

void LeaveBooth(Game& game) {
  MiniGameHide(game, "cashier1");
  game.story.sound.StopAudio("env", kAmbience);
}

}  // namespace

void StartCashier(Game& game) {
  MiniGameShow(game, "cashier1");
  Next(game) = 1;
  game.Lock(true);
  game.scene.Animate(kBoard, Property::Opacity, {{0, Curve::Smooth, 0}, {0.5, Curve::Smooth, 1}});
  ShowHideMmg(game, kBoard, kAway, kHere, [&game] { game.Lock(false); });
}

void BindCashier(Game& game) {
  for (int button = 1; button <= int(kSolution.size()); ++button) {
    game.scene["obj_cashier1_button_" + std::to_string(button)]
        .OnPress([&game, button] { PressButton(game, button); })
        .OnHover(HoverCursor(game, CURSOR_HAND));
  }
  // A saved game comes back in the middle of it.
  game.events.AddSubscriber(
      "win_cashier1",
      [&game] {
        if (!game.progress.IsEventDone("win_cashier1")) ShowLamps(game);
      },
      "rm_street1");
  game.events.AddSubscriber(
      "use_smoker1_beg", [&game] { game.story.sound.StopAudio("env", kAmbience); }, "rm_street1");

  Module& zone = game.modules["zz_cashier1"];
  zone.open = [&game, open = zone.open] {
    EnterBooth(game);
    if (open) open();
  };
  zone.pre_close = [&game] { LeaveBooth(game); };
  zone.skip = [&game] {
    if (IsMiniGameRunning(game, "cashier1")) Skip(game);
  };
  zone.reset = [&game] {
    if (IsMiniGameRunning(game, "cashier1")) Reset(game);
  };
}
