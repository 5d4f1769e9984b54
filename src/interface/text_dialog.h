#pragma once
#include <string>

#include "interface/reveal.h"

class Game;

// A short message in a frame over the scene, such as why there is no hint now. A press anywhere puts it away.
class TextDialog {
 public:
  explicit TextDialog(Game& game) : game_(game) {}
  void Init(float depth);

  void DialogShow(const std::string& text_id, Point at = kDesignCentre);
  void DialogHide() { reveal_.Hide(); }
  // The text on show, also while it comes and goes; empty for none.
  std::string dialog_id() const;

 private:
  Game& game_;
  Reveal reveal_;
};
