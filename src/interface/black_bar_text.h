#pragma once
#include <optional>
#include <string>

class Game;

// The caption at the foot of the scene that carries the heroine's remarks. It stays until it is pressed or
// replaced, and can be pressed away while the game is locked.
class BlackBarText {
 public:
  explicit BlackBarText(Game& game) : game_(game) {}
  void Init(float depth);

  void Show(const std::string& text_id);
  void Hide();
  void PressedAt();                           // something was pressed: a caption that lies there goes
  bool IsShown() const { return is_shown_; }  // also while one gives way to the next

 private:
  void FadeIn(const std::string& text_id);
  void FadeOut();

  Game& game_;
  bool is_shown_ = false;
  std::optional<std::string> next_;  // waits for the fade-out of the one before
};
