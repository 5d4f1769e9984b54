#pragma once
#include <string>

#include "interface/reveal.h"

class Game;

// The strip at the foot of the screen that tells how the puzzle before the player is played. It takes the
// bag's place, and carries the button that begins the puzzle anew.
class InfoPanel {
 public:
  explicit InfoPanel(Game& game) : game_(game) {}
  void Init(float depth);

  void InfoPanelShow(const std::string& puzzle);  // "cashier1": its text is `ifo_cashier1`
  void InfoPanelHide();

 private:
  Game& game_;
  Reveal reveal_;
};
