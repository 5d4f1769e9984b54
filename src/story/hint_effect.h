#pragma once
#include <string>
#include <vector>

#include "runtime/object.h"

class Game;

// Sparkles that circle in on a thing and light a ring around it, so that the eye is led there from anywhere.
class HintEffect {
 public:
  explicit HintEffect(Game& game) : game_(game) {}

  void Show(const std::string& target);  // does nothing when the target isn't on the screen
  void DeleteHintFx();                   // whatever still runs
  const std::vector<std::string>& targets() const { return targets_; }  // that are pointed at right now

 private:
  const Object& SpaceOf(const Object& target) const;
  void End(const std::string& target);

  Game& game_;
  std::vector<std::string> targets_;
};
