#pragma once
#include <string>
#include <utility>

#include "interface/text_field.h"

class Game;

// A line to type into, with a keyboard on the screen for whoever has no other. What is typed goes to the log.
class Console {
 public:
  explicit Console(Game& game);

  void Open(bool on);  // the keys are its own while it is open
  void ConsoleDown();  // the line is finished

 private:
  void AddKeys();
  using Place = std::pair<std::size_t, std::size_t>;  // a key's row, and its place there
  void AddKey(Place place, float start, float width, Action press, const std::string& words = "");
  std::string Character(std::size_t row, std::size_t i) const;
  void Type(const std::string& character);
  void ShowKeys(bool on);
  void Update();

  Game& game_;
  TextField* field_ = nullptr;
  bool has_keys_ = false;  // on the screen
  bool has_digits_ = false, has_shift_ = false;
};
