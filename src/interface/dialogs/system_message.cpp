/*
 * Shows the platform's messages one at a time, from a table that gives each its answers and what
 * they do. Tell shows a message or puts it in waiting_, and Close brings the next one after a
 * short gap; is_telling_ stays set until the queue is empty. A press looks up its step by the
 * message on show and the side of the button. One of the steps, ReConnect, waits under a wheel
 * until the network is back or the time is up, and EndReConnect tells the outcome as another
 * message.
 */
#include "interface/dialogs/system_message.h"

#include <algorithm>

#include "interface/loading_screen.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr double kGapSeconds = 0.35;
constexpr double kReconnectSeconds = 5;

}  // namespace

SystemMessage::SystemMessage(Game& game) : Dialog(game, "system", "paper") {
  // The wheel answers to the port's "loading" panel, so ReConnect turns it on and off by the same
  // requests as anybody else.
  game.port.panels["loading"] = [this](const std::string& action, const std::string&) {
    ShowWheel(action == "show");
  };
}

const std::vector<SystemMessage::Message>& SystemMessage::Messages() {
  constexpr Step close = &SystemMessage::Close, again = &SystemMessage::ReConnect;
  // Built once, at the first call, and never changed, so the pointers that Find gives stay good.
  // The answers stand in the order left, center, right, and {} leaves a button out.
  static const std::vector<Message> messages{
      {"serverversion", {"back", close}, {}, {"update", &SystemMessage::Update}},
      {"anotheruser", {}, {"update", &SystemMessage::AnotherUser_Retry}, {}},
      {"login_choice", {"cancel", close}, {}, {"continue", close}},
      {"contentsaveerror", {"back", close}, {}, {"retry", &SystemMessage::ResumeSaveContent}, true},
      {"diskfull", {}, {"ok", close}, {}, true},
      {"notkept", {}, {"ok", close}, {}, true},
      {"netexit", {"back", close}, {}, {"retry", again}},
      {"serverexit", {"back", close}, {}, {"retry", again}},
      {"connectrestored", {}, {"ok", close}, {}},
      {"mail_notfound", {}, {"ok", close}, {}},
      {"mail_used", {"cancel", close}, {}, {"retry", &SystemMessage::TryChangeMailAgain}},
      {"mail_wrong", {"cancel", close}, {}, {"retry", &SystemMessage::TryChangeMailAgain}},
      {"mail_changed", {}, {"ok", close}, {}},
      {"password_differs", {}, {"ok", close}, {}},
      {"password_changed", {}, {"ok", close}, {}},
      {"account_info", {}, {"ok", close}, {}},
      {"account_error", {}, {"ok", close}, {}},
      {"try_sign_error", {}, {"ok", &SystemMessage::TrySignErrorOk}, {}},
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
  // Fill, Press and Accept use the result without a check, so mode_ has to be a name from the
  // table. Tell turns others away.
  return found == Messages().end() ? nullptr : &*found;
}

void SystemMessage::Tell(const std::string& message) {
  if (!Find(message)) return Log("the platform has no message " + message);
  // Also true in the gap between two messages, so one that arrives then joins the end of the queue
  // and doesn't push in.
  if (is_telling_) return waiting_.push_back(message);
  is_telling_ = true;
  Show(message);
}

void SystemMessage::Init() {
  // The button knows only its side. The step is looked up at the press, because the same three
  // buttons serve every message.
  const auto button = [this](const std::string& name, Answer Message::*side) {
    return Button{.name = name, .press = [this, side] { Press(side); }, .sound = ""};
  };
  Add({button("left", &Message::left), button("center", &Message::center), button("right", &Message::right)});
}

void SystemMessage::Fill() {
  const Message& message = *Find(mode_);
  SetAnswers(message.left.caption, message.center.caption, message.right.caption);
  game_.scene["txt_dialog_system_title"].TextId("str_dialog_system_" + mode_ + "_title");
  // Red warns that the right button deletes here.
  SetButtonColor("right", mode_ == "personaldata" ? "red" : "green");
  Ref text = game_.scene["txt_dialog_system"]
                 .TextId("str_dialog_system_" + mode_)
                 .TextParam(1, game_.app.options.profiles);
  if (mode_ != "loaddata") return;
  std::string players;
  // Two players become "A, B": the comma goes before each name but the first.
  for (const std::string& name : game_.app.profiles.Names()) players += (players.empty() ? "" : ", ") + name;
  const std::string known = game_.app.platform->Text("personaldata");  // by the services
  text.TextId(known.empty() ? "str_dialog_system_loaddata" : "str_dialog_system_loaddata_account")
      .TextParam(0, players)
      .TextParam(2, known);
}

void SystemMessage::Press(Answer Message::*side) {
  // A side without a step does nothing, which is also what happens when Accept falls back on a
  // button that isn't there.
  if (const Step step = (Find(mode_)->*side).step) (this->*step)();
}

// Trying again loses nothing; the other answers to the right might.
void SystemMessage::Accept() {
  if (!IsReady()) return;
  // "netexit" tries again by its right button. "personaldata" goes back by the middle one and so
  // never deletes by this key, and "serverversion", which has no middle button, stays as it is.
  const bool can_retry = std::string(Find(mode_)->right.caption) == "retry";
  Press(can_retry ? &Message::right : &Message::center);
}

void SystemMessage::Close() {
  if (!IsReady()) return;
  Hide();
  // Still telling if anything waits. With one message shown and two waiting, closing it keeps this
  // true, and the second of the two waits for the next Close.
  is_telling_ = !waiting_.empty();
  if (!is_telling_) return;
  const auto next = [this] {
    // Copied before pop_front, which destroys the string in the queue.
    const std::string message = waiting_.front();
    waiting_.pop_front();
    Show(message);
  };
  After(kGapSeconds, next);
}

// --- What the answers do

// Phones have a shop that brings the game up to date; elsewhere the player does that once it is closed.
void SystemMessage::Update() {
  Close();
  game_.port.inDevices() == 1 ? void(game_.port.OpenPage("store")) : game_.app.Quit();
}

// Somebody else plays with this account meanwhile: the service asks him, and answers in its own time.
void SystemMessage::AnotherUser_Retry() {
  // What comes back at once is ignored.
  game_.app.platform->Ask("account", "retry", [](bool) {});
  Close();
}

// Where it was typed, it still stands.
void SystemMessage::TryChangeMailAgain() {
  Close();
  Dialogs& dialogs = game_.interface.dialogs;
  if (!dialogs.Get("forgot").IsShown()) dialogs.Show("mailchange");
}

void SystemMessage::TrySignErrorOk() {
  Close();
  game_.interface.dialogs.Show("signin");
}

void SystemMessage::ResumeSaveContent() {
  Close();
  game_.app.SaveRecord();
  game_.TellNotice();
}

void SystemMessage::ReConnect() {
  // The old message goes first, then taps are locked and the wheel turns. There are two ways out,
  // the timer after five seconds and the message "Platform_network", and both lead to
  // EndReConnect.
  Close();
  game_.port.TapDownLocker(1);
  game_.port.Request("loading", "show");
  const auto give_up = [this] { EndReConnect(false); };
  game_.scene.SetTimer("tmr_internet_reconnect", kReconnectSeconds, give_up, kAlways);
  // Subscribed before the platform is asked, so that even an immediate answer is heard. The
  // callback of Ask is left empty: only the message counts.
  network_ = game_.messages.Subscribe("Platform_network", [this](const auto&) { EndReConnect(true); });
  game_.app.platform->Ask("network", "reconnect", [](bool) {});
}

void SystemMessage::EndReConnect(bool is_back) {
  // Whichever way out came first, the other is called off before anything else, so that the
  // outcome is told once.
  game_.scene.StopTimer("tmr_internet_reconnect");
  network_ = {};
  game_.port.TapDownEnd();
  game_.port.Request("loading", "hide");
  // "serverexit" has a "retry" of its own, so the player can go round again.
  game_.port.Request("dialog", "show", is_back ? "connectrestored" : "serverexit");
}

// It covers everything, so that nobody presses what can't be answered.
void SystemMessage::ShowWheel(bool on) {
  constexpr Curve slower = Curve::Decelerating;
  Scene& scene = game_.scene;
  // Loaded at first use. Depth 1 lays it over the energy panel, which is at 0.5, and the hit area
  // reaches equally far to both sides of the middle, as wide as the widest layout.
  if (!scene.HasObject("int_loading")) {
    game_.interface.LoadWidget("loading");
    scene["int_loading"].Attach(kAlways).Depth(1).OnPress([] {}).Hit(
        Rect{-kWidestLayout / 2, -kDesignSize.y / 2, kWidestLayout, kDesignSize.y});
    wheel_.Init(scene, "int_loading", {.in = slower, .out = slower});
    TurnLoadingWheel(scene);
  }
  on ? wheel_.Show() : wheel_.Hide();
}

// Changes the message without Close, so that those waiting don't come in between.
void SystemMessage::LoadData() { Show("loaddata"); }

// Everything that the game knows of its players are their names and their games.
void SystemMessage::DeleteData() {
  // Nothing is touched before the player says yes; then the dialogs close before the data goes and
  // the intro begins.
  const auto yes = [this] {
    Close();
    game_.interface.dialogs.about.Close();
    game_.app.DeleteAllData();
    game_.rooms.GotoRoom("rm_intro");
  };
  game_.interface.dialogs.common.Ask("deletedata", yes);
}
