#pragma once
#include <vector>

#include "runtime/geometry.h"
#include "runtime/messages.h"

class Game;

// Two fingers on the screen bring a hidden-object scene nearer, where things are small. The message
// Application_Pinch tells how they move; nowhere else does the view follow them.
class PinchZoom {
 public:
  explicit PinchZoom(Game& game);
  void Reset();  // see all of the scene again

 private:
  bool IsAllowed() const;
  void Pinch(Point between, float factor);

  Game& game_;
  std::vector<Messages::Subscription> subscriptions_;
};
