/*
 * Turns the path of a picture into its measures, its drawing or its pixels. Define files drawings
 * by path, mostly unread; Find takes the defined one or makes one up from a thing or a tile. Find
 * knows nothing of PNGs, so methods for which one matters ask HasPng themselves. Order binds a
 * drawing to two functions that work later, looking in the portfolio before anything is painted.
 */
#include "runtime/pictures.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <utility>

#include "runtime/files.h"
#include "runtime/log.h"
#include "runtime/shapes.h"

namespace {

// Stands in where neither a drawing nor the object says how large the picture is.
constexpr Point kUnknownSize{60, 60};
constexpr std::uintmax_t kMostKept = 300 << 20;  // bytes of paintings

bool IsEmpty(Point size) { return size.x <= 0 || size.y <= 0; }

}  // namespace

Pictures::Pictures(std::string assets, const Fonts& fonts)
    : assets_(std::move(assets)),
      fonts_(fonts),
      things_(std::make_shared<const Things>(assets_ + "/things.tsv")) {}

std::string Pictures::FolderOf(const std::string& file) const {
  // With assets in `game/assets`, the file `game/assets/levels/a/b.txt` gives `levels/a`.
  return std::filesystem::path(file).parent_path().lexically_proximate(assets_).generic_string();
}

void Pictures::Define(const std::string& path, Drawing drawing) {
  // Size reports the body, so a drawing without one would make its object zero large.
  if (IsEmpty({drawing.body.w, drawing.body.h})) drawing.body = drawing.bounds;
  Define(path, Late<Drawing>(std::make_shared<const Drawing>(std::move(drawing))));
}

void Pictures::Define(const std::string& path, Late<Drawing> drawing) {
  // Copied before the move below empties it. A second definition replaces the first in drawings_,
  // but both remain to be read here.
  unread_.push_back(drawing);
  drawings_[path] = std::move(drawing);
}

const Drawing* Pictures::FindDrawing(const std::string& path) const {
  const auto found = drawings_.find(path);
  return found == drawings_.end() ? nullptr : &*found->second;
}

void Pictures::ReadAll() {
  while (ReadMore()) continue;
}

bool Pictures::ReadMore() {
  // The first call reads the things, and each later one a single drawing, the last defined first.
  // After a false, a new definition makes it true again.
  if (!std::exchange(has_read_things_, true)) {
    things_->ReadAll();
  } else if (!unread_.empty()) {
    // Taken off the list before it is read, so that nothing the reading does to the list can touch
    // it.
    const Late<Drawing> next = std::move(unread_.back());
    unread_.pop_back();
    *next;
  } else {
    return false;
  }
  return true;
}

bool Pictures::HasPng(const std::string& path) const { return std::filesystem::exists(PngFile(path)); }

bool Pictures::IsTile(const std::string& path) const {
  return !drawings_.contains(path) && !things_->Find(path) && !HasPng(path);
}

// An area of a drawing, which is not read for that yet.
static Late<Rect> AreaOf(const Late<Drawing>& drawing, Rect Drawing::*area) {
  return Late<Rect>([drawing, area] {
    const std::shared_ptr<const Drawing> known = drawing;
    // The pointer shares ownership of the whole drawing, so the area stays valid for as long as
    // somebody holds it.
    return std::shared_ptr<const Rect>(known, &((*known).*area));
  });
}

std::optional<Extent> Pictures::Size(const std::string& path) const {
  const auto found = drawings_.find(path);
  if (found == drawings_.end()) return std::nullopt;
  return Extent(AreaOf(found->second, &Drawing::body));
}

Late<Rect> Pictures::BoundsOf(const std::string& path) const {
  // The path must have a drawing; for another, at() throws.
  return AreaOf(drawings_.at(path), &Drawing::bounds);
}

std::shared_ptr<const Drawing> Pictures::Find(const std::string& path, Point size) const {
  if (const auto found = drawings_.find(path); found != drawings_.end()) return found->second;
  if (IsEmpty(size)) size = kUnknownSize;
  // A thing gets the longer side only: 40 by 70 asks for 70. The tile's label is what follows the
  // last slash, or the whole path without one.
  return std::make_shared<const Drawing>(things_->Find(path)
                                             ? DrawThing(path, std::max(size.x, size.y))
                                             : DrawTile(path.substr(path.rfind('/') + 1), size));
}

Rect Pictures::Bounds(const std::string& path, Point size) const {
  const auto found = drawings_.find(path);
  if (!HasPng(path)) return found == drawings_.end() ? Find(path, size)->bounds : found->second->bounds;
  // A PNG lies where the object itself is, as large as that: artists paint no margins.
  if (found != drawings_.end() && (IsEmpty(size) || size == *Size(path))) return found->second->body;
  if (IsEmpty(size)) size = kUnknownSize;
  // Centred on the object's place: 80 by 40 gives -40, -20, 80, 40.
  return {-size.x / 2, -size.y / 2, size.x, size.y};
}

bool Pictures::IsDrawn(const std::string& path, Point size, Point at) const {
  const std::shared_ptr<const Drawing> drawing = Find(path, size);
  return drawing->bounds.Contains(at) && std::any_of(drawing->shapes.begin(), drawing->shapes.end(),
                                                     [at](const Shape& shape) { return Covers(shape, at); });
}

Point Pictures::FindDrawn(const std::string& path, Point size, Point near) const {
  if (path.empty()) return near;
  constexpr float kGrain = 3;   // as exact as anybody sees
  constexpr int kSolid = 0x80;  // shadows are less
  // One pixel stands for 3 units each way, which keeps the search short.
  SDL_Surface* const surface = Rasterise(path, size, 1 / kGrain);
  const Image image = ImageFrom(surface);
  SDL_FreeSurface(surface);
  const Rect bounds = Bounds(path, size);
  Point found = near;
  // Begins at the diagonal of the bounds; a solid point farther off than that isn't taken, and
  // `near` is returned.
  float nearest = std::hypot(bounds.w, bounds.h);
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      // The middle of the pixel: with bounds from -30, the first column lies at -28.5.
      const Point at = Point{bounds.x, bounds.y} + Point{float(x) + 0.5f, float(y) + 0.5f} * kGrain;
      const float distance = std::hypot(at.x - near.x, at.y - near.y);
      if (image.At(x, y)[3] >= kSolid && distance < nearest) found = at, nearest = distance;
    }
  }
  // Closer than one pixel counts as being on the picture, so the point asked for is kept exactly.
  return nearest < kGrain ? near : found;
}

SDL_Surface* Pictures::Rasterise(const std::string& path, Point size, float density) const {
  if (!HasPng(path)) return ToSurface(::Rasterise(*Find(path, size), *things_, fonts_, density));
  // A copy, because its bounds are changed and the drawing itself is shared. It is drawn in place
  // of a PNG that can't be loaded, at the size the PNG would have had.
  Drawing drawing = *Find(path, size);
  drawing.bounds = Bounds(path, size);  // also when it turns out to be broken
  SDL_Surface* const surface = IMG_Load(PngFile(path).c_str());
  if (!surface) Log(PngFile(path) + ": " + IMG_GetError());
  const Image painted = ImageFrom(surface);
  SDL_FreeSurface(surface);
  if (painted.width > 0) {
    // Rounded up, and at least one pixel: 50 units at a third give 17.
    const auto pixels = [density](float units) { return std::max(1, int(std::ceil(units * density))); };
    return ToSurface(Scale(painted, pixels(drawing.bounds.w), pixels(drawing.bounds.h)));
  }
  return ToSurface(::Rasterise(drawing, *things_, fonts_, density));
}

bool Pictures::IsPainted(const std::string& path) const {
  const Drawing* const drawing = FindDrawing(path);
  return (drawing ? drawing->is_painted : path.starts_with("levels/")) && !HasPng(path);
}

void Pictures::KeepPaintings(const std::string& folder) {
  portfolio_ = std::make_unique<Portfolio>(folder, kMostKept);
}

Pictures::Commission Pictures::Order(const std::string& path, Point size) const {
  // Looked up now and held by both functions, so a later Define doesn't change what was ordered.
  // They also hold `this`, so the Pictures must outlive them.
  const std::shared_ptr<const Drawing> drawing = Find(path, size);
  const auto number = [this, drawing](float density) {
    // The program is a part of what a painting was made from.
    static const std::string program = VersionOf("/proc/self/exe");
    // Any change to the program, fonts, drawing or density gives another number, so an outdated
    // painting is just not found.
    return std::uint64_t(std::hash<std::string>()(program + fonts_.files() + Describe(*drawing, *things_) +
                                                  std::to_string(density)));
  };
  const auto recall = [this, number](float density) -> SDL_Surface* {
    if (!portfolio_) return nullptr;
    const std::optional<Image> painting = portfolio_->Find(number(density));
    return painting ? ToSurface(*painting) : nullptr;
  };
  return {recall, [this, drawing, number, recall](float density) {
            // It may have been painted since the order was placed.
            if (SDL_Surface* const found = recall(density)) return found;
            const Image painting = Paint(*drawing, *things_, fonts_, density);
            if (portfolio_) portfolio_->Keep(number(density), painting);
            return ToSurface(painting);
          }};
}
