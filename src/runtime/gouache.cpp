#include "runtime/gouache.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <random>

#include "runtime/dice.h"
#include "runtime/geometry.h"
#include "runtime/rasters.h"
#include "runtime/studio.h"

namespace {

using Hue = float __attribute__((vector_size(16)));  // r, g, b up to 1, and nothing

// Brushes from the largest to the smallest, in layout units, with the unrest of the places that each is for.
struct Brush {
  float width, calmest, busiest;
};
constexpr Brush kBrushes[] = {{26, 0, 0.05f}, {13, 0, 0.12f}, {6.5f, 0.015f, 9}, {3.2f, 0.06f, 9}};
constexpr float kLength = 3.6f;  // of a stroke, as part of its width
constexpr float kApart = 0.9f;   // from one stroke to the next, the same
constexpr float kCover = 0.85f;
constexpr float kLighter = 0.027f, kWarmer = 0.012f, kRidges = 0.025f;  // how much the paint differs
constexpr float kDrift = 0.014f;                                        // from one end of a wall to the other
// Two colours so far apart are joined by a stroke, or not.
constexpr float kSame = 0.03f, kOther = 0.11f;

Hue ColourAt(const Image& image, int x, int y) {
  const std::uint8_t* const pixel = image.At(x, y);
  const float share = pixel[3] > 0 ? 1 / float(pixel[3]) : 0;
  return Hue{float(pixel[0]), float(pixel[1]), float(pixel[2]), 0} * share;
}

float LevelOf(Hue colour) { return 0.3f * colour[0] + 0.59f * colour[1] + 0.11f * colour[2]; }

// How much paint a stroke leaves, and how thick: streaks from one end to the other, ragged where it ends.
struct Trace {
  static constexpr int kLong = 64, kWide = 32;
  float cover[kWide][kLong], ridge[kWide];

  explicit Trace(std::mt19937& random) {
    std::uniform_real_distribution<float> any(0, 1);
    std::array<float, kWide + 1> hairs;
    for (float& hair : hairs) hair = any(random);
    for (int across = 0; across < kWide; ++across) {
      const float hair = (hairs[std::size_t(across)] + hairs[std::size_t(across) + 1]) / 2;
      const float start = 0.02f + 0.1f * any(random), end = 0.72f + 0.26f * any(random);
      const float side = 1 - std::abs((float(across) + 0.5f) / kWide * 2 - 1);
      ridge[across] = 1 + (hair * 2 - 1) * kRidges;
      for (int along = 0; along < kLong; ++along) {
        const float at = (float(along) + 0.5f) / kLong;
        cover[across][along] = kCover * (0.75f + 0.25f * hair) * std::clamp(side * 5, 0.0f, 1.0f) *
                               std::clamp((at - start) * 12, 0.0f, 1.0f) *
                               std::clamp((end - at) * 5, 0.0f, 1.0f);
      }
    }
  }
};

const std::vector<Trace>& Traces() {
  static const std::vector<Trace> traces = [] {
    std::mt19937 random(11);
    std::vector<Trace> made;
    for (int i = 0; i < 6; ++i) made.emplace_back(random);
    return made;
  }();
  return traces;
}

// What the painter sees with half-closed eyes: where the edges run, and where there is much to see.
class Sketch {
 public:
  Sketch(const Image& image, float density)
      : cell_(std::max(2, int(std::lround(4 * density)))),
        width_((image.width + cell_ - 1) / cell_),
        height_((image.height + cell_ - 1) / cell_) {
    const std::vector<float> light = Light(image);
    for (std::vector<float>* values : {&along_, &slanted_, &unrest_}) values->resize(light.size());
    const auto at = [&](int x, int y) {
      return light[Index(std::clamp(x, 0, width_ - 1), std::clamp(y, 0, height_ - 1))];
    };
    for (int y = 0; y < height_; ++y) {
      for (int x = 0; x < width_; ++x) {
        const float right = at(x + 1, y) - at(x - 1, y), down = at(x, y + 1) - at(x, y - 1);
        along_[Index(x, y)] = right * right - down * down;
        slanted_[Index(x, y)] = 2 * right * down;
        unrest_[Index(x, y)] = std::abs(right) + std::abs(down);
      }
    }
    Soften(along_, 3);
    Soften(slanted_, 3);
    Soften(unrest_, 1);
  }

  float Unrest(int x, int y) const { return unrest_[Index(x / cell_, y / cell_)]; }
  // The way of a stroke: along the edge, or `free` where there is none. In radians.
  float Way(int x, int y, float free) const {
    constexpr float kFaint = 0.0004f;
    const float a = along_[Index(x / cell_, y / cell_)], b = slanted_[Index(x / cell_, y / cell_)];
    const float edge = std::hypot(a, b), loose = kFaint / (edge + kFaint);
    return std::atan2(loose * std::sin(2 * free) - b / (edge + kFaint),
                      loose * std::cos(2 * free) - a / (edge + kFaint)) /
           2;
  }

 private:
  std::size_t Index(int x, int y) const { return std::size_t(y * width_ + x); }

  std::vector<float> Light(const Image& image) const {
    std::vector<float> light(std::size_t(width_ * height_));
    for (int y = 0; y < image.height; ++y) {
      for (int x = 0; x < image.width; ++x) {
        const std::uint8_t* const pixel = image.At(x, y);
        light[Index(x / cell_, y / cell_)] += 0.21f * float(pixel[0]) + 0.41f * float(pixel[1]) +
                                              0.08f * float(pixel[2]) + 0.3f * float(pixel[3]);
      }
    }
    for (float& value : light) value /= float(cell_ * cell_) * 255;
    return light;
  }

  void Soften(std::vector<float>& values, int reach) const {
    for (int pass = 0; pass < 2; ++pass) {
      for (int y = 0; y < height_; ++y) Blur(values, Index(0, y), 1, width_, reach);
      for (int x = 0; x < width_; ++x) Blur(values, Index(x, 0), std::size_t(width_), height_, reach);
    }
  }

  int cell_, width_, height_;
  std::vector<float> along_, slanted_, unrest_;
};

// Chances that only depend on where a stroke begins.
class Hand {
 public:
  Hand(int row, int column, int brush) : dice_(Seed(row, column, brush)) {}
  float Throw() { return float(dice_.Throw()); }  // 0 to 1
  float Near() { return Throw() + Throw() - 1; }  // mostly close to 0

 private:
  static std::uint32_t Seed(int row, int column, int brush) {
    std::uint32_t seed = std::uint32_t(row * 7919 + column) * 4 + std::uint32_t(brush);
    for (const std::uint32_t factor : {0x7feb352du, 0x846ca68bu}) seed = (seed ^ seed >> 16) * factor;
    return seed;
  }
  Dice dice_;
};

struct Stroke {
  Point middle, way;  // way: one pixel along it
  float length, width, bend;
  Hue drawn, paint;  // the colour that it goes over, and its own
  float reach;       // how much its ground may differ
  const Trace* trace;
};

// Some rows of the picture at work.
class Strip {
 public:
  Strip(const Image& drawn, const Sketch& sketch, float density, int rows)
      : drawn_(drawn),
        sketch_(sketch),
        density_(density),
        rows_(rows),
        before_(std::size_t(drawn.width) * std::size_t(rows)) {}

  void Begin(int top) {
    top_ = top;
    foot_ = std::min(drawn_.height, top + rows_);
    for (int y = top_; y < foot_; ++y) {
      for (int x = 0; x < drawn_.width; ++x) before_[Index(x, y)] = ColourAt(drawn_, x, y);
    }
    now_ = before_;
  }

  // Neighbours must not lie in rows like tiles, so every other one waits for the next round.
  void LayAll(int brush) {
    const float width = kBrushes[brush].width * density_, apart = width * kApart;
    if (width < 1.5f) return;
    const int first = int(std::floor((float(top_) - width * kLength) / apart)) - 1;
    const int last = int((float(foot_) + width * kLength) / apart),
              columns = int(float(drawn_.width) / apart);
    for (const int round : {0, 1, 2, 3}) {
      for (int row = first; row <= last; ++row) {
        if ((row & 1) != round / 2) continue;
        for (int column = round % 2 - 2; column <= columns; column += 2) Plan(row, column, brush);
      }
    }
  }

  // Lay the change that the brush has made down in the picture.
  void Finish(Image& whole) const {
    for (int y = top_; y < foot_; ++y) {
      for (int x = 0; x < drawn_.width; ++x) {
        const std::uint8_t* const before = drawn_.At(x, y);
        const Hue colour = now_[Index(x, y)] * float(before[3]) + 0.5f;
        std::uint8_t* const pixel = whole.At(x, y);
        for (int i = 0; i < 3; ++i) {
          const int change = int(std::clamp(colour[i], 0.0f, float(before[3]))) - before[i];
          pixel[i] = std::uint8_t(
              std::clamp(pixel[i] + Seen(change, before[i], pixel[i], pixel[3]), 0, int(pixel[3])));
        }
      }
    }
  }

 private:
  std::size_t Index(int x, int y) const {
    return std::size_t(y - top_) * std::size_t(drawn_.width) + std::size_t(x);
  }

  // Of a change below light or mist, the less is seen the brighter or darker they make it.
  static int Seen(int change, int before, int now, int full) {
    if (now == before) return change;
    return now < before ? change * now / before : change * (full - now) / std::max(1, full - before);
  }

  void Plan(int row, int column, int brush) {
    const auto& [size, calmest, busiest] = kBrushes[brush];
    const float width = size * density_, apart = width * kApart;
    Hand hand(row, column, brush);
    const float across = hand.Throw(), down = hand.Throw();
    const Point middle{(float(column) + across) * apart, (float(row) + down) * apart};
    const int x = int(middle.x), y = int(middle.y);
    if (middle.x < 0 || middle.y < 0 || x >= drawn_.width || y >= drawn_.height) return;
    const float unrest = sketch_.Unrest(x, y);
    if (unrest < calmest || unrest > busiest || drawn_.At(x, y)[3] < 128) return;

    const float slow = std::sin(middle.x / (150 * density_) + 2 * std::sin(middle.y / (210 * density_)));
    const float drift = std::sin(middle.y / (130 * density_) + 2 * std::sin(middle.x / (170 * density_)));
    const float way = sketch_.Way(x, y, 0.5f * slow + 0.15f * hand.Near());
    const float length = width * kLength, side = hand.Throw() < 0.5f ? 1.0f : -1.0f;
    const Hue drawn = ColourAt(drawn_, x, y);
    // Neither snow nor darkness is spotted.
    const float level = LevelOf(drawn), play = 0.3f + 2.6f * level * (1.05f - level);
    const float lighter = hand.Near() * 2 * kLighter + drift * kDrift;
    const float warmer = hand.Near() * 2 * kWarmer - slow * kDrift;
    const Hue change{lighter + warmer, lighter, lighter - warmer, 0};
    const auto& traces = Traces();
    Lay({.middle = middle,
         .way = Point{std::cos(way), std::sin(way)} * side,
         .length = length,
         .width = width,
         .bend = 0.25f * hand.Near() / length,
         .drawn = drawn,
         .paint = drawn + change * play,
         .reach = std::min(1.0f, 0.35f + 1.3f * level),
         .trace = &traces[std::size_t(hand.Throw() * float(traces.size()))]});
  }

  void Lay(const Stroke& stroke) {
    const Point way = stroke.way;
    const float long_half = stroke.length / 2, wide_half = stroke.width * 0.7f;  // it may be bent
    const float reach = std::abs(way.y) * long_half + std::abs(way.x) * wide_half;
    const int top = std::max(top_, int(stroke.middle.y - reach));
    const int foot = std::min(foot_, int(stroke.middle.y + reach) + 1);
    const float columns = Trace::kLong / stroke.length, rows = Trace::kWide / stroke.width;
    for (int y = top; y < foot; ++y) {
      const float down = float(y) - stroke.middle.y;
      // Where this row runs through it.
      float from = -stroke.middle.x, to = float(drawn_.width - 1) - stroke.middle.x;
      Narrow(from, to, way.x, down * way.y, long_half);
      Narrow(from, to, -way.y, down * way.x, wide_half);
      const int left = int(std::ceil(stroke.middle.x + from)), right = int(std::floor(stroke.middle.x + to));
      const Hue* const before = &before_[Index(0, y)];
      Hue* const now = &now_[Index(0, y)];
      for (int x = left; x <= right; ++x) {
        const float right_of = float(x) - stroke.middle.x;
        const float along = right_of * way.x + down * way.y;
        const float across = down * way.x - right_of * way.y + stroke.bend * along * along;
        const int column = int(along * columns + Trace::kLong / 2),
                  row = int(across * rows + Trace::kWide / 2);
        if (unsigned(column) >= Trace::kLong || unsigned(row) >= Trace::kWide) continue;
        const Hue gap = before[x] - stroke.drawn;
        const float other = std::abs(gap[0]) + std::abs(gap[1]) + std::abs(gap[2]);
        if (other >= kOther * stroke.reach) continue;
        const float share = std::min(1.0f, (kOther - other / stroke.reach) / (kOther - kSame));
        now[x] +=
            (stroke.paint * stroke.trace->ridge[row] - now[x]) * (stroke.trace->cover[row][column] * share);
      }
    }
  }

  // Leave of a range what keeps |slope * x + offset| within a limit.
  static void Narrow(float& from, float& to, float slope, float offset, float limit) {
    if (std::abs(slope) < 1e-4f) {
      if (std::abs(offset) > limit) to = from - 1;
      return;
    }
    const float a = (-limit - offset) / slope, b = (limit - offset) / slope;
    from = std::max(from, std::min(a, b));
    to = std::min(to, std::max(a, b));
  }

  const Image& drawn_;
  const Sketch& sketch_;
  float density_;
  int rows_, top_ = 0, foot_ = 0;
  std::vector<Hue> before_, now_;  // straight colours
};

}  // namespace

void PaintInGouache(const Image& solid, Image& whole, float density) {
  constexpr int kRows = 32;
  const Sketch sketch(solid, density);
  std::atomic<int> next = 0;
  WorkTogether(HandsFor(solid), [&] {
    Strip strip(solid, sketch, density, kRows);
    for (int top = kRows * next++; top < solid.height; top = kRows * next++) {
      strip.Begin(top);
      for (int brush = 0; brush < int(std::size(kBrushes)); ++brush) strip.LayAll(brush);
      strip.Finish(whole);
    }
  });
}
