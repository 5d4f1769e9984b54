#include "runtime/renderer.h"

#include <SDL_image.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <vector>

#include "runtime/motion.h"
#include "runtime/sprites.h"

namespace {

constexpr float kSparkleSize = 72;
constexpr double kTwinkleSeconds = 2.2;

Point Turn(Point p, float radians) {
  const float cosine = std::cos(radians), sine = std::sin(radians);
  return {p.x * cosine - p.y * sine, p.x * sine + p.y * cosine};
}

Rect Overlap(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.0f, std::min(a.x + a.w, b.x + b.w) - x),
          std::max(0.0f, std::min(a.y + a.h, b.y + b.h) - y)};
}

// What an object hands down to all that hangs on it. Places and areas are in pixels of the output.
struct Frame {
  Point place;
  Point scale{1, 1};
  float turn = 0, opacity = 1;
  Tint tint;
  Rect clip;
  bool active = true;

  Frame Inside(Point position, Point by, float rotation, float clearness) const {
    Frame inner = *this;
    inner.place = ToOutput(position);
    inner.scale = {scale.x * by.x, scale.y * by.y};
    inner.turn += rotation;
    inner.opacity *= std::clamp(clearness, 0.0f, 1.0f);
    return inner;
  }
  Point ToOutput(Point local) const { return place + Turn({local.x * scale.x, local.y * scale.y}, turn); }
  // The upright box around a turned area.
  Rect Around(const Rect& local) const {
    Point least = ToOutput({local.x, local.y}), most = least;
    for (const Point corner : {Point{local.x + local.w, local.y}, Point{local.x, local.y + local.h},
                               Point{local.x + local.w, local.y + local.h}}) {
      const Point at = ToOutput(corner);
      least = {std::min(least.x, at.x), std::min(least.y, at.y)};
      most = {std::max(most.x, at.x), std::max(most.y, at.y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
  }
};

// One sprite to draw. A frame is a list of these; what is equal to the last frame's has not moved.
struct Command {
  const Sprite* sprite;
  Point place, stretch;
  float turn;
  std::array<Uint8, 4> colour;  // with the opacity
  bool light;                   // added to what lies below
  Rect clip;

  bool operator==(const Command&) const = default;

  // Where it lies when it is not turned, in pixels.
  Rect Area() const {
    return {place.x + sprite->corner.x * stretch.x, place.y + sprite->corner.y * stretch.y,
            sprite->size.x * stretch.x, sprite->size.y * stretch.y};
  }
  SDL_BlendMode Blend() const { return light ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND; }
};

SDL_Rect ToPixels(const Rect& area) {
  const int left = int(std::lround(area.x)), top = int(std::lround(area.y));
  return {left, top, int(std::lround(area.x + area.w)) - left, int(std::lround(area.y + area.h)) - top};
}

}  // namespace

View::View(int width, int height)
    : density(std::min(float(height) / kDesignSize.y, float(width) / kDesignSize.x)),
      origin{(float(width) - kDesignSize.x * density) / 2, (float(height) - kDesignSize.y * density) / 2},
      layout_width(std::clamp(float(width) / density, kDesignSize.x, kWidestLayout)) {
  const float shown = layout_width * density;
  area = {(float(width) - shown) / 2, origin.y, shown, kDesignSize.y * density};
}

struct Renderer::Impl {
  Impl(SDL_Renderer* renderer, const Pictures& pictures, const Fonts& fonts, const Strings& strings)
      : target(renderer), sprites(renderer, pictures, fonts, strings) {}
  ~Impl() {
    if (still) SDL_DestroyTexture(still);
  }

  SDL_Renderer* target;
  Sprites sprites;
  View view;
  double now = 0;
  std::vector<Command> commands, last;

  // The beginning of the list that stood still for a frame is kept as one picture.
  SDL_Texture* still = nullptr;
  std::size_t still_count = 0;

  void SetView();
  void List(const Object& object, const Frame& parent);
  void ListOwn(const Object& object, const Frame& frame);
  Frame Twinkle(const Object& object, const Frame& frame) const;
  void Add(const Sprites::Found& found, const Frame& frame, bool light = false);
  void KeepStill();
  void Draw(const Command& command);
  void DrawParts(const Command& command);
  void DrawTurned(const Command& command);
  void Fill(const Command& command);
  void DrawRange(std::size_t first, std::size_t end);
  void Clear();
};

Renderer::Renderer(SDL_Renderer* target, const Pictures& pictures, const Fonts& fonts, const Strings& strings)
    : impl_(std::make_unique<Impl>(target, pictures, fonts, strings)) {}

Renderer::~Renderer() = default;

void Renderer::Draw(const Scene& scene) {
  Impl& impl = *impl_;
  impl.SetView();
  impl.now = scene.now();
  std::swap(impl.commands, impl.last);
  impl.commands.clear();
  impl.sprites.BeginFrame(impl.view.density);
  const float density = impl.view.density;
  impl.List(*scene.Find("root"),
            {.place = impl.view.origin, .scale = {density, density}, .tint = {}, .clip = impl.view.area});
  impl.sprites.MakeMissing();

  impl.KeepStill();
  if (impl.still_count > 0) {
    SDL_RenderCopy(impl.target, impl.still, nullptr, nullptr);
  } else {
    impl.Clear();
  }
  impl.DrawRange(impl.still_count, impl.commands.size());
}

bool Renderer::SaveScreenshot(const std::string& path) {
  // What was presented is gone from the target: draw it once more.
  impl_->Clear();
  impl_->DrawRange(0, impl_->commands.size());
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(impl_->target, &width, &height);
  const Raster picture(SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24));
  return picture &&
         SDL_RenderReadPixels(impl_->target, nullptr, SDL_PIXELFORMAT_RGB24, picture->pixels,
                              picture->pitch) == 0 &&
         IMG_SavePNG(picture.get(), path.c_str()) == 0;
}

void Renderer::Impl::SetView() {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(target, &width, &height);
  const View current(width, height);
  if (still && current == view) return;
  view = current;
  commands.clear();
  still_count = 0;
  if (still) SDL_DestroyTexture(still);
  still = SDL_CreateTexture(target, SDL_PIXELFORMAT_RGB888, SDL_TEXTUREACCESS_TARGET, width, height);
  if (still) SDL_SetTextureBlendMode(still, SDL_BLENDMODE_NONE);
}

// --- From the tree to a list

void Renderer::Impl::List(const Object& object, const Frame& parent) {
  if (!object.visible) return;
  Frame frame = parent.Inside(object.position, object.scale, object.rotation, object.opacity);
  if (object.kind == Kind::Clip && !object.play.motion.empty()) {
    const double progress = object.play.seconds > 0 ? object.play.position / object.play.seconds : 1;
    const Pose pose = PoseAt(object.play.motion, progress, object.size);
    frame = frame.Inside(pose.offset, pose.scale, pose.rotation, pose.opacity);
  }
  if (frame.opacity * 255 < 0.5f || frame.scale.x == 0 || frame.scale.y == 0) return;
  frame.tint = parent.tint * object.tint;
  frame.active = parent.active && object.active;
  if (object.clip) frame.clip = Overlap(frame.clip, frame.Around(*object.clip));
  if (frame.clip.w <= 0 || frame.clip.h <= 0) return;

  ListOwn(object, frame);
  const auto nearer = [](const Object* a, const Object* b) { return a->depth < b->depth; };
  if (std::is_sorted(object.children.begin(), object.children.end(), nearer)) {
    for (const Object* child : object.children) List(*child, frame);
  } else {
    std::vector<Object*> children = object.children;
    std::stable_sort(children.begin(), children.end(), nearer);
    for (const Object* child : children) List(*child, frame);
  }
}

void Renderer::Impl::ListOwn(const Object& object, const Frame& frame) {
  const float scale = std::max(std::abs(frame.scale.x), std::abs(frame.scale.y)) / view.density;
  if (object.kind == Kind::Sparkle) {
    if (frame.active)
      Add(sprites.Star(object.size.x > 0 ? object.size.x : kSparkleSize, scale), Twinkle(object, frame),
          true);
  } else if (object.kind == Kind::Text) {
    if (!object.text.id.empty() || !object.text.words.empty()) Add(sprites.Text(object.text, scale), frame);
  } else if (object.picture.empty()) {
    return;
  } else if (object.kind == Kind::Grid && object.grid[0] != object.grid[15]) {
    Add(sprites.Frame(object, scale), frame);
  } else {
    const Rect shown = Overlap(frame.clip, frame.Around(sprites.PictureArea(object)));
    if (shown.w > 0 && shown.h > 0) Add(sprites.Picture(object, scale), frame);
  }
}

// Each sparkle twinkles at a time of its own.
Frame Renderer::Impl::Twinkle(const Object& object, const Frame& frame) const {
  const double phase = double(std::hash<std::string>()(object.name) % 1000) / 1000;
  const float wave = 0.5f + 0.5f * float(std::sin((now / kTwinkleSeconds + phase) * 2 * M_PI));
  const float size = 0.6f + 0.4f * wave;
  return frame.Inside({}, {size, size}, 0, 0.3f + 0.7f * wave);
}

void Renderer::Impl::Add(const Sprites::Found& found, const Frame& frame, bool light) {
  const auto channel = [](float part) { return Uint8(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
  // What is all but as large as its sprite is drawn without stretching.
  const auto stretch = [&](float scale) {
    const float left = scale / (found.scale * view.density);
    return std::abs(left - 1) < 0.002f ? 1 : left;
  };
  commands.push_back({.sprite = found.sprite,
                      .place = frame.place,
                      .stretch = {stretch(frame.scale.x), stretch(frame.scale.y)},
                      .turn = frame.turn,
                      .colour = {channel(frame.tint.r), channel(frame.tint.g), channel(frame.tint.b),
                                 channel(frame.opacity)},
                      .light = light,
                      .clip = frame.clip});
}

// --- From the list to the target

void Renderer::Impl::KeepStill() {
  if (!still) return;
  const auto moved = std::mismatch(commands.begin(), commands.end(), last.begin(), last.end()).first;
  const std::size_t standing = std::size_t(moved - commands.begin());
  if (standing == still_count || SDL_SetRenderTarget(target, still) != 0) return;
  if (standing < still_count) still_count = 0;
  if (still_count == 0) Clear();
  DrawRange(still_count, standing);
  still_count = standing;
  SDL_SetRenderTarget(target, nullptr);
}

void Renderer::Impl::Clear() {
  SDL_RenderSetClipRect(target, nullptr);
  SDL_SetRenderDrawColor(target, 0, 0, 0, 255);
  SDL_RenderClear(target);
}

void Renderer::Impl::DrawRange(std::size_t first, std::size_t end) {
  for (std::size_t i = first; i < end; ++i) Draw(commands[i]);
  SDL_RenderSetClipRect(target, nullptr);
}

void Renderer::Impl::Draw(const Command& command) {
  const Sprite& sprite = *command.sprite;
  if (!sprite.texture) return;
  const SDL_Rect clip = ToPixels(command.clip);
  SDL_RenderSetClipRect(target, &clip);
  const auto& [r, g, b, opacity] = command.colour;
  SDL_SetTextureColorMod(sprite.texture, r, g, b);
  SDL_SetTextureAlphaMod(sprite.texture, opacity);

  if (command.turn != 0 || command.stretch.x < 0 || command.stretch.y < 0) {
    DrawTurned(command);
  } else if (sprite.only_colour && !command.light) {
    Fill(command);
  } else if (command.stretch == Point{1, 1}) {
    DrawParts(command);
  } else {
    const Rect area = command.Area();
    const SDL_FRect to{area.x, area.y, area.w, area.h};
    SDL_SetTextureBlendMode(sprite.texture, command.Blend());
    SDL_RenderCopyF(target, sprite.texture, nullptr, &to);
  }
}

// Exactly as it was made, which is how most things lie there.
void Renderer::Impl::DrawParts(const Command& command) {
  const Sprite& sprite = *command.sprite;
  const SDL_Rect area = ToPixels(command.Area());
  for (const Part& part : sprite.parts) {
    const SDL_Rect to{area.x + part.area.x, area.y + part.area.y, part.area.w, part.area.h};
    const bool covers = part.solid && command.colour[3] == 255 && !command.light;
    SDL_SetTextureBlendMode(sprite.texture, covers ? SDL_BLENDMODE_NONE : command.Blend());
    SDL_RenderCopy(target, sprite.texture, &part.area, &to);
  }
}

void Renderer::Impl::DrawTurned(const Command& command) {
  const Sprite& sprite = *command.sprite;
  const Point stretch = command.stretch;
  const Point middle = sprite.corner + sprite.size * 0.5f;
  const Point centre = command.place + Turn({middle.x * stretch.x, middle.y * stretch.y}, command.turn);
  const float w = sprite.size.x * std::abs(stretch.x), h = sprite.size.y * std::abs(stretch.y);
  const SDL_FRect to{centre.x - w / 2, centre.y - h / 2, w, h};
  const int flip = (stretch.x < 0 ? SDL_FLIP_HORIZONTAL : 0) | (stretch.y < 0 ? SDL_FLIP_VERTICAL : 0);
  SDL_SetTextureBlendMode(sprite.texture, command.Blend());
  SDL_RenderCopyExF(target, sprite.texture, nullptr, &to, command.turn * 180 / M_PI, nullptr,
                    SDL_RendererFlip(flip));
}

// Blending one colour over the whole screen is far quicker than a picture of it.
void Renderer::Impl::Fill(const Command& command) {
  const SDL_Color own = *command.sprite->only_colour;
  const std::array<Uint8, 4>& by = command.colour;
  const auto mix = [](Uint8 a, Uint8 b) { return Uint8(a * b / 255); };
  const SDL_Rect area = ToPixels(command.Area());
  SDL_SetRenderDrawBlendMode(target, SDL_BLENDMODE_BLEND);
  SDL_SetRenderDrawColor(target, mix(own.r, by[0]), mix(own.g, by[1]), mix(own.b, by[2]), mix(own.a, by[3]));
  SDL_RenderFillRect(target, &area);
}
