#pragma once
#include <string>

#include "runtime/scene.h"

// How a widget comes and goes: one property of its object moves between two values.
struct RevealManner {
  Property property = Property::Opacity;
  Value hidden = 0, shown = 1;
  double seconds = 0.3;
  Curve in = smooth, out = smooth;
};

// A widget that comes and goes: hidden, showing, shown, hiding. It takes presses only while it is shown, and
// is out of time and sight while it is hidden. Turned over in the middle, it goes back from where it is.
class Reveal {
 public:
  enum class State { Hidden, Showing, Shown, Hiding };

  // The object is hidden at once.
  void Init(Scene& scene, std::string object, const RevealManner& manner);

  // `then` runs when it has arrived. Asking for what it does already changes nothing but that.
  void Show(Action then = {});
  void Hide(Action then = {});
  void HideAtOnce();

  State state() const { return state_; }
  bool IsOpen() const { return state_ == State::Showing || state_ == State::Shown; }

 private:
  void Move(bool in, Action then);
  Scene* scene_ = nullptr;
  std::string object_;
  RevealManner manner_;
  State state_ = State::Hidden;
};
