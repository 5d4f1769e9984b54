#pragma once
#include <SDL.h>

#include <deque>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "runtime/fonts.h"
#include "runtime/geometry.h"
#include "runtime/leaf.h"
#include "runtime/object.h"
#include "runtime/pictures.h"
#include "runtime/rasters.h"
#include "runtime/strings.h"
#include "runtime/studio.h"

// A picture or a text as a texture, as large as it lies on the output.
struct Sprite {
  SDL_Texture* texture = nullptr;  // null: nothing to see
  Point corner;                    // its top left corner, from the object's place, in pixels
  Point size;                      // in pixels
  std::vector<Part> parts;
  std::optional<SDL_Color> only_colour;
  Outlines outlines;
};

// The textures of everything that is drawn. Each is made when it is first wanted, in the size in which it
// lies there, and forgotten when nothing has drawn it for a while. What is to be painted is drawn first; the
// painting comes through as soon as all that belongs to the place is dry.
class Sprites {
 public:
  Sprites(SDL_Renderer* target, const Pictures& pictures, const Fonts& fonts, const Strings& strings);
  ~Sprites();
  Sprites(const Sprites&) = delete;
  Sprites& operator=(const Sprites&) = delete;

  struct Found {
    const Sprite* sprite;
    float scale;                      // for which it was made
    const Sprite* painted = nullptr;  // comes through it
    float share = 0;                  // how far
  };
  // For something that lies there enlarged by `scale`. While that changes from frame to frame, the sprite is
  // the one for its `usual` scale; once it rests, one of its own.
  Found Picture(const Object& object, float scale, float usual = 1);
  // The same, turned on an edge.
  Found Leaf(const Object& object, float scale, float usual, Hinge hinge, float ajar);
  Found Frame(const Object& object, float scale);
  Found Text(const TextLook& text, float scale, float usual = 1);
  Found Star(float size, float scale);
  // Where a picture lies around the object's place, in layout units.
  Rect PictureArea(const Object& object);

  // Before a frame's first question. Pointers to sprites are void when anything has changed.
  void BeginFrame(float density, Painting painting);
  // Something has to be made before the frame can be drawn.
  bool IsBusy() const { return !missing_.empty(); }
  // All that was ever asked for is painted.
  bool IsAtRest() { return uploads_.empty() && drying_.empty() && studio_.IsIdle(); }
  // What is asked for from now on is seen once, in a film, and soon forgotten; or it may come back.
  void KeepBriefly(bool on) { is_brief_ = on; }
  // After its last: make all that is missing, side by side. Until then the sprites are empty.
  void MakeMissing();

 private:
  struct Drawn {
    Raster raster;
    Point corner;
  };
  using Maker = std::function<Drawn(float density)>;
  // For what belongs to the world: a painting from earlier, and one in any case.
  struct Painters {
    Maker recall, paint;
  };
  using Commission = std::function<Painters()>;
  struct Look {
    Rect area;  // around the object's place, in layout units
    bool is_painted;
  };
  struct Entry {
    Sprite first, painting;  // `first` is a drawing as a rule, until the painting is dry
    bool is_made = false, is_ordered = false, is_painted = false, is_brief = false;
    long dry_since = 0;  // the frame from which on the painting comes through
    long last_frame = 0;
    float scale = 0;
    int frames = 0;  // for how many frames in a row that scale has been asked for
  };
  // A picture on its way into a texture, a part in each frame.
  struct Upload {
    Entry* entry;
    Raster raster;
    Sprite sprite;
    int rows = 0;  // that are there already
  };
  struct Missing {
    Entry* entry;
    float density;
    Maker draw;
    Painters painters;
    Raster raster;
    Sprite sprite;
  };

  const Look& LookOf(const Object& object);
  Drawn DrawPicture(const std::string& path, Point size, float density) const;
  Painters PaintPicture(const std::string& path, Point size) const;
  static Drawn Turn(const Drawn& shut, Hinge hinge, float ajar);
  Found Find(const std::string& key, float scale, const Maker& draw, float usual = 1,
             const Commission& commission = {});
  Entry& Ask(const std::string& key, float scale);
  Found Want(Entry& entry, const Maker& draw, const Commission& commission);
  void Make(Missing& missing) const;
  Found Show(Entry& entry);
  void Order(Entry& entry, const Maker& paint);
  void Hang();
  void Forget(bool all);

  SDL_Renderer* target_;
  const Pictures& pictures_;
  const Fonts& fonts_;
  const Strings& strings_;
  float density_ = 1;
  Painting painting_ = Painting::Never;
  long frame_ = 0;
  bool is_brief_ = false;
  std::unordered_map<std::string, Entry> entries_;
  std::unordered_map<std::string, Look> looks_;
  std::vector<Missing> missing_;
  std::deque<Upload> uploads_;
  std::vector<Entry*> drying_;
  Studio studio_;
  std::map<std::string, Drawn> shut_;  // what turns is drawn once, and turned for each moment
  std::mutex shut_lock_;
};
