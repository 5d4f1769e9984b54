#pragma once
#include <optional>
#include <string>

#include "runtime/geometry.h"

class Game;

// The caption that carries the heroine's remarks, at the foot of the scene or wherever it hides nothing that
// can be found or taken. It stays until the player does something or it is replaced, and can be pressed away
// while the game is locked.
class BlackBarText {
 public:
  explicit BlackBarText(Game& game) : game_(game) {}
  void Init(float depth);

  void Show(const std::string& text_id);
  void Hide();
  void HideAtOnce();                          // time is about to stand still
  void Pressed();                             // the player presses somewhere: it has been read
  bool IsShown() const { return is_shown_; }  // also while one gives way to the next
  Rect Area() const;                          // where it is seen; empty while there is none

 private:
  void FadeIn(const std::string& text_id);
  void FadeOut();
  float HeightFor(Point band) const;

  Game& game_;
  bool is_shown_ = false;
  std::optional<std::string> next_;  // waits for the fade-out of the one before
};
