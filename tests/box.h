/*
 * Turns a rectangle into a shape of four corners, clockwise on the screen from the upper left.
 */
#pragma once
#include "runtime/drawing.h"

// A rectangle in one colour.
inline Shape Box(Rect area, Colour colour) {
  Shape box;
  box.points = {{area.x, area.y},
                {area.x + area.w, area.y},
                {area.x + area.w, area.y + area.h},
                {area.x, area.y + area.h}};
  box.colours = {colour};
  return box;
}
