/*
 * Wires the buttons of the about dialog and fills in its version and title; the energy panel is
 * hidden while it is open, so Open and Close must stay a pair.
 */
#include "interface/dialogs/about.h"

#include "shell/app.h"
#include "shell/game.h"

void AboutDialog::Init() {
  Dialogs& dialogs = game_.interface.dialogs;
  const auto support = [this, &dialogs] {
    // If the support page could not be opened, the player is told so in a message box.
    if (!game_.port.OpenPage("support")) dialogs.common.Ask("nosupport");
  };
  const auto personal_data = [this] { game_.port.Request("dialog", "show", "personaldata"); };
  Add(std::vector<Button>{{"support", support},
                          {"terms", [&dialogs] { dialogs.privacy.Show("terms"); }},
                          {"policy", [&dialogs] { dialogs.privacy.Show("policy"); }},
                          {"personaldata", personal_data},
                          {"center", [this] { Close(); }}});
}

// The energy panel would lie over it.
void AboutDialog::Open() { game_.port.Request("energy_panel", "hide"); }

void AboutDialog::Close() {
  game_.port.Request("energy_panel", "show");
  Hide();
}

void AboutDialog::Fill() {
  const bool has_account = game_.app.config.Is("freetoplay");
  // Both texts are given the same two parameters, the version first and then the user's id.
  game_.scene["txt_dialog_about_version"]
      .TextId(has_account ? "str_dialog_about_version_user" : "str_dialog_about_version")
      .TextParam(0, OSSMERE_VERSION)
      .TextParam(1, game_.app.platform->UserId());
  game_.scene["txt_dialog_about_info"].TextParam(0, game_.app.Title());
}
