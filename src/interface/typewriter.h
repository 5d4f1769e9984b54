#pragma once
#include <string>
#include <vector>

#include "runtime/object.h"

class Game;

// Types a text letter by letter, with the sound of it.
class Typewriter {
 public:
  // `object` is the text object that it types on.
  Typewriter(Game& game, std::string object) : game_(game), object_(std::move(object)) {}

  // Type a text of the string tables within that time. Typing that is under way is completed first.
  void PrintText(const std::string& text_id, double seconds, Action then = {});
  void ShowText();  // the whole of it, at once
  bool IsTyping() const { return !text_id_.empty(); }

 private:
  void ShowLetters(std::size_t count);

  Game& game_;
  std::string object_;
  std::string text_id_;  // empty while nothing is typed
  std::vector<std::string> letters_;
  double step_ = 0;
  Action then_;
};
