#pragma once
#include <array>
#include <string>

#include "runtime/geometry.h"

class Game;

// The small label that names what the pointer rests on. It comes after a moment, and shrinks away when the
// pointer leaves or when it has been read.
class Popup {
 public:
  explicit Popup(Game& game) : game_(game) {}
  void Init(float depth);

  void PopupShow(const std::string& text_id, const std::array<std::string, 5>& params = {});
  void PopupHide();

  float offset_pos_y = 20;  // between what it names and the label

 private:
  void Appear(const std::string& text_id, const std::array<std::string, 5>& params);
  Point PlaceFor(Point anchor, Point size) const;
  Point ClearOfCaption(Point size) const;

  Game& game_;
  bool is_shown_ = false;
};
