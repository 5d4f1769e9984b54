#pragma once
#include <random>
#include <string>
#include <vector>

#include "runtime/drawing.h"

// Many things at once, placed by chance: the same seed makes the same heap. They are dealt like cards, so
// that like things lie far apart.
class Heap {
 public:
  Heap(std::vector<std::string> kinds, unsigned seed) : kinds_(std::move(kinds)), random_(seed) {}

  // One thing in each cell of a grid, shaken out of place; nothing outside of the outline, if there is one.
  struct Spread {
    Point corner, size;
    float step = 80;
    std::vector<Point> outline = {};
  };
  // How the things look: all like `sample`, of sizes between two, turned to either side. Those that stand
  // have their feet on the lower edge of their cells.
  struct Look {
    Shape sample;
    float small = 80, large = 80, turn = 50;
  };
  std::vector<Shape> Scatter(const Spread& spread, const Look& look);

  // A full shelf: dim large things at the back, then others, some of them on boxes, and small ones in front.
  struct Room {
    Point foot, size;  // where the board begins, and what there is above it
    std::vector<std::string> large;
    std::vector<Colour> boxes = {};  // none: they have the colours of old cardboard
  };
  std::vector<Shape> Shelf(const Room& room, const Shape& sample);

 private:
  float Between(float low, float high) {
    return low + (high - low) * float(random_()) / float(std::mt19937::max());
  }
  std::string Deal();
  Shape Stand(const Shape& sample, Point foot, float size);

  std::vector<std::string> kinds_, deck_;
  std::mt19937 random_;
};
