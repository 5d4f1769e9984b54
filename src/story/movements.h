#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "runtime/geometry.h"
#include "runtime/scene.h"
#include "runtime/task.h"

class Game;

// Move an object along a Bezier curve, a step a frame, from `t` to 1.
void CubicInterpolation(Game& game, const std::string& object, double t, double step,
                        const std::array<Point, 4>& points, std::function<void()> then = {});

// Grow or shrink a zone's puzzle board, with its shadow.
struct Board {
  Point scale, position;
};
void ShowHideMmg(Game& game, const std::string& object, Board from, Board to, std::function<void()> then = {},
                 const std::string& shadow = "", float shadow_from = 0, float shadow_to = 0);
// The same for a board without a shadow that also comes out of nothing, or goes into it.
Task FoldBoard(Game& game, std::string object, Board from, Board to);

// The room comes nearer, moves that way, and goes back in the last second of it. Nothing can be pressed
// meanwhile.
Task LookAround(Game& game, std::string room, std::vector<Key> way);
