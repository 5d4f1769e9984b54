#pragma once
#include <deque>
#include <string>
#include <vector>

#include "interface/reveal.h"

class Game;

// Short notices that slide in at the left edge, one after another, and leave by themselves. A press on one's
// button sends it away and tells everybody of what kind it was: Event_PanelNotification_Click.
class PanelNotification {
 public:
  struct Notice {
    std::string kind;  // "achievement" or "coin"
    std::string text_id;
    std::vector<std::string> params;  // stand in for {0} to {4} of the text
  };

  explicit PanelNotification(Game& game) : game_(game) {}
  void Init();

  // At once, or after those that came before it.
  void Show(const Notice& notice);
  // Send the one on the screen away. One that still slides in can't be stopped.
  void Hide();

 private:
  void SlideIn();
  void Press();

  Game& game_;
  Reveal reveal_;
  std::deque<Notice> notices_;  // the first is on the screen
};
