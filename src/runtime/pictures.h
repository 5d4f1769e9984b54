#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "runtime/drawing.h"
#include "runtime/object.h"
#include "runtime/portfolio.h"

// When the pictures of the world are painted: never, while the drawn ones are shown, or before anything is.
enum class Painting { Never, Meanwhile, First };

// Every picture of the game, by its path below assets/ without extension. Where a PNG of that path exists, it
// is the picture: so an artist replaces one drawing at a time. Else it is the drawing that a scene file
// defined for the path; else the thing whose name the path ends in (`.../inv_keyg1` is the thing `keyg1`);
// and as a last resort a tile with the name on it.
class Pictures {
 public:
  // `assets` is the folder; things come from its things.tsv. Throws DataError.
  Pictures(std::string assets, const Fonts& fonts);

  // The folder of a file, as pictures beside it have it in their paths.
  std::string FolderOf(const std::string& file) const;

  // What a name speaks of (see things.h); null for nothing known.
  const Thing* FindThing(const std::string& name) const { return things_->Find(name); }
  const std::shared_ptr<const Things>& things() const { return things_; }

  void Define(const std::string& path, Drawing drawing);
  void Define(const std::string& path, Late<Drawing> drawing);
  bool HasDrawing(const std::string& path) const { return drawings_.contains(path); }
  const Drawing* FindDrawing(const std::string& path) const;  // null when none is defined
  // A drawing is read when somebody first asks for it. What can't be read is told in the log, and left out.
  // Whoever looks for faults reads them all, or some more now and then. False when there are none left.
  void ReadAll();
  bool ReadMore();
  bool HasPng(const std::string& path) const;
  bool IsTile(const std::string& path) const;  // only the labelled tile is left

  // How large an object is that shows a drawing of a scene file; nothing for other pictures, which are as
  // large as the object.
  std::optional<Extent> Size(const std::string& path) const;
  Late<Rect> BoundsOf(const std::string& path) const;  // of such a drawing
  // What a picture covers around an object's place, when the object is that large at scale 1.
  Rect Bounds(const std::string& path, Point size) const;
  // Whether something solid is drawn at a point: neither an empty corner nor light nor shadow.
  bool IsDrawn(const std::string& path, Point size, Point at) const;
  // The point nearest to that one where the picture is solid: a plank fills little of its square.
  Point FindDrawn(const std::string& path, Point size, Point near) const;
  // The pixels of those bounds, at `density` a layout unit. The caller frees them. Thread-safe.
  SDL_Surface* Rasterise(const std::string& path, Point size, float density) const;
  // The world is painted; the interface is not, nor is what an artist has painted already.
  bool IsPainted(const std::string& path) const;
  // The same pixels as a brush leaves them, to be made at any time and from any thread.
  struct Commission {
    std::function<SDL_Surface*(float density)> recall;  // a finished painting; null when there is none
    std::function<SDL_Surface*(float density)> paint;   // that too, or a new one
  };
  Commission Order(const std::string& path, Point size) const;
  // From now on, keep what is painted in that folder for the next time.
  void KeepPaintings(const std::string& folder);

 private:
  std::string PngFile(const std::string& path) const { return assets_ + "/" + path + ".png"; }
  std::shared_ptr<const Drawing> Find(const std::string& path, Point size) const;

  std::string assets_;
  const Fonts& fonts_;
  std::shared_ptr<const Things> things_;
  std::unordered_map<std::string, Late<Drawing>> drawings_;
  std::vector<Late<Drawing>> unread_;
  bool has_read_things_ = false;
  std::unique_ptr<Portfolio> portfolio_;
};
