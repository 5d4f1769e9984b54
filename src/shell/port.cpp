/*
 * Connects the game with its platform: it forwards what the platform says, asks it for energy,
 * panels and pages, and sends it reports. The constructor installs the callbacks and makes the
 * blocker that the TapDown methods switch. A refused action leads from CheckEnergy through Request
 * to a tutorial panel, or to a short message when none comes. Panels must be registered in
 * `panels` under their kind before Request can open them.
 */
#include "shell/port.h"

#include <algorithm>
#include <set>
#include <utility>

#include "port/notifications.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/achievement_list.h"
#include "shell/app.h"
#include "shell/game.h"
#include "story/remarks.h"

namespace {

constexpr const char* kBlocker = "obj_port_tap_down";
constexpr float kAboveWidgets = 2;  // among the root's children

// The moments that are reported by phones only.
const std::set<std::string> kOnDevices{
    "UnlockLocation", "GetItem",    "CompleteMiniGame", "CompleteHO",       "ClickTask",
    "PlayDown",       "StartIntro", "EndIntro",         "StartCutScene",    "EndCutScene",
    "ShowWindowName", "EnterName",  "ChangeDifficulty", "OpenStrategyGuide"};

}  // namespace

// The two public helpers are declared before game_ and so are built before it. They have to take
// the parameter, not the member.
Port::Port(Game& game) : exit_lights(game), pinch_zoom(game), game_(game) {
  // It lies ready but takes no input until TapDownLocker(1). The empty handler lets a press on it
  // do nothing.
  game.scene.Make(kBlocker, Kind::Plain, "root")
      .Depth(kAboveWidgets)
      .Hit(Rect{-kWideMargin, 0, kWidestLayout, kDesignSize.y})
      .Input(false)
      .OnPress([] {});
  // Windows stop the game's time, not that of the world outside.
  game.app.after = [&game, answers = 0](double seconds, Action then) mutable {
    // The counter gives every wait a timer name of its own, "service 1", "service 2" and so on, so
    // that several can run at once.
    game.scene.SetTimer("service " + std::to_string(++answers), seconds, std::move(then), "int_window");
  };
  game.app.platform->says = [&game](const std::string& what, const std::string& name) {
    Platform& platform = *game.app.platform;
    // Notifications are planned and answered here, without a message. Anything else is sent on:
    // "dialog" becomes Platform_dialog, which the subscription below turns into a panel request.
    if (what == "notifications") {
      return platform.Notify(PlanNotifications(platform.EnergyBalance(), platform.SecondOfDay()));
    }
    game.messages.Send("Platform_" + what, {{"name", name}});
  };
  dialogs_ = game.messages.Subscribe(
      "Platform_dialog", [this](const Json& fields) { Request("dialog", "show", fields.at("name")); });
}

int Port::inDevices() const {
  const std::string platform = game_.app.config.Text("platform");
  return platform == "ios" || platform == "android";
}

std::string Port::ios_lang() const {
  const std::string language = game_.app.config.Text("language");
  // Any other language, and any platform but the two phone ones, falls back to "en": "ru" on a
  // desktop gives "en".
  return inDevices() == 1 && (language == "en" || language == "ru") ? language : "en";
}

// --- The energy gate

bool Port::CheckEnergy(const std::string& action, bool just_check) {
  // Without "_" find gives npos, and substr then takes the whole name: "use_keyg1" gives "use",
  // "hint" stays "hint".
  const std::string cost_class = action.substr(0, action.find('_'));
  const std::string& on_screen = game_.rooms.GetCurrentRoom();

  // What has no name of its own is told by where it was asked for.
  std::string sent = action;
  if (cost_class == "skip" || cost_class == "hint" || cost_class == "openho") {
    sent = game_.rooms.logical_room().empty() ? on_screen : game_.rooms.logical_room();
    if (sent.empty()) sent = "empty";
  }
  const std::string progress = "location:" + on_screen + ", step:" + GetLastTriggerNotDone();
  Platform& platform = *game_.app.platform;
  const bool consents =
      platform.CheckEnergy(cost_class, sent, progress, just_check) != Platform::Energy::Refuses;
  Log("energy for " + action + " (" + cost_class + "): " + (consents ? "granted" : "refused"));
  // A mere check ends here even when refused, so asking ahead never opens a tutorial or shows a
  // message.
  if (consents || just_check) return consents;
  // Nobody is left to wonder why nothing happens.
  const std::string lesson = platform.EnergyTutorialSteps() == 2 ? "3" : "2";
  if (!Request("tutorial", "show", lesson)) ShowBbt(game_, "bbt_no_energy");
  return false;
}

std::string Port::GetLastTriggerNotDone() const {
  // The order of progress_names decides which step is first; nothing here looks at what a step
  // needs.
  for (const ProgressRow& row : game_.progress_names) {
    if (!game_.progress.IsEventDone(row.event)) return row.event;
  }
  return "not_progress";
}

// --- The tap blocker

void Port::TapDownLocker(int value) { game_.scene[kBlocker].Input(value == 1); }
void Port::TapDownEnd() { TapDownLocker(0); }

void Port::TapDown(double seconds) { TapDownTimer(seconds, {}); }

void Port::TapDownTimer(double seconds, std::function<void()> then) {
  TapDownLocker(1);
  callFuncTimer(seconds, [this, then = std::move(then)] {
    // The blocker goes off before the function runs, so that a function which blocks presses again
    // isn't undone by this one.
    TapDownEnd();
    if (then) then();
  });
}

void Port::callFuncTimer(double seconds, std::function<void()> then) {
  game_.scene.After(seconds, std::move(then));
}

// --- Panels

bool Port::Request(const std::string& kind, const std::string& action, const std::string& parameter) {
  // The platform is asked even when no panel of this kind is registered. Both must be there for
  // the panel to be called and true returned.
  const bool is_there = game_.app.platform->PortRequest(kind, action, parameter);
  const auto panel = panels.find(kind);
  if (!is_there || panel == panels.end()) return false;
  panel->second(action, parameter);
  return true;
}

bool Port::OpenPage(const std::string& page) {
  const std::string address = game_.app.config.Text("page_" + page);
  // A page without a configured address is refused before the platform is asked to open anything.
  return !address.empty() && game_.app.platform->OpenLink(address);
}

// --- Reports

void Port::Report(const std::string& event) { Report(event, Json::object()); }

void Port::Report(const std::string& event, const Json& fields) {
  // Tutorial steps share one event name, so the one for phones only is told by its step_id.
  // Reading it with value() needs an object, which is why a report without fields passes an empty
  // one.
  const bool is_for_devices = kOnDevices.contains(event) || fields.value("step_id", "") == "tutor_intro_skip";
  if (is_for_devices && inDevices() != 1) return;
  game_.app.platform->SendEvent(event, fields.dump());
}

void Port::ReportStep(const std::string& step, int number) {
  Report("Tutorial", {{"step_id", step}, {"step_number", number}});
}

bool Port::IsAllProgressDone(const std::string& part) {
  Json& record = game_.record.kx_global;
  const auto earned =
      std::count_if(kAchievements.begin(), kAchievements.end(), [&record](const Achievement& achievement) {
        return record["achievements"][achievement.name].value("done", 0) == 1;
      });
  bool is_done = earned == int(kAchievements.size());
  Log(is_done ? "all achivements is done" : std::to_string(earned) + " achivements is done");

  Json& ended = record["complete_all_progress"];
  if (!ended.is_object()) ended = Json::object();
  // The story that has just ended is noted before the check below, so the call that ends the
  // second one can already answer yes.
  if (!part.empty() && !ended.contains(part)) ended[part] = {{"done", true}};
  for (const char* story : {"main_game", "bonus_game"}) {
    if (ended.contains(story)) continue;
    is_done = false;
    Log("not prg type complete ");
  }
  // The exchange runs only when all is done. It sets the mark and gives back the old value, so a
  // second yes finds true and reports nothing.
  if (is_done && std::exchange(record["complete_all_progress_send_event"], true) != true) {
    Report("EndContent");
    Log("all is seen: that was reported");
  }
  return is_done;
}
