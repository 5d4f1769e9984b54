/*
 * Moves one property of an object between a hidden and a shown value and keeps track of the state.
 * Init must come first, as it supplies the scene and the object. Show and Hide both go through
 * Move, which may turn a movement around midway; input is allowed only once the object is fully
 * shown.
 */
#include "interface/reveal.h"

#include <cmath>

namespace {

// What the property is right now.
Value Present(const Object& object, Property property) {
  switch (property) {
    case Property::Position:
      return object.position;
    case Property::X:
      return object.position->x;
    case Property::Y:
      return object.position->y;
    case Property::Scale:
      return object.scale;
    default:
      return object.opacity;
  }
}

}  // namespace

void Reveal::Init(Scene& scene, std::string object, const RevealManner& manner) {
  scene_ = &scene;
  object_ = std::move(object);
  manner_ = manner;
  HideAtOnce();
}

void Reveal::Show(Action then) { Move(true, std::move(then)); }
void Reveal::Hide(Action then) { Move(false, std::move(then)); }

void Reveal::Move(bool in, Action then) {
  const State goal = in ? State::Shown : State::Hidden;
  // Nothing to move, but the caller's action still runs, and at once.
  if (state_ == goal) {
    if (then) then();
    return;
  }
  state_ = in ? State::Showing : State::Hiding;
  Ref object = (*scene_)[object_].Visible(true).Active(true).Input(false);
  const Value from = Present(*object, manner_.property), to = in ? manner_.shown : manner_.hidden;
  const float way = std::abs(manner_.shown.a - manner_.hidden.a), rest = std::abs(to.a - from.a);
  // A movement turned around midway takes only its share of the time: from -128 to 128 in 0.6
  // seconds, a return from x 0 takes 128 / 256 * 0.6 = 0.3.
  const double seconds = way > 0 ? manner_.seconds * double(std::min(1.0f, rest / way)) : manner_.seconds;
  const Curve curve = in ? manner_.in : manner_.out;
  scene_->Animate(object_, manner_.property, {{0, curve, from}, {seconds, curve, to}},
                  [this, in, goal, then = std::move(then)] {
                    // Set before the action runs, so that the action may start the next movement,
                    // as PanelNotification does with its next notice.
                    state_ = goal;
                    (*scene_)[object_].Visible(in).Active(in).Input(in);
                    if (then) then();
                  });
}

void Reveal::HideAtOnce() {
  state_ = State::Hidden;
  scene_->StopTrack(object_, manner_.property);
  (*scene_)[object_].Visible(false).Active(false).Input(false);
  // A single key at time 0 puts the property at its hidden value, where the next Show starts from.
  scene_->Animate(object_, manner_.property, {{0, linear, manner_.hidden}});
}
