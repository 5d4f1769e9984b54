#pragma once
#include <set>
#include <string>

class Game;

// Where there is no pointer to find an exit with, the ways out of a room show by themselves: their glow
// blinks, each in its own time, and neither arrow nor label is needed. No room says so: whichever of its
// exits can be taken does.
class ExitLights {
 public:
  explicit ExitLights(Game& game) : game_(game) {}

  // A scene is being entered, and all that was done before has made its picture.
  void GrmLightOn(const std::string& scene_name);
  // A way has opened while the player is there. One that blinks already goes on as it is.
  void GrmEventLightOn(const std::string& glow);

 private:
  void Relight(const std::string& gate);

  Game& game_;
  std::set<std::string> blinking_;  // glows
};
