/*
 * Builds the coloured shapes that drawings are made of, and measures, moves and hit-tests them. An
 * outline without triangles is a fan from corner 0, so round ones put their middle first and
 * repeat the first edge corner at the end. Where a fan would fill wrongly, triangles holds index
 * triples, from CutUp or from Limb itself. Glows, words and things use points and size in their
 * own ways, so ReachOf, BoundsOf, PlaceShape and Covers go by the sort. Turns are kept in degrees,
 * and y grows downwards.
 */
#include "runtime/shapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>
#include <random>

static constexpr float kPi = std::numbers::pi_v<float>;

static Colour Mix(Colour a, Colour b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// Takes rrggbb, which becomes opaque, or rrggbbaa, without a # in front. Red comes from the top
// eight bits, alpha from the lowest: "8a5c2c48" has an alpha of 72 / 255, about 0.28. Text with no
// number at its start makes std::stoul throw.
Colour FromHex(const std::string& text) {
  const unsigned long value = std::stoul(text.size() == 8 ? text : text + "ff", nullptr, 16);
  const auto part = [value](int shift) { return float(value >> shift & 255) / 255; };
  return {part(24), part(16), part(8), part(0)};
}

// The corners go clockwise from the upper left, and four colours land on them in that order.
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
  // Larger than half the shorter side, the arcs would overlap: a corner of 30 on a box of 100 by
  // 40 becomes 20.
  corner = std::min({corner, size.x / 2, size.y / 2});
  const int steps = corner < 60 ? 8 : 20;  // a wide arch needs more to look round
  add(at + size * 0.5f);
  // Four arcs, clockwise from the upper left, the first from pi to 1.5 pi. The straight sides need
  // no points of their own: they span from the end of one arc to the start of the next.
  for (int quarter = 0; quarter < 4; ++quarter) {
    const Point middle{quarter == 0 || quarter == 3 ? at.x + corner : at.x + size.x - corner,
                       quarter < 2 ? at.y + corner : at.y + size.y - corner};
    for (int i = 0; i <= steps; ++i) {
      const float angle = kPi + (float(quarter) + float(i) / float(steps)) * kPi / 2;
      add(middle + Point{corner * std::cos(angle), corner * std::sin(angle)});
    }
  }
  // Closes the ring. add takes its point by value, so it doesn't matter that the vector grows
  // meanwhile.
  add(shape.points[1]);
  return shape;
}

Shape Oval(Point at, Point reach, Colour middle, Colour edge) {
  // The larger, the more corners it needs to look round.
  const int corners = std::max(48, int(5 * std::sqrt(std::max(reach.x, reach.y))));
  Shape shape;
  shape.points = {at};
  shape.colours = {middle};
  // One step more than there are corners, to close the ring. A reach of 400 gives 5 * 20 = 100
  // corners.
  for (int i = 0; i <= corners; ++i) {
    const float angle = float(i) * 2 * kPi / float(corners);
    shape.points.push_back(at + Point{reach.x * std::cos(angle), reach.y * std::sin(angle)});
    shape.colours.push_back(edge);
  }
  return shape;
}

// A smooth way from b to c, which a and d lie beyond.
static Point Between(Point a, Point b, Point c, Point d, float t) {
  // A Catmull-Rom spline: t = 0 gives b and t = 1 gives c. It leaves b along c - a and reaches c
  // along d - b, so pieces in a row join without a kink.
  return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
          (b * 3 - a - c * 3 + d) * (t * t * t)) *
         0.5f;
}

// Twice the area of a triangle; less than nothing when it turns the other way.
static float Area(Point a, Point b, Point c) { return (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y); }

// Fill the outline through these points by cutting off one corner after the other. No triangles for one that
// crosses itself: then it stays a fan.
static std::vector<unsigned> CutUp(const std::vector<Point>& points, std::vector<unsigned> left) {
  std::vector<unsigned> triangles;
  // Twice the signed area of the outline. Its sign tells which way the outline runs; area uses it
  // so that corners pointing outwards come out positive either way.
  float whole = 0;
  for (std::size_t i = 0; i < left.size(); ++i) {
    whole += Area({}, points[left[i]], points[left[(i + 1) % left.size()]]);
  }
  const auto area = [&](unsigned a, unsigned b, unsigned c) {
    return Area(points[a], points[b], points[c]) * (whole < 0 ? -1.0f : 1.0f);
  };
  // Corners refused in a row. When more than the whole remaining outline has been refused, none
  // can be cut, and the empty list makes the shape a fan.
  std::size_t misses = 0;
  for (std::size_t i = 0; left.size() > 2; ++i) {
    if (misses++ > left.size()) return {};
    const std::size_t count = left.size();
    const unsigned a = left[i % count], b = left[(i + 1) % count], c = left[(i + 2) % count];
    const bool is_free = std::none_of(left.begin(), left.end(), [&](unsigned p) {
      return p != a && p != b && p != c && area(a, b, p) >= 0 && area(b, c, p) >= 0 && area(c, a, p) >= 0;
    });
    if (area(a, b, c) < 0 || !is_free) continue;
    // Taking out b leaves an outline with one corner less, so n corners end as n - 2 triangles: 5
    // give 3, which is 9 indices.
    triangles.insert(triangles.end(), {a, b, c});
    left.erase(left.begin() + std::ptrdiff_t((i + 1) % count));
    misses = 0;
  }
  return triangles;
}

// Whether the first point sees all the others, one after the other.
static bool IsFan(const std::vector<Point>& points) {
  bool turns_left = false, turns_right = false;
  for (std::size_t i = 1; i + 1 < points.size(); ++i) {
    const float area = Area(points[0], points[i], points[i + 1]);
    turns_left |= area < 0;
    turns_right |= area > 0;
  }
  return !turns_left || !turns_right;
}

Shape Poly(const std::vector<Point>& points, const std::vector<Colour>& colours) {
  Shape shape;
  shape.points = points;
  shape.colours = colours;
  if (!IsFan(points)) {
    std::vector<unsigned> outline(points.size());
    std::iota(outline.begin(), outline.end(), 0);
    shape.triangles = CutUp(points, outline);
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
  // Neighbours wrap round modulo count, so there must be at least one point; adding count first
  // keeps the unsigned index from going below zero. The extra round repeats the first point: 5
  // points give 1 + 5 * 8 + 1 = 42.
  for (std::size_t i = 0; i <= count; ++i) {
    const Point a = points[(i + count - 1) % count], b = points[i % count], c = points[(i + 1) % count],
                d = points[(i + 2) % count];
    for (int step = 0; step < (i == count ? 1 : kSteps); ++step) {
      shape.points.push_back(Between(a, b, c, d, float(step) / kSteps));
    }
  }
  // Tested from the middle, which a bent shape may have outside itself. Then the ring alone is cut
  // up, so indices start at 1 and no triangle uses the middle.
  if (!IsFan(shape.points)) {
    std::vector<unsigned> outline(shape.points.size() -
                                  2);  // without the middle, and the last, which is the first
    std::iota(outline.begin(), outline.end(), 1);
    shape.triangles = CutUp(shape.points, outline);
  }

  const auto place = [sideways](Point p) { return sideways ? p.x : p.y; };
  // Measured on the finished curve, as it can swing out past the given points. The least length
  // keeps a flat shape from dividing by zero.
  const auto [low, high] = std::minmax_element(shape.points.begin(), shape.points.end(),
                                               [&](Point p, Point q) { return place(p) < place(q); });
  const float start = place(*low), length = std::max(0.001f, place(*high) - start);
  for (const Point p : shape.points) shape.colours.push_back(Mix(from, to, (place(p) - start) / length));
  return shape;
}

Shape Limb(const std::vector<Joint>& joints, Colour light, Colour dark) {
  constexpr int kSteps = 6, kRound = 8;
  const Point down{0.55f, 0.835f};  // away from the light
  Shape shape;
  const auto add = [&](Point p, float shadow) {
    shape.points.push_back(p);
    shape.colours.push_back(Mix(light, dark, shadow));
    return unsigned(shape.points.size() - 1);
  };
  // way and down are both about one long, so their product runs from -1 to 1, and the shade from
  // 0, facing the light, to 1, facing away.
  const auto rim = [&](Point at, Point way, float reach) {
    return add(at + way * reach, 0.5f + 0.5f * (way.x * down.x + way.y * down.y));
  };
  const auto fill = [&](unsigned a, unsigned b, unsigned c) {
    shape.triangles.insert(shape.triangles.end(), {a, b, c});
  };
  // A half circle around an end, from one side to the other.
  const auto cap = [&](Point at, Point side, float reach, unsigned middle) {
    for (int i = 0; i < kRound; ++i) {
      const unsigned first = rim(at, Turned(side, float(i) * kPi / kRound), reach);
      fill(middle, first, rim(at, Turned(side, float(i + 1) * kPi / kRound), reach));
    }
  };

  // Needs at least one joint, or this wraps round to a huge number.
  const std::size_t last = joints.size() - 1;
  unsigned before[3] = {};  // one side, the middle, the other side
  for (std::size_t i = 0; i <= last; ++i) {
    const Point a = joints[i ? i - 1 : 0].at, b = joints[i].at, c = joints[std::min(i + 1, last)].at,
                d = joints[std::min(i + 2, last)].at;
    for (int step = 0; step < (i == last ? 1 : kSteps); ++step) {
      const float t = float(step) / kSteps;
      const float width = joints[i].width + (joints[std::min(i + 1, last)].width - joints[i].width) * t;
      const Point at = Between(a, b, c, d, t);
      // The direction comes from a point a little further along. Past the last joint there is no
      // curve, so there it is taken from t = 0.9 of the stretch before, with the same four points
      // as that stretch.
      const Point way = i == last ? at - Between(joints[last > 1 ? last - 2 : 0].at, a, b, b, 0.9f)
                                  : Between(a, b, c, d, t + 0.1f) - at;
      const float length = std::max(0.001f, std::hypot(way.x, way.y));
      const Point side{way.y / length, -way.x / length};
      const unsigned here[3] = {rim(at, side, width / 2), add(at, 0.42f), rim(at, side * -1, width / 2)};
      // The first section has none before it to join, so it gets a cap. It starts from the
      // opposite side to the cap at the end, so the same turning gives the opposite half circle.
      if (i == 0 && step == 0) {
        cap(at, side * -1, width / 2, here[1]);
      } else {
        for (int half = 0; half < 2; ++half) {
          fill(before[half], here[half], here[half + 1]);
          fill(before[half], here[half + 1], before[half + 1]);
        }
      }
      if (i == last) cap(at, side, width / 2, here[1]);
      std::copy(here, here + 3, before);
    }
  }
  return shape;
}

Shape Beam(Point from, Point to, float width, Colour top, Colour bottom) {
  const Point way = to - from;
  const float length = std::max(0.001f, std::hypot(way.x, way.y));
  // Half the width, at right angles to the way. From (0, 0) to (10, 0) with a width of 4, top lies
  // at y = -2 and bottom at y = 2; from right to left they swap.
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
  // std::mt19937 gives the same numbers for a seed on each platform, so a seed keeps its sheet.
  // Edge and stains share one sequence: a change to the number of edge points moves the stains
  // too.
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
      // Pulls the point towards the middle, by at most kTear along either axis, so the torn edge
      // stays within size.
      add(edge * (1 - by_chance(0, kTear) / std::max(half.x, half.y)));
    }
  }
  // Closes the ring. add puts at on again, so it must come off first.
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
  // Reckons half the letter size for each letter, and one letter to spare: 9 letters on a width of
  // 100 give 100 / 5 = 20.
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
  // Half the width of the box around a turned unit square: 0.5 when upright, about 0.71 at 45
  // degrees. A shadow's drop widens both sides alike.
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
      // A standing thing has its point at the foot and its middle half a size higher. Just the
      // upper edge is raised for that.
      const Point up{0, shape.stands ? shape.size / 2 : 0};
      include(shape.points[0] - ReachOf(shape) - up);
      include(shape.points[0] + ReachOf(shape));
    }
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void PlaceShape(Shape& shape, const Placing& placing) {
  const float angle = placing.turn * kPi / 180;
  const auto moved = [&](Point p) {
    return placing.at + Turned({placing.flip ? -p.x : p.x, p.y}, angle) * placing.size;
  };
  if (shape.sort == Shape::Sort::Glow) {
    // points[1] is a reach, so it is scaled but not moved. It becomes the box around the turned
    // reach: (10, 4) turned by 90 degrees gives (4, 10).
    const Point reach = shape.points[1] * placing.size;
    const float across = std::abs(std::cos(angle)), along = std::abs(std::sin(angle));
    shape.points = {moved(shape.points[0]),
                    {reach.x * across + reach.y * along, reach.x * along + reach.y * across}};
  } else {
    for (Point& point : shape.points) point = moved(point);
  }
  shape.size *= placing.size;
  // Mirroring reverses an earlier turn: 30 degrees, flipped and then turned by 10, ends as -20.
  // Two flips cancel out.
  shape.turn = (placing.flip ? -shape.turn : shape.turn) + placing.turn;
  shape.flip ^= placing.flip;
  const Colour& tint = placing.tint;
  for (Colour& c : shape.colours) c = {c.r * tint.r, c.g * tint.g, c.b * tint.b, c.a * tint.a};
  for (Shape& part : shape.inside) PlaceShape(part, placing);
}

bool Covers(const Shape& shape, Point at) {
  constexpr float kClear = 0.6f;
  if (shape.sort == Shape::Sort::Thing) {
    const Point way = at - shape.points[0] + Point{0, shape.stands ? shape.size / 2 : 0};
    return std::hypot(way.x, way.y) < shape.size / 2;
  }
  // The first colour speaks for the whole shape, which in a fan with a middle is the middle's.
  const bool is_solid = shape.sort == Shape::Sort::Poly && !shape.add && shape.colours.front().a > kClear;
  const std::vector<Point>& corners = shape.points;
  const auto is_in = [&](std::size_t a, std::size_t b, std::size_t c) {
    const float sides[] = {Area(corners[a], corners[b], at), Area(corners[b], corners[c], at),
                           Area(corners[c], corners[a], at)};
    const auto [low, high] = std::minmax_element(std::begin(sides), std::end(sides));
    // Inside means on the same side of all three edges, whichever way the triangle turns. A point
    // on an edge counts as in.
    return *low >= 0 || *high <= 0;
  };
  const std::vector<unsigned>& cut = shape.triangles;
  for (std::size_t i = 0; is_solid && i + 2 < cut.size(); i += 3) {
    if (is_in(cut[i], cut[i + 1], cut[i + 2])) return true;
  }
  for (std::size_t i = 1; is_solid && cut.empty() && i + 1 < corners.size(); ++i) {
    if (is_in(0, i, i + 1)) return true;
  }
  return false;
}
