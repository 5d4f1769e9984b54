#include "runtime/brush.h"

#include <algorithm>
#include <array>

namespace {

constexpr int kMargin = 3;  // the line needs room

Image Framed(const Image& image) {
  Image framed(image.width + 2 * kMargin, image.height + 2 * kMargin);
  for (int y = 0; y < image.height; ++y) {
    std::copy_n(image.At(0, y), image.width * 4, framed.At(kMargin, y + kMargin));
  }
  return framed;
}

int Brightness(const std::uint8_t* pixel) { return (pixel[0] * 77 + pixel[1] * 151 + pixel[2] * 28) >> 8; }

// What all pixels above and left of a point add up to, so that any rectangle is known by its corners.
class Sums {
 public:
  using Sum = std::array<std::uint32_t, 6>;  // r, g, b, a, brightness and its square; differences may wrap

  explicit Sums(const Image& image)
      : width_(image.width + 1), sums_(std::size_t(width_) * std::size_t(image.height + 1)) {
    for (int y = 0; y < image.height; ++y) {
      Sum row{};
      for (int x = 0; x < image.width; ++x) {
        const std::uint8_t* const pixel = image.At(x, y);
        const auto light = std::uint32_t(Brightness(pixel));
        for (std::size_t i = 0; i < 4; ++i) row[i] += pixel[i];
        row[4] += light;
        row[5] += light * light;
        Sum& here = At(x + 1, y + 1);
        for (std::size_t i = 0; i < row.size(); ++i) here[i] = At(x + 1, y)[i] + row[i];
      }
    }
  }

  Sum Of(int left, int top, int right, int bottom) const {
    const Sum &a = At(left, top), &b = At(right, top), &c = At(left, bottom), &d = At(right, bottom);
    Sum sum;
    for (std::size_t i = 0; i < sum.size(); ++i) sum[i] = d[i] - b[i] - c[i] + a[i];
    return sum;
  }

 private:
  const Sum& At(int x, int y) const { return sums_[std::size_t(y) * std::size_t(width_) + std::size_t(x)]; }
  Sum& At(int x, int y) { return sums_[std::size_t(y) * std::size_t(width_) + std::size_t(x)]; }

  int width_;
  std::vector<Sum> sums_;
};

// Each point takes the mean colour of the calmest of the four squares that touch it: that flattens gloss and
// keeps edges.
Image Flatten(const Image& image, int reach) {
  const Sums sums(image);
  Image flat(image.width, image.height);
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      const int opacity = image.At(x, y)[3];
      if (opacity == 0) continue;
      Sums::Sum calmest{};
      float least = 1e9f;
      for (const int down : {0, 1}) {
        for (const int right : {0, 1}) {
          const int left = std::max(0, x - (right ? 0 : reach)), top = std::max(0, y - (down ? 0 : reach));
          const int end = std::min(image.width, x + 1 + (right ? reach : 0));
          const int foot = std::min(image.height, y + 1 + (down ? reach : 0));
          const Sums::Sum square = sums.Of(left, top, end, foot);
          const float count = float((end - left) * (foot - top)), mean = float(square[4]) / count;
          const float unrest = float(square[5]) / count - mean * mean;
          if (unrest < least && square[3] > 0) least = unrest, calmest = square;
        }
      }
      if (calmest[3] == 0) continue;
      std::uint8_t* const to = flat.At(x, y);
      for (std::size_t i = 0; i < 3; ++i) {
        to[i] = std::uint8_t(std::min(255.0f, float(calmest[i]) / float(calmest[3]) * float(opacity)));
      }
      to[3] = std::uint8_t(opacity);
    }
  }
  return flat;
}

struct Light {
  float strength = 1;   // of the colours
  float highest = 255;  // highlights beyond this are brought down
  float candle = 0;     // how warm it is
  float foot = 0.8f;    // of the light that reaches the lower end
  float rim = 0.3f;     // lighter at the upper left, darker at the lower right
};

// Opacity beside a point, which tells on which side the edge is.
int OpacityAt(const Image& image, int x, int y) {
  const bool is_inside = x >= 0 && y >= 0 && x < image.width && y < image.height;
  return is_inside ? image.At(x, y)[3] : 0;
}

void Shine(Image& image, const Light& light, int edge) {
  const Image before = image;
  const float warm[3] = {1 + 0.04f * light.candle, 1 - 0.04f * light.candle, 1 - 0.16f * light.candle};
  for (int y = 0; y < image.height; ++y) {
    const float fall = 1.04f + (light.foot - 1.04f) * float(y) / float(image.height);
    for (int x = 0; x < image.width; ++x) {
      std::uint8_t* const pixel = image.At(x, y);
      const int opacity = pixel[3];
      if (opacity == 0) continue;
      const float side =
          float(OpacityAt(before, x + edge, y + edge) - OpacityAt(before, x - edge, y - edge)) / 255;
      const float level = fall * (1 + light.rim * side), grey = float(Brightness(pixel));
      for (int i = 0; i < 3; ++i) {
        float value = (grey + (float(pixel[i]) - grey) * light.strength) * warm[i] * level;
        const float top = light.highest * float(opacity) / 255;
        if (value > top) value = top + (value - top) * 0.3f;
        pixel[i] = std::uint8_t(std::clamp(value, 0.0f, float(opacity)));
      }
    }
  }
}

// The highest opacity within reach of each point: first along the rows, then along the columns.
std::vector<std::uint8_t> Widen(const Image& image, int reach) {
  const int w = image.width, h = image.height;
  std::vector<std::uint8_t> along(std::size_t(w) * std::size_t(h)), wide(along.size());
  const auto at = [w](int x, int y) { return std::size_t(y) * std::size_t(w) + std::size_t(x); };
  for (int y = 0; y < h; ++y) {
    for (int x = 0; x < w; ++x) {
      for (int near = std::max(0, x - reach); near <= std::min(w - 1, x + reach); ++near) {
        along[at(x, y)] = std::max(along[at(x, y)], image.At(near, y)[3]);
      }
    }
  }
  for (int y = 0; y < h; ++y) {
    for (int near = std::max(0, y - reach); near <= std::min(h - 1, y + reach); ++near) {
      for (int x = 0; x < w; ++x) wide[at(x, y)] = std::max(wide[at(x, y)], along[at(x, near)]);
    }
  }
  return wide;
}

// A thin dark brown line around what is there.
Image Outline(const Image& image, int width) {
  constexpr float kBrown[3] = {52, 30, 20};
  constexpr float kInk = 0.85f;
  const std::vector<std::uint8_t> wide = Widen(image, width);
  Image lined = image;
  for (std::size_t i = 0; i < wide.size(); ++i) {
    std::uint8_t* const pixel = &lined.pixels[i * 4];
    if (pixel[3] == 255 || wide[i] == 0) continue;
    const float ink = kInk * float(wide[i]) / 255 * (1 - float(pixel[3]) / 255);
    for (int k = 0; k < 3; ++k) pixel[k] = std::uint8_t(std::min(255.0f, float(pixel[k]) + kBrown[k] * ink));
    pixel[3] = std::uint8_t(std::min(255.0f, float(pixel[3]) + 255 * ink));
  }
  return lined;
}

}  // namespace

Image PaintOver(const Image& symbol) {
  if (symbol.width == 0) return symbol;
  const Image framed = Framed(symbol);
  Image image = Flatten(Scale(framed, framed.width * 2, framed.height * 2), 6);
  Shine(image, {.strength = 0.75f, .highest = 225, .candle = 1}, 5);
  return Trim(Outline(image, 2));
}

Image GiveLight(const Image& drawn) {
  if (drawn.width == 0) return drawn;
  const int edge = std::max(1, std::max(drawn.width, drawn.height) / 45);
  Image image = Framed(drawn);
  Shine(image, {.strength = 0.92f, .highest = 240, .candle = 0.4f, .foot = 0.9f, .rim = 0.16f}, edge);
  return Trim(Outline(image, std::max(1, edge / 2)));
}
