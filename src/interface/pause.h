#pragma once

class Game;

// Covers everything while the player is in another window. Time and sound stand still meanwhile.
class Pause {
 public:
  explicit Pause(Game& game) : game_(game) {}
  void Init();  // after the window stack, which it lies over

  void Show();
  void Hide();
  bool IsShown() const;

 private:
  Game& game_;
};
