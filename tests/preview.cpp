// Shows what a scene file draws, without the game: preview FILE.xml OBJECT OUT.png [WIDTH HEIGHT]
// The object is drawn with all that hangs below it. A room's place is the design screen's top left corner,
// everything else's the middle of the picture. Hidden things are drawn too, unless --as-is is given last.
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>

#include "runtime/scene_file.h"

namespace {

// Draws the object, then its children over it, so a parent lies below what hangs on it. Each place
// comes from the scene as a whole, which is why origin is handed down unchanged and not summed up.
void Compose(const Scene& scene, const Pictures& pictures, const Fonts& fonts, const Strings& strings,
             Object& object, SDL_Surface* onto, Point origin, bool as_is) {
  // Returning here leaves out the children too.
  if (as_is && (object.opacity == 0 || !object.visible)) return;
  const Point at = scene.ToLayout(object) + origin;
  if (object.kind == Kind::Text) {
    SDL_Surface* const letters = fonts.Rasterise(object.text, strings, 1);
    // The colour holds red, green and blue from the high byte down: 0xFF8000 gives 255, 128, 0.
    SDL_SetSurfaceColorMod(letters, object.text.colour >> 16 & 255, object.text.colour >> 8 & 255,
                           object.text.colour & 255);
    // Text is centred on its height, but on its width only if it says so.
    SDL_Rect to{int(at.x) - (object.text.centred ? letters->w / 2 : 0), int(at.y) - letters->h / 2, 0, 0};
    SDL_BlitSurface(letters, nullptr, onto, &to);
    SDL_FreeSurface(letters);
  } else if (!object.picture.empty()) {
    const Rect bounds = pictures.Bounds(object.picture, object.size);
    SDL_Surface* const picture = pictures.Rasterise(object.picture, object.size, 1);
    SDL_Rect to{int(std::lround(at.x + bounds.x)), int(std::lround(at.y + bounds.y)), 0, 0};
    SDL_BlitSurface(picture, nullptr, onto, &to);
    SDL_FreeSurface(picture);
  }
  // Equal depths keep the order they had, so later ones cover earlier ones.
  std::stable_sort(object.children.begin(), object.children.end(),
                   [](const Object* a, const Object* b) { return a->depth < b->depth; });
  for (Object* child : object.children) Compose(scene, pictures, fonts, strings, *child, onto, origin, as_is);
}

}  // namespace

int main(int count, char** words) {
  if (count < 4) {
    std::fprintf(stderr, "usage: preview FILE.xml OBJECT OUT.png [WIDTH HEIGHT] [--as-is]\n");
    return 2;
  }
  const bool as_is = !std::strcmp(words[count - 1], "--as-is");
  const int width = count > 5 ? std::atoi(words[4]) : 1366, height = count > 5 ? std::atoi(words[5]) : 768;
  try {
    const Fonts fonts;
    Pictures pictures(OSSMERE_ASSETS, fonts);
    Strings strings;
    strings.Load(std::string(OSSMERE_ASSETS) + "/strings.xml");
    Scene scene;
    LoadSceneFile(scene, pictures, words[1]);
    Object* const object = scene.Find(words[2]);
    if (!object) throw std::runtime_error(std::string("there is no ") + words[2]);
    const bool is_room = object->name.starts_with("rm_");
    // The object's own place is dropped, so that it lands on the origin chosen below.
    object->position = {};
    SDL_Surface* const screen =
        SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_FillRect(screen, nullptr, 0xFF181014);
    // At the usual width a room begins at (1366 - 1024) / 2 = 171, which leaves its side parts in
    // view.
    const Point origin =
        is_room ? Point{float(width - 1024) / 2, 0} : Point{float(width) / 2, float(height) / 2};
    Compose(scene, pictures, fonts, strings, *object, screen, origin, as_is);
    // SavePNG gives 0 on success. Failures end with 1, wrong usage with 2.
    return IMG_SavePNG(screen, words[3]) == 0 ? 0 : 1;
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
  }
}
