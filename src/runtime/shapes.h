#pragma once
#include <string>
#include <vector>

#include "runtime/drawing.h"

// The outlines that drawings are made of, each a fan of coloured corners.

constexpr Point kShadowDrop{0.05f, 0.07f};  // as parts of a thing's size
constexpr float kMissingGlow = 0.85f;       // the same

Colour FromHex(const std::string& text);

Shape Box(Point at, Point size, const std::vector<Colour>& colours);
Shape RoundBox(Point at, Point size, float corner, Colour top, Colour bottom);
Shape Oval(Point at, Point reach, Colour middle, Colour edge);
// A closed curve through the points, filled from their middle.
Shape Blob(const std::vector<Point>& points, Colour from, Colour to, bool sideways);
Shape Beam(Point from, Point to, float width, Colour top, Colour bottom);
// An old letter, and its shadow: uneven at the edge, folded once each way, with a stain or two. The seed
// tells one from another.
std::vector<Shape> Paper(Point at, Point size, unsigned seed, Colour top, Colour bottom);
