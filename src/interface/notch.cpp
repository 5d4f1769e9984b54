#include "interface/notch.h"

#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr float kHeight = 0.96f;  // of a widget there
constexpr float kTrialWidth = 0.95f, kTrialX = 20;
constexpr const char* kFullScreen[] = {"int_map",          "int_tutorial",     "int_dialog_character",
                                       "int_dialog_video", "int_dialog_story", "int_dialog_ho",
                                       "int_deploy_inv"};

}  // namespace

void FitToNotch(Game& game) {
  const Config& config = game.app.config;
  const std::string platform = config.Text("platform");
  if (platform == "pc") {
    game.scene[Interface::originhub].Scale({kTrialWidth, 1}).X(kTrialX);
    for (const char* widget : kFullScreen) {  // keeps its width
      const float x = game.scene[widget]->position.x;
      game.scene[widget].Scale({1 / kTrialWidth, 1}).X((x - kTrialX) / kTrialWidth);
    }
  } else if (platform != "ios" || config.Text("device_model") != "iPhone X") {
    return;
  }
  for (const char* name :
       {"int_inventory", "int_taskpanel", "int_infopanel", "int_button_map", "int_button_hint",
        "int_button_skip", "int_button_guide", "int_button_menu", "int_panel_notification"}) {
    const Ref widget = game.scene[name];
    game.scene[name].Scale({1, kHeight}).Y(widget->position.y * kHeight);
  }
  game.interface.LoadWidget("notch");
  game.scene["spr_bottom_background_ui"].Attach(Interface::originhub).Depth(-20).Input(false);
}
