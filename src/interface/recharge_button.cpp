/*
 * Runs a button that reports its presses and has to recharge after use. A named scene timer holds
 * the recharge, and GetTime turns what is left of it into a share of full_seconds_; the light, the
 * glow and the reported state all follow from that share. Reload sets or stops the timer, and Draw
 * then repeats itself until the button is charged. Hint and skip run the same code and differ only
 * in their Manner, whose name is also part of the names of objects, timers and settings.
 */
#include "interface/recharge_button.h"

#include <algorithm>
#include <cmath>

#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr double kUsualSeconds = 60;
constexpr double kDrawSeconds = 0.03;
constexpr double kRechargeSeconds = 0.5, kPulseSeconds = 2.4, kAgainSeconds = 0.35;
constexpr float kFace = 52;  // the round face reaches so far from its middle

}  // namespace

const RechargeButton::Manner RechargeButton::kHint{.name = "hint",
                                                   .message = "Event_ButtonHint_Click",
                                                   .field = "hint_state",
                                                   .not_ready = "hnt_not_ready",
                                                   .sounds = {"audio/aud_hint_open", "audio/aud_hinton_sfx"},
                                                   .longest = 5,
                                                   .cut_when_free = true,
                                                   .developer_key = 'H'};
const RechargeButton::Manner RechargeButton::kSkip{.name = "skip",
                                                   .message = "Event_ButtonSkip_Click",
                                                   .field = "skip_ready",
                                                   .not_ready = "str_skip_not_ready",
                                                   .sounds = {},
                                                   .longest = 15,
                                                   .cut_when_free = false,
                                                   .developer_key = 'S'};

// For the hint, Object("spr", "_ready") gives spr_int_button_hint_ready.
std::string RechargeButton::Object(const std::string& kind, const std::string& part) const {
  return kind + "_int_button_" + manner_.name + part;
}

void RechargeButton::Init(float depth) {
  const std::string widget = "button_" + manner_.name, button = Object("obj");
  game_.interface.LoadWidget(widget);
  game_.interface.WidgetAdd(widget, depth);
  reveal_.Init(game_.scene, "int_" + widget + "_impl", {});
  game_.interface.BindGlow(button, Object("spr", "_focus"));
  game_.scene[button].OnPress([this] {
    const std::string again = Object("tmr", "_again");
    if (game_.scene.TimerLeft(again) > 0) return;  // a quick double press asks, and costs, once
    game_.scene.SetTimer(again, kAgainSeconds, [] {});
    game_.messages.Send(manner_.message, {{manner_.field, IsCharged()}});
  });

  // The pulse loops from the start, also while the button recharges; Draw merely decides whether
  // it is seen.
  game_.scene.Animate(Object("spr", "_ready"), Property::Opacity,
                      {{0, smooth, 0.5}, {kPulseSeconds / 2, smooth, 1}, {kPulseSeconds, smooth, 0.5}}, {},
                      true);
  game_.scene[Object("spr", "_spent")].Opacity(0);
  Draw();

  subscriptions_.push_back(
      game_.messages.Subscribe("Command_Interface_UpdateGameMode",
                               [this](const Messages::Fields& fields) { UpdateGameMode(fields["mode"]); }));
  if (!game_.app.config.Is("developer")) return;
  subscriptions_.push_back(game_.messages.Subscribe("Event_Key", [this](const Messages::Fields& fields) {
    if (fields["key"] == manner_.developer_key) Reload(0);
  }));
}

// --- The recharge. Its clock is the level's: it goes on while the button is hidden, and stands still with
// the game.

bool RechargeButton::HasOwnTime() const {
  return game_.record.GetGameMode() == GameMode::Custom && game_.record.IsCustomOn(manner_.name) &&
         game_.record.kx_global.contains("gamemode_custom");
}

double RechargeButton::FullTime() const {
  if (HasOwnTime()) {
    return game_.record.kx_global.at("gamemode_custom").value(manner_.name + "_value", kUsualSeconds);
  }
  const bool is_casual = game_.record.GetGameMode() == GameMode::Casual;
  const std::string key = manner_.name + (is_casual ? "_seconds_casual" : "_seconds_adv");
  // Casual mode has a key of its own and is halved on top of that: without an entry, 60 seconds
  // become 30.
  return game_.app.config.Number(key, kUsualSeconds) / (is_casual ? 2 : 1);
}

void RechargeButton::Reload(double fraction) {
  const double full = FullTime();
  // Whole seconds only: half of 45 gives 22, and less than one second gives 0, which means ready
  // at once.
  double left = std::floor(std::clamp(fraction, 0.0, 1.0) * std::max(0.0, full));
  const bool is_cut = game_.app.config.Is("freetoplay") == manner_.cut_when_free;
  // Cuts the time left but not the full time. A hint of 60 seconds that is cut to 5 starts with 5
  // / 60 to go, so its light is nearly full from the beginning. A time the player has set is not
  // cut.
  if (is_cut && !HasOwnTime()) left = std::min(left, manner_.longest);
  const std::string timer = Object("tmr", "_reload");
  if (left > 0) {
    full_seconds_ = full;
    game_.scene.SetTimer(timer, left, [this] { Charged(); });
  } else {
    // Ready without passing through Charged, so no sound is played.
    game_.scene.StopTimer(timer);
  }
  Draw();
}

double RechargeButton::GetTime() const {
  // Before the first recharge full_seconds_ is 0; the test avoids dividing by it and makes the
  // button count as charged.
  return full_seconds_ > 0 ? game_.scene.TimerLeft(Object("tmr", "_reload")) / full_seconds_ : 0;
}

void RechargeButton::Charged() {
  Draw();
  for (const std::string& sound : manner_.sounds) game_.story.sound.PlayAudio("sfx", sound);
}

void RechargeButton::Spend() {
  const std::string flash = Object("spr", "_spent");
  game_.scene.Animate(flash, Property::Opacity,
                      {{0, Curve::Accelerating, 1}, {kRechargeSeconds, Curve::Accelerating, 0}});
  game_.scene.Animate(flash, Property::Scale,
                      {{0, Curve::Decelerating, 0.6}, {kRechargeSeconds, Curve::Decelerating, 1.3}});
  // The flash runs beside the recharge, which begins at once and not after it.
  Reload(1);
}

// --- The look

// The light rises in it as the recharge goes on.
void RechargeButton::Draw() {
  // The visible part grows from the bottom of a face 104 high: with a quarter of the time to go it
  // is 78 high and starts at y -26.
  const float height = 2 * kFace * float(1 - GetTime());
  const bool is_lit = game_.record.HasHelp(manner_.name);
  game_.scene[Object("spr", "_full")].Clip(Rect{-kFace, kFace - height, 2 * kFace, height}).Visible(is_lit);
  game_.scene[Object("spr", "_ready")].Visible(is_lit && IsCharged());
  if (!IsCharged()) {
    // Draw sets itself up again while the recharge lasts, and the chain ends with the first call
    // that finds the button charged.
    game_.scene.SetTimer(Object("tmr", "_reload_anim"), kDrawSeconds, [this] { Draw(); });
  } else if (game_.interface.dialog.dialog_id() == manner_.not_ready) {
    game_.interface.dialog.DialogHide();
  }
}

// A recharge under way keeps its share of the time, which is another one now.
void RechargeButton::UpdateGameMode(int mode) {
  // With 30 of 60 seconds to go and a new full time of 30, the share of one half gives 15. The
  // share is taken before Reload replaces full_seconds_. A charged button stays charged, and a
  // change to Hardcore leaves the timer as it is.
  if (!IsCharged() && mode != int(GameMode::Hardcore)) Reload(GetTime());
  Draw();
}
