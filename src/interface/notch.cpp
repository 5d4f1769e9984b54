/*
 * Squeezes the interface for a notched phone, in two ways that both depend on the configuration.
 * The first function treats the interface as a whole: the desk trial narrows the common parent and
 * widens the full-screen widgets again, and a trial or a notched phone gets the strip. The second
 * shrinks a single widget, if it is listed as standing at the edge.
 */
#include "interface/notch.h"

#include <algorithm>

#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr float kHeight = 0.96f;  // of a widget there
constexpr float kTrialWidth = 0.95f, kTrialX = 20;
constexpr const char* kFullScreen[] = {"int_map",          "int_tutorial",     "int_dialog_character",
                                       "int_dialog_video", "int_dialog_story", "int_dialog_ho",
                                       "int_deploy_inv"};
constexpr const char* kAtTheEdge[] = {
    "int_inventory",    "int_taskpanel",         "int_itempanel",    "int_infopanel",     "int_button_map",
    "int_button_hint",  "int_button_skip",       "int_button_guide", "int_button_menu",   "int_scalepanel",
    "int_achievements", "int_collectibles",      "int_screensavers", "int_taskpanel_scr", "int_morph_scr",
    "int_timer_scr",    "int_panel_notification"};

bool IsTrial(const Game& game) { return game.app.config.Text("platform") == "pc"; }
bool HasNotch(const Game& game) {
  const Config& config = game.app.config;
  return IsTrial(game) || (config.Text("platform") == "ios" && config.Text("device_model") == "iPhone X");
}

}  // namespace

void FitToNotch(Game& game) {
  if (IsTrial(game)) {
    game.scene[Interface::originhub].Scale({kTrialWidth, 1}).X(kTrialX);
    for (const char* widget : kFullScreen) {  // keeps its width
      const float x = game.scene[widget]->position->x;
      // Undoes the parent's change: x 210 becomes (210 - 20) / 0.95 = 200, and 20 + 0.95 * 200 is
      // 210 again.
      game.scene[widget].Scale({1 / kTrialWidth, 1}).X((x - kTrialX) / kTrialWidth);
    }
  }
  if (!HasNotch(game)) return;
  game.interface.LoadWidget("notch");
  game.scene["spr_bottom_background_ui"].Attach(Interface::originhub).Depth(-20).Input(false);
}

void FitToNotch(Game& game, const std::string& widget) {
  const bool is_at_edge =
      std::find(std::begin(kAtTheEdge), std::end(kAtTheEdge), widget) != std::end(kAtTheEdge);
  if (!is_at_edge || !HasNotch(game)) return;
  // Starts from the present y, so a second call for the same placement would shift it again: 700,
  // 672, then about 645.
  const float y = game.scene[widget]->position->y;
  game.scene[widget].Scale({1, kHeight}).Y(y * kHeight);
}
