/*
 * Ties switches and sliders to the settings by name, so that a row reads and writes its setting
 * directly and a change holds at once. Flip tries to turn a switch over, and hands a refusal to
 * the second dialog, which names the setting and may run an action after it closes. Closing the
 * options saves both the record and the settings.
 */
#include "interface/dialogs/options.h"

#include <utility>

#include "shell/app.h"
#include "shell/game.h"
#include "shell/menu_ways.h"

void OptionsDialog::Init() {
  Dialogs& dialogs = game_.interface.dialogs;
  const auto close = [this] { Close(); };
  const auto leave = [this] {
    // Close comes first, since it hides the energy panel only while IsMenu is still false.
    Close();
    GotoMenu(game_);
  };
  const auto credits = [this] {
    Close();
    GotoCredits(game_);
  };
  Add(std::vector<Button>{{"left", leave, "game"},
                          {"center", close, "menu"},
                          {"right", close, "game"},
                          {"gamemode", [&dialogs] { dialogs.gamemode.Show("options"); }},
                          {"credits", credits}});

  // A phone has neither windows nor a pointer.
  const bool is_phone = game_.port.inDevices() == 1;
  // The flag is the value at which the check is lit. "perfmode" and "cursor" have false, so they
  // are lit while their setting is off.
  std::vector<std::pair<std::string, bool>> switches{{"perfmode", false}};
  if (is_phone) {
    // Without the other three switches, the one that is left moves up into the first one's place.
    const float y = game_.scene["dialog_options_fullscreen_check"]->position->y;
    game_.scene["dialog_options_perfmode_check"].Y(y);
  } else {
    switches.insert(switches.begin(), {{"fullscreen", true}, {"widescreen", true}, {"cursor", false}});
  }
  std::vector<Check> checks;
  for (const auto& [name, lit] : switches) {
    const std::string setting = name;
    checks.push_back({setting, [this, setting, when = lit] { return game_.app.settings.Is(setting) == when; },
                      [this, setting] { Flip(setting); }});
  }
  Add(checks);

  std::vector<Slider> sliders;
  const auto add = [&](const std::string& name, double least, double most,
                       std::optional<AudioOutput> output) {
    sliders.push_back({name, least, most, [this, name] { return game_.app.settings.Get(name); },
                       [this, name](double value) { game_.app.settings.Set(name, value); }, output});
  };
  add("mus", 0, 1, AudioOutput::Soundtrack);
  add("env", 0, 1, AudioOutput::Ambience);
  add("sfx", 0, 1, AudioOutput::Effects);
  add("voc", 0, 1, AudioOutput::Voice);
  // No output here, so that moving it plays nothing, unlike the four volumes.
  add("gamma", 0.5, 1.5, {});
  Add(sliders);
}

void OptionsDialog::Open() {
  // Close asks for "hide" under the same condition; the two must stay a pair.
  if (!game_.IsMenu()) game_.port.Request("energy_panel", "show");
}

void OptionsDialog::Fill() {
  const std::string mode = kGameModes[int(game_.record.GetGameMode())];
  game_.scene["txt_dialog_options_button_gamemode_mode"].TextId("str_dialog_gamemode_" + mode);
  game_.scene["txt_dialog_options_info"].Words(game_.app.strings["window_title"] + " " OSSMERE_VERSION);
  const bool has_modes = !game_.app.config.Is("freetoplay");
  SetButton("gamemode", has_modes);
  // The name of the mode is an object apart from the button, so it has to be hidden along with it.
  game_.scene["txt_dialog_options_button_gamemode_mode"].Visible(has_modes);
  // Films go on, and so does a story that is about to end.
  const bool has_video = !game_.interface.dialog_video.GetDialogVideoActive().empty(),
             ends = game_.zones.IsInSubRoom() && game_.modules[game_.zones.GetCurrentSubRoom()].is_shut_in;
  SetButton("credits", !has_video && !ends && game_.modules.contains("rm_credits"));
}

void OptionsDialog::Flip(const std::string& setting) {
  Settings& settings = game_.app.settings;
  // Set tells whether the change was taken. It is saved right here because Flip can also come from
  // a key, with no dialog open whose closing would save it.
  if (settings.Set(setting, settings.Is(setting) ? 0 : 1)) {
    settings.Save();
    return Refresh();
  }
  game_.interface.dialogs.togglescreen.Tell(setting);
}

void OptionsDialog::Close() {
  game_.app.SaveRecord();
  game_.app.settings.Save();
  if (!game_.IsMenu()) game_.port.Request("energy_panel", "hide");
  Hide();
}

// --- The screen refuses

void ToggleScreenDialog::Tell(const std::string& setting, Action then) {
  then_ = std::move(then);
  Show(setting);
}

void ToggleScreenDialog::Close() {
  Hide();
  // The action is taken out before it runs, so that it can call Tell again with another without
  // losing that one.
  if (const Action then = std::exchange(then_, {})) then();
}

void ToggleScreenDialog::Init() {
  Add(std::vector<Button>{{"center", [this] { Close(); }}});
}

// The mode is the name of the setting: "fullscreen" shows str_dialog_fullscreen.
void ToggleScreenDialog::Fill() { game_.scene["txt_dialog_togglescreen"].TextId("str_dialog_" + mode_); }
