/*
 * Gives a room endless snow and lets a group of lights flicker. Both set up looping animations
 * once and leave the rest to the scene; random durations keep the flakes and lights out of step.
 */
#include "levels/menu/menu.h"
#include "shell/game.h"

namespace {

constexpr int kFlakeKinds = 3;  // spr_winter_flake_<n>, the nearest last
constexpr float kLeft = -kWideMargin, kTop = -20, kFoot = kDesignSize.y + 20;
constexpr float kDrift = 90;  // how far the wind takes a flake on its way down

}  // namespace

void LetItSnow(Game& game, const std::string& room, int flakes) {
  Scene& scene = game.scene;
  const std::string group = "obj_winter_" + room;
  scene.Make(group, Kind::Plain, room).Input(false).Depth(50);
  for (int i = 0; i < flakes; ++i) {
    const int kind = i % kFlakeKinds + 1;
    const std::string flake = group + "_" + std::to_string(i);
    scene.Make(flake, Kind::Plain, group)
        .Picture("levels/menu/rm_menu/spr_winter_flake_" + std::to_string(kind));
    // The wind blows to the left, so flakes may begin up to kDrift beyond the right edge;
    // otherwise the lower right corner would stay bare.
    const float x = kLeft + float(scene.Random(0, int(kWidestLayout + kDrift))),
                part = float(i) / float(flakes);
    // Nearer flakes fall faster: kind 1 takes 20 to 24 seconds, kind 3 takes 8 to 12.
    const double seconds = 26 - 6 * kind + scene.Random(0, 400) / 100.0;
    // It begins somewhere on its way, so that the first picture is full of snow already.
    const Point top{x, kTop}, foot{x - kDrift, kFoot}, start{x - kDrift * part, kTop + (kFoot - kTop) * part};
    // Flake 5 of 20 has `part` 0.25: it starts a quarter of the way down and lands after three
    // quarters of its time. Two keys at that moment make it jump to the top, and the last quarter
    // brings it back to its start, so the loop has no seam.
    const double landed = seconds * double(1 - part);
    scene.Animate(
        flake, Property::Position,
        {{0, linear, start}, {landed, linear, foot}, {landed, linear, top}, {seconds, linear, start}}, {},
        true);
  }
}

void Flicker(Game& game, const std::string& group) {
  Scene& scene = game.scene;
  for (const std::string& light : scene.ChildrenOf(group)) {
    const double seconds = 3 + scene.Random(0, 400) / 100.0;
    // The opacity found now counts as full brightness; the light sinks to between 35 and 65
    // percent of it.
    const float bright = scene[light]->opacity, dim = bright * (0.35f + float(scene.Random(0, 30)) / 100);
    scene.Animate(light, Property::Opacity,
                  {{0, smooth, bright}, {seconds * 0.45, smooth, dim}, {seconds, smooth, bright}}, {}, true);
  }
}
