#pragma once

class Game;

// The small buttons around the scene: menu, map and strategy guide, and the pin that keeps the bag open. They
// only say that they were pressed.
class HudButtons {
 public:
  explicit HudButtons(Game& game) : game_(game) {}
  void Init();  // after the bag, which the pin hangs on

  // Once every service is there: a button that nobody answers is not shown.
  void ShowAnswered();
  void SetLock(bool autohide);  // the pin's face; the bag says which

 private:
  Game& game_;
};
