/*
 * Computes where a picture is at one moment of an animation. PoseAt knows a set of words and their
 * curves, while DirectedPose reads timed steps out of the motion text itself; IsDirected tells the
 * two kinds apart by the colon. Nothing is remembered between calls, so moments can be asked for
 * in any order. Negative y is up, and offsets that depend on the picture are shares of `size`.
 */
#include "runtime/motion.h"

#include <sstream>

namespace {

// Quick at first, then slowing to a halt: 0.5 gives 0.75. Beyond 1 it would turn back, so callers
// keep t within 0 and 1.
float EaseOut(float t) { return 1 - (1 - t) * (1 - t); }

Pose Settle(float t) {
  // The fall takes the first 0.6 of the time, and the rest is a swell to 1.08 and back. At t =
  // 0.3, `down` is 0.75, the size 1.125 and the offset -10.
  const float down = EaseOut(std::min(t / 0.6f, 1.0f));
  const float bounce = t > 0.6f ? std::sin((t - 0.6f) / 0.4f * float(M_PI)) * 0.08f : 0;
  const float size = 1.5f - 0.5f * down + bounce;
  return {.offset = {0, -40 * (1 - down)}, .scale = {size, size}, .opacity = std::min(1.0f, t * 12)};
}

// It plays, and in the end somebody pulls it up.
Pose Dance(float t, Point size) {
  // Eight hops and two swings from side to side. From 0.85 on, `away` grows to 1 and lifts the
  // puppet by its own height while it straightens.
  const float away = std::max(0.0f, t - 0.85f) / 0.15f, steps = t * 8 * float(M_PI);
  return {.offset = {size.x * 0.12f * std::sin(steps / 2),
                     -std::abs(std::sin(steps)) * 12 - away * away * size.y},
          .rotation = 0.1f * std::sin(steps / 2) * (1 - away),
          .opacity = t < 1 ? 1.0f : 0.0f};
}

Pose Shake(float t) {
  const float fading = std::sin(t * float(M_PI));
  return {.offset = {6 * std::sin(t * 30) * fading, 0}, .opacity = fading};
}

// In a wide curve from above, with beating wings.
Pose Alight(float t) {
  // `left` is the share of the way still to go. Height shrinks with its square, so most of the
  // drop comes first: at t = 0.5 it is 0.25, which leaves 105 sideways but only 16 above.
  const float left = 1 - EaseOut(t), beat = 1 - 0.25f * std::abs(std::sin(t * 9 * float(M_PI))) * left;
  return {.offset = {420 * left, -260 * left * left}, .scale = {1, beat}, .rotation = 0.3f * left};
}

// A little beyond a right angle: there it neither hides what was behind it nor covers much beside it.
Pose Turn(Hinge hinge, float t) { return {.hinge = hinge, .ajar = 1.88f * EaseOut(t)}; }

// The offset undoes what the rotation does to the pivot, so that this point stays where it was.
Pose TurnAround(Point pivot, float angle) {
  return {.offset = pivot - Turned(pivot, angle), .rotation = angle};
}

float Between(float a, float b, float t) { return a + (b - a) * t; }

// The pose that a step leads to: what it doesn't name stays.
Pose Next(Pose pose, std::istream& words) {
  std::string word;
  // Words come in pairs with a number. An unknown word is passed over with its number; a word
  // without one ends the step.
  for (float value; words >> word >> value;) {
    if (word == "x") pose.offset.x = value;
    if (word == "y") pose.offset.y = value;
    if (word == "turn") pose.rotation = value * float(M_PI) / 180;
    if (word == "size" || word == "wide") pose.scale.x = value;
    if (word == "size" || word == "tall") pose.scale.y = value;
    if (word == "clear") pose.opacity = value;
  }
  return pose;
}

}  // namespace

bool IsDirected(const std::string& motion) { return motion.find(':') != std::string::npos; }

Pose DirectedPose(const std::string& motion, double seconds) {
  Pose from;
  double begin = 0;
  std::istringstream steps(motion);
  for (std::string step; std::getline(steps, step, ';');) {
    std::istringstream words(step);
    double end = 0;
    char colon = 0;
    words >> end >> colon;
    const Pose to = Next(from, words);
    // For seconds from 0 on, coming here means begin <= seconds < end, so the division below is
    // never by zero. A step that ends no later than the one before takes effect as a jump.
    if (seconds < end) {
      // The curve starts and stops gently. With "2: ; 3.5: x -60" at 2.75 seconds, `way` is 0.5, t
      // is 0.5 and x is -30.
      const float way = float((seconds - begin) / (end - begin)), t = way * way * (3 - 2 * way);
      return {.offset = {Between(from.offset.x, to.offset.x, t), Between(from.offset.y, to.offset.y, t)},
              .scale = {Between(from.scale.x, to.scale.x, t), Between(from.scale.y, to.scale.y, t)},
              .rotation = Between(from.rotation, to.rotation, t),
              .opacity = Between(from.opacity, to.opacity, t)};
    }
    from = to;
    begin = end;
  }
  // After the last step the picture stays as that step left it.
  return from;
}

Pose PoseAt(const std::string& motion, double progress, Point size) {
  const float t = float(std::clamp(progress, 0.0, 1.0));
  if (motion == "settle") return Settle(t);
  if (motion == "shake") return Shake(t);
  if (motion == "vanish")
    return {.offset = {0, 14 * t}, .scale = {1 - 0.2f * t, 1 - 0.2f * t}, .opacity = 1 - t};
  if (motion == "swing") return Turn(Hinge::Left, t);
  if (motion == "swing right") return Turn(Hinge::Right, t);
  if (motion == "swing apart") return Turn(Hinge::Both, t);
  if (motion == "lift") return Turn(Hinge::Top, t);
  if (motion == "tip") return TurnAround({-size.x / 2, size.y / 2}, -0.9f * EaseOut(t));
  // Narrowing by 0.88 takes 0.44 of the width from either side, so the shift holds the left edge
  // still: 100 wide becomes 12, with its middle at -44 and its edge still at -50.
  if (motion == "gather")
    return {.offset = {-size.x * 0.44f * EaseOut(t), 0}, .scale = {1 - 0.88f * EaseOut(t), 1}};
  if (motion == "drawer")
    return {.offset = {0, size.y * 0.8f * EaseOut(t)}, .scale = {1 + 0.04f * t, 1 + 0.04f * t}};
  if (motion == "slide") return {.offset = {size.x * 0.8f * EaseOut(t), 0}};
  if (motion == "off")
    return {.offset = {0, -size.y * 0.7f * EaseOut(t)}, .rotation = -0.25f * t, .opacity = 1 - t * t};
  if (motion == "part") return {.scale = {0.2f + 0.8f * EaseOut(t), 1}};
  if (motion == "appear") return {.opacity = t};
  if (motion == "press") {
    const float given = 1 - 0.12f * std::sin(t * float(M_PI));
    return {.scale = {given, given}};
  }
  const float there_and_back = std::sin(t * float(M_PI));
  if (motion == "ebb") return {.offset = {0, size.y * 0.1f * t}, .opacity = 1 - t};
  if (motion == "sweep") {
    // Two full swings, fading in over the first sixth and out over the last.
    return {.offset = {size.x * 0.5f * std::sin(t * 4 * float(M_PI)), 0},
            .opacity = std::min(1.0f, 6 * std::min(t, 1 - t))};
  }
  if (motion == "pump") {
    const float stroke = std::abs(std::sin(t * 3 * float(M_PI)));
    // The shift is half of what the height loses, so the lower edge stays put. "breathe" does the
    // same to keep the feet on the ground.
    return {.offset = {0, size.y * 0.04f * stroke}, .scale = {1, 1 - 0.08f * stroke}};
  }
  if (motion == "dip") return {.offset = {0, size.y * there_and_back}, .opacity = 1 - there_and_back};
  if (motion == "soar")
    return {.offset = {60 * std::sin(t * 2 * float(M_PI)), -size.y * 1.6f * there_and_back}};
  if (motion == "alight") return Alight(t);
  if (motion == "breathe") {
    return {.offset = {0, size.y * 0.004f * std::cos(t * 2 * float(M_PI))},
            .scale = {1, 1 - 0.008f * std::cos(t * 2 * float(M_PI))}};
  }
  if (motion == "sway") return {.rotation = 0.08f * std::sin(t * 2 * float(M_PI))};
  if (motion == "speak") {
    const float turns = t * 2 * float(M_PI);
    // The product of two rhythms opens the mouth unevenly, between 0.45 and its full height.
    return {.scale = {1, 0.45f + 0.55f * std::abs(std::sin(3 * turns) * std::cos(2 * turns))}};
  }
  if (motion == "blink") return {.opacity = t > 0.96f ? 1.0f : 0.0f};
  if (motion == "rise") return {.offset = {0, -size.y * t * t}, .opacity = std::min(1.0f, 5 * (1 - t))};
  if (motion == "dance") return Dance(t, size);
  if (motion == "glimmer") return {.opacity = 0.75f + 0.25f * std::cos(t * 2 * float(M_PI))};
  if (motion == "drift") return {.scale = {1 + 0.08f * t, 1 + 0.08f * t}};
  // An unknown word leaves the picture at rest in its place.
  return {};
}
