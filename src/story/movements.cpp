/*
 * Moves and scales objects over time. The plain functions set up animations or timers and return,
 * with `then` to follow at the end; the tasks suspend until a track is through, so their strings
 * and keys come by value.
 */
#include "story/movements.h"

#include "shell/game.h"

void CubicInterpolation(Game& game, const std::string& object, double t, double step,
                        const std::array<Point, 4>& points, std::function<void()> then) {
  constexpr double kStepSeconds = 1.0 / 60;
  // With t 0 and step 0.25 the object is placed at 0, 0.25, 0.5, 0.75 and 1; the next call has
  // 1.25 and ends the chain. A missing object ends it too, and `then` still runs.
  if (t > 1 || !game.scene.Find(object)) {
    if (then) then();
    return;
  }
  const float along = float(t), left = 1 - along;
  game.scene[object].Position(points[0] * (left * left * left) + points[1] * (3 * left * left * along) +
                              points[2] * (3 * left * along * along) + points[3] * (along * along * along));
  const auto go_on = [&game, object, t, step, points, then = std::move(then)] {
    CubicInterpolation(game, object, t + step, step, points, then);
  };
  game.scene.SetTimer(object + "_timer", kStepSeconds, go_on, object);
}

void ShowHideMmg(Game& game, const std::string& object, Board from, Board to, std::function<void()> then,
                 const std::string& shadow, float shadow_from, float shadow_to) {
  game.scene.Animate(object, Property::Scale, {{0, smooth, from.scale}, {0.5, smooth, to.scale}},
                     std::move(then));
  game.scene.Animate(object, Property::Position, {{0, smooth, from.position}, {0.5, smooth, to.position}});
  if (!shadow.empty()) {
    game.scene.Animate(shadow, Property::Opacity, {{0, smooth, shadow_from}, {0.3, smooth, shadow_to}});
  }
}

Task FoldBoard(Game& game, std::string object, Board from, Board to) {
  constexpr double kFoldSeconds = 0.5;
  // The scale doubles as opacity: a board growing from 0 to 1 fades in alongside.
  const std::vector<Key> fade{{0, smooth, from.scale.x}, {kFoldSeconds, smooth, to.scale.x}};
  ShowHideMmg(game, object, from, to);
  co_await game.scene.Animated(object, Property::Opacity, fade);
}

Task LookAround(Game& game, std::string room, std::vector<Key> way) {
  constexpr float kNear = 1.2f;
  // `way` needs at least one key, and an end of 2 or more keeps the scale keys in order. With an
  // end of 4 the room is near from 1 to 3.
  const double end = way.back().time;
  game.Lock(true);
  game.scene.Animate(
      room, Property::Scale,
      {{0, smooth, 1}, {0.5, smooth, 1}, {1, smooth, kNear}, {end - 1, smooth, kNear}, {end, smooth, 1}});
  co_await game.scene.Animated(room, Property::Position, way);
  game.Lock(false);
}
