/*
 * Gives pictures a common candlelight and a dark outline. Both entry points put an empty frame
 * around the picture, shade its colours in place, draw the line into the free pixels around the
 * shape and trim the result. They differ in the strength of the light, and symbols are also
 * doubled in size first. Colours are held multiplied by their opacity throughout, so none may be
 * larger than its pixel's opacity.
 */
#include "runtime/brush.h"

#include <algorithm>

namespace {

constexpr int kMargin = 3;  // the line needs room

Image Framed(const Image& image) {
  Image framed(image.width + 2 * kMargin, image.height + 2 * kMargin);
  for (int y = 0; y < image.height; ++y) {
    std::copy_n(image.At(0, y), image.width * 4, framed.At(kMargin, y + kMargin));
  }
  return framed;
}

// The weights add up to 256, so the shift divides by their sum and white stays 255.
int Brightness(const std::uint8_t* pixel) { return (pixel[0] * 77 + pixel[1] * 151 + pixel[2] * 28) >> 8; }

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
    // From 1.04 at the top down to nearly `foot` at the bottom: with 0.8, half way down it is
    // 0.92.
    const float fall = 1.04f + (light.foot - 1.04f) * float(y) / float(image.height);
    for (int x = 0; x < image.width; ++x) {
      std::uint8_t* const pixel = image.At(x, y);
      const int opacity = pixel[3];
      if (opacity == 0) continue;
      // At the upper left rim the first point is inside and the second outside, which gives 1; at
      // the lower right it is -1, and deep inside 0. With a rim of 0.3 the light is thus
      // multiplied by 1.3, 0.7 or 1.
      const float side =
          float(OpacityAt(before, x + edge, y + edge) - OpacityAt(before, x - edge, y - edge)) / 255;
      const float level = fall * (1 + light.rim * side), grey = float(Brightness(pixel));
      for (int i = 0; i < 3; ++i) {
        float value = (grey + (float(pixel[i]) - grey) * light.strength) * warm[i] * level;
        const float top = light.highest * float(opacity) / 255;
        // What exceeds the limit keeps 30 percent of its excess, so highlights stay distinct: with
        // a limit of 225, 245 becomes 231.
        if (value > top) value = top + (value - top) * 0.3f;
        pixel[i] = std::uint8_t(std::clamp(value, 0.0f, float(opacity)));
      }
    }
  }
}

// The highest opacity within reach of each point: first along the rows, then along the columns.
std::vector<std::uint8_t> Widen(const Image& image, int reach) {
  // Two passes find the same as a search of the whole square but look at fewer points: 5 and 5 for
  // a reach of 2, not 25.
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
    // Ink fills what the pixel leaves open, so soft edges run into the line without a gap. An
    // empty pixel beside a solid one gets 0.85, an opacity of 216; a half covered one gets about
    // half of that.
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
  // Doubled before the light and the line, so their widths of 5 and 2 count in pixels of the
  // larger picture.
  Image image = Scale(framed, framed.width * 2, framed.height * 2);
  Shine(image, {.strength = 0.75f, .highest = 225, .candle = 1}, 5);
  return Trim(Outline(image, 2));
}

Image GiveLight(const Image& drawn) {
  if (drawn.width == 0) return drawn;
  // Edge and line grow with the thing: 90 pixels give an edge of 2 and a line of 1, 225 pixels
  // give 5 and 2. Small things get at least 1 of each.
  const int edge = std::max(1, std::max(drawn.width, drawn.height) / 45);
  Image image = Framed(drawn);
  Shine(image, {.strength = 0.92f, .highest = 240, .candle = 0.4f, .foot = 0.9f, .rim = 0.16f}, edge);
  return Trim(Outline(image, std::max(1, edge / 2)));
}
