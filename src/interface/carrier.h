#pragma once
#include <set>
#include <string>

#include "runtime/scene.h"

// Carries objects over everything else: from the scene to a slot, from a slot to the pointer, and back. Every
// flight lands or is stopped, also when its slot has gone meanwhile.
class Carrier {
 public:
  // `layer` is the object under which things hang while they are carried.
  Carrier(Scene& scene, std::string layer) : scene_(scene), layer_(std::move(layer)) {}

  // Fly to the slot's place on the screen. With `grow` the slot, held at scale 0, comes back to its size.
  Scene::Awaiter FlyToSlot(const std::string& object, const std::string& slot, bool grow);
  // Bring an object to the pointer, where it then follows until Stop.
  void PickUp(const std::string& object, Action then);
  // Return it to its slot, where it hangs at that scale.
  void FlyBack(const std::string& object, const std::string& slot, float scale, Action then);
  void Stop(const std::string& object);  // where it is; its trigger does not run
  void PauseAll(bool paused) { scene_[layer_].Active(!paused); }

  // The pointer has moved: what is carried goes along.
  void Follow();

 private:
  Point PlaceOf(const std::string& slot, Point otherwise) const;  // in the layer
  Scene& scene_;
  std::string layer_;
  std::set<std::string> carried_;
};
