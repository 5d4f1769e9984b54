#pragma once
#include <functional>
#include <string>

class Game;

// Holds the prize of a search out to the player, until it is taken. It covers the whole view and lies over
// every other widget, so that nobody can leave without it.
class DialogHo {
 public:
  explicit DialogHo(Game& game) : game_(game) {}
  void Init(float depth);

  // Hold out an object of the scene. `taken` runs at the press that takes it; without one the message
  // Event_DialogHo_Hide is sent. What follows takes the object from here: it can fly into the bag.
  void Show(const std::string& prize, std::function<void()> taken = {});
  bool IsOpen() const;
  void Take();  // the press that takes it

 private:
  void Hide();

  Game& game_;
  std::function<void()> taken_;
};
