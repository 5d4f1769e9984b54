#include "runtime/leaf.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <vector>

namespace {

// The free edge of a door comes nearer, and that of a lid goes away.
constexpr float kDoorGrows = 0.14f, kLidGrows = -0.08f;
constexpr float kDarker = 0.24f;  // edge-on to the light
constexpr float kRim = 0.05f;     // of a leaf's shorter side
constexpr float kRound = 0.25f;   // the bow of a round lid, as a part of its depth
constexpr int kOpaque = 240;      // glass and shadows are less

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

// How far each pixel is from the nearest one that isn't solid.
std::vector<float> DepthsOf(const Image& image) {
  constexpr float kAcross = 1.41f;
  const int width = image.width + 2;  // what lies around the picture isn't solid either
  std::vector<float> depths(std::size_t(width) * std::size_t(image.height + 2));
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      if (image.At(x, y)[3] >= kOpaque) depths[std::size_t((y + 1) * width + x + 1)] = 1e6f;
    }
  }
  const auto pass = [&](int begin, int end, int step) {
    for (int i = begin; i != end; i += step) {
      float& depth = depths[std::size_t(i)];
      if (depth == 0) continue;
      const auto before = [&](int way) { return depths[std::size_t(i - step * way)]; };
      depth = std::min({depth, before(1) + 1, before(width) + 1, before(width - 1) + kAcross,
                        before(width + 1) + kAcross});
    }
  };
  pass(width + 1, int(depths.size()) - width - 1, 1);
  pass(int(depths.size()) - width - 2, width, -1);
  return depths;
}

// The colour that most of the solid pixels between two depths lie around.
std::array<int, 3> ColourBetween(const Image& image, const std::vector<float>& depths, float from, float to) {
  std::array<std::array<int, 256>, 3> counts{};
  int count = 0;
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      const float depth = depths[std::size_t((y + 1) * (image.width + 2) + x + 1)];
      if (depth < from || depth > to) continue;
      for (std::size_t k = 0; k < 3; ++k) ++counts[k][image.At(x, y)[k]];
      ++count;
    }
  }
  std::array<int, 3> middle{};
  for (std::size_t k = 0; k < 3; ++k) {
    for (int below = counts[k][0]; below * 2 < count; below += counts[k][std::size_t(middle[k])]) ++middle[k];
  }
  return middle;
}

// Nobody paints the back of a door: within the rim of the front it is one plain panel in the same colour.
// Bars are all rim, and through glass one sees as before.
Image BackOf(const Image& front) {
  const float rim = std::max(2.0f, kRim * float(std::min(front.width, front.height)));
  const std::vector<float> depths = DepthsOf(front);
  const std::array<int, 3> colour = ColourBetween(front, depths, rim, 3 * rim);
  Image back = front;
  for (int y = 0; y < back.height; ++y) {
    const float light = 1.06f - 0.2f * float(y) / float(back.height);
    for (int x = 0; x < back.width; ++x) {
      const float depth = depths[std::size_t((y + 1) * (back.width + 2) + x + 1)] / rim;
      if (depth <= 1) continue;
      const float shade = depth < 2.4f ? light : depth < 2.9f ? light * 0.72f : light * 0.9f;
      for (std::size_t k = 0; k < 3; ++k) {
        back.At(x, y)[k] = std::uint8_t(std::min(255.0f, float(colour[k]) * shade));
      }
    }
  }
  return back;
}

// Where each row of a picture begins to be solid. Rows that never are take after a neighbour.
std::vector<int> EdgeOf(const Image& image) {
  int most = 0;
  for (std::size_t i = 3; i < image.pixels.size(); i += 4) most = std::max(most, int(image.pixels[i]));
  std::vector<int> edge(std::size_t(image.height), image.width);
  for (int y = 0; y < image.height; ++y) {
    int x = 0;
    while (x < image.width && image.At(x, y)[3] * 2 <= most) ++x;
    edge[std::size_t(y)] = x == image.width && y > 0 ? edge[std::size_t(y) - 1] : x;
  }
  for (std::size_t y = edge.size() - 1; y-- > 0;) {
    if (edge[y] == image.width) edge[y] = edge[y + 1];
  }
  return edge;
}

// A domed lid has a bent hinge, on the bow that its outline begins with. One that is quite round turns on its
// top alone.
std::vector<float> HingeAlong(const std::vector<int>& edge, int depth) {
  constexpr float kAside = 0.7f;  // of the way from the middle to either end
  const float middle = float(edge.size() - 1) / 2;
  const auto at = [&](float aside) { return float(edge[std::size_t(std::lround(middle * (1 + aside)))]); };
  const float top = float(*std::min_element(edge.begin(), edge.end()));
  const float bow = ((at(-kAside) + at(kAside)) / 2 - top) / (kAside * kAside);
  std::vector<float> hinge;
  for (int y = 0; y < int(edge.size()); ++y) {
    const float aside = middle > 0 ? float(y) / middle - 1 : 0;
    hinge.push_back(top + (bow < kRound * float(depth) ? bow * aside * aside : 0));
  }
  return hinge;
}

// Each row moves to the right by its own share of `way`, and by parts of a pixel: else a bow has steps.
Image Sheared(const Image& image, const std::vector<float>& steps, float way) {
  Image sheared(image.width + int(way * *std::max_element(steps.begin(), steps.end())) + 1, image.height);
  for (int y = 0; y < image.height; ++y) {
    const int shift = int(way * steps[std::min(std::size_t(y), steps.size() - 1)] * 256), share = shift & 255;
    const std::uint8_t* from = image.At(0, y);
    std::uint8_t* to = sheared.At(shift >> 8, y);
    for (int i = 0; i < 4; ++i) {
      to[i] = std::uint8_t(from[i] * (256 - share) >> 8);
      to[image.width * 4 + i] = std::uint8_t(from[image.width * 4 - 4 + i] * share >> 8);
    }
    for (int i = 4; i < image.width * 4; ++i) {
      to[i] = std::uint8_t((from[i] * (256 - share) + from[i - 4] * share) >> 8);
    }
  }
  return sheared;
}

// A door turns on its outermost edge. The hinge of a lid follows its outline, as that of a domed one does.
Leaf TurnOnLeft(const Image& shut, float ajar, bool is_lid) {
  const float wide = std::cos(ajar), near = std::sin(ajar);
  const int width = std::max(1, int(std::lround(std::abs(wide) * float(shut.width))));
  const Image flat = Narrowed(wide > 0 ? shut : BackOf(shut), width);
  const Image leaf = Slanted(flat, (is_lid ? kLidGrows : kDoorGrows) * near, 1 - kDarker * near);
  const Point corner{wide > 0 ? 0 : float(-width), -float(leaf.height - shut.height) / 2};
  const std::vector<int> edge = EdgeOf(shut);
  const Image turned = wide > 0 ? leaf : Mirrored(leaf);
  if (is_lid) return {Sheared(turned, HingeAlong(edge, shut.width), 1 - wide), corner};
  const int hinge = *std::min_element(edge.begin(), edge.end());
  return {turned, corner + Point{std::round(float(hinge) * (1 - wide)), 0}};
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
    const Leaf leaf = TurnOnLeft(Transposed(shut), ajar, true);
    return {Transposed(leaf.image), {leaf.corner.y, leaf.corner.x}};
  }
  if (hinge != Hinge::Right) return TurnOnLeft(shut, ajar, false);
  const Leaf leaf = TurnOnLeft(Mirrored(shut), ajar, false);
  return {Mirrored(leaf.image), {float(shut.width - leaf.image.width) - leaf.corner.x, leaf.corner.y}};
}
