/*
 * Answers the game's questions about its device and language, asks the platform whether an action
 * may go on, and holds presses back for a while. The constructor lays one blocker over the widest
 * layout with its input off; the tap calls switch that input on and let a scene timer switch it
 * off again. An energy check sends along the room on screen and the first step not done, and a
 * refusal in earnest asks for a tutorial panel.
 */
#include "port/port.h"

#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kBlocker = "obj_port_tap_down";
constexpr float kAboveWidgets = 2;  // among the root's children

}  // namespace

Port::Port(Game& game) : exit_lights(game), game_(game) {
  game.scene.Make(kBlocker, Kind::Plain, "root")
      .Depth(kAboveWidgets)
      .Hit(Rect{(kDesignSize.x - kWidestLayout) / 2, 0, kWidestLayout, kDesignSize.y})
      .Input(false)
      .OnPress([] {});
}

int Port::inDevices() const {
  const std::string platform = game_.app.config.Text("platform");
  return platform == "ios" || platform == "android";
}

std::string Port::ios_lang() const {
  const std::string language = game_.app.config.Text("language");
  return inDevices() == 1 && (language == "en" || language == "ru") ? language : "en";
}

// --- The energy gate

bool Port::CheckEnergy(const std::string& action, bool just_check) {
  // "use_keyg1" gives the class "use"; "hint" has no underscore, so find gives npos and the whole
  // name is the class.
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
  const bool consents = platform.CheckEnergy(cost_class, sent, progress, just_check);
  Log("energy for " + action + " (" + cost_class + "): " + (consents ? "granted" : "refused"));
  if (!consents && !just_check) {
    platform.PortRequest("tutorial", platform.EnergyTutorialSteps() == 2 ? "3" : "2");
  }
  return consents;
}

std::string Port::GetLastTriggerNotDone() const {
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
  // The blocker goes off first, so that the function may block presses anew without having that
  // undone here.
  callFuncTimer(seconds, [this, then = std::move(then)] {
    TapDownEnd();
    if (then) then();
  });
}

void Port::callFuncTimer(double seconds, std::function<void()> then) {
  game_.scene.After(seconds, std::move(then));
}

// --- Reports

void Port::Report(const std::string& event, const nlohmann::json& fields) {
  game_.app.platform->SendEvent(event, fields.dump());
}
