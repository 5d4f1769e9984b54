#include "runtime/shapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

static constexpr float kPi = std::numbers::pi_v<float>;

static Colour Mix(Colour a, Colour b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

Colour FromHex(const std::string& text) {
  const unsigned long value = std::stoul(text.size() == 8 ? text : text + "ff", nullptr, 16);
  const auto part = [value](int shift) { return float(value >> shift & 255) / 255; };
  return {part(24), part(16), part(8), part(0)};
}

Shape Box(Point at, Point size, const std::vector<Colour>& colours) {
  Shape shape;
  shape.points = {at, {at.x + size.x, at.y}, at + size, {at.x, at.y + size.y}};
  shape.colours = colours;
  return shape;
}

Shape RoundBox(Point at, Point size, float corner, Colour top, Colour bottom) {
  Shape shape;
  const auto add = [&](Point p) {
    shape.points.push_back(p);
    shape.colours.push_back(Mix(top, bottom, std::clamp((p.y - at.y) / size.y, 0.0f, 1.0f)));
  };
  corner = std::min({corner, size.x / 2, size.y / 2});
  const int steps = corner < 60 ? 8 : 20;  // a wide arch needs more to look round
  add(at + size * 0.5f);
  for (int quarter = 0; quarter < 4; ++quarter) {
    const Point middle{quarter == 0 || quarter == 3 ? at.x + corner : at.x + size.x - corner,
                       quarter < 2 ? at.y + corner : at.y + size.y - corner};
    for (int i = 0; i <= steps; ++i) {
      const float angle = kPi + (float(quarter) + float(i) / float(steps)) * kPi / 2;
      add(middle + Point{corner * std::cos(angle), corner * std::sin(angle)});
    }
  }
  add(shape.points[1]);
  return shape;
}

Shape Oval(Point at, Point reach, Colour middle, Colour edge) {
  // The larger, the more corners it needs to look round.
  const int corners = std::max(48, int(5 * std::sqrt(std::max(reach.x, reach.y))));
  Shape shape;
  shape.points = {at};
  shape.colours = {middle};
  for (int i = 0; i <= corners; ++i) {
    const float angle = float(i) * 2 * kPi / float(corners);
    shape.points.push_back(at + Point{reach.x * std::cos(angle), reach.y * std::sin(angle)});
    shape.colours.push_back(edge);
  }
  return shape;
}

Shape Blob(const std::vector<Point>& points, Colour from, Colour to, bool sideways) {
  constexpr int kSteps = 8;
  const std::size_t count = points.size();
  Shape shape;
  Point middle;
  for (const Point p : points) middle = middle + p * (1 / float(count));
  shape.points = {middle};
  for (std::size_t i = 0; i <= count; ++i) {
    const Point a = points[(i + count - 1) % count], b = points[i % count], c = points[(i + 1) % count],
                d = points[(i + 2) % count];
    for (int step = 0; step < (i == count ? 1 : kSteps); ++step) {
      const float t = float(step) / kSteps;
      shape.points.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                              (b * 3 - a - c * 3 + d) * (t * t * t)) *
                             0.5f);
    }
  }
  const auto place = [sideways](Point p) { return sideways ? p.x : p.y; };
  const auto [low, high] = std::minmax_element(shape.points.begin(), shape.points.end(),
                                               [&](Point p, Point q) { return place(p) < place(q); });
  const float start = place(*low), length = std::max(0.001f, place(*high) - start);
  for (const Point p : shape.points) shape.colours.push_back(Mix(from, to, (place(p) - start) / length));
  return shape;
}

Shape Beam(Point from, Point to, float width, Colour top, Colour bottom) {
  const Point way = to - from;
  const float length = std::max(0.001f, std::hypot(way.x, way.y));
  const Point side{-way.y / length * width / 2, way.x / length * width / 2};
  Shape shape;
  shape.points = {from - side, to - side, to + side, from + side};
  shape.colours = {top, top, bottom, bottom};
  return shape;
}

static Shape Stain(Point at, Point reach, Colour colour) {
  Shape stain;
  stain.sort = Shape::Sort::Glow;
  stain.points = {at, reach};
  stain.colours = {colour};
  return stain;
}

std::vector<Shape> Paper(Point at, Point size, unsigned seed, Colour top, Colour bottom) {
  constexpr float kTear = 3, kStep = 26;
  std::mt19937 random(seed);
  const auto by_chance = [&random](float low, float high) {
    return low + (high - low) * float(random()) / float(std::mt19937::max());
  };
  const Point half = size * 0.5f;
  Shape sheet;
  const auto add = [&](Point p) {
    const float light = std::clamp((p.y + half.y) / size.y, 0.0f, 1.0f);
    sheet.points.push_back(at + p);
    sheet.colours.push_back(Mix(top, bottom, light));
  };
  add({0, -half.y * 0.2f});
  const Point corners[] = {{-half.x, -half.y}, {half.x, -half.y}, half, {-half.x, half.y}};
  for (std::size_t side = 0; side < 4; ++side) {
    const Point from = corners[side], way = corners[(side + 1) % 4] - from;
    const int steps = std::max(1, int(std::hypot(way.x, way.y) / kStep));
    for (int i = 0; i < steps; ++i) {
      const Point edge = from + way * (float(i) / float(steps));
      add(edge * (1 - by_chance(0, kTear) / std::max(half.x, half.y)));
    }
  }
  add(sheet.points[1] - at);

  const Colour brown = FromHex("8a5c2c48"), dark = FromHex("6a442430"), light = FromHex("fffaea60");
  std::vector<Shape> shapes{Stain(at + Point{8, 14}, size * 0.62f, FromHex("000000c0")), sheet};
  for (int i = 0; i < 3; ++i) {
    const Point place{by_chance(-0.8f, 0.8f) * half.x, (i % 2 == 0 ? 0.75f : -0.75f) * half.y};
    const float reach = by_chance(0.12f, 0.24f) * half.y;
    shapes.push_back(Stain(at + place, {reach, reach * 0.8f}, brown));
  }
  const Point across{half.x - kTear, 0}, down{0, half.y - kTear}, beside{1.5f, 1.5f};
  for (const Point fold : {across, down}) {
    shapes.push_back(Beam(at - fold, at + fold, 2, dark, dark));
    shapes.push_back(Beam(at + beside - fold, at + beside + fold, 1.5f, light, light));
  }
  return shapes;
}

Drawing DrawThing(const std::string& name, float size) {
  Shape shape;
  shape.sort = Shape::Sort::Thing;
  shape.name = name;
  shape.points = {{0, 0}};
  shape.size = size;
  return {{shape}, BoundsOf({shape}), {-size / 2, -size / 2, size, size}};
}

Drawing DrawTile(const std::string& name, Point size) {
  const Point corner = size * -0.5f;
  const Colour top = FromHex("6b452b"), bottom = FromHex("3d261a");
  Shape label;
  label.sort = Shape::Sort::Words;
  label.points = {{0, 0}};
  label.colours = {FromHex("f5e0b2")};
  label.name = name;
  label.size = std::clamp(size.x / (float(name.size() + 1) * 0.5f), 3.0f, 22.0f);
  return {{Box(corner, size, {top, top, bottom, bottom}), label}, {corner.x, corner.y, size.x, size.y}};
}

// How far a shape that is no fan reaches to each side of its middle.
static Point ReachOf(const Shape& shape) {
  if (shape.sort == Shape::Sort::Glow) return shape.points[1];
  // Nearly as wide as the widest capitals.
  if (shape.sort == Shape::Sort::Words) {
    return {shape.size * 0.4f * float(shape.name.size()), shape.size * 0.8f};
  }
  if (shape.tone == Tone::Missing) return Point{kMissingGlow, kMissingGlow} * shape.size;
  const float angle = shape.turn * kPi / 180;
  const float half = (std::abs(std::cos(angle)) + std::abs(std::sin(angle))) / 2;
  return (Point{half, half} + (shape.shadow ? kShadowDrop : Point{})) * shape.size;
}

Rect BoundsOf(const std::vector<Shape>& shapes) {
  if (shapes.empty()) return {};
  Point low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  const auto include = [&](Point p) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  };
  for (const Shape& shape : shapes) {
    if (shape.sort == Shape::Sort::Poly) {
      for (const Point p : shape.points) include(p);
    } else {
      include(shape.points[0] - ReachOf(shape));
      include(shape.points[0] + ReachOf(shape));
    }
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}
