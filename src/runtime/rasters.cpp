/*
 * Pictures are made, changed and measured here pixel by pixel, in plain memory. Pixels are read as
 * 32-bit numbers with alpha in the top byte and nothing is converted, so a raster in another
 * format would be misread. Nothing is kept between calls, and a raster that is made belongs to the
 * caller. The search for parts and outlines looks at alpha alone.
 */
#include "runtime/rasters.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace {

// Never smaller than 1 by 1, and clear at first, since SDL fills a new surface with zeros. The
// loops below rely on that when they skip a pixel.
Raster MakeRaster(int w, int h) {
  return Raster(
      SDL_CreateRGBSurfaceWithFormat(0, std::max(w, 1), std::max(h, 1), 32, SDL_PIXELFORMAT_ARGB8888));
}

std::uint32_t* Row(const Raster& raster, int y) {
  return reinterpret_cast<std::uint32_t*>(static_cast<std::uint8_t*>(raster->pixels) + y * raster->pitch);
}

// How bright a ray is `along` its way from the middle, and `beside` it. Both count to 1.
float Ray(float along, float beside) {
  const float width = 0.045f * (1.1f - along), off = beside / width;
  return std::max(0.0f, 1 - along) * std::exp(-off * off);
}

bool IsDark(unsigned colour) {
  return (colour >> 16 & 0xFF) * 3 + (colour >> 8 & 0xFF) * 6 + (colour & 0xFF) < 1100;
}

}  // namespace

void Blur(std::vector<float>& values, std::size_t first, std::size_t step, int count, int radius) {
  // The copy has zeros before and behind, so the window needs no checks at the ends, and results
  // don't flow into later means. The sum moves along with one value in and one out: 3, 6, 9 with a
  // radius of 1 become 3, 6, 5, the last from (6 + 9 + 0) / 3.
  std::vector<float> line(std::size_t(count) + 2 * std::size_t(radius) + 1, 0.0f);
  for (int i = 0; i < count; ++i) line[std::size_t(i + radius)] = values[first + std::size_t(i) * step];
  float sum = 0;
  for (int i = 0; i < 2 * radius; ++i) sum += line[std::size_t(i)];
  for (int i = 0; i < count; ++i) {
    sum += line[std::size_t(i + 2 * radius)];
    values[first + std::size_t(i) * step] = sum / float(2 * radius + 1);
    sum -= line[std::size_t(i)];
  }
}

Raster ShadeLetters(Raster letters, unsigned colour, int margin) {
  const int w = letters->w + 2 * margin, h = letters->h + 2 * margin;
  std::vector<float> shadow(std::size_t(w) * std::size_t(h), 0.0f);
  // With a margin of 9 the shadow falls by 3 and two passes of radius 3 spread it by 6, which ends
  // just at the margin.
  const int drop = std::max(1, margin / 3);
  const auto letter = [&](int x, int y) {
    const bool inside = x >= 0 && y >= 0 && x < letters->w && y < letters->h;
    return inside ? float(Row(letters, y)[x] >> 24) / 255 : 0.0f;
  };
  if (!IsDark(colour)) {
    for (int y = 0; y < h; ++y) {
      for (int x = 0; x < w; ++x) shadow[std::size_t(y * w + x)] = letter(x - margin, y - margin - drop);
    }
    const int radius = std::max(1, margin / 3);
    for (int pass = 0; pass < 2; ++pass) {
      for (int y = 0; y < h; ++y) Blur(shadow, std::size_t(y * w), 1, w, radius);
      for (int x = 0; x < w; ++x) Blur(shadow, std::size_t(x), std::size_t(w), h, radius);
    }
  }

  Raster shaded = MakeRaster(w, h);
  for (int y = 0; y < h; ++y) {
    for (int x = 0; x < w; ++x) {
      const float front = letter(x - margin, y - margin);
      // The shadow is made stronger, but never above 0.85, and counts only as far as the letter
      // lets it through. It is black, so the letter alone gives colour, divided by the cover
      // because alpha is straight: a front of 0.5 over a full shadow covers 0.925, and 255 becomes
      // 138.
      const float behind = std::min(1.0f, shadow[std::size_t(y * w + x)] * 1.6f) * 0.85f * (1 - front);
      const float cover = front + behind;
      if (cover <= 0) continue;
      const auto channel = [&](int shift) {
        return std::uint32_t(std::lround(float(colour >> shift & 0xFF) * front / cover)) << shift;
      };
      Row(shaded, y)[x] =
          std::uint32_t(std::lround(cover * 255)) << 24 | channel(16) | channel(8) | channel(0);
    }
  }
  return shaded;
}

Raster StretchFrame(const Raster& picture, const std::array<int, 4>& columns,
                    const std::array<int, 4>& rows) {
  const auto cells = [](const std::array<int, 4>& edges, int length) {
    // A corner takes as many pixels from the picture as it will have in the frame, at most half of
    // it, so that corners don't overlap. Columns 10, 30, 90, 110 cut a picture 64 wide at 0, 20,
    // 44, 64; one 30 wide is cut at 0, 15, 15, 30 and has no middle to stretch.
    const int first = std::clamp(edges[1] - edges[0], 0, length / 2);
    const int last = std::clamp(edges[3] - edges[2], 0, length / 2);
    return std::array<int, 4>{0, first, length - last, length};
  };
  const std::array<int, 4> from_x = cells(columns, picture->w), from_y = cells(rows, picture->h);
  Raster frame = MakeRaster(columns[3] - columns[0], rows[3] - rows[0]);
  for (std::size_t row = 0; row < 3; ++row) {
    for (std::size_t column = 0; column < 3; ++column) {
      const SDL_Rect from{from_x[column], from_y[row], from_x[column + 1] - from_x[column],
                          from_y[row + 1] - from_y[row]};
      const SDL_Rect to{columns[column] - columns[0], rows[row] - rows[0],
                        columns[column + 1] - columns[column], rows[row + 1] - rows[row]};
      if (from.w > 0 && from.h > 0 && to.w > 0 && to.h > 0) {
        SDL_SoftStretchLinear(picture.get(), &from, frame.get(), &to);
      }
    }
  }
  return frame;
}

Raster MakeStar(int size) {
  Raster star = MakeRaster(size, size);
  const float middle = float(size - 1) / 2;
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      const float across = std::abs(float(x) - middle) / middle, up = std::abs(float(y) - middle) / middle;
      const float away = std::hypot(across, up);
      const float fade = std::max(0.0f, 1 - away);
      const float rays = std::max(Ray(across, up), Ray(up, across));
      const float core = std::exp(-away * away * 80);
      const float glow = 0.5f * fade * fade;
      const float white = std::min(1.0f, rays * 0.9f + core);
      const float light = std::min(1.0f, white + glow);
      if (light <= 0) continue;
      // The glow is warm, the rays are nearly white.
      const float pure = white / light;
      // The share of white is 0 for glow alone, which gives 255, 206, 120, and 1 where there is no
      // glow. Brightness goes into alpha, so the colour tells only how warm the light is.
      const auto channel = [&](float warm) { return std::uint32_t(std::lround(warm + (255 - warm) * pure)); };
      Row(star, y)[x] =
          std::uint32_t(std::lround(light * 255)) << 24 | 0xFF0000u | channel(206) << 8 | channel(120);
    }
  }
  return star;
}

// The picture is looked at in tiles; neighbours of one sort grow together, first along a row, then down.
std::vector<Part> FindParts(const Raster& raster) {
  constexpr int kTile = 32;
  const SDL_Rect whole{0, 0, raster->w, raster->h};
  std::vector<Part> parts;
  std::vector<Part> above;
  for (int y = 0; y < whole.h; y += kTile) {
    const int h = std::min(kTile, whole.h - y);
    std::vector<Part> row;
    for (int x = 0; x < whole.w; x += kTile) {
      const int w = std::min(kTile, whole.w - x);
      // The first stays 0xFF only if every pixel is opaque, the second stays 0 only if every one
      // is clear. A clear tile is left out, so tiles in a row join only where one ends exactly at
      // the start of the next.
      std::uint32_t all = 0xFF, any = 0;
      for (int line = y; line < y + h; ++line) {
        const std::uint32_t* const pixels = Row(raster, line) + x;
        for (int i = 0; i < w; ++i) all &= pixels[i] >> 24, any |= pixels[i] >> 24;
      }
      if (any == 0) continue;
      const bool solid = all == 0xFF;
      if (!row.empty() && row.back().solid == solid && row.back().area.x + row.back().area.w == x) {
        row.back().area.w += w;
      } else {
        row.push_back({{x, y, w, h}, solid});
      }
    }
    for (Part& part : row) {
      // Only parts from the row of tiles just above can grow, and only with the same sort, left
      // edge and width, so the result stays a rectangle. What isn't taken up is finished. A solid
      // picture of 70 by 70 ends as one part.
      const auto same = std::find_if(above.begin(), above.end(), [&](const Part& upper) {
        return upper.solid == part.solid && upper.area.x == part.area.x && upper.area.w == part.area.w;
      });
      if (same == above.end()) continue;
      part.area.y = same->area.y;
      part.area.h += same->area.h;
      above.erase(same);
    }
    parts.insert(parts.end(), above.begin(), above.end());
    above = std::move(row);
  }
  parts.insert(parts.end(), above.begin(), above.end());
  return parts;
}

// The area begins as large as what is solid, and gives way on the side where it lets most through.
static Rect FindCover(const Raster& raster, const Rect& body) {
  int left = int(body.x), top = int(body.y), right = left + int(body.w), bottom = top + int(body.h);
  const auto gaps = [&raster](int x, int y, int count, int step_x, int step_y) {
    int found = 0;
    for (int i = 0; i < count; ++i, x += step_x, y += step_y) found += Row(raster, y)[x] >> 24 < 0xFA;
    return count > 0 ? float(found) / float(count) : 0;
  };
  while (right - left > 1 && bottom - top > 1) {
    // Shares are compared, not numbers, so that a short side counts as much as a long one: 2 gaps
    // in 10 outweigh 5 in 100. One line goes at a time; on equal shares it is the first in this
    // order.
    const float sides[] = {gaps(left, top, bottom - top, 0, 1), gaps(right - 1, top, bottom - top, 0, 1),
                           gaps(left, top, right - left, 1, 0), gaps(left, bottom - 1, right - left, 1, 0)};
    const auto worst = std::max_element(std::begin(sides), std::end(sides));
    if (*worst == 0) break;
    const auto side = worst - std::begin(sides);
    if (side == 0) ++left;
    if (side == 1) --right;
    if (side == 2) ++top;
    if (side == 3) --bottom;
  }
  // Clean edges say nothing about the middle. A single gap there gives up the whole area.
  for (int y = top; y < bottom; ++y) {
    if (gaps(left, y, right - left, 1, 0) > 0) return {};
  }
  return {float(left), float(top), float(right - left), float(bottom - top)};
}

Outlines FindOutlines(const Raster& raster) {
  constexpr std::uint32_t kSeen = 8, kSolid = 0x90;  // a shadow is less
  const auto reach = [&raster](std::uint32_t least) {
    int left = raster->w, top = raster->h, right = 0, bottom = 0;
    for (int y = 0; y < raster->h; ++y) {
      const std::uint32_t* const row = Row(raster, y);
      const auto is_there = [least](std::uint32_t pixel) { return pixel >> 24 >= least; };
      const auto first = std::find_if(row, row + raster->w, is_there) - row;
      // Without this the search from the right would find nothing to stop at and run out of the
      // row.
      if (first == raster->w) continue;
      int last = raster->w;
      while (!is_there(row[last - 1])) --last;
      left = std::min(left, int(first)), right = std::max(right, last);
      top = std::min(top, y), bottom = y + 1;
    }
    if (right == 0) return Rect{};
    return Rect{float(left), float(top), float(right - left), float(bottom - top)};
  };
  const Rect body = reach(kSolid);
  return {reach(kSeen), body, FindCover(raster, body)};
}

std::optional<SDL_Color> FindOnlyColour(const Raster& raster) {
  constexpr int kSameShade = 6;
  std::array<int, 4> least, most;
  least.fill(255);
  most.fill(0);
  for (int y = 0; y < raster->h; ++y) {
    for (int x = 0; x < raster->w; ++x) {
      for (std::size_t i = 0; i < 4; ++i) {
        const int part = int(Row(raster, y)[x] >> (24 - 8 * i) & 0xFF);
        least[i] = std::min(least[i], part);
        most[i] = std::max(most[i], part);
        if (most[i] - least[i] > kSameShade) return std::nullopt;
      }
    }
  }
  const auto middle = [&](std::size_t i) { return Uint8((least[i] + most[i]) / 2); };
  // Alphas from 250 to 255 would have a middle of 252 and let something through; if any pixel is
  // opaque, the colour is too.
  return SDL_Color{middle(1), middle(2), middle(3), most[0] == 255 ? Uint8(255) : middle(0)};
}
