#pragma once
#include <set>
#include <string>

class Game;

// Where there is no pointer to find an exit with, the ways that the story has opened show by themselves:
// their glow blinks, each in its own time.
class ExitLights {
 public:
  explicit ExitLights(Game& game) : game_(game) {}

  // A way has opened. One that blinks already goes on as it is.
  void GrmEventLightOn(const std::string& glow);
  bool Blinks(const std::string& glow) const { return blinking_.contains(glow); }

 private:
  Game& game_;
  std::set<std::string> blinking_;
};
