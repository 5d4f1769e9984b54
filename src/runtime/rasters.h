#pragma once
#include <SDL.h>

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "runtime/geometry.h"

// Pictures that are made pixel by pixel. All are ARGB8888 with straight alpha.

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Raster = std::unique_ptr<SDL_Surface, FreeSurface>;

// The mean of each value with its neighbours up to `radius` away, along one line of a picture: `count`
// values, `step` apart. Beyond its ends there is nothing.
void Blur(std::vector<float>& values, std::size_t first, std::size_t step, int count, int radius);

// White letters in a colour, on a soft dark shadow that reaches `margin` pixels beyond them on each side.
// Dark letters get none: they stand on something light.
Raster ShadeLetters(Raster letters, unsigned colour, int margin);

// A frame of another size: the corners of the picture keep theirs, the rest is stretched. `columns` and
// `rows` are the four edges of the cells, in pixels.
Raster StretchFrame(const Raster& picture, const std::array<int, 4>& columns, const std::array<int, 4>& rows);

// A four-pointed star in a soft glow, to be added as light.
Raster MakeStar(int size);

// A part of a picture that is worth drawing. A solid one lets nothing through, so it can be copied.
struct Part {
  SDL_Rect area;
  bool solid;
};
std::vector<Part> FindParts(const Raster& raster);

// What a picture reaches, all of it and what is solid of it; and an area in which nothing shows through,
// empty for glass and bars. In pixels.
struct Outlines {
  Rect all, body, cover;
};
Outlines FindOutlines(const Raster& raster);

// The colour of a picture that has only one, such as the black that falls over a room. A play of a few shades
// that nobody sees counts as one.
std::optional<SDL_Color> FindOnlyColour(const Raster& raster);
