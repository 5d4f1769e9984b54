#pragma once
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "interface/plaque.h"

class Game;

// Counts what the player does, and hands out achievements one after another. They belong to the collector's
// edition; elsewhere nothing here does anything, nor in the replay of a scene.
class Achievements {
 public:
  explicit Achievements(Game& game);

  void CountGetCollect() { Count("get_collect"); }
  void CountGetScreensavers() { Count("get_screensavers"); }

  // A mini-game was entered, left or won; `name` as in its event `win_<name>`.
  void PassingMgStart(const std::string& name) { StartWatch(name); }
  void PassingMgStop(const std::string& name) { StopWatch(name); }
  void PassingMgWin(const std::string& name);

  // The same for a hidden-object scene; Check after every find.
  void PassingHoStart(const std::string& name) { StartWatch(name); }
  void PassingHoStop(const std::string& name) { StopWatch(name); }
  void PassingHoCheck(const std::string& name);
  void PassingHoWin(const std::string& name);

  void PassingSecretWin();
  void GiveAchiev(const std::string& name);

  Plaque plaque;

 private:
  // How long the player has been in a scene, over all visits, and when each thing was found.
  struct Watch {
    double before = 0;
    double started = -1;  // -1: it stands
    std::vector<double> finds;
  };
  bool IsOff() const;
  void Count(const std::string& counter);
  void StartWatch(const std::string& name);
  void StopWatch(const std::string& name);
  double Time(const Watch& watch) const;
  void ShowNext();

  Game& game_;
  std::deque<std::string> queue_;  // earned and not shown yet
  std::map<std::string, Watch> watches_;
};
