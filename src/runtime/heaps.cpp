/*
 * Fills areas and shelves with shapes whose names come from a shuffled deck and whose places,
 * sizes and turns come from one random generator. The deck and the generator carry over from call
 * to call, so the order of draws is part of the result: one draw more, or two swapped, changes all
 * that is placed afterwards.
 */
#include "runtime/heaps.h"

#include <algorithm>

#include "runtime/shapes.h"

// Each kind comes up once before the deck is filled again, though the last of one deck may equal
// the first of the next. `kinds_` must not be empty.
std::string Heap::Deal() {
  if (deck_.empty()) {
    deck_ = kinds_;
    std::shuffle(deck_.begin(), deck_.end(), random_);
  }
  const std::string kind = deck_.back();
  deck_.pop_back();
  return kind;
}

std::vector<Shape> Heap::Scatter(const Spread& spread, const Look& look) {
  std::vector<Shape> things;
  // Only whole cells count: 250 across at a step of 80 gives 3 columns, and 10 stay bare.
  const int columns = int(spread.size.x / spread.step), rows = int(spread.size.y / spread.step);
  for (int cell = 0; cell < columns * rows; ++cell) {
    Shape thing = look.sample;
    thing.name = Deal();
    const int row = cell / columns, column = cell % columns;
    const Point shake{Between(-0.3f, 0.3f), Between(-0.3f, 0.3f)};
    // Rows are staggered like bricks. With the shake, x stays between 0.05 and 0.95 of the cell,
    // so no middle leaves its own.
    Point middle = Point{float(column) + (row % 2 == 0 ? 0.35f : 0.65f), float(row) + 0.5f} + shake;
    if (thing.stands) middle.y = float(row + 1);
    thing.points = {spread.corner + middle * spread.step};
    thing.size = Between(look.small, look.large);
    thing.turn = Between(-look.turn, look.turn);
    // Tested after all draws, so that an outline leaves things out without moving the others.
    if (spread.outline.empty() || IsInside(spread.outline, thing.points[0])) things.push_back(thing);
  }
  return things;
}

Shape Heap::Stand(const Shape& sample, Point foot, float size) {
  constexpr float kLean = 5;
  Shape thing = sample;
  thing.name = Deal();
  thing.points = {foot};
  thing.size = size;
  thing.turn = Between(-kLean, kLean);
  thing.stands = true;
  return thing;
}

std::vector<Shape> Heap::Shelf(const Room& room, const Shape& sample) {
  constexpr float kBoxes = 0.45f;  // of the things in the middle stand on one
  const Point foot = room.foot, size = room.size;
  const float h = size.y, end = foot.x + size.x;
  std::vector<Colour> boxes = room.boxes;
  // This asks `room.boxes`, not the copy, which is no longer empty after the first colour.
  for (const char* old : {"8c5c40", "5c6c78", "94744c", "6c3c44", "4c6454", "a08868", "7c5464"}) {
    if (room.boxes.empty()) boxes.push_back(FromHex(old));
  }
  std::vector<Shape> things;
  // What stands behind lies in the shadow of what stands before it.
  const auto darken = [&](const char* shadow) {
    const Colour deep = FromHex(shadow), none{deep.r, deep.g, deep.b, 0};
    things.push_back(Box(foot - Point{0, h}, size, {none, none, deep, deep}));
  };

  // Names and leanings at the back come from this second heap; distances and sizes still come from
  // our own generator.
  Heap behind(room.large, random_());
  Shape far = sample;
  far.tone = Tone::Far;
  for (float x = foot.x + h * 0.3f; x < end - h * 0.3f; x += Between(0.55f, 0.75f) * h) {
    things.push_back(behind.Stand(far, {x, foot.y}, Between(0.75f, 1) * h));
  }

  darken("140c0ca0");
  for (float x = foot.x, width = 0; x < end; x += width) {
    // The last place gets what is left. With h = 100, a rest of 42 is still filled and one of 30
    // stays bare.
    width = std::min(Between(0.45f, 0.7f) * h, end - x);
    if (width < 0.4f * h) break;
    const float centre = x + width / 2;
    if (Between(0, 1) > kBoxes) {
      things.push_back(Stand(sample, {centre, foot.y}, Between(0.5f, 0.68f) * h));
      continue;
    }
    const Colour paper = boxes[random_() % boxes.size()];
    const Colour dark{paper.r * 0.6f, paper.g * 0.6f, paper.b * 0.6f, 1};
    const Colour light{paper.r * 0.85f, paper.g * 0.85f, paper.b * 0.85f, 1};
    // The lid is 4 wider than its box and starts 2 further left, so it juts out equally on both
    // sides.
    const Point box{width * 0.95f, Between(0.26f, 0.46f) * h}, lid{box.x + 4, box.y * 0.28f};
    const Point corner{centre - box.x / 2, foot.y - box.y};
    things.push_back(RoundBox(corner, box, 3, light, dark));
    things.push_back(RoundBox(corner - Point{2, 0}, lid, 3, paper, light));
    // The tallest box leaves 0.54 h, so half of h always fits; the other bound matters only if
    // boxes grow.
    things.push_back(Stand(sample, {centre, corner.y}, std::min(0.5f * h, h - box.y)));
  }

  // This second shadow falls on the middle row too, and the back row lies under both.
  darken("140c0c78");
  for (float x = foot.x + h * 0.22f; x < end - h * 0.2f; x += Between(0.4f, 0.58f) * h) {
    things.push_back(Stand(sample, {x, foot.y + 2}, Between(0.38f, 0.5f) * h));
  }
  return things;
}
