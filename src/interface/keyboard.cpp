/*
 * Turns keys and typed text, which arrive as messages, into actions. Press sends Escape to Back,
 * Enter to the open text field or the window stack and F11 to the full-screen option; other keys
 * edit the open field or go on to the game as Event_Key. The text fields share one list, and the
 * first open one gets what is typed. Back closes one thing for each press, from the top down, and
 * turns to the room or the options only when nothing is open.
 */
#include "interface/keyboard.h"

#include <algorithm>
#include <functional>

#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr int kBackspace = 8, kTab = 9, kEnter = 13, kPause = 19, kEscape = 27;
constexpr int kF1 = 112, kF11 = 122, kF12 = 123, kWithAlt = 256;

// Key 65 counts as typing; 116 does not, as it lies between F1 and F12, and neither does 321, as
// codes from 256 up are those with Alt.
bool IsTypedWith(int key) { return key != kPause && key < kWithAlt && (key < kF1 || key > kF12); }

}  // namespace

Keyboard::Keyboard(Game& game) : game_(game) {
  Messages& messages = game.messages;
  const auto options = [&game](const auto&) { game.interface.dialogs.options.Show("game"); };
  const auto type = [this](const Messages::Fields& fields) {
    if (TextField* const field = OpenField()) field->Type(fields["text"]);
  };
  subscriptions_ = {
      messages.Subscribe("Application_Key", [this](const Messages::Fields& fields) { Press(fields["key"]); }),
      messages.Subscribe("Application_Text", type), messages.Subscribe("Event_ButtonMenu_Click", options)};
}

void Keyboard::Press(int key) {
  Interface& interface = game_.interface;
  if (interface.dialogs.system.IsConnecting()) return;  // nobody sees what a key would answer
  TextField* const field = OpenField();
  if (key == kEscape) return Back();
  // A field's own action for Enter comes before the window's.
  if (key == kEnter)
    return field && field->enter() ? field->enter()() : void(interface.window_stack.Accept());
  if (key == kF11) return interface.dialogs.options.Flip("fullscreen");
  // With a field open, keys used for typing are held back from the game, so a letter in a name
  // sets nothing off there.
  if (!field || !IsTypedWith(key)) return game_.messages.Send("Event_Key", {{"key", key}});
  // Other typing keys have no effect here; their characters come separately, by Application_Text.
  if (key == kBackspace) field->Erase();
  if (key == kTab) GoToNextField(*field);
}

// --- What is typed into

TextField& Keyboard::AddField(const TextField::Plan& plan) {
  // What lies over the windows is asked first.
  return plan.window.empty() ? fields_.emplace_front(game_, plan) : fields_.emplace_back(game_, plan);
}

void Keyboard::Open(TextField& field) {
  // At most one field of a window is left open; those of other windows stay as they are.
  for (TextField& other : fields_) {
    if (other.window() == field.window()) other.Open(&other == &field);
  }
}

TextField* Keyboard::OpenField() {
  // The order of the list decides between open fields of different windows, and AddField puts
  // those without a window at the front.
  const auto found =
      std::find_if(fields_.begin(), fields_.end(), [](const TextField& field) { return field.IsOpen(); });
  return found == fields_.end() ? nullptr : &*found;
}

void Keyboard::GoToNextField(TextField& field) {
  std::vector<TextField*> row;
  for (TextField& other : fields_) {
    if (other.window() == field.window()) row.push_back(&other);
  }
  // `field` is itself in the row, so the step past it reaches at most the end, and from there it
  // goes round: the last of three leads to the first, and a lone field to itself.
  const auto next = std::find(row.begin(), row.end(), &field) + 1;
  Open(next == row.end() ? *row.front() : **next);
}

// The player wants back: what was opened last closes. Where nothing is open, the options come.
void Keyboard::Back() {
  Interface& interface = game_.interface;
  Scene& scene = game_.scene;
  // Each of these steps returns after closing one thing, so their order is the order in which
  // things close.
  if (interface.window_stack.Back()) return;
  if (interface.strategy_guide.IsOpen()) return interface.strategy_guide.Hide();
  if (!interface.dialog_story.picture().empty()) return interface.dialog_story.SkipClick();
  if (!interface.dialog_video.GetDialogVideoActive().empty()) return interface.dialog_video.SkipClick();
  if (!interface.dialog_character.current().empty()) return interface.dialog_character.SkipClick();
  if (scene.dragged()) return scene.LetGo();
  // A lock that nothing is going to take off would keep the player for ever.
  if (interface.IsLocked() && !scene.IsBusy()) interface.Lock(false);
  // A lock still on at this point belongs to a busy scene, as an idle one has just been unlocked.
  if (interface.IsLocked() || game_.rooms.IsSwitching()) return;  // something is under way

  // Ordered from the top down, since the first open entry is the one that closes. The conditions
  // are all worked out here, but only the chosen `close` runs.
  const struct {
    bool is_open;
    std::function<void()> close;
  } layers[] = {
      {interface.dialog_ho.IsOpen(), [&] { interface.dialog_ho.Take(); }},
      {!interface.dialog.dialog_id().empty(), [&] { interface.dialog.DialogHide(); }},
      {interface.dialog_hint.IsOpen(), [&] { interface.dialog_hint.DialogHintHide(); }},
      {interface.tutorial.IsOpen(), [&] { interface.tutorial.GetTutorialActive(); }},
      {interface.key_tasks.IsOpen(), [&] { interface.key_tasks.Hide(); }},
      {interface.map.IsMapOpen() && !interface.map.IsFromMap(), [&] { interface.map.MapClose(); }},
      {!game_.story.notes.OnTop().empty(), [&] { game_.story.notes.PutDown(); }},
      {!interface.deploy_inv.GetCurrentName().empty(), [&] { interface.deploy_inv.Leave(); }},
      {game_.zones.IsInSubRoom(), [&] { game_.zones.CloseSubRoom(); }},
  };
  const auto top =
      std::find_if(std::begin(layers), std::end(layers), [](const auto& layer) { return layer.is_open; });
  // Asked before anything closes. A press meant for a close-up that has just gone by itself ends
  // here, instead of leaving the room or bringing up the options.
  if (interface.IsBackLate(top != std::end(layers))) return;
  if (top != std::end(layers)) return top->close();
  // A room with a back action of its own decides for itself, ahead of the way home.
  if (const auto& back = game_.modules[game_.rooms.GetCurrentRoom()].back) return back();
  // A gallery leads back to where the player came from.
  const std::string& home = game_.rooms.logical_room();
  if (!home.empty() && game_.rooms.GetCurrentRoom() != home) return game_.rooms.GotoRoom(home);
  if (!game_.IsMenu()) interface.dialogs.options.Show("game");
}
