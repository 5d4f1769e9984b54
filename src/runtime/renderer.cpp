#include "runtime/renderer.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <utility>
#include <vector>

#include "runtime/motion.h"
#include "runtime/painter.h"
#include "runtime/sprites.h"

namespace {

constexpr float kSparkleSize = 72;
constexpr double kTwinkleSeconds = 2.2;
constexpr double kDissolveSeconds = 1;  // from one picture of a film to the next
constexpr double kAheadSeconds = 6;     // so long before it comes a picture is made

// What an object hands down to all that hangs on it. Places and areas are in pixels of the output.
struct Frame {
  Point place;
  Point scale{1, 1};
  float turn = 0, opacity = 1;
  float layer = 1;  // opacity of the nearest whole that fades as one
  Tint tint;
  Rect clip;
  bool active = true;
  double seconds = 0;                          // of the story video that it is a part of, or of its picture
  bool is_film = false;                        // it is a part of such a picture
  bool is_ahead = false;                       // nobody sees it yet
  const Scene* scene = nullptr;                // in which the object is
  const std::vector<Rect>* opening = nullptr;  // seen through these parts of the output only
  // What is shown of another place, and how much smaller than it is there.
  const Shown* shown = nullptr;
  float smaller = 1;
  float flat = 1;  // what lies flat has a picture of a size in between, so that thin lines last
  bool is_chosen = true;

  Frame Inside(Point position, Point by, float rotation, float clearness) const {
    Frame inner = *this;
    inner.place = ToOutput(position);
    inner.scale = {scale.x * by.x, scale.y * by.y};
    inner.turn += rotation;
    inner.opacity *= std::clamp(clearness, 0.0f, 1.0f);
    return inner;
  }
  Point ToOutput(Point local) const { return place + Turned({local.x * scale.x, local.y * scale.y}, turn); }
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

// An area whose upper corners are round, in parts: its rows of pixels from the top, and in the end all below.
std::vector<Rect> RoundAbove(const Rect& area, float corner) {
  std::vector<Rect> parts;
  float down = 0;
  for (; down < corner; ++down) {
    const float up = corner - down - 0.5f, left = std::round(corner - std::sqrt(corner * corner - up * up));
    if (!parts.empty() && parts.back().x == area.x + left) {
      ++parts.back().h;
    } else {
      parts.push_back({area.x + left, area.y + down, area.w - 2 * left, 1});
    }
  }
  parts.push_back({area.x, area.y + down, area.w, area.h - down});
  return parts;
}

bool IsInLayer(const Command& command) { return command.layer < 255; }

}  // namespace

View::View(int width, int height, float widest)
    : density(std::min(float(height) / kDesignSize.y, float(width) / kDesignSize.x)),
      origin{(float(width) - kDesignSize.x * density) / 2, (float(height) - kDesignSize.y * density) / 2},
      layout_width(std::clamp(float(width) / density, kDesignSize.x, widest)) {
  const float shown = layout_width * density;
  area = {(float(width) - shown) / 2, origin.y, shown, kDesignSize.y * density};
}

struct Renderer::Impl {
  SDL_Renderer* target;
  Sprites sprites;
  Painter painter;
  View view{};
  double now = 0;
  const ClipState* ahead = nullptr;  // the picture of a film that is made before it comes
  std::vector<Command> commands{}, last{};

  // The beginning of the list that stood still for a frame is kept as one picture.
  Texture still{};
  std::size_t still_count = 0;
  Texture layer{};  // see PaintLayer

  void SetView(bool is_wide);
  void Shine(float brightness) const;
  void List(const Object& object, const Frame& parent);
  bool Enter(const ClipState& picture, Frame& frame);
  void ListBelow(const Object& object, const Frame& frame);
  Frame OnLeaf(const Object& object, const Frame& frame, const Pose& pose);
  void ListShown(const Object& object, Frame frame);
  void ListOwn(const Object& object, const Frame& frame, const Pose& pose);
  Frame Twinkle(const Object& object, const Frame& frame) const;
  void Add(const Sprites::Found& found, const Frame& frame, bool light = false);
  void DropHidden();
  void KeepStill();
  void Paint(std::size_t first, std::size_t end);
  void PaintLayer(std::size_t first, std::size_t end);
};

Renderer::Renderer(SDL_Renderer* target, const Pictures& pictures, const Fonts& fonts, const Strings& strings)
    : impl_(new Impl{target, {target, pictures, fonts, strings}, Painter(target)}) {}

Renderer::~Renderer() = default;

void Renderer::Draw(const Scene& scene) {
  Impl& impl = *impl_;
  impl.SetView(wishes.is_wide);
  impl.now = wishes.twinkles ? scene.now() : 0;
  std::swap(impl.commands, impl.last);
  impl.commands.clear();
  impl.sprites.BeginFrame(impl.view.density, wishes.painting);
  const float density = impl.view.density;
  impl.List(*scene.Find("root"), {.place = impl.view.origin,
                                  .scale = {density, density},
                                  .tint = {},
                                  .clip = impl.view.area,
                                  .scene = &scene});
  impl.sprites.MakeMissing();
  impl.DropHidden();
  DropCovered(impl.commands, impl.last);

  impl.KeepStill();
  if (impl.still_count > 0) {
    SDL_RenderCopy(impl.target, impl.still.get(), nullptr, nullptr);
  } else {
    impl.painter.Clear();
  }
  impl.Paint(impl.still_count, impl.commands.size());
  impl.Shine(wishes.brightness);
}

bool Renderer::SaveScreenshot(const std::string& path) {
  // What was presented is gone from the target: draw it once more.
  impl_->painter.Clear();
  impl_->Paint(0, impl_->commands.size());
  impl_->Shine(wishes.brightness);
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(impl_->target, &width, &height);
  const Raster picture(SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24));
  return picture &&
         SDL_RenderReadPixels(impl_->target, nullptr, SDL_PIXELFORMAT_RGB24, picture->pixels,
                              picture->pitch) == 0 &&
         IMG_SavePNG(picture.get(), path.c_str()) == 0;
}

bool SavePicture(Scene& scene, int width, int height, const std::string& path, const Pictures& pictures,
                 const Fonts& fonts, const Strings& strings) {
  const Raster surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888));
  const std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> target(
      SDL_CreateSoftwareRenderer(surface.get()), SDL_DestroyRenderer);
  if (!target) return false;
  scene.SetLayoutWidth(View(width, height).layout_width);
  Renderer renderer(target.get(), pictures, fonts, strings);
  renderer.wishes.painting = Painting::First;
  renderer.Draw(scene);
  return renderer.SaveScreenshot(path);
}

void Renderer::Impl::SetView(bool is_wide) {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(target, &width, &height);
  const View current(width, height, is_wide ? kWidestLayout : kDesignSize.x);
  if (still && current == view) return;
  view = current;
  commands.clear();
  still_count = 0;
  painter.Resize(width, height);
  still = painter.MakeLayer();
  layer = painter.MakeLayer();
  if (layer) SDL_SetTextureBlendMode(layer.get(), SDL_BLENDMODE_BLEND);
}

// Every colour on the output becomes that many times as bright.
void Renderer::Impl::Shine(float brightness) const {
  if (brightness == 1) return;
  const bool is_brighter = brightness > 1;  // then it is added to what is there
  const Uint8 part =
      Uint8(std::lround(std::clamp(is_brighter ? brightness - 1 : brightness, 0.0f, 1.0f) * 255));
  SDL_SetRenderDrawBlendMode(target, is_brighter ? SDL_BLENDMODE_MUL : SDL_BLENDMODE_MOD);
  SDL_SetRenderDrawColor(target, part, part, part, 0);
  SDL_RenderFillRect(target, nullptr);
}

// --- From the tree to a list

void Renderer::Impl::List(const Object& object, const Frame& parent) {
  if (!object.visible || (parent.shown && !IsShown(object))) return;
  Frame frame = parent.Inside(object.position, object.scale, object.rotation, object.opacity);
  Pose pose;
  const ClipState& play = object.play;
  if (object.kind == Kind::Clip) frame.seconds += play.position;
  if (play.from && !Enter(play, frame)) return;
  if (object.kind == Kind::Clip && !play.motion.empty()) {
    const double progress = play.seconds > 0 ? play.position / play.seconds : 1;
    pose = IsDirected(play.motion) ? DirectedPose(play.motion, frame.seconds)
                                   : PoseAt(play.motion, progress, object.size);
    frame = frame.Inside(pose.offset, pose.scale, pose.rotation, pose.opacity);
  }
  if ((frame.opacity * 255 < 0.5f && !frame.is_ahead) || frame.scale.x == 0 || frame.scale.y == 0) return;
  frame.tint = parent.tint * object.tint;
  frame.active = parent.active && object.active;
  if (object.clip) frame.clip = Overlap(frame.clip, frame.Around(*object.clip));
  if (frame.clip.w <= 0 || frame.clip.h <= 0) return;
  if (object.fades_as_one && frame.layer == 1) frame.layer = std::exchange(frame.opacity, 1);

  frame.is_chosen = parent.is_chosen || parent.shown->things.contains(object.name);
  if (frame.is_chosen) ListOwn(object, frame, pose);
  if (object.shown && frame.is_chosen) ListShown(object, frame);
  ListBelow(object, pose.ajar > 0 ? OnLeaf(object, frame, pose) : frame);
}

// What hangs on a door or a lid turns with it, until one sees that from behind.
Frame Renderer::Impl::OnLeaf(const Object& object, const Frame& frame, const Pose& pose) {
  const Rect leaf = sprites.PictureArea(object);
  const float open = std::cos(pose.ajar), clearness = open > 0 ? 1 : 0;
  if (pose.hinge == Hinge::Top) return frame.Inside({0, leaf.y * (1 - open)}, {1, open}, 0, clearness);
  const float edge = pose.hinge == Hinge::Right ? leaf.x + leaf.w : leaf.x;
  return frame.Inside({edge * (1 - open), 0}, {open, 1}, 0, clearness);
}

// Whether a picture of a film is there, or soon will be.
bool Renderer::Impl::Enter(const ClipState& picture, Frame& frame) {
  const double seconds = frame.seconds - *picture.from;
  if (seconds < -kAheadSeconds || seconds > picture.seconds) return false;
  if (seconds < 0 && ahead != &picture) {
    // The paint on the one before dries first, if there is time for that.
    if (seconds < -kAheadSeconds / 2 && !sprites.IsAtRest()) return false;
    ahead = &picture;
  }
  frame.is_film = true;
  frame.is_ahead |= seconds < 0;
  frame.seconds = std::max(0.0, seconds);
  frame.opacity *= float(std::min(1.0, frame.seconds / kDissolveSeconds));
  return true;
}

void Renderer::Impl::ListBelow(const Object& object, const Frame& frame) {
  const auto nearer = [](const Object* a, const Object* b) { return a->depth < b->depth; };
  if (std::is_sorted(object.children.begin(), object.children.end(), nearer)) {
    for (const Object* child : object.children) List(*child, frame);
  } else {
    std::vector<Object*> children = object.children;
    std::stable_sort(children.begin(), children.end(), nearer);
    for (const Object* child : children) List(*child, frame);
  }
}

// A close-up itself is passed over: it moves when it is opened, and has a frame and a backdrop of its own.
void Renderer::Impl::ListShown(const Object& object, Frame frame) {
  if (object.shown->place.empty()) return;
  if (object.shown->scene) frame.scene = &*object.shown->scene;
  const Object* const place = frame.scene->Find(object.shown->place);
  if (!place) return;
  const float scale = std::abs(frame.scale.x);
  const Rect window = object.clip ? frame.Around(*object.clip) : frame.clip;
  frame = frame.Inside(object.shown->middle * -1, {1, 1}, 0, 1);
  const float wide = std::abs(object.scale.x), tall = std::abs(object.scale.y), larger = std::max(wide, tall);
  if (wide != tall) frame.flat *= std::sqrt(wide * tall) / larger;
  frame.smaller *= larger * frame.flat;
  frame.shown = &*object.shown;
  frame.is_chosen = frame.shown->things.contains(place->name);
  if (object.shown->scene) {
    std::vector<Rect> opening;
    if (object.shown->corner > 0) opening = RoundAbove(window, object.shown->corner * scale);
    if (!opening.empty()) frame.opening = &opening;
    return List(*place, frame);
  }
  if (object.shown->IsRoom()) ListOwn(*place, frame, {});  // a film shows the room that it plays in
  ListBelow(*place, frame);
}

void Renderer::Impl::ListOwn(const Object& object, const Frame& frame, const Pose& pose) {
  const float scale = std::max(std::abs(frame.scale.x), std::abs(frame.scale.y)) * frame.flat / view.density;
  if (frame.is_ahead && sprites.IsBusy()) return;  // one in each frame, so that nothing falters
  sprites.KeepBriefly(frame.is_film);
  if (object.kind == Kind::Sparkle) {
    const float size = Point(object.size).x;
    if (frame.active) Add(sprites.Star(size > 0 ? size : kSparkleSize, scale), Twinkle(object, frame), true);
  } else if (object.kind == Kind::Text) {
    if (!object.text.id.empty() || !object.text.words.empty())
      Add(sprites.Text(object.text, scale, frame.smaller), frame);
  } else if (object.picture.empty()) {
    return;
  } else if (pose.ajar > 0) {
    Add(sprites.Leaf(object, scale, frame.smaller, pose.hinge, pose.ajar), frame);
  } else if (object.kind == Kind::Grid && object.grid[0] != object.grid[15]) {
    Add(sprites.Frame(object, scale), frame);
  } else {
    const Rect shown = Overlap(frame.clip, frame.Around(sprites.PictureArea(object)));
    if (shown.w <= 0 || shown.h <= 0) return;
    const Sprites::Found found = sprites.Picture(object, scale, frame.smaller);
    if (!frame.opening || shown.y < frame.opening->back().y) return Add(found, frame);
    Frame below = frame;
    below.opening = nullptr;
    Add(found, below);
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
  if (frame.is_ahead) return;
  if (frame.opening) {
    for (const Rect& part : *frame.opening) {
      Frame cut = frame;
      cut.opening = nullptr;
      cut.clip = Overlap(frame.clip, part);
      if (cut.clip.w > 0 && cut.clip.h > 0) Add(found, cut, light);
    }
    return;
  }
  const auto channel = [](float part) { return Uint8(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
  // What is all but as large as its sprite is drawn without stretching.
  const auto stretch = [&](float scale) {
    const float left = scale / (found.scale * view.density);
    return std::abs(left - 1) < 0.0001f ? 1 : left;
  };
  commands.push_back({.sprite = found.sprite,
                      .place = frame.place,
                      .stretch = {stretch(frame.scale.x), stretch(frame.scale.y)},
                      .turn = frame.turn,
                      .colour = {channel(frame.tint.r), channel(frame.tint.g), channel(frame.tint.b),
                                 channel(frame.opacity)},
                      .light = light,
                      .clip = frame.clip,
                      .layer = channel(frame.layer)});
  if (!found.painted) return;
  Command painted = commands.back();
  painted.sprite = found.painted;
  painted.colour[3] = channel(frame.opacity * found.share);
  commands.push_back(painted);
}

// A room goes on twinkling below a story video.
void Renderer::Impl::DropHidden() {
  const auto top = std::find_if(commands.rbegin(), commands.rend(),
                                [this](const Command& command) { return HidesAll(command, view.area); });
  if (top != commands.rend()) commands.erase(commands.begin(), top.base() - 1);
}

// --- From the list to the target

void Renderer::Impl::KeepStill() {
  if (!still) return;
  const auto moved = std::mismatch(commands.begin(), commands.end(), last.begin(), last.end()).first;
  const auto faded = std::find_if(commands.begin(), moved, IsInLayer);
  const std::size_t standing = std::size_t(faded - commands.begin());
  if (standing == still_count || SDL_SetRenderTarget(target, still.get()) != 0) return;
  if (standing < still_count) still_count = 0;
  if (still_count == 0) painter.Clear();
  Paint(still_count, standing);
  still_count = standing;
  SDL_SetRenderTarget(target, nullptr);
}

void Renderer::Impl::Paint(std::size_t first, std::size_t end) {
  while (first < end) {
    const auto from = commands.begin() + std::ptrdiff_t(first), to = commands.begin() + std::ptrdiff_t(end);
    const auto last_of_it =
        std::find_if(from, to, [&from](const Command& command) { return command.layer != from->layer; });
    const std::size_t next = std::size_t(last_of_it - commands.begin());
    if (IsInLayer(*from) && layer) {
      PaintLayer(first, next);
    } else {
      for (std::size_t i = first; i < next; ++i) painter.Draw(commands[i]);
    }
    first = next;
  }
  SDL_RenderSetClipRect(target, nullptr);
}

// The picture as it would be if the layer were solid is laid over the one without it.
void Renderer::Impl::PaintLayer(std::size_t first, std::size_t end) {
  SDL_SetRenderTarget(target, layer.get());
  painter.Clear();
  if (still_count > 0) SDL_RenderCopy(target, still.get(), nullptr, nullptr);
  for (std::size_t i = still_count; i < end; ++i) painter.Draw(commands[i]);
  SDL_SetRenderTarget(target, nullptr);
  SDL_RenderSetClipRect(target, nullptr);
  SDL_SetTextureAlphaMod(layer.get(), commands[first].layer);
  SDL_RenderCopy(target, layer.get(), nullptr, nullptr);
}
