/*
 * Moves objects with Position tracks whose goals are converted into the coordinates of one
 * carrying layer. PickUp hangs an object in that layer and starts a short flight to the pointer;
 * after it, Follow places the object anew until Stop or FlyBack ends that. FlyToSlot does not
 * attach anything, so its object must already hang in the layer.
 */
#include "interface/carrier.h"

namespace {

constexpr double kToSlotSeconds = 0.5, kPickUpSeconds = 0.1, kBackSeconds = 0.2;

}  // namespace

Point Carrier::PlaceOf(const std::string& slot, Point otherwise) const {
  const Object *const target = scene_.Find(slot), *const layer = scene_.Find(layer_);
  return target && layer ? scene_.FromLayout(*layer, scene_.ToLayout(*target)) : otherwise;
}

Scene::Awaiter Carrier::FlyToSlot(const std::string& object, const std::string& slot, bool grow) {
  return {[this, object, slot, grow](Action then) {
    // With the slot gone, `to` equals `from`: the object rests for the length of the flight, and
    // `then` still runs.
    const Point from = scene_[object]->position, to = PlaceOf(slot, from);
    scene_.Animate(object, Property::Position, {{0, smooth, from}, {kToSlotSeconds, smooth, to}},
                   [this, slot, grow, then = std::move(then)] {
                     if (grow && scene_.HasObject(slot)) scene_[slot].Scale(1);
                     then();
                   });
  }};
}

void Carrier::PickUp(const std::string& object, Action then) {
  scene_[object].AttachKeepingPlace(layer_);
  carried_.insert(object);
  scene_.SetTimer("pick up " + object, kPickUpSeconds, std::move(then), layer_);
  // The timer is set before this test, so `then` is still due when the object or the layer is
  // missing.
  const Ref lifted = scene_[object];
  const Object* const layer = scene_.Find(layer_);
  if (!lifted || !layer) return;
  const Point to = scene_.FromLayout(*layer, scene_.pointer());
  scene_.Animate(object, Property::Position, {{0, linear, lifted->position}, {kPickUpSeconds, linear, to}});
}

void Carrier::Follow() {
  const Object* const layer = scene_.Find(layer_);
  for (const std::string& object : carried_) {
    // The pick-up flight owns the position until it has landed.
    if (!scene_.HasObject(object) || scene_.IsAnimated(object, Property::Position)) continue;
    scene_[object].Position(scene_.FromLayout(*layer, scene_.pointer()));
  }
}

void Carrier::FlyBack(const std::string& object, const std::string& slot, float scale, Action then) {
  // Otherwise Follow would go on moving it, and a pending pick-up could still run its action.
  Stop(object);
  const Point from = scene_[object]->position, to = PlaceOf(slot, from);
  scene_.Animate(object, Property::Position, {{0, smooth, from}, {kBackSeconds, smooth, to}},
                 [this, object, slot, scale, then = std::move(then)] {
                   scene_[object].Attach(slot).Position({0, 0}).Rotation(0).Scale(scale);
                   if (then) then();
                 });
}

void Carrier::Stop(const std::string& object) {
  carried_.erase(object);
  scene_.StopTimer("pick up " + object);
  if (scene_.HasObject(object)) scene_.StopTrack(object, Property::Position);
}
