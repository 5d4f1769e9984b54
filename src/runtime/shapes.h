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
// Straight from corner to corner, with a colour at each, or one for all.
Shape Poly(const std::vector<Point>& points, const std::vector<Colour>& colours);
// A closed curve through the points.
Shape Blob(const std::vector<Point>& points, Colour from, Colour to, bool sideways);
// A round bar along a curve: at each point as thick as its width, lit from the upper left.
struct Joint {
  Point at;
  float width;
};
Shape Limb(const std::vector<Joint>& joints, Colour light, Colour dark);
Shape Beam(Point from, Point to, float width, Colour top, Colour bottom);
// An old letter, and its shadow: uneven at the edge, folded once each way, with a stain or two. The seed
// tells one from another.
std::vector<Shape> Paper(Point at, Point size, unsigned seed, Colour top, Colour bottom);

// How something drawn elsewhere lies in a drawing.
struct Placing {
  Point at;
  float size = 1, turn = 0;  // in degrees
  bool flip = false;         // before it is turned
  Colour tint{};
};
void PlaceShape(Shape& shape, const Placing& placing);

// Whether a shape is solid at a point; light and shadow never are. A thing counts as round.
bool Covers(const Shape& shape, Point at);
