#pragma once
#include <string>
#include <vector>

#include "runtime/scene.h"

// The measures of a framed box: corners keep their size, edges and middle stretch.
struct FrameGrid {
  float grid_w = 0, grid_h = 0;  // wanted size; raised to the smallest frame the cells allow
  float corner_w = 0, corner_h = 0;
  float mid_w = 0, mid_h = 0;
  float corner2_w = 0, corner2_h = 0;  // right column and bottom row; 0: like the first corner
  float start_x = 0, start_y = 0;      // the frame's centre in the grid's own space
};

// How a frame follows from what it holds. A value of 0 counts as absent.
struct FrameRules {
  float corner_w = 0, corner_h = 0, mid_w = 0, mid_h = 0;
  float fixed_w = 0, fixed_h = 0;
  float border_w = 0, border_h = 0;
  float min_w = 0, min_h = 0, max_w = 0, max_h = 0;
};

// Lay out `grd_<name>` and its anchors `pnt_<name>_mid`, `_top`, `_rgt_bot` and so on.
void FrameGridSet(Scene& scene, const std::string& name, FrameGrid grid);
// The frame's size for a content of that size.
Point GetParamsForGrid(const FrameRules& rules, Point content);
// Both: lay a frame out around a content of that size. Answers how large the frame has become.
Point FitFrame(Scene& scene, const std::string& name, const FrameRules& rules, Point content);

// Lay objects side by side around the middle of what they hang under.
void SetObjectsCentered(Scene& scene, const std::vector<std::string>& objects, float gap = 15);
