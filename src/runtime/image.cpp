/*
 * Brings SDL surfaces into memory as multiplied pictures, cuts and resizes them there, and turns
 * them back into straight colours for SDL. Because colours are multiplied in between, resizing can
 * average all four bytes alike, and clear pixels add no colour of their own. SDL's rows may be
 * padded and are stepped by pitch, while those of an image lie close together.
 */
#include "runtime/image.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstring>

// The four parts of a pixel at once.
using FourBytes [[gnu::vector_size(4)]] = std::uint8_t;
using FourFloats [[gnu::vector_size(16)]] = float;

// A null surface or a failed conversion gives an empty image. The caller keeps its surface; only
// the converted copy is freed here.
Image ImageFrom(SDL_Surface* surface, bool is_multiplied) {
  if (!surface) return {};
  SDL_Surface* const plain = SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0);
  if (!plain) return {};
  Image image(plain->w, plain->h);
  for (int y = 0; y < plain->h; ++y) {
    const auto* from = static_cast<const std::uint8_t*>(plain->pixels) + y * plain->pitch;
    std::uint8_t* to = image.At(0, y);
    for (int x = 0; x < plain->w; ++x, from += 4, to += 4) {
      const int opacity = is_multiplied ? 255 : from[3];
      // Adding 127 rounds to the nearest: 201 at opacity 128 becomes 101, not 100. An opacity of
      // 255 leaves colours as they are.
      for (int i = 0; i < 3; ++i) to[i] = std::uint8_t((from[i] * opacity + 127) / 255);
      to[3] = from[3];
    }
  }
  SDL_FreeSurface(plain);
  return image;
}

// The rectangle must lie within the image, as nothing is clipped.
Image CutOut(const Image& image, int left, int top, int width, int height) {
  Image part(width, height);
  for (int y = 0; y < height; ++y) std::copy_n(image.At(left, top + y), width * 4, part.At(0, y));
  return part;
}

Image Trim(const Image& image) {
  int left = image.width, right = -1, top = image.height, bottom = -1;
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      // Fainter pixels don't count, so a thin haze at the border is cut off.
      if (image.At(x, y)[3] < 16) continue;
      left = std::min(left, x), right = std::max(right, x);
      top = std::min(top, y), bottom = std::max(bottom, y);
    }
  }
  // If no pixel counted, `right` is still -1 and the picture comes back whole.
  return right < left ? image : CutOut(image, left, top, right - left + 1, bottom - top + 1);
}

// Stretch the rows to another length and lay them down as columns: done twice, both sides are stretched.
static Image StretchAndTurn(const Image& image, int length) {
  // When shrinking, the reach grows with the step so that no source pixel is skipped; when
  // enlarging, it stays at one pixel and blends neighbours.
  const float step = float(image.width) / float(length), reach = std::max(1.0f, step);
  Image turned(image.height, length);
  for (int i = 0; i < length; ++i) {
    // Measured between pixel centres. From 4 columns to 2, the first middle is 0.5 and columns 0
    // to 2 get shares 0.75, 0.75 and 0.25.
    const float middle = (float(i) + 0.5f) * step - 0.5f;
    const int first = std::max(0, int(std::ceil(middle - reach)));
    const int last = std::min(image.width - 1, int(std::floor(middle + reach)));
    std::vector<float> shares;
    float all = 0;
    for (int x = first; x <= last; ++x) all += shares.emplace_back(1 - std::abs(float(x) - middle) / reach);
    for (int y = 0; y < image.height; ++y) {
      FourFloats sum = {};
      const std::uint8_t* from = image.At(first, y);
      for (const float share : shares) {
        FourBytes pixel;
        std::memcpy(&pixel, from, 4);
        sum += __builtin_convertvector(pixel, FourFloats) * share;
        from += 4;
      }
      // Dividing by the sum keeps the borders from darkening, where part of the reach is cut off.
      // The half rounds, as the conversion truncates.
      const FourBytes mixed = __builtin_convertvector(sum / all + 0.5f, FourBytes);
      std::memcpy(turned.At(y, i), &mixed, 4);
    }
  }
  return turned;
}

Image Scale(const Image& image, int width, int height) {
  if (image.width == width && image.height == height) return image;
  // An empty source has nothing to average, so the result is clear but has the size asked for.
  if (image.width == 0 || image.height == 0) return Image(width, height);
  return StretchAndTurn(StretchAndTurn(image, width), height);
}

// An empty image still gives a surface of one pixel. The answer is null if SDL can't make one.
SDL_Surface* ToSurface(const Image& image) {
  SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormat(
      0, std::max(1, image.width), std::max(1, image.height), 32, SDL_PIXELFORMAT_ARGB8888);
  if (!surface) return nullptr;
  for (int y = 0; y < image.height; ++y) {
    const std::uint8_t* from = image.At(0, y);
    auto* to =
        reinterpret_cast<std::uint32_t*>(static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch);
    for (int x = 0; x < image.width; ++x, from += 4) {
      const unsigned a = from[3];
      const auto straight = [a](unsigned c) {
        // Undoes the multiplying: 101 at opacity 128 is 201 again. Clear pixels must not divide by
        // zero, and a colour above its opacity is held at 255.
        return a == 255 ? c : a == 0 ? 0u : std::min(255u, (c * 255 + a / 2) / a);
      };
      to[x] = a << 24 | straight(from[0]) << 16 | straight(from[1]) << 8 | straight(from[2]);
    }
  }
  return surface;
}
