#pragma once
#include <map>
#include <memory>
#include <string>

#include "runtime/task.h"

class Game;

// Where the charm leads, and what comes before that. Whatever a chapter doesn't have stays empty.
struct AbilityPlan {
  std::map<std::string, std::string> ways;  // from a room to the same place in the other time
  std::string elsewhere;                    // from any other room
  std::string first_use;                    // the event of the first journey, which has a film of its own
  std::string talk, talk_caption;           // a conversation that is due first, and what is said until then
  std::string item, item_taken, item_used;  // looked at instead, while it waits to be used
};

// A charm that leads through time. It flies in from the scene; while it is active, a press begins the
// journey.
class AbilityButton {
 public:
  AbilityButton(Game& game, AbilityPlan plan);

  Task FlyIn(std::string charm);
  void Show();
  void Enable() { is_enabled_ = true; }
  void Activate() { SetActive(true); }  // nothing before it is enabled
  void Deactivate() { SetActive(false); }
  void Press();

  Tasks& tasks() const;

 private:
  void SetActive(bool on);
  bool IsDone(const std::string& event) const;
  Task Travel();

  Game& game_;
  const AbilityPlan plan_;
  bool is_enabled_ = false, is_active_ = false;
};

// Put it beside the scene, unseen.
std::shared_ptr<AbilityButton> AddAbilityButton(Game& game, AbilityPlan plan);
