#include "runtime/leaf.h"

#include <algorithm>
#include <cmath>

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

// Each column becomes taller by its share of `growth`, the left one by nothing.
Image Slanted(const Image& flat, float growth, float light) {
  const int rise = std::max(0, int(std::ceil(growth * float(flat.height) / 2)));
  Image slanted(flat.width, flat.height + 2 * rise);
  const float middle = float(flat.height) / 2;
  for (int x = 0; x < flat.width; ++x) {
    const float taller = 1 + growth * (float(x) + 0.5f) / float(flat.width);
    for (int y = 0; y < slanted.height; ++y) {
      const float from = (float(y - rise) + 0.5f - middle) / taller + middle - 0.5f;
      const int above = int(std::floor(from));
      float sum[4] = {};
      for (const int row : {above, above + 1}) {
        if (row < 0 || row >= flat.height) continue;
        const float share = 1 - std::abs(from - float(row));
        for (int k = 0; k < 4; ++k) sum[k] += float(flat.At(x, row)[k]) * share * (k < 3 ? light : 1);
      }
      for (int k = 0; k < 4; ++k) slanted.At(x, y)[k] = std::uint8_t(sum[k] + 0.5f);
    }
  }
  return slanted;
}

Leaf TurnOnLeft(const Image& shut, float ajar, float growth) {
  const float wide = std::cos(ajar), near = std::sin(ajar);
  const int width = std::max(1, int(std::lround(std::abs(wide) * float(shut.width))));
  const Image leaf = Slanted(Scale(shut, width, shut.height), growth * near, 1 - kDarker * near);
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
