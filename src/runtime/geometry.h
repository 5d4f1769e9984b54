#pragma once
#include <algorithm>
#include <cmath>
#include <vector>

// Places and sizes in layout units: the design screen is 1024 by 768, its origin at the top left. Wider
// screens show up to 171 units more on each side, so x can be negative.
struct Point {
  float x = 0, y = 0;

  friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
  friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
  Point operator*(float factor) const { return {x * factor, y * factor}; }
  bool operator==(const Point&) const = default;
};

// A point turned around the origin, clockwise.
inline Point Turned(Point p, float radians) {
  const float cosine = std::cos(radians), sine = std::sin(radians);
  return {p.x * cosine - p.y * sine, p.x * sine + p.y * cosine};
}

// Is it within that outline? A line to the left crosses the edge of what it began in an odd number of times.
inline bool IsInside(const std::vector<Point>& corners, Point at) {
  bool inside = false;
  for (std::size_t i = 0, last = corners.size() - 1; i < corners.size(); last = i++) {
    const Point a = corners[i], b = corners[last];
    if ((a.y > at.y) != (b.y > at.y) && at.x > a.x + (b.x - a.x) * (at.y - a.y) / (b.y - a.y))
      inside = !inside;
  }
  return inside;
}

struct Rect {
  float x = 0, y = 0, w = 0, h = 0;

  bool Contains(Point p) const { return p.x >= x && p.x < x + w && p.y >= y && p.y < y + h; }
  Point Centre() const { return {x + w / 2, y + h / 2}; }
  bool operator==(const Rect&) const = default;
};

// What both of them cover; of no size when that is nothing.
inline Rect Overlap(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.0f, std::min(a.x + a.w, b.x + b.w) - x),
          std::max(0.0f, std::min(a.y + a.h, b.y + b.h) - y)};
}

// The upright rectangle that two opposite corners span once `to` has moved them.
template <class Move>
Rect Moved(const Rect& area, const Move& to) {
  const Point a = to(Point{area.x, area.y}), b = to(Point{area.x + area.w, area.y + area.h});
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

// A tint: what a picture's colours are multiplied by. White changes nothing, black leaves a silhouette.
struct Tint {
  float r = 1, g = 1, b = 1;

  Tint operator*(Tint other) const { return {r * other.r, g * other.g, b * other.b}; }
  bool operator==(const Tint&) const = default;
};

constexpr Point kDesignSize{1024, 768};
constexpr Point kDesignCentre{512, 384};
constexpr float kWidestLayout = 1366;
constexpr float kWideMargin = (kWidestLayout - kDesignSize.x) / 2;  // on each side of the design screen
