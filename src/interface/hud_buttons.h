#pragma once

class Game;

// The small buttons around the scene: menu, map and strategy guide, the pin that keeps the bag open, and the
// one that begins a puzzle anew. They only say that they were pressed.
class HudButtons {
 public:
  explicit HudButtons(Game& game) : game_(game) {}
  void Init();  // after the bag and the panel that two of them hang on

  // Once every service is there: a button that nobody answers is not shown.
  void ShowAnswered();
  void SetLock(bool autohide);  // the pin's face; the bag says which

 private:
  void OpenDiary(bool open);

  Game& game_;
};
