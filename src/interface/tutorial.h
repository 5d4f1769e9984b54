#pragma once
#include <string>
#include <vector>

#include "interface/reveal.h"

class Game;

// A page of the tutorial. Its text is `str_<name>`.
struct TutorialPage {
  std::string name;
  std::vector<std::string> targets;  // what its arrows point at
  bool noskip = false;               // also for players who want only a few
  Point place{512, 128};             // the middle of its balloon; at the head of the screen it covers least

  // The timed search has pages of its own, and no others. While one is read its watch stands, so nothing else
  // can be done.
  bool IsOfSearch() const { return name.ends_with("_scr"); }
};

// The balloon that a page is shown in. It only says which answer was pressed (Event_Tutorial_Click with
// `button_id`): "yes", "no", "skipall", or "empty" for a press beside it, which does its own work as well.
class Tutorial {
 public:
  explicit Tutorial(Game& game) : game_(game) {}
  void Init(float depth);

  // Show a page, instead of the one that is there. An offer asks whether pages are wanted at all, and lets
  // nothing else be pressed before it is answered.
  void TutorialShow(const TutorialPage& page, bool is_offer, bool can_have_fewer);
  void TutorialHide();
  bool IsOpen() const { return reveal_.IsOpen(); }
  // The player wants back: a page counts as read. False when there is none.
  bool GetTutorialActive();
  // Something was pressed.
  void PressedAt(const Object* target);

 private:
  void Answer(const std::string& button);
  void Appear(const TutorialPage& page, bool is_offer, bool can_have_fewer);
  void ArrowShow(const std::string& target);
  void ArrowsHide();

  Game& game_;
  Reveal reveal_;
  bool is_offer_ = false;
  int arrows_ = 0;
};
