/*
 * Sizes frames whose corners keep their measure while the middle stretches, and lines up objects
 * in a row. FitFrame turns the content's size into a frame's by the rules, has FrameGridSet lay
 * out the grid, the hit area and the anchors, and returns the size that came of it.
 * SetObjectsCentered stands apart and uses only the widths of the objects.
 */
#include "interface/frame_grid.h"

#include <algorithm>
#include <cmath>

void FrameGridSet(Scene& scene, const std::string& name, FrameGrid grid) {
  // A second corner of 0 means the same as the first.
  if (grid.corner2_w == 0) grid.corner2_w = grid.corner_w;
  if (grid.corner2_h == 0) grid.corner2_h = grid.corner_h;
  // A frame never gets smaller than its corners and middle together: with corners of 30 and a
  // middle of 10 it is 70 wide, even if 50 was asked for.
  const float w = std::max(grid.grid_w, grid.corner_w + grid.corner2_w + grid.mid_w);
  const float h = std::max(grid.grid_h, grid.corner_h + grid.corner2_h + grid.mid_h);

  // The picture stands on whole units, so that its lines stay sharp; presses and anchors take the exact size.
  const float left = grid.start_x - std::floor(w / 2), right = grid.start_x + std::floor(w / 2);
  const float top = grid.start_y - std::floor(h / 2), bottom = grid.start_y + std::floor(h / 2);
  // Corners are measured inwards from the outer edges, so only the part between the second and
  // third line stretches. A width of 101 around 0 gives edges at -50 and 50, while the hit area
  // keeps 101.
  const float columns[] = {left, left + grid.corner_w, right - grid.corner2_w, right};
  const float rows[] = {top, top + grid.corner_h, bottom - grid.corner2_h, bottom};

  Ref frame = scene["grd_" + name];
  frame.Hit(Rect{-w / 2, -h / 2, w, h});
  if (Object* const object = frame.Get()) {
    // Points go row by row, four to a row: point 6 takes columns[2] and rows[1]. The two arrays
    // serve 16 points at most.
    for (std::size_t i = 0; i < object->grid.size(); ++i) object->grid[i] = {columns[i % 4], rows[i / 4]};
  }

  const struct {
    const char* side;
    Point place;
  } anchors[] = {
      {"mid", {0, 0}},      {"top", {0, -h / 2}},          {"bot", {0, h / 2}},
      {"lft", {-w / 2, 0}}, {"lft_top", {-w / 2, -h / 2}}, {"lft_bot", {-w / 2, h / 2}},
      {"rgt", {w / 2, 0}},  {"rgt_top", {w / 2, -h / 2}},  {"rgt_bot", {w / 2, h / 2}},
  };
  for (const auto& [side, place] : anchors) {
    const std::string anchor = "pnt_" + name + "_" + side;
    if (scene.HasObject(anchor)) scene[anchor].Position(place);  // a frame has only those that it uses
  }
}

// A fixed side wins over everything, and a limit of 0 is no limit. Content 200 with border 40 and
// min 300 gives 300; content 500 with max 450 gives 450. The maximum comes last, so it wins where
// the two limits disagree.
static float FrameSide(float content, float fixed, float border, float min, float max) {
  if (fixed > 0) return fixed;
  float side = content + border;
  if (min > 0) side = std::max(side, min);
  if (max > 0) side = std::min(side, max);
  return side;
}

Point GetParamsForGrid(const FrameRules& rules, Point content) {
  return {FrameSide(content.x, rules.fixed_w, rules.border_w, rules.min_w, rules.max_w),
          FrameSide(content.y, rules.fixed_h, rules.border_h, rules.min_h, rules.max_h)};
}

Point FitFrame(Scene& scene, const std::string& name, const FrameRules& rules, Point content) {
  const Point size = GetParamsForGrid(rules, content);
  FrameGridSet(scene, name,
               {.grid_w = size.x,
                .grid_h = size.y,
                .corner_w = rules.corner_w,
                .corner_h = rules.corner_h,
                .mid_w = rules.mid_w,
                .mid_h = rules.mid_h});
  const Ref frame = scene["grd_" + name];
  // The hit area holds the real size, which may be larger than asked for when the corners need
  // more room.
  return frame->hit ? Point{frame->hit->w, frame->hit->h} : size;
}

void SetObjectsCentered(Scene& scene, const std::vector<std::string>& objects, float gap) {
  const auto width = [&scene](const std::string& name) {
    const Object* const object = scene.Find(name);
    // An object that isn't there counts as 0 wide, though its gap remains.
    return object ? scene.DrawnSize(*object).x * object->scale.x : 0;
  };
  float total = gap * float(objects.size() - 1);
  for (const std::string& object : objects) total += width(object);
  // Positions are centres, so each object stands half its width from the running left edge. Widths
  // 40 and 60 with a gap of 10 make 110: the row begins at -55, and the objects stand at -35 and
  // 25.
  float left = -total / 2;
  for (const std::string& object : objects) {
    scene[object].X(left + width(object) / 2);
    left += width(object) + gap;
  }
}
