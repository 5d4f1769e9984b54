#pragma once
#include <map>
#include <string>
#include <vector>

#include "runtime/object.h"

class Game;

// What developers do to a running game at one press.
class Tools {
 public:
  // `speed` is the run's time factor. It outlives the chapter.
  Tools(Game& game, double& speed) : game_(game), speed_(speed) {}

  struct Tool {
    std::string name, label;
    Action run;
  };
  std::vector<Tool> List();

  void Advance() const;  // after every frame
  void InterfaceSetVisible();

 private:
  void SetSpeed(double factor);
  void ChangeFontForScreenObjs();
  void Get_all_collectibles();
  void Get_all_screensavers();

  Game& game_;
  double& speed_;
  bool is_slow_ = false;
  std::map<std::string, TextLook> texts_;  // by object, while their fonts are shown instead
};
