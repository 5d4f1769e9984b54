#pragma once
#include <SDL.h>

#include <memory>
#include <string>

#include "runtime/fonts.h"
#include "runtime/pictures.h"
#include "runtime/scene.h"
#include "runtime/strings.h"

// How the layout lies on an output of some size: the design screen fills the height, wider outputs show more
// at the sides, and what is left over stays black.
struct View {
  View() = default;
  View(int width, int height, float widest = kWidestLayout);

  float density = 1;  // pixels a layout unit
  Point origin;       // of the layout, in pixels
  float layout_width = kDesignSize.x;
  Rect area;  // of the output that shows the layout, in pixels

  Point ToLayout(Point pixel) const { return (pixel - origin) * (1 / density); }
  bool operator==(const View&) const = default;
};

// Draws a scene: the picture of every object on the screen, in order, and nothing twice that stood still.
class Renderer {
 public:
  // Draws into `target`, whose output may have any size and density; the design screen fills its height.
  Renderer(SDL_Renderer* target, const Pictures& pictures, const Fonts& fonts, const Strings& strings);
  ~Renderer();

  // Draw the scene as it is now. Whoever owns the target presents it.
  void Draw(const Scene& scene);

  // How the player wants it to look.
  struct Wishes {
    float brightness = 1;  // 0.5 to 1.5
    bool is_wide = true;   // else no more than the design screen is shown
    bool twinkles = true;  // else sparkles stand still, and so do quiet rooms, which spares slow machines
    Painting painting = Painting::Never;  // of the world
  } wishes;
  // The picture last drawn, as a PNG.
  bool SaveScreenshot(const std::string& path);

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

// Paint a scene without a window, into a PNG of that size. False when it can't be written.
bool SavePicture(Scene& scene, int width, int height, const std::string& path, const Pictures& pictures,
                 const Fonts& fonts, const Strings& strings);
