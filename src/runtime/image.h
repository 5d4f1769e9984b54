#pragma once
#include <cstdint>
#include <vector>

struct SDL_Surface;

// A picture in memory. Its colours are multiplied by their own opacity, so that soft edges stay clean when it
// is scaled, turned and laid over others.
struct Image {
  int width = 0, height = 0;
  std::vector<std::uint8_t> pixels;  // r, g, b, a

  Image() = default;
  Image(int w, int h) : width(w), height(h), pixels(std::size_t(w) * std::size_t(h) * 4) {}

  const std::uint8_t* At(int x, int y) const {
    return &pixels[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4];
  }
  std::uint8_t* At(int x, int y) {
    return &pixels[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4];
  }
};

// Any surface, whatever its format. Its colours are straight and become multiplied ones, unless they are so
// already.
Image ImageFrom(SDL_Surface* surface, bool is_multiplied = false);
Image CutOut(const Image& image, int left, int top, int width, int height);
// The part that holds anything.
Image Trim(const Image& image);
// The same in another size.
Image Scale(const Image& image, int width, int height);
// For SDL: ARGB8888 with straight colours. The caller frees it.
SDL_Surface* ToSurface(const Image& image);
