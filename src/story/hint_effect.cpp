#include "story/hint_effect.h"

#include <cmath>

#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr int kStreams = 6;
constexpr float kFar = 500, kNear = 40;
constexpr double kFlySeconds = 1, kFlySecondsInZone = 0.8, kStaySeconds = 1.5, kFadeSeconds = 0.4;
constexpr float kRingScale = 1.6f, kStarSize = 90;

Point CirclePoint(int index, float radius) {
  const float angle = float(index) * 2 * float(M_PI) / kStreams;
  return {std::cos(angle) * radius, std::sin(angle) * radius};
}

std::string Holder(const std::string& target) { return "obj_hint_" + target; }

}  // namespace

// The place that the target lies in, so that the effect is seen on top there and goes with it. What belongs
// to no place, like a thing of the bag, carries the effect itself.
const Object& HintEffect::SpaceOf(const Object& target) const {
  for (const Object* at = &target; at; at = at->parent) {
    const std::string kind = GetObjectPrefix(at->name);
    if (kind == "rm" || kind == "zz" || kind == "ho" || kind == "mg" || kind == "deploy") return *at;
  }
  return target;
}

void HintEffect::Show(const std::string& target) {
  Scene& scene = game_.scene;
  const Object* const object = scene.HasObject(target) ? scene.Find(target) : nullptr;
  if (!object || !scene.IsOnScreen(*object)) return;
  const Object& space = SpaceOf(*object);
  const Point middle = scene.HitArea(*object).Centre();
  // A thing of the bag may only just be growing into view, and has no size to measure in.
  const Point place = &space == object ? middle : scene.FromLayout(space, scene.ToLayout(*object, middle));
  const double fly = space.name.starts_with("zz_") ? kFlySecondsInZone : kFlySeconds;

  const std::string holder = Holder(target), ring = "pfx_hint_" + target + "_center";
  if (scene.HasObject(holder)) End(target);
  targets_.push_back(target);
  scene.Make(holder, Kind::Plain, space.name).Position(place).Depth(1000).Input(false);
  scene.Find(holder)->is_mark = true;  // a small picture of the place, like an icon in the bag, is without it
  for (int i = 1; i <= kStreams; ++i) {
    const std::string star = "pfx_hint_" + target + "_" + std::to_string(i);
    scene.Make(star, Kind::Sparkle, holder).Size({kStarSize, kStarSize});
    scene.Animate(star, Property::Position,
                  {{0, Curve::Decelerating, CirclePoint(i - 1, kFar)},
                   {fly, Curve::Decelerating, CirclePoint(i, kNear)}});
  }
  scene.Make(ring, Kind::Plain, holder).Picture("interface/spr_hint_ring").Opacity(0);
  scene.Animate(ring, Property::Opacity,
                {{0, linear, 0}, {kFlySeconds, linear, 0}, {kFlySeconds, linear, 1}});
  scene.Animate(ring, Property::Scale,
                {{0, linear, 0},
                 {kFlySeconds, linear, 0},
                 {kFlySeconds + kFadeSeconds, Curve::Decelerating, kRingScale}});
  scene.Animate(holder, Property::Rotation, {{0, linear, 0}, {fly, linear, -M_PI}});
  scene.Animate(holder, Property::Opacity,
                {{0, linear, 0},
                 {kFadeSeconds, linear, 1},
                 {fly + kStaySeconds, linear, 1},
                 {fly + kStaySeconds + kFadeSeconds, linear, 0}},
                [this, target] { End(target); });
}

void HintEffect::End(const std::string& target) {
  std::erase(targets_, target);
  if (game_.scene.HasObject(Holder(target))) game_.scene[Holder(target)].Delete();
}

void HintEffect::DeleteHintFx() {
  while (!targets_.empty()) End(std::string(targets_.back()));
}
