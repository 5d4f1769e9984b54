#pragma once
#include <map>
#include <string>
#include <vector>

#include "interface/reveal.h"

class Game;

// Windows that lie one above the other over everything else. The game stands still below them, with whatever
// lock and blocker it has. Only the top window takes presses; the others are dimmed.
class WindowStack {
 public:
  explicit WindowStack(Game& game) : game_(game) {}
  void Init();

  // What the player's keys do to a window while it is on top.
  struct Keys {
    Action back;    // wants to get rid of it
    Action accept;  // agrees
  };
  // Open a window: a scene object that flies from one point to the other as it grows, and back when it is
  // closed. One that is open already stays as it is.
  void Show(const std::string& window, const Keys& keys, Point from = kDesignCentre,
            Point to = kDesignCentre);
  void Hide(const std::string& window);

  bool IsShown(const std::string& window) const;
  bool IsTop(const std::string& window) const { return !list_.empty() && list_.back() == window; }
  bool IsEmpty() const { return list_.empty(); }

  // The player's keys. False when no window is open.
  bool Back();
  bool Accept();

 private:
  void Uncover();

  Game& game_;
  Reveal backdrop_;
  std::vector<std::string> list_;  // the last one is on top
  struct Way {
    Point from;
    Keys keys;
  };
  std::map<std::string, Way> ways_;
};
