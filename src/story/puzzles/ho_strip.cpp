/*
 * Lays out pictures of what a search still wants, and closes the row up after a find. Make builds
 * a slot per entry under one clipped strip and has to come first, since Show and CloseUp address
 * those slots. Both take their positions from ForEach; CloseUp tells a new find by the opacity its
 * slot still has.
 */
#include "story/puzzles/ho_strip.h"

#include <algorithm>
#include <cmath>

#include "shell/game.h"

namespace {

constexpr int kShown = 6;
constexpr float kPitch = 95;                  // from one slot to the next
constexpr float kAlone = 54, kTogether = 42;  // size of a picture that has its slot for itself, or not
constexpr double kStays = 0.5, kFades = 1, kSlides = 0.6;
constexpr Tint kShadow{0.07f, 0.05f, 0.09f};

}  // namespace

void HoStrip::Make() {
  Scene& scene = game_.scene;
  const std::string strip = "obj_" + plan_.name + "_tasks";
  constexpr float kWidth = kPitch * kShown;
  // 570 units around the middle: a seventh slot stands at x 332.5, past the edge at 285, and is
  // cut off until others close up.
  scene[strip].Clip(Rect{-kWidth / 2, -60, kWidth, 120});
  for (const HoEntry& entry : plan_.entries) {
    scene.Make(Slot(entry), Kind::Plain, strip);
    const std::vector<std::string> things = plan_.Things(entry);
    const float wide = things.size() == 1 ? kAlone : kTogether;
    float x = -wide / 2 * float(things.size() - 1);
    for (const std::string& thing : things) {
      const Point size = scene[thing]->size;
      scene.Make(Picture(thing), Kind::Plain, Slot(entry))
          .Picture(scene[thing]->picture)
          .X(x)
          .Scale(wide / std::max({1.0f, size.x, size.y}))
          .Colour(plan_.panel == HoPlan::Panel::Silhouettes ? kShadow : Tint{});
      x += wide;
    }
  }
}

template <class Place>
void HoStrip::ForEach(const SearchRecord& record, const Place& place) {
  float x = -kPitch * float(kShown - 1) / 2;
  for (const HoEntry& entry : plan_.entries) {
    const bool is_left = record.Left(entry) > 0;
    place(Slot(entry), x, is_left);
    // What is found takes no room, so the next entry gets the same x.
    if (is_left) x += kPitch;
  }
}

void HoStrip::Show(const SearchRecord& record) {
  ForEach(record, [this](const std::string& slot, float x, bool is_left) {
    game_.scene[slot].X(x).Opacity(is_left ? 1 : 0);
  });
}

void HoStrip::CloseUp(const SearchRecord& record) {
  Scene& scene = game_.scene;
  bool is_behind = false;  // what was just found
  ForEach(record, [&scene, &is_behind](const std::string& slot, float x, bool is_left) {
    // Full opacity with no fade under way marks a fresh find; a slot already fading isn't started
    // again.
    const bool is_found = !is_left && scene[slot]->opacity == 1 && !scene.IsAnimated(slot, Property::Opacity);
    if (is_found) {
      scene.Animate(slot, Property::Opacity, {{0, smooth, 1}, {kStays, smooth, 1}, {kFades, smooth, 0}});
      is_behind = true;
    } else if (is_left && is_behind) {
      // Nothing sets out before what was found has faded. What is on its way arrives at the next slot first.
      const float now = scene[slot]->position->x;
      // Rounds down to whole pitches: a slot 157.5 from its goal first goes to 95 from it. The
      // 0.01 keeps a rounding error from costing a whole pitch.
      const float rest = x + kPitch * std::floor((now - x) / kPitch + 0.01f);
      scene.Animate(
          slot, Property::X,
          {{0, smooth, now}, {kSlides, smooth, rest}, {kFades, smooth, rest}, {kFades + kSlides, smooth, x}});
    }
  });
}
