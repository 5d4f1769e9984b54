#pragma once
#include <functional>
#include <nlohmann/json.hpp>
#include <string>

#include "port/exit_lights.h"

class Game;

// The helpers that the game carries for phones and uses everywhere: platform questions, the energy gate, and
// the tap blocker that lets a reaction be seen before the next press counts.
class Port {
 public:
  explicit Port(Game& game);

  int isPortable() const { return 1; }  // the touch adaptations run on every platform
  int inDevices() const;                // 1 on ios and android
  std::string ios_lang() const;

  // The energy gate: may this action go on? Class and action follow from the name: "use_keyg1", "hint".
  bool CheckEnergy(const std::string& action, bool just_check = false);
  // The first step of the walkthrough that is not done, or "not_progress".
  std::string GetLastTriggerNotDone() const;

  // Block every press for a while; with a function, run it when the time has passed.
  void TapDown(double seconds = 0.7);
  void TapDownTimer(double seconds, std::function<void()> then);
  void TapDownEnd();
  void TapDownLocker(int value);  // on for 1 only
  void callFuncTimer(double seconds, std::function<void()> then);

  // Tell the analytics that something happened.
  void Report(const std::string& event, const nlohmann::json& fields = nlohmann::json::object());

  // A way has opened: its gate's glow blinks from now on, also when the room is entered again.
  void GrmEventLightOn(const std::string& glow) { exit_lights.GrmEventLightOn(glow); }
  ExitLights exit_lights;

  bool skip_mg = false;  // the running mini-game's skip was pressed

 private:
  Game& game_;
};
