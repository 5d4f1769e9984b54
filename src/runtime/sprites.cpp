#include "runtime/sprites.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <thread>

namespace {

constexpr int kScaleSteps = 256;
constexpr float kSameScale = 0.00001f;
constexpr int kRestingFrames = 4;    // so long a scale must last to be worth a texture of its own
constexpr long kForgetAfter = 3600;  // frames
constexpr float kShadowMargin = 4;

int Quantised(float scale) { return std::max(1, int(std::lround(scale * kScaleSteps))); }

std::string PictureKey(const Object& object) {
  return object.picture + ' ' + std::to_string(int(object.size.x * 4)) + ' ' +
         std::to_string(int(object.size.y * 4));
}

}  // namespace

Sprites::Sprites(SDL_Renderer* target, const Pictures& pictures, const Fonts& fonts, const Strings& strings)
    : target_(target), pictures_(pictures), fonts_(fonts), strings_(strings) {}

Sprites::~Sprites() { Forget(true); }

Rect Sprites::PictureArea(const Object& object) {
  const auto [found, is_new] = bounds_.try_emplace(PictureKey(object));
  if (is_new) found->second = pictures_.Bounds(object.picture, object.size);
  return found->second;
}

Sprites::Drawn Sprites::DrawPicture(const std::string& path, Point size, float density) const {
  Raster picture(pictures_.Rasterise(path, size, density));
  if (!picture) return {};
  const Rect bounds = pictures_.Bounds(path, size);
  return {std::move(picture), Point{bounds.x, bounds.y} * density};
}

Sprites::Found Sprites::Picture(const Object& object, float scale, float usual) {
  const auto draw = [this, path = object.picture, size = object.size](float density) {
    return DrawPicture(path, size, density);
  };
  return Find(PictureKey(object), scale, draw, usual);
}

Sprites::Found Sprites::Frame(const Object& object, float scale) {
  std::string key = PictureKey(object);
  for (const std::size_t i : {0u, 1u, 2u, 3u}) {
    key += ' ' + std::to_string(object.grid[i].x) + ' ' + std::to_string(object.grid[i * 4].y);
  }
  return Find(key, scale,
              [this, path = object.picture, size = object.size, grid = object.grid](float density) -> Drawn {
                const Drawn drawn = DrawPicture(path, size, density);
                if (!drawn.raster) return {};
                std::array<int, 4> columns, rows;
                for (std::size_t i = 0; i < 4; ++i) {
                  columns[i] = int(std::lround(grid[i].x * density));
                  rows[i] = int(std::lround(grid[i * 4].y * density));
                }
                return {StretchFrame(drawn.raster, columns, rows), {float(columns[0]), float(rows[0])}};
              });
}

Sprites::Found Sprites::Text(const TextLook& text, float scale, float usual) {
  std::string key = "text " + text.id + '\n' + text.words;
  for (const std::string& param : text.params) key += '\n' + param;
  key += '\n' + std::to_string(text.size) + (text.italic ? " i " : " ") + std::to_string(text.colour) + ' ' +
         std::to_string(text.wrap) + (text.centred ? " c" : "");
  const auto write = [this, text](float density) {
    Raster letters(fonts_.Rasterise(text, strings_, density));
    if (!letters) return Drawn{};
    const int margin = std::max(2, int(std::lround(kShadowMargin * density)));
    const Point corner{text.centred ? float(-letters->w) / 2 : 0, float(-letters->h) / 2};
    const Point wider{float(margin), float(margin)};
    return Drawn{ShadeLetters(std::move(letters), text.colour, margin), corner - wider};
  };
  return Find(key, scale, write, usual);
}

Sprites::Found Sprites::Star(float size, float scale) {
  return Find("star " + std::to_string(size), scale, [size](float density) {
    const int pixels = std::max(5, int(size * density));
    return Drawn{MakeStar(pixels), Point{float(-pixels) / 2, float(-pixels) / 2}};
  });
}

Sprites::Entry& Sprites::Ask(const std::string& key, float scale) {
  Entry& entry = entries_[key + '@' + std::to_string(Quantised(scale))];
  if (entry.last_frame != frame_) {
    const bool rests = entry.last_frame == frame_ - 1 && entry.scale == scale;
    entry.frames = rests ? entry.frames + 1 : 1;
    entry.last_frame = frame_;
  }
  if (!entry.made) entry.scale = scale;
  return entry;
}

Sprites::Found Sprites::Want(Entry& entry, const Maker& make) {
  if (!entry.made) missing_.push_back({&entry, density_ * entry.scale, make, {}});
  entry.made = true;
  return {&entry.sprite, entry.scale};
}

Sprites::Found Sprites::Find(const std::string& key, float scale, const Maker& make, float usual) {
  Entry& exact = Ask(key, scale);
  const bool is_usual = std::abs(scale - usual) < kSameScale;
  const bool is_worth_it = exact.made || is_usual || exact.frames >= kRestingFrames;
  return Want(is_worth_it ? exact : Ask(key, usual), make);
}

void Sprites::BeginFrame(float density) {
  if (density != density_) Forget(true);
  density_ = density;
  if (++frame_ % kForgetAfter == 0) Forget(false);
}

void Sprites::MakeMissing() {
  std::atomic<std::size_t> next = 0;
  const auto work = [&] {
    for (std::size_t i = next++; i < missing_.size(); i = next++) {
      missing_[i].drawn = missing_[i].make(missing_[i].density);
    }
  };
  {
    const std::size_t hands = std::min<std::size_t>(std::thread::hardware_concurrency(), missing_.size());
    std::vector<std::jthread> helpers;
    for (std::size_t i = 1; i < hands; ++i) helpers.emplace_back(work);
    work();
  }
  for (Missing& missing : missing_) Finish(missing);
  missing_.clear();
}

void Sprites::Finish(Missing& missing) {
  const Raster& raster = missing.drawn.raster;
  if (!raster) return;
  Sprite& sprite = missing.entry->sprite;
  sprite.texture = SDL_CreateTextureFromSurface(target_, raster.get());
  SDL_SetTextureScaleMode(sprite.texture, SDL_ScaleModeLinear);
  sprite.corner = missing.drawn.corner;
  sprite.size = {float(raster->w), float(raster->h)};
  sprite.parts = FindParts(raster);
  sprite.only_colour = FindOnlyColour(raster);
}

void Sprites::Forget(bool all) {
  std::erase_if(entries_, [&](const auto& item) {
    const Entry& entry = item.second;
    if (!all && entry.last_frame > frame_ - kForgetAfter) return false;
    if (entry.sprite.texture) SDL_DestroyTexture(entry.sprite.texture);
    return true;
  });
}
