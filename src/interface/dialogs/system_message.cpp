#include "interface/dialogs/system_message.h"

#include <algorithm>

#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr double kGapSeconds = 0.35;
constexpr int kReconnectSeconds = 5;

}  // namespace

SystemMessage::SystemMessage(Game& game) : Dialog(game, "system", "paper") {
  game.port.panels["dialog"] = [this](const std::string&, const std::string& message) { Tell(message); };
}

const std::vector<SystemMessage::Message>& SystemMessage::Messages() {
  constexpr Step close = &SystemMessage::Close, again = &SystemMessage::ReConnect;
  static const std::vector<Message> messages{
      {"serverversion", {"back", close}, {}, {"update", &SystemMessage::Update}},
      {"anotheruser", {}, {"update", &SystemMessage::AnotherUser_Retry}, {}},
      {"login_choice", {"cancel", close}, {}, {"continue", close}},
      {"contentsaveerror", {"back", close}, {}, {"retry", close}},
      {"netexit", {"back", close}, {}, {"retry", again}},
      {"serverexit", {"back", close}, {}, {"retry", again}},
      {"connectrestored", {}, {"ok", close}, {}},
      {"mail_notfound", {}, {"ok", close}, {}},
      {"name_used", {}, {"ok", close}, {}},
      {"personaldata",
       {"loaddata", &SystemMessage::LoadData},
       {"back", close},
       {"deletedata", &SystemMessage::DeleteData}},
      {"loaddata", {}, {"ok", close}, {}},
  };
  return messages;
}

const SystemMessage::Message* SystemMessage::Find(const std::string& name) {
  const auto found = std::find_if(Messages().begin(), Messages().end(),
                                  [&](const Message& message) { return message.name == name; });
  return found == Messages().end() ? nullptr : &*found;
}

void SystemMessage::Tell(const std::string& message) {
  if (!Find(message)) return Log("the platform has no message " + message);
  if (is_telling_) return waiting_.push_back(message);
  is_telling_ = true;
  Show(message);
}

void SystemMessage::Init() {
  Add(std::vector<Button>{{"left", [this] { Press(&Message::left); }},
                          {"center", [this] { Press(&Message::center); }},
                          {"right", [this] { Press(&Message::right); }}});
}

void SystemMessage::Fill() {
  const Message& message = *Find(mode_);
  SetAnswers(message.left.caption, message.center.caption, message.right.caption);
  game_.scene["txt_dialog_system_title"].TextId("str_dialog_system_" + mode_ + "_title");
  SetButtonColor("right", mode_ == "personaldata" ? "red" : "green");
  const Ref text = game_.scene["txt_dialog_system"].TextId("str_dialog_system_" + mode_);
  if (mode_ != "loaddata") return;
  std::string players;
  for (const std::string& name : game_.app.profiles.Names()) players += (players.empty() ? "" : ", ") + name;
  Ref(text).TextParam(0, players).TextParam(1, game_.app.options.profiles);
}

void SystemMessage::Press(Answer Message::*side) {
  if (const Step step = (Find(mode_)->*side).step) (this->*step)();
}

void SystemMessage::Close() {
  Hide();
  is_telling_ = !waiting_.empty();
  if (!is_telling_) return;
  const auto next = [this] {
    const std::string message = waiting_.front();
    waiting_.pop_front();
    Show(message);
  };
  game_.scene.SetTimer("tmr_dialog_system", kGapSeconds, next, "int_window");  // runs while the game waits
}

// --- What the answers do

// Phones have a shop that brings the game up to date; elsewhere the player does that once it is closed.
void SystemMessage::Update() {
  Close();
  game_.port.inDevices() == 1 ? void(game_.port.OpenPage("store")) : game_.app.Quit();
}

// Somebody else plays with this account meanwhile: the service asks him, and answers in its own time.
void SystemMessage::AnotherUser_Retry() {
  game_.app.platform->Ask("account", "retry", [](bool) {});
  Close();
}

void SystemMessage::ReConnect() {
  Close();
  game_.port.TapDownLocker(1);
  game_.port.Request("loading", "show");
  WaitForNetwork(kReconnectSeconds);
}

void SystemMessage::WaitForNetwork(int seconds_left) {
  const bool is_back = game_.app.platform->IsOnline();
  if (!is_back && seconds_left > 0) {
    return game_.port.callFuncTimer(1, [this, seconds_left] { WaitForNetwork(seconds_left - 1); });
  }
  game_.port.TapDownEnd();
  game_.port.Request("loading", "hide");
  game_.port.Request("dialog", "show", is_back ? "connectrestored" : "serverexit");
}

void SystemMessage::LoadData() { Show("loaddata"); }

// Everything that the game knows of its players are their names and their games.
void SystemMessage::DeleteData() {
  const auto yes = [this] {
    Close();
    game_.interface.dialogs.about.Close();
    game_.app.DeleteAllData();
    game_.rooms.GotoRoom("rm_intro");
  };
  game_.interface.dialogs.common.Ask("deletedata", yes);
}
