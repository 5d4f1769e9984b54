#pragma once
#include <string>

#include "interface/reveal.h"

class Game;

// The hint's way to another room: a picture of it, its name, and a button that takes the player there.
class DialogHint {
 public:
  explicit DialogHint(Game& game) : game_(game) {}
  void Init(float depth);

  void DialogHintShow(const std::string& room);  // "rm_street1"
  void DialogHintHide();
  // The player goes on by himself. Where the window leads it has nothing more to say, and over a zoom zone, a
  // search or a puzzle it would be in the way.
  void GoesTo(const std::string& place);
  bool IsOpen() const { return reveal_.IsOpen(); }

 private:
  void Travel();

  Game& game_;
  Reveal reveal_;
  std::string room_;
};
