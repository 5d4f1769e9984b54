/*
 * Drives the cameo button at the bag. Whether speak_ is set decides what a press does: with it the
 * press runs it, without it the button only stirs. Activate sets it and lights the button, and
 * Click or Deactivate empties it again.
 */
#include "interface/skull_button.h"

#include <utility>

#include "interface/story_button.h"
#include "shell/game.h"

namespace {

constexpr const char* kSkullButton = "obj_int_button_skull";
constexpr const char* kSkullGlow = "spr_int_button_skull_focus";
constexpr const char* kActive = "anm_int_button_skull_active";
constexpr const char* kAppears = "anm_int_button_skull_appearance";

}  // namespace

Tasks& SkullButton::tasks() const { return game_.tasks(); }

void SkullButton::Init() {
  game_.interface.LoadWidget("button_skull");
  game_.scene["int_button_skull"].Attach("obj_int_inventory_skull");
  game_.interface.BindGlow(kSkullButton, kSkullGlow);
  game_.scene[kSkullButton].Opacity(0).Input(false).OnPress([this] { Click(); });
}

void SkullButton::Show() { ShowStoryButton(game_, "skull", true); }

Task SkullButton::FlyIn(std::string cameo) { return FlyIntoStoryButton(game_, "skull", std::move(cameo)); }

void SkullButton::Activate(std::function<void()> speak) {
  // While something waits to be said, a second speech is dropped and the first one stays.
  if (speak_) return;
  speak_ = std::move(speak);
  Show();
  LightStoryButton(game_, "skull", true);
}

void SkullButton::Deactivate() {
  speak_ = nullptr;
  LightStoryButton(game_, "skull", false);
  Show();
}

void SkullButton::Click() {
  if (!speak_) {
    Stir();
    return;
  }
  game_.interface.deploy_inv.Hide(true);
  game_.zones.CloseSubRoom(true);
  game_.scene[kSkullButton].Input(false);
  game_.scene.StopClip(kActive);
  game_.scene[kActive].Opacity(0);
  game_.scene[kAppears].Opacity(1);
  game_.scene.Play(kAppears, [this] { game_.scene[kAppears].Opacity(0); });
  // Emptied before the call, so that the speech itself can already activate the button again.
  std::exchange(speak_, nullptr)();
}

Task SkullButton::Stir() {
  return StirStoryButton(game_, "skull", "bbt_button_skull_idle", "aud_mirror_click_1");
}
