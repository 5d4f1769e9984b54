/*
 * Lets the player choose how much help the game gives, and tune the custom choice row by row. The
 * first dialog keeps its tick in chosen_, read from the record at each opening and written back on
 * an answer. The custom dialog has no such copy: its rows read and write the record directly, and
 * closing it applies the result.
 */
#include "interface/dialogs/game_mode.h"

#include "runtime/json.h"
#include "shell/game.h"
#include "shell/menu_ways.h"

void GameModeDialog::Init() {
  Add(std::vector<Button>{{"left", [this] { Accept(); }, "options"},
                          {"center", [this] { Accept(); }, "newgame"},
                          {"right", [this] { Hide(); }, "options"}});
  // A new game has no other way back for whoever has no Escape key.
  game_.scene["dialog_gamemode_beside"].OnPress([this] { Close(); });
  game_.scene["dialog_gamemode_frame"].OnPress([] {});

  std::vector<Check> modes;
  // The number of a mode is its index in kGameModes, so the enum and that array must keep the same
  // order.
  for (const GameMode mode : {GameMode::Casual, GameMode::Advanced, GameMode::Hardcore, GameMode::Custom}) {
    const auto choose = [this, mode] {
      chosen_ = mode;
      if (mode == GameMode::Custom) game_.interface.dialogs.gamemode_custom.Show();
    };
    modes.push_back({kGameModes[int(mode)], [this, mode] { return chosen_ == mode; }, choose});
  }
  Add(modes);
}

void GameModeDialog::Open() { chosen_ = game_.record.GetGameMode(); }

void GameModeDialog::Fill() {
  game_.scene["txt_dialog_gamemode_about"].TextId("str_dialog_gamemode_about_" + kGameModes[int(chosen_)]);
}

void GameModeDialog::Accept() {
  // The record comes first, because the options dialog reads the mode from there when it is
  // refreshed below.
  game_.record.kx_global["gamemode"] = int(chosen_);
  game_.port.Report("ChangeDifficulty", {{"difficulty", kGameModes[int(chosen_)]}});
  Hide();
  if (mode_ == "newgame") return StartStory(game_, game_.record.current_type());
  game_.UpdateGameMode();
  game_.interface.dialogs.options.Refresh();
}

// Only the button for it refuses what was ticked. A new game can be put off in the menu alone, and will ask
// again with that.
void GameModeDialog::Close() {
  if (mode_ != "newgame") return Accept();
  if (!game_.IsMenu()) return;
  game_.record.kx_global["gamemode"] = int(chosen_);
  Hide();
}

// --- The custom mode

void CustomModeDialog::Init() {
  Add(std::vector<Button>{{"center", [this] { Close(); }}});
  // Looked up at each call instead of held, so that the rows see what the record holds at that
  // moment.
  const auto custom = [this]() -> Json& { return game_.record.kx_global["gamemode_custom"]; };

  std::vector<Check> switches;
  for (const std::string name :
       {"hint", "skip", "cursor", "plus_inv", "sparkle_area", "sparkle_ho", "tutorial", "tasks", "text"}) {
    // A switch without an entry counts as on, so its first press stores false.
    const auto is_on = [custom, name] { return custom().value(name, true); };
    switches.push_back({name, is_on, [custom, name, is_on] { custom()[name] = !is_on(); }});
  }
  Add(switches);

  std::vector<Slider> times;
  for (const std::string name : {"hint", "skip"}) {
    // The switch and the time are separate entries: "hint" is true or false, "hint_value" is from
    // 15 to 90, and 60 until it is set.
    const std::string key = name + "_value";
    times.push_back({name,
                     15,
                     90,
                     [custom, key] { return custom().value(key, 60.0); },
                     [custom, key](double seconds) { custom()[key] = seconds; },
                     {}});
  }
  Add(times);
}

void CustomModeDialog::Close() {
  Hide();
  game_.UpdateGameMode();
}
