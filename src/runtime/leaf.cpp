#include "runtime/leaf.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <vector>

namespace {

// The free edge of a door comes nearer, and that of a lid goes away.
constexpr float kDoorGrows = 0.14f, kLidGrows = -0.08f;
constexpr float kDarker = 0.24f;  // edge-on to the light

Image Mirrored(const Image& image) {
  Image mirrored(image.width, image.height);
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) std::copy_n(image.At(x, y), 4, mirrored.At(image.width - 1 - x, y));
  }
  return mirrored;
}

Image Transposed(const Image& image) {
  Image transposed(image.height, image.width);
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) std::copy_n(image.At(x, y), 4, transposed.At(y, x));
  }
  return transposed;
}

// Pixels in shares that make 256 together. Two of their four bytes are reckoned at once: a door turns while
// one looks, and may be as large as the screen.
struct Mixture {
  std::uint32_t even = 0x800080, odd = 0x800080;  // a half, for rounding

  void Add(const std::uint8_t* pixel, int share) {
    std::uint32_t bytes;
    std::memcpy(&bytes, pixel, 4);
    even += (bytes & 0xff00ff) * std::uint32_t(share);
    odd += (bytes >> 8 & 0xff00ff) * std::uint32_t(share);
  }
  void Write(std::uint8_t* pixel) const {
    const std::uint32_t bytes = (even >> 8 & 0xff00ff) | (odd & 0xff00ff00);
    std::memcpy(pixel, &bytes, 4);
  }
};

// Each column is the mean of those that it stands for.
Image Narrowed(const Image& image, int width) {
  struct Column {
    int first;
    std::vector<int> shares;
  };
  std::vector<Column> columns;
  const auto begin = [&](int x) { return int(std::int64_t(x) * image.width * 256 / width); };
  for (int x = 0; x < width; ++x) {
    const int from = begin(x), to = begin(x + 1);
    Column column{from >> 8, {}};
    for (int at = from, left = 256; at < to;) {
      at = std::min(to, ((at >> 8) + 1) << 8);
      const int still = int(std::int64_t(to - at) * 256 / (to - from));
      column.shares.push_back(left - still);
      left = still;
    }
    columns.push_back(std::move(column));
  }
  Image narrow(width, image.height);
  for (int y = 0; y < image.height; ++y) {
    std::uint8_t* to = narrow.At(0, y);
    for (const auto& [first, shares] : columns) {
      Mixture mixture;
      const std::uint8_t* pixel = image.At(first, y);
      for (const int share : shares) mixture.Add(pixel, share), pixel += 4;
      mixture.Write(to), to += 4;
    }
  }
  return narrow;
}

// Each column becomes taller by its share of `growth`, the left one by nothing.
Image Slanted(const Image& flat, float growth, float light) {
  const int rise = std::max(0, int(std::ceil(growth * float(flat.height) / 2)));
  Image slanted(flat.width, flat.height + 2 * rise);
  const float middle = float(flat.height) / 2;
  const int brightness = int(light * 256);
  std::vector<float> shorter;
  for (int x = 0; x < flat.width; ++x) {
    shorter.push_back(1 / (1 + growth * (float(x) + 0.5f) / float(flat.width)));
  }
  for (int y = 0; y < slanted.height; ++y) {
    std::uint8_t* to = slanted.At(0, y);
    for (int x = 0; x < flat.width; ++x, to += 4) {
      const float from = (float(y - rise) + 0.5f - middle) * shorter[std::size_t(x)] + middle + 0.5f;
      const int place = int(from * 256), above = (place >> 8) - 1, share = place & 255;
      Mixture mixture;
      if (above >= 0 && above < flat.height) mixture.Add(flat.At(x, above), 256 - share);
      if (above >= -1 && above + 1 < flat.height) mixture.Add(flat.At(x, above + 1), share);
      mixture.Write(to);
      for (int k = 0; k < 3; ++k) to[k] = std::uint8_t(to[k] * brightness >> 8);
    }
  }
  return slanted;
}

Leaf TurnOnLeft(const Image& shut, float ajar, float growth) {
  const float wide = std::cos(ajar), near = std::sin(ajar);
  const int width = std::max(1, int(std::lround(std::abs(wide) * float(shut.width))));
  const Image leaf = Slanted(Narrowed(shut, width), growth * near, 1 - kDarker * near);
  const float rise = float(leaf.height - shut.height) / 2;
  return wide > 0 ? Leaf{leaf, {0, -rise}} : Leaf{Mirrored(leaf), {float(-width), -rise}};
}

void Paste(const Image& from, Image& to, int left) {
  for (int y = 0; y < from.height; ++y) std::copy_n(from.At(0, y), from.width * 4, to.At(left, y));
}

Leaf PartInTheMiddle(const Image& shut, float ajar) {
  const int middle = shut.width / 2;
  const Leaf left = TurnOnEdge(CutOut(shut, 0, 0, middle, shut.height), Hinge::Left, ajar);
  const Leaf right =
      TurnOnEdge(CutOut(shut, middle, 0, shut.width - middle, shut.height), Hinge::Right, ajar);
  const int between = middle + int(right.corner.x - left.corner.x);
  Image both(between + right.image.width, left.image.height);
  Paste(left.image, both, 0);
  Paste(right.image, both, between);
  return {both, left.corner};
}

}  // namespace

Leaf TurnOnEdge(const Image& shut, Hinge hinge, float ajar) {
  if (hinge == Hinge::Both) return PartInTheMiddle(shut, ajar);
  if (hinge == Hinge::Top) {
    const Leaf leaf = TurnOnLeft(Transposed(shut), ajar, kLidGrows);
    return {Transposed(leaf.image), {leaf.corner.y, leaf.corner.x}};
  }
  if (hinge != Hinge::Right) return TurnOnLeft(shut, ajar, kDoorGrows);
  const Leaf leaf = TurnOnLeft(Mirrored(shut), ajar, kDoorGrows);
  return {Mirrored(leaf.image), {float(shut.width - leaf.image.width) - leaf.corner.x, leaf.corner.y}};
}
