#include "runtime/pictures.h"

#include <SDL_image.h>

#include <algorithm>
#include <filesystem>

#include "runtime/log.h"

Pictures::Pictures(std::string assets, const Fonts& fonts)
    : assets_(std::move(assets)), fonts_(fonts), things_(assets_ + "/things.tsv") {}

void Pictures::Define(const std::string& path, Drawing drawing) {
  drawings_[path] = std::move(drawing);
}

std::optional<std::string> Pictures::PngFile(const std::string& path) const {
  const std::string file = assets_ + "/" + path + ".png";
  return std::filesystem::exists(file) ? std::optional(file) : std::nullopt;
}

bool Pictures::IsTile(const std::string& path) const {
  return !drawings_.contains(path) && !things_.Find(path) && !PngFile(path);
}

static Drawing MakeTile(const std::string& path, Point size) {
  const Point half = size * 0.5f;
  Shape board;
  board.points = {{-half.x, -half.y}, {half.x, -half.y}, {half.x, half.y}, {-half.x, half.y}};
  board.colours = {
      {0.42f, 0.27f, 0.17f, 1}, {0.42f, 0.27f, 0.17f, 1}, {0.24f, 0.15f, 0.1f, 1}, {0.24f, 0.15f, 0.1f, 1}};
  Shape label;
  label.sort = Shape::Sort::Words;
  label.points = {{0, 0}};
  label.colours = {{0.96f, 0.88f, 0.7f, 1}};
  label.name = path.substr(path.rfind('/') + 1);
  label.size = std::clamp(size.x / std::max(1.0f, float(label.name.size()) * 0.55f), 8.0f, 22.0f);
  return {{board, label}, {-half.x, -half.y, size.x, size.y}};
}

Drawing Pictures::Find(const std::string& path, Point size) const {
  if (const auto found = drawings_.find(path); found != drawings_.end()) return found->second;
  if (size.x <= 0 || size.y <= 0) size = {60, 60};
  if (things_.Find(path)) return DrawThing(path, std::max(size.x, size.y));
  return MakeTile(path, size);
}

Rect Pictures::Bounds(const std::string& path, Point size) const {
  if (PngFile(path) && size.x > 0 && size.y > 0) return {-size.x / 2, -size.y / 2, size.x, size.y};
  return Find(path, size).bounds;
}

SDL_Surface* Pictures::Rasterise(const std::string& path, Point size, float density) const {
  if (const std::optional<std::string> file = PngFile(path)) {
    if (SDL_Surface* const surface = IMG_Load(file->c_str())) return surface;
    Log(*file + ":0: " + IMG_GetError());
  }
  return ToSurface(::Rasterise(Find(path, size), things_, fonts_, density));
}
