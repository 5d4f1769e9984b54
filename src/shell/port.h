#pragma once
#include <functional>
#include <map>
#include <string>

#include "runtime/json_fwd.h"
#include "runtime/messages.h"
#include "shell/exit_lights.h"
#include "shell/pinch_zoom.h"

class Game;

// The helpers that the game carries for phones and uses everywhere: platform questions, the energy gate, and
// the tap blocker that lets a reaction be seen before the next press counts.
class Port {
 public:
  explicit Port(Game& game);

  int inDevices() const;  // 1 on ios and android
  std::string ios_lang() const;

  // The energy gate: may this action go on? Class and action follow from the name: "use_keyg1", "hint". Only
  // a clear no stops it: nobody waits for a service that doesn't answer.
  bool CheckEnergy(const std::string& action, bool just_check = false);
  // The first step of the walkthrough that is not done, or "not_progress".
  std::string GetLastTriggerNotDone() const;

  // Block every press for a while; with a function, run it when the time has passed.
  void TapDown(double seconds = 0.7);
  void TapDownTimer(double seconds, std::function<void()> then);
  void TapDownEnd();
  void TapDownLocker(int value);  // on for 1 only
  void callFuncTimer(double seconds, std::function<void()> then);

  // Ask the platform for a panel, "show" or "hide". False when it doesn't come: this build may not have it.
  bool Request(const std::string& kind, const std::string& action, const std::string& parameter = "");
  using Panel = std::function<void(const std::string& action, const std::string& parameter)>;
  std::map<std::string, Panel> panels;  // by kind
  // Show a page that belongs to the game in the player's browser: "support" or "store". False where there is
  // none.
  bool OpenPage(const std::string& page);

  // Tell the analytics that something happened. Some moments count on phones only; whoever reports them need
  // not know which.
  void Report(const std::string& event, const Json& fields);
  void Report(const std::string& event);
  void ReportStep(const std::string& step, int number);  // of a new player's way into the game

  // Has the player seen all there is: both stories to their ends, and every achievement? `part` has just
  // ended: "main_game" or "bonus_game". The first yes of a profile is reported.
  bool IsAllProgressDone(const std::string& part = "");

  ExitLights exit_lights;
  PinchZoom pinch_zoom;

  bool skip_mg = false;  // the skip button was pressed since the last win that was told as skipped

 private:
  Game& game_;
  Messages::Subscription dialogs_;  // the platform wants the player to see one
};
