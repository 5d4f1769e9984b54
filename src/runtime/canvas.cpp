/*
 * Paints triangles, glows and pictures into a strip of pixels finer than the finished picture,
 * then averages them down to smooth the edges. Begin must come first for each strip: it empties
 * the strip and sets the row where it starts, which all later positions depend on. The painting
 * calls turn their points into strip pixels, keep to the open window and blend into the pixels
 * and, if it is kept, the second layer `solid_`. Within narrows that window while its callback
 * paints. Colours are stored multiplied by their opacity.
 */
#include "runtime/canvas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// Fine pixels per finished pixel, across and down: each finished one is the mean of four.
constexpr int kFineness = 2;

using Four = float __attribute__((vector_size(16)));

constexpr Four kNone{0, 0, 0, 0}, kFull{1, 1, 1, 1};

// Blend a colour into a pixel. Its fourth part is 1, its opacity comes apart. `ground` is what the colour
// covers: all of it, or only the opacity where light is added.
void Blend(Four& pixel, Four colour, float opacity, Four ground) {
  // With a pixel at 0.4, a colour of 0.8 and an opacity of 0.5, covering gives 0.4 + (0.8 - 0.4) *
  // 0.5 = 0.6, while added light gives 0.4 + 0.4 = 0.8.
  const Four mixed = pixel + (colour - pixel * ground) * opacity;
  // Added light can go beyond 1, so each part is capped by itself.
  pixel = mixed < kFull ? mixed : kFull;
}

Four GroundOf(bool light) { return light ? Four{0, 0, 0, 1} : kFull; }

// Between four neighbouring pixels, of which only the opacity may be wanted. Beyond the edge there is
// nothing.
Four Sample(const Image& picture, float x, float y, bool is_flat) {
  // A cast to int cuts towards zero, which would be wrong just below it. Shifted by 1 it rounds
  // down: -0.25 gives left = -1 and across = 0.75.
  const int left = int(x + 1) - 1, top = int(y + 1) - 1;  // x and y are -1 at least
  const float across = x - float(left), down = y - float(top);
  const auto at = [&](int i, int j) {
    const bool is_inside =
        left + i >= 0 && top + j >= 0 && left + i < picture.width && top + j < picture.height;
    return is_inside ? picture.At(left + i, top + j) : nullptr;
  };
  const float shares[] = {(1 - across) * (1 - down), across * (1 - down), (1 - across) * down, across * down};
  const std::uint8_t* const corners[] = {at(0, 0), at(1, 0), at(0, 1), at(1, 1)};
  if (is_flat) {
    float opacity = 0;
    for (int i = 0; i < 4; ++i) opacity += corners[i] ? float(corners[i][3]) * shares[i] : 0;
    // White multiplied by the opacity; the tint then turns it into a plain area of its own colour.
    return kFull * (opacity / 255);
  }
  Four sum = kNone;
  for (int i = 0; i < 4; ++i) {
    const std::uint8_t* const from = corners[i];
    if (from) sum += Four{float(from[0]), float(from[1]), float(from[2]), float(from[3])} * shares[i];
  }
  return sum * (1.0f / 255);
}

}  // namespace

// Members are initialised in the order of their declaration, so `width_` and `rows_` must be
// declared before `pixels_`, and `pixels_` before `solid_`. An empty `solid_` means that the
// second layer isn't kept.
Canvas::Canvas(int width, int rows, Point origin, float density, bool keeps_solid)
    : width_(width * kFineness),
      rows_(rows * kFineness),
      origin_(origin),
      scale_(density * kFineness),
      pixels_(std::size_t(width_) * std::size_t(rows_)),
      solid_(keeps_solid ? pixels_.size() : 0) {}

void Canvas::Begin(int top) {
  // `top` counts rows of the finished picture, `top_` fine ones.
  top_ = top * kFineness;
  std::fill(pixels_.begin(), pixels_.end(), kNone);
  std::fill(solid_.begin(), solid_.end(), kNone);
}

Point Canvas::ToPixels(Point p) const {
  return {(p.x - origin_.x) * scale_, (p.y - origin_.y) * scale_ - float(top_)};
}

// Call `with(i, j, k)` for the corners of each triangle.
template <class With>
static void EachTriangle(const Canvas::Triangles& triangles, std::size_t corners, With with) {
  for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
    with(triangles[i], triangles[i + 1], triangles[i + 2]);
  }
  // Without a list the corners are a fan around the first: four of them give 0 1 2 and 0 2 3. That
  // fits convex shapes.
  for (std::size_t i = 1; triangles.empty() && i + 1 < corners; ++i) with(0, i, i + 1);
}

void Canvas::Fill(const std::vector<Point>& corners, const Triangles& triangles,
                  const std::vector<Colour>& colours, bool light) {
  const auto corner = [&](std::size_t i) {
    // A single colour serves all corners; otherwise there must be one for each.
    const Colour& c = colours[colours.size() == 1 ? 0 : i];
    return Corner{ToPixels(corners[i]), {c.r, c.g, c.b, c.a}};
  };
  EachTriangle(triangles, corners.size(), [&](std::size_t i, std::size_t j, std::size_t k) {
    Triangle(corner(i), corner(j), corner(k), light);
  });
}

// What lies in the open window.
std::vector<Canvas::Four> Canvas::Keep(const std::vector<Four>& pixels) const {
  std::vector<Four> kept;
  for (int y = open_.top; y < open_.bottom && !pixels.empty(); ++y) {
    // The window's rows are put end to end, so an index into the copy counts from the window's
    // corner, not the canvas's. Within's `place` relies on this layout.
    const auto row = pixels.begin() + std::ptrdiff_t(y) * width_;
    kept.insert(kept.end(), row + open_.left, row + open_.right);
  }
  return kept;
}

// What was there before is put back wherever the triangles aren't.
void Canvas::Within(const std::vector<Point>& corners, const Triangles& triangles,
                    const std::function<void()>& paint) {
  const Window before = open_;
  Point low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Point corner : corners) {
    const Point at = ToPixels(corner);
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  // Cut with the window that was open before, so nested calls can only narrow it. No corners leave
  // low above high: the window is empty and `paint` isn't called.
  open_ = {std::max(before.left, int(std::floor(low.x))), std::max(before.top, int(std::floor(low.y))),
           std::min(before.right, int(std::ceil(high.x))), std::min(before.bottom, int(std::ceil(high.y)))};
  if (open_.left < open_.right && open_.top < open_.bottom) {
    const std::size_t width = std::size_t(open_.right - open_.left);
    const std::vector<Four> pixels = Keep(pixels_), solid = Keep(solid_);
    std::vector<bool> inside(pixels.size());
    const auto place = [&](int x, int y) {
      return std::size_t(y - open_.top) * width + std::size_t(x - open_.left);
    };
    // Rows are found just as Fill finds them, so the mask ends on the same pixels as a shape
    // filled with these triangles.
    EachTriangle(triangles, corners.size(), [&](std::size_t i, std::size_t j, std::size_t k) {
      EachRow(ToPixels(corners[i]), ToPixels(corners[j]), ToPixels(corners[k]),
              [&](int y, int start, int stop) {
                for (int x = start; x < stop; ++x) inside[place(x, y)] = true;
              });
    });
    // This may paint anywhere in the window's box; the copies taken above then undo what fell
    // outside the triangles.
    paint();
    for (int y = open_.top; y < open_.bottom; ++y) {
      for (int x = open_.left; x < open_.right; ++x) {
        if (inside[place(x, y)]) continue;
        const std::size_t at = std::size_t(y) * std::size_t(width_) + std::size_t(x);
        pixels_[at] = pixels[place(x, y)];
        if (!solid.empty()) solid_[at] = solid[place(x, y)];
      }
    }
  }
  open_ = before;
}

template <class Span>
void Canvas::EachRow(Point a, Point b, Point c, Span span) const {
  const float low = std::min({a.y, b.y, c.y}), high = std::max({a.y, b.y, c.y});
  // The first row whose middle isn't above the triangle: a top at 2.3 gives row 2, one at 2.6
  // gives row 3. `end` follows the same rule, so a row whose middle lies exactly on the lower end
  // is left to the neighbour below.
  const int first = std::max(open_.top, int(std::ceil(low - 0.5f)));
  const int end = std::min(open_.bottom, int(std::ceil(high - 0.5f)));
  for (int y = first; y < end; ++y) {
    // Where the row's middle crosses the edges. Each edge counts from its upper end on, so that neighbours
    // meet.
    const float middle = float(y) + 0.5f;
    // Starts inside out, so a row that no edge crosses gives no span.
    float left = float(open_.right), right = float(open_.left);
    for (auto [from, to] : {std::pair{a, b}, {b, c}, {c, a}}) {
      // Both ends on one side: no crossing. Level edges end here too, which keeps the division
      // below from being by zero.
      if ((from.y <= middle) == (to.y <= middle)) continue;
      // Counting from the upper end gives both triangles the very same x for a shared edge, so no
      // pixel between them is painted twice or left out.
      if (from.y > to.y) std::swap(from, to);  // a neighbour has it the other way round
      const float x = from.x + (to.x - from.x) * (middle - from.y) / (to.y - from.y);
      left = std::min(left, x);
      right = std::max(right, x);
    }
    const int start = std::max(open_.left, int(std::ceil(left - 0.5f)));
    // The stop is exclusive and rounded like the start: an edge at 3.5 ends the left triangle
    // before pixel 3 and begins the right one with it.
    const int stop = int(std::ceil(std::min(right, float(open_.right)) - 0.5f));
    if (start < stop) span(y, start, stop);
  }
}

void Canvas::Triangle(const Corner& a, const Corner& b, const Corner& c, bool light) {
  const Point ab = b.at - a.at, ac = c.at - a.at;
  const float area = ab.x * ac.y - ac.x * ab.y;
  // Twice the area, with a sign for the direction of the corners. The sign cancels out in the
  // slopes, so both directions work, but a triangle without area would divide by zero.
  if (std::abs(area) < 1e-4f) return;
  // How the colour changes from one pixel to the next.
  const Four across = ((b.colour - a.colour) * ac.y - (c.colour - a.colour) * ab.y) / area;
  // With corners at (0, 0), (4, 0) and (0, 4) and the values 0, 1 and 0, the area is 16, across is
  // 1 * 4 / 16 = 0.25 and down is 0.
  const Four down = ((c.colour - a.colour) * ab.x - (b.colour - a.colour) * ac.x) / area;
  const Four ground = GroundOf(light);
  EachRow(a.at, b.at, c.at, [&](int y, int start, int stop) {
    // The colour at the middle of the first pixel; from there each step to the right adds the
    // slope once.
    Four colour = a.colour + across * (float(start) + 0.5f - a.at.x) + down * (float(y) + 0.5f - a.at.y);
    Four *const row = Row(y), *const solid = SolidRow(y);
    for (int x = start; x < stop; ++x, colour += across) {
      // Rounding may carry a value slightly below zero. The opacity is then taken out and replaced
      // by 1, as Blend expects.
      Four inside = colour < kNone ? kNone : colour;
      const float opacity = std::min(inside[3], 1.0f);
      inside[3] = 1;
      Blend(row[x], inside, opacity, ground);
      if (solid) Blend(solid[x], inside, opacity, ground);
    }
  });
}

void Canvas::Glow(Point middle, Point reach, Colour colour, bool light) {
  const Point at = ToPixels(middle), size = reach * scale_;
  if (size.x <= 0 || size.y <= 0) return;
  const Four shade{colour.r, colour.g, colour.b, 1}, ground = GroundOf(light);
  const int first = std::max(open_.top, int(at.y - size.y));
  const int end = std::min(open_.bottom, int(at.y + size.y) + 1);
  for (int y = first; y < end; ++y) {
    const float dy = (float(y) + 0.5f - at.y) / size.y;
    // Half the ellipse's width in this row; outside its height the root would be of a negative
    // number, hence the floor at 0.
    const float half = size.x * std::sqrt(std::max(0.0f, 1 - dy * dy));
    const int start = std::max(open_.left, int(at.x - half));
    const int stop = std::min(open_.right, int(at.x + half) + 1);
    Four *const row = Row(y), *const solid = SolidRow(y);
    for (int x = start; x < stop; ++x) {
      const float dx = (float(x) + 0.5f - at.x) / size.x;
      const float distance = dx * dx + dy * dy;
      if (distance >= 1) continue;
      // Full in the middle and 0 at the rim, without a visible border. Half way out, `distance` is
      // 0.25 and the strength 0.5625 * 0.725, about 0.41.
      const float strength = (1 - distance) * (1 - distance) * (1 - 0.55f * std::sqrt(distance));
      Blend(row[x], shade, colour.a * strength, ground);
      if (solid) Blend(solid[x], shade, colour.a * strength, ground);
    }
  }
}

void Canvas::Stamp(const Image& picture, const Place& place, const Dye& dye) {
  if (picture.width == 0 || place.height <= 0) return;
  const Point at = ToPixels(place.middle);
  const float step = float(picture.height) / (place.height * scale_);  // from one of our pixels to the next
  // Turned backwards, because the loop goes from canvas pixels to the picture's and not the other
  // way. That way no pixel of the result is missed, however much the picture is enlarged.
  const float angle = -place.turn * std::numbers::pi_v<float> / 180;
  const float cosine = std::cos(angle) * step, sine = std::sin(angle) * step;
  // The upright box around it, with a pixel to spare.
  const float w = float(picture.width) / (step * step) / 2, h = float(picture.height) / (step * step) / 2;
  const Point reach{std::abs(cosine) * w + std::abs(sine) * h + 1,
                    std::abs(sine) * w + std::abs(cosine) * h + 1};
  const int first = std::max(open_.top, int(at.y - reach.y));
  const int end = std::min(open_.bottom, int(at.y + reach.y) + 1);
  const int start = std::max(open_.left, int(at.x - reach.x));
  const int stop = std::min(open_.right, int(at.x + reach.x) + 1);
  // Whole numbers stand for the middles of the picture's pixels: 5 pixels have their centre at 2,
  // 4 have it at 1.5.
  const Point centre{float(picture.width - 1) / 2, float(picture.height - 1) / 2};
  const Point size{float(picture.width), float(picture.height)};
  const Colour& hue = dye.colour;
  const Four tint = Four{hue.r, hue.g, hue.b, 1} * hue.a;
  for (int y = first; y < end; ++y) {
    Four *const row = Row(y), *const solid = SolidRow(y);
    for (int x = start; x < stop; ++x) {
      const float dx = float(x) + 0.5f - at.x, dy = float(y) + 0.5f - at.y;
      const float u = dx * cosine - dy * sine;
      const float from_x = centre.x + (place.flip ? -u : u), from_y = centre.y + dx * sine + dy * cosine;
      // Up to one pixel beyond the edge is let through, where Sample fades out to nothing. This
      // also keeps its promise that x and y are -1 at least.
      if (from_x <= -1 || from_y <= -1 || from_x >= size.x || from_y >= size.y) continue;
      Four colour = Sample(picture, from_x, from_y, dye.flat);
      const float opacity = colour[3];
      if (opacity <= 0) continue;
      if (dye.grey) {
        // A little lighter than it was, for the tint takes light away.
        const float light = (colour[0] * 0.3f + colour[1] * 0.59f + colour[2] * 0.11f) * 1.25f;
        // No part may exceed the opacity, or the brightened grey would break the stored form.
        colour = kFull * std::min(light, opacity);
        colour[3] = opacity;
      }
      colour *= tint;
      // The colour is already multiplied by its opacity, so it is added whole and only the ground
      // is weakened.
      row[x] = row[x] * (1 - colour[3]) + colour;
      if (solid) solid[x] = solid[x] * (1 - colour[3]) + colour;
    }
  }
}

void Canvas::Finish(const std::vector<Four>& pixels, Image& picture) const {
  // A sum of four full pixels times 63.75 is 255. The 0.5 added below rounds to the nearest: one
  // full pixel of four gives 64.25 and is stored as 64.
  constexpr float kShare = 255.0f / (kFineness * kFineness);
  // The last strip may reach below the picture, so the rows end with whichever is first. The width
  // isn't checked: the picture must not be wider than the canvas.
  const int top = top_ / kFineness, end = std::min(picture.height, top + rows_ / kFineness);
  for (int y = top; y < end; ++y) {
    const Four* const fine = &pixels[std::size_t((y - top) * kFineness) * std::size_t(width_)];
    std::uint8_t* to = picture.At(0, y);
    for (int x = 0; x < picture.width; ++x, to += 4) {
      Four sum = kNone;
      for (int j = 0; j < kFineness; ++j) {
        for (int i = 0; i < kFineness; ++i) sum += fine[j * width_ + x * kFineness + i];
      }
      sum = sum * kShare + 0.5f;
      for (int i = 0; i < 4; ++i) to[i] = std::uint8_t(sum[i]);
    }
  }
}
