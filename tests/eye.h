/*
 * Measures how well a thing in the scene can be seen, by drawing the scene into a small surface in
 * memory with the thing and again without it. Sees counts the pixels that differ clearly and sets
 * them against the solid pixels of the thing's own picture. The app is only referred to, so it
 * must outlive the Eye.
 */
#pragma once
#include <algorithm>
#include <cstdlib>
#include <memory>
#include <string>
#include <vector>

#include "runtime/rasters.h"
#include "runtime/renderer.h"
#include "shell/app.h"
#include "shell/game.h"

// What a player sees on a small screen.
class Eye {
 public:
  explicit Eye(App& app)
      : app_(app),
        surface_(SDL_CreateRGBSurfaceWithFormat(0, 512, 384, 32, SDL_PIXELFORMAT_RGB888)),
        target_(SDL_CreateSoftwareRenderer(surface_.get()), SDL_DestroyRenderer),
        renderer_(target_.get(), app.pictures, app.fonts, app.strings) {
    // Two drawings are compared, so nothing but the thing itself may change between them.
    renderer_.wishes.twinkles = false;
  }

  // How much of a thing can be made out: those of its pixels without which the picture would be another one,
  // as a share of all that it has.
  float Sees(const std::string& name) {
    const Ref thing = app_.game().scene[name];
    // Brings the thing's own picture to the size it has on the surface; a mirrored thing has a
    // negative scale, hence the abs.
    const float density = View(surface_->w, surface_->h).density * std::abs(thing->scale.x);
    const Raster own(app_.pictures.Rasterise(thing->picture, thing->size, density));
    int all = 0;
    for (int i = 0; i < own->w * own->h; ++i) all += (PixelsOf(*own, i / own->w)[i % own->w] >> 24) > 160;

    const std::vector<Uint32> with = Look();
    const float opacity = thing->opacity;
    // Hidden for the second look only; the old opacity is put back below, so the scene is left as
    // it was.
    app_.game().scene[name].Opacity(0);
    const std::vector<Uint32> without = Look();
    app_.game().scene[name].Opacity(opacity);
    int seen = 0;
    for (std::size_t i = 0; i < with.size(); ++i) seen += AreApart(with[i], without[i]);
    // 50 changed pixels against 200 solid ones give 0.25. The 1 keeps a picture without solid
    // pixels from dividing by zero.
    return float(seen) / float(std::max(all, 1));
  }

 private:
  static const Uint32* PixelsOf(const SDL_Surface& picture, int row) {
    // The pitch is in bytes and may be more than the width needs, so the row is found before the
    // cast to pixels.
    return reinterpret_cast<const Uint32*>(static_cast<const Uint8*>(picture.pixels) + row * picture.pitch);
  }
  static bool AreApart(Uint32 a, Uint32 b) {
    constexpr int kClear = 12;
    int most = 0;
    for (const int shift : {0, 8, 16}) {
      most = std::max(most, std::abs(int(a >> shift & 255) - int(b >> shift & 255)));
    }
    // The channel that differs most decides: 100 against 112 is still alike, 113 is not.
    return most > kClear;
  }
  std::vector<Uint32> Look() {
    renderer_.Draw(app_.game().scene);
    // SDL may hold drawing commands back until now, so the surface is read only after this.
    SDL_RenderPresent(target_.get());
    std::vector<Uint32> pixels;
    for (int y = 0; y < surface_->h; ++y) {
      const Uint32* const row = PixelsOf(*surface_, y);
      pixels.insert(pixels.end(), row, row + surface_->w);
    }
    return pixels;
  }

  // The order matters: the target draws into the surface and the renderer uses the target, so each
  // is made after what it needs and destroyed before it.
  App& app_;
  Raster surface_;
  std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> target_;
  Renderer renderer_;
};
