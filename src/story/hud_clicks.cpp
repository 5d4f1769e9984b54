/*
 * Answers the buttons around the scene, which reach HudClicks as messages. Reset and skip are
 * passed on to the functions of the module that is being played, looked up by the name that Puzzle
 * gives; where a module has no such function the press does nothing there. MayHelp decides whether
 * a help may be used and is shared with the hint button.
 */
#include "story/hud_clicks.h"

#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/remarks.h"

// The first reason that fits wins: mode, then custom setting, then charge, and just the last has a
// sound. An uncharged skip plays aud_skip_click_charge and shows str_skip_not_ready.
bool MayHelp(Game& game, const std::string& help, const std::string& texts, bool charged) {
  std::string reason;
  if (game.record.GetGameMode() == GameMode::Hardcore) {
    reason = "hardcore";
  } else if (!game.record.IsCustomOn(help)) {
    reason = "custommode";
  } else if (!charged) {
    reason = "not_ready";
    game.story.sound.PlayAudio("sfx", "audio/aud_" + help + "_click_charge");
  } else {
    return true;
  }
  game.interface.dialog.DialogShow(texts + reason);
  return false;
}

HudClicks::HudClicks(Game& game) : game_(game) {
  Messages& messages = game.messages;
  clicks_ = {
      messages.Subscribe("Event_ButtonLock_Click", [this](const auto&) { ButtonLock_Click(); }),
      messages.Subscribe("Event_ButtonReset_Click", [this](const auto&) { ButtonReset_Click(); }),
      messages.Subscribe("Event_ButtonSkip_Click",
                         [this](const Messages::Fields& fields) { ButtonSkip_Click(fields["skip_ready"]); }),
      messages.Subscribe("Event_PanelNotification_Click", [](const Messages::Fields& fields) {
        Log("Notification Panel Clicked. Notification type: " +
            fields["notification_type"].get<std::string>());
      })};
  if (!game.interface.map.IsDrawn()) return;
  clicks_.push_back(messages.Subscribe("Event_ButtonMap_Click", [this](const auto&) { ButtonMap_Click(); }));
}

void HudClicks::ButtonLock_Click() {
  Inventory& bag = game_.interface.inventory;
  // The new state, the opposite of the one the bag is in.
  const bool hides = !bag.GetAutohide();
  bag.SetAutohide(hides);
  game_.story.sound.PlayAudio("sfx", hides ? "audio/aud_inv_lock" : "audio/aud_inv_unlock");
  if (hides) {
    bag.Hide(false);
  } else {
    bag.Show(true);
  }
}

void HudClicks::ButtonMap_Click() {
  game_.story.sound.PlayAudio("sfx", "audio/aud_openmap");
  if (game_.modules[game_.rooms.GetCurrentRoom()].is_shut_in) return ShowBbt(game_, "bbt_map_disabled");
  game_.interface.deploy_inv.Hide();
  game_.zones.CloseSubRoom();
  // The item panel and the zone are closed by now, though the map stays shut.
  if (!game_.interface.dialog_video.GetDialogVideoActive().empty()) return;  // the story goes on with that
  game_.interface.dialog_hint.DialogHintHide();
  game_.interface.map.MapShow();
}

std::string HudClicks::Puzzle() const {
  return game_.zones.IsInSubRoom() ? game_.zones.GetCurrentSubRoom() : game_.rooms.GetCurrentRoom();
}

void HudClicks::ButtonReset_Click() {
  const auto& reset = game_.modules[Puzzle()].reset;
  // Without a reset function the energy isn't even asked about.
  if (!reset || !game_.port.CheckEnergy("reset_mg")) return;
  game_.story.sound.PlayAudio("sfx", "audio/aud_mgreset");
  reset();
}

void HudClicks::ButtonSkip_Click(bool charged) {
  // Set before the checks, so it holds after a refused press too.
  game_.port.skip_mg = true;
  if (!MayHelp(game_, "skip", "str_skip_", charged)) return;
  const std::string puzzle = Puzzle();
  const auto& skip = game_.modules[puzzle].skip;
  if (!skip || !game_.port.CheckEnergy("skip")) return;
  game_.story.sound.PlayAudio("sfx", "audio/aud_skip");
  // zz_cashier1 gives win_cashier1, the event that MiniGameShow uses for cashier1.
  game_.progress.EventRecord("win_" + GetObjectName(puzzle))["skip_clk"] = true;
  game_.interface.button_skip.Spend();
  skip();
}
