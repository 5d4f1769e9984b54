/*
 * Shows the energy left as a number and a bar, with the time until more comes, in a panel that
 * slides in from above. The first request to show it loads the widget; from then on a tick and the
 * platform's energy messages redraw it. Draw asks the platform for the balance each time, so no
 * copy here can grow old.
 */
#include "interface/energy_panel.h"

#include <algorithm>

#include "interface/clock_text.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kPanel = "int_energy_panel";
constexpr const char* kTick = "anm_energy_panel_tick";
constexpr float kX = 134, kHiddenY = -50, kShownY = 42;
constexpr float kBar = 120;
constexpr double kSlideSeconds = 0.3;
constexpr float kBelowWheel = 0.5f;  // which turns while the network is looked for

}  // namespace

EnergyPanel::EnergyPanel(Game& game) : game_(game) {
  game.port.panels["energy_panel"] = [this](const std::string& action, const std::string&) {
    if (action == "hide") return reveal_.Hide();
    // Load comes first: Draw does nothing without the object, and reveal_ gets what it moves only
    // there.
    if (!game_.scene.HasObject(kPanel)) Load();
    Draw();
    reveal_.Show();
  };
  subscriptions_ = {game.messages.Subscribe("Platform_energy", [this](const auto&) { Draw(); })};
}

void EnergyPanel::Load() {
  Scene& scene = game_.scene;
  game_.interface.LoadWidget("energy_panel");
  scene[kPanel].Attach("int_window").Depth(kBelowWheel).OnPress([this] {
    game_.story.sound.PlayAudio("sfx", "audio/aud_click_menu");
    game_.interface.dialogs.lesson.GoToShop();
  });
  game_.interface.KeepAtEdge(kPanel, -1, kX);
  game_.interface.BindGlow(kPanel, "spr_energy_panel_focus");
  reveal_.Init(scene, kPanel,
               {.property = Property::Y, .hidden = kHiddenY, .shown = kShownY, .seconds = kSlideSeconds});
  scene.Play(
      kTick, [this] { Draw(); }, true);
}

void EnergyPanel::Draw() {
  const std::optional<Platform::Balance> balance = game_.app.platform->EnergyBalance();
  // Energy messages can come before the panel was ever loaded, and a balance isn't always known.
  if (!balance || !game_.scene.HasObject(kPanel)) return;
  Scene& scene = game_.scene;
  // With 30 of 40 points the bar is 120 * 0.75 = 90 wide; more points than the most still give
  // 120.
  const float width = kBar * std::min(1.0f, float(balance->points) / float(balance->most));
  scene["txt_energy_panel"].Words(std::to_string(balance->points));
  scene["spr_energy_panel_fill"].Clip(Rect{0, -20, width, 40});
  // The shine sits at the end of the filled part and moves with it.
  scene["spr_energy_panel_shine"].X(scene["spr_energy_panel_fill"]->position->x + width);
  scene["obj_energy_panel_next"].Visible(balance->points < balance->most);
  scene["txt_energy_panel_next"].Words(MinutesText(balance->next_seconds));
}
