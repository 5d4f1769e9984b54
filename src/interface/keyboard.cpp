#include "interface/keyboard.h"

#include <functional>

#include "interface/strategy_guide.h"
#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr int kBackspace = 8, kEnter = 13, kEscape = 27, kF11 = 122;

}  // namespace

Keyboard::Keyboard(Game& game) : game_(game) {
  Messages& messages = game.messages;
  const auto options = [&game](const auto&) { game.interface.dialogs.options.Show("game"); };
  const auto type = [&game](const Messages::Fields& fields) {
    AddProfileDialog& dialog = game.interface.dialogs.addprofile;
    if (dialog.IsTop()) dialog.Type(fields["text"]);
  };
  subscriptions_ = {
      messages.Subscribe("Application_Key", [this](const Messages::Fields& fields) { Press(fields["key"]); }),
      messages.Subscribe("Application_Text", type), messages.Subscribe("Event_ButtonMenu_Click", options)};
}

void Keyboard::Press(int key) {
  Interface& interface = game_.interface;
  if (key == kEscape) Back();
  if (key == kEnter) interface.window_stack.Accept();
  if (key == kBackspace && interface.dialogs.addprofile.IsTop()) interface.dialogs.addprofile.Erase();
  if (key == kF11) interface.dialogs.options.Flip("fullscreen");
}

// The player wants back: what was opened last closes. Where nothing is open, the options come.
void Keyboard::Back() {
  Interface& interface = game_.interface;
  Scene& scene = game_.scene;
  if (interface.window_stack.Back() || CloseStrategyGuide(game_)) return;
  if (!interface.dialog_video.GetDialogVideoActive().empty()) return interface.dialog_video.SkipClick();
  if (!interface.dialog_character.current().empty()) return interface.dialog_character.SkipClick();
  if (interface.HasJustClosed()) return;
  if (scene.dragged()) return interface.inventory.LetGo();
  if (interface.IsLocked() || game_.rooms.IsSwitching()) return;  // something is under way

  const struct {
    bool is_open;
    std::function<void()> close;
  } layers[] = {
      {interface.dialog_ho.IsOpen(), [&] { interface.dialog_ho.Take(); }},
      {!interface.dialog.dialog_id().empty(), [&] { interface.dialog.DialogHide(); }},
      {interface.dialog_hint.IsOpen(), [&] { interface.dialog_hint.DialogHintHide(); }},
      {interface.tutorial.IsOpen(), [&] { interface.tutorial.GetTutorialActive(); }},
      {interface.map.IsMapOpen() && !interface.map.IsFromMap(), [&] { interface.map.MapClose(); }},
      {game_.story.notes.IsOpen(), [&] { Action(scene[game_.story.notes.big_pic()]->on.press)(); }},
      {!interface.deploy_inv.GetCurrentName().empty(), [&] { interface.deploy_inv.Hide(); }},
      {game_.zones.IsInSubRoom(), [&] { game_.zones.CloseSubRoom(); }},
  };
  for (const auto& layer : layers) {
    if (layer.is_open) return layer.close();
  }
  if (const auto& back = game_.modules[game_.rooms.GetCurrentRoom()].back) return back();
  // A gallery leads back to where the player came from.
  const std::string& home = game_.rooms.logical_room();
  if (!home.empty() && game_.rooms.GetCurrentRoom() != home) return game_.rooms.GotoRoom(home);
  if (!game_.IsMenu()) interface.dialogs.options.Show("game");
}
