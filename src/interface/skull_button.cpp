#include "interface/skull_button.h"

#include <utility>

#include "shell/game.h"
#include "story/remarks.h"

namespace {

constexpr const char* kButton = "obj_int_button_skull";
constexpr const char* kGlow = "spr_int_button_skull_focus";
constexpr const char* kIdle = "anm_int_button_skull_idle";
constexpr const char* kActive = "anm_int_button_skull_active";
constexpr const char* kAppears = "anm_int_button_skull_appearance";

constexpr double kShrinkSeconds = 0.3, kFlightSeconds = 1, kLandSeconds = 0.3;

}  // namespace

Tasks& SkullButton::tasks() const { return game_.tasks(); }

void SkullButton::Init() {
  game_.interface.LoadWidget("button_skull");
  game_.scene["int_button_skull"].Attach("obj_int_inventory_skull");
  game_.interface.BindGlow(kButton, kGlow);
  game_.scene[kButton].Opacity(0).Input(false).OnPress([this] { Click(); });
}

void SkullButton::Show() { game_.scene[kButton].Opacity(1).Input(true); }

Task SkullButton::FlyIn(std::string cameo) {
  constexpr Curve linear = Curve::Linear, smooth = Curve::Smooth;
  Scene& scene = game_.scene;
  const auto place = [&scene](const std::string& object) {
    return scene.FromLayout(*scene.Find(Interface::int_top), scene.ToLayout(*scene.Find(object)));
  };
  game_.Lock(true);
  scene[cameo].AttachKeepingPlace(Interface::int_top).Input(false).Opacity(1);
  scene.Make("pfx_int_button_skull", Kind::Sparkle, cameo).Scale(2);
  const float size = scene[kIdle]->size.x / scene[cameo]->size.x;
  const std::vector<Key> shrink{{0, linear, 1}, {kShrinkSeconds, linear, size}},
      flight{{0, smooth, place(cameo)}, {kFlightSeconds, smooth, place(kButton)}},
      land{{0, linear, 0}, {kLandSeconds, linear, 1}};
  co_await scene.Animated(cameo, Property::Scale, shrink);
  game_.story.sound.PlayAudio("sfx", "audio/aud_morphing");
  co_await scene.Animated(cameo, Property::Position, flight);
  co_await scene.Animated(kButton, Property::Opacity, land);
  scene[cameo].Delete();
  game_.Lock(false);
}

void SkullButton::Activate(std::function<void()> speak) {
  if (speak_) return;
  speak_ = std::move(speak);
  Show();
  game_.scene[kIdle].Opacity(0);
  game_.scene[kActive].Opacity(1);
  game_.scene.Play(kActive, {}, true);
}

void SkullButton::Deactivate() {
  speak_ = nullptr;
  game_.scene.StopClip(kActive);
  game_.scene[kActive].Opacity(0);
  game_.scene[kIdle].Opacity(1);
  Show();
}

void SkullButton::Click() {
  if (!speak_) {
    Stir();
    return;
  }
  game_.interface.deploy_inv.Hide(true);
  game_.zones.CloseSubRoom(true);
  game_.scene[kButton].Input(false);
  game_.scene.StopClip(kActive);
  game_.scene[kActive].Opacity(0);
  game_.scene[kAppears].Opacity(1);
  game_.scene.Play(kAppears, [this] { game_.scene[kAppears].Opacity(0); });
  std::exchange(speak_, nullptr)();
}

Task SkullButton::Stir() {
  game_.scene[kButton].Input(false);
  game_.scene.StopTrack(kGlow, Property::Opacity);
  game_.scene[kGlow].Opacity(0);
  ShowBbt(game_, "bbt_button_skull_idle");
  co_await game_.Play(kIdle, "aud_mirror_click_1");
  game_.scene[kButton].Input(true);
}
