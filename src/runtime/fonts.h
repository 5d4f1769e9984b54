#pragma once
#include <memory>
#include <string>

#include "runtime/geometry.h"
#include "runtime/image.h"
#include "runtime/object.h"
#include "runtime/strings.h"

// The two faces of the game, a fine serif and colour emoji, found among the installed fonts. It works without
// a window, so a text can be measured as soon as it is set; and from any thread.
class Fonts {
 public:
  Fonts();
  ~Fonts();

  // A text's size in layout units, wrapped and with its parameters filled in.
  Point Measure(const TextLook& text, const Strings& strings) const;
  // White letters at `density` pixels a layout unit, to be coloured when drawn. The caller frees it.
  SDL_Surface* Rasterise(const TextLook& text, const Strings& strings, float density) const;

  // An emoji as large as the font has it, cut to what it shows. Nothing for a character without a picture.
  const Image& Emoji(const std::string& emoji) const;
  // Which they are: other files give other pictures.
  const std::string& files() const;
  // One line of white letters of that height in pixels.
  Image Line(const std::string& words, float pixels, bool italic) const;

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};
