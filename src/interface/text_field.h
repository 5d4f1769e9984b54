#pragma once
#include <string>

#include "runtime/object.h"

class Game;

// A line that can be typed into: a text object with a caret behind it. `Keyboard` makes them and gives them
// the keys.
class TextField {
 public:
  struct Plan {
    std::string text;          // the text object
    std::string window;        // the one that it belongs to; empty: it lies over all of them
    std::size_t longest = 40;  // characters
    bool is_hidden = false;    // shows a dot for each of them
    float width = 0;           // of what can be seen; a longer text shows its end
    Action enter;              // what the key does; without it, the window is asked
  };
  TextField(Game& game, Plan plan);

  const std::string& text() const { return text_; }
  // Write something that the first letter takes the place of.
  void Suggest(const std::string& text);
  void Clear() { Suggest(""); }
  bool IsUntouched() const { return is_suggestion_; }

  void Type(const std::string& text);
  void Erase();  // the last character

  const std::string& window() const { return plan_.window; }
  const Action& enter() const { return plan_.enter; }
  bool IsOpen() const;  // and not covered by another window

 private:
  friend class Keyboard;
  void Open(bool on);
  void Draw();
  void ReplaceSuggestion();

  Game& game_;
  const Plan plan_;
  const Point place_;
  const std::string caret_;
  std::string text_;
  bool is_suggestion_ = true;
  bool is_open_ = false;
};
