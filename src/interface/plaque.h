#pragma once
#include <string>

class Game;

// A small plaque that slides in at the left edge, shows what was found, and leaves by itself or at a press.
class Plaque {
 public:
  // `name` is the widget's: "collectibles" is the object int_collectibles.
  Plaque(Game& game, const std::string& name, float depth);
  Plaque(const Plaque&) = delete;
  Plaque& operator=(const Plaque&) = delete;

  void Show(const std::string& thing, const std::string& text_id);
  void Hide();

 private:
  Game& game_;
  std::string name_;  // "int_collectibles"
  bool is_shown_ = false;
};
