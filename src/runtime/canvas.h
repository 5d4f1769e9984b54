#pragma once
#include <functional>
#include <vector>

#include "runtime/geometry.h"
#include "runtime/image.h"

struct Colour {
  float r = 1, g = 1, b = 1, a = 1;
};

// A few rows of a picture while it is drawn. They are twice as fine as the picture and averaged at the end,
// so that edges are smooth. Places and sizes are in layout units.
class Canvas {
 public:
  // For a picture `width` pixels wide with `origin` at its top left, `density` pixels a unit. It can keep the
  // solid shapes apart, too.
  Canvas(int width, int rows, Point origin, float density, bool keeps_solid = false);

  // Start anew, `top` rows below the picture's upper edge.
  void Begin(int top);

  bool is_soft = false;  // what comes next is light or mist

  // What an outline is filled with: triangles, each by the numbers of three corners; or a fan of them around
  // the first corner, when there are no numbers.
  using Triangles = std::vector<unsigned>;
  // One colour for each corner, or one for all. Light is added to what lies below it.
  void Fill(const std::vector<Point>& corners, const Triangles& triangles, const std::vector<Colour>& colours,
            bool light);
  // Whatever `paint` draws stays inside of these triangles.
  void Within(const std::vector<Point>& corners, const Triangles& triangles,
              const std::function<void()>& paint);
  // Strongest in the middle, gone at the edge.
  void Glow(Point middle, Point reach, Colour colour, bool light);

  struct Place {
    Point middle;
    float height = 0, turn = 0;  // in degrees
    bool flip = false;
  };
  struct Dye {
    Colour colour;
    bool flat = false;  // of the picture only its outline is left, in this colour
    bool grey = false;  // its own colours are taken away first
  };
  void Stamp(const Image& picture, const Place& place, const Dye& dye);

  // Lay the rows down in the picture.
  void Finish(Image& picture) const { Finish(pixels_, picture); }
  void FinishSolid(Image& picture) const { Finish(solid_, picture); }

 private:
  using Four = float __attribute__((vector_size(16)));  // r, g, b, a

  struct Corner {
    Point at;
    Four colour;
  };
  struct Window {
    int left, top, right, bottom;
  };
  Point ToPixels(Point p) const;
  void Triangle(const Corner& a, const Corner& b, const Corner& c, bool light);
  // Call `span(y, start, stop)` for each row of a triangle.
  template <class Span>
  void EachRow(Point a, Point b, Point c, Span span) const;
  std::vector<Four> Keep(const std::vector<Four>& pixels) const;
  void Finish(const std::vector<Four>& pixels, Image& picture) const;
  Four* Row(int y) { return &pixels_[std::size_t(y) * std::size_t(width_)]; }
  // The same row among the solid shapes; null when this is none, or nobody asks.
  Four* SolidRow(int y) {
    return is_soft || solid_.empty() ? nullptr : &solid_[std::size_t(y) * std::size_t(width_)];
  }

  int width_, rows_, top_ = 0;
  Window open_{0, 0, width_, rows_};  // nothing is drawn outside of it
  Point origin_;
  float scale_;
  std::vector<Four> pixels_, solid_;  // colours multiplied by their own opacity
};
