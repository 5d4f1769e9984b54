#pragma once
#include <vector>

#include "runtime/scene.h"

class Game;

// The border of an open zoom zone, with its close button. The zone switcher drives it; a press on the button
// or beside the zone only says so (Event_FrameSubroom_Click).
class FrameSubroom {
 public:
  // The movement that a zone and its frame share.
  struct Tracks {
    std::vector<Key> opacity, position, scale;
  };

  explicit FrameSubroom(Game& game) : game_(game) {}
  void Init(float depth);

  // Lay the frame out around a zone drawn that large, which comes to rest at `place`.
  void Construct(Point zone_size, Point place = kDesignCentre);
  void Show(const Tracks& tracks);
  void Hide(const Tracks& tracks);
  void HideAtOnce();
  void BlockClose(bool on) { block_ = on; }

 private:
  void ButtonCloseClick();
  void Animate(const Tracks& tracks, Action then);

  Game& game_;
  bool block_ = false;
};
