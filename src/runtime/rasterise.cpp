#include <algorithm>
#include <atomic>
#include <cmath>
#include <functional>
#include <memory>

#include "runtime/brush.h"
#include "runtime/gouache.h"
#include "runtime/shapes.h"
#include "runtime/studio.h"

namespace {

constexpr float kRim = 0.016f;  // of the light around a missing thing, as part of its size

// Turns shapes into strokes. What needs a font is fetched once; then the rows can be drawn side by side.
class Strokes {
 public:
  Strokes(const Things& things, const Fonts& fonts, float density)
      : things_(things), fonts_(fonts), density_(density) {}

  void Add(const Shape& shape) {
    is_soft_ = IsSoft(shape);
    switch (shape.sort) {
      case Shape::Sort::Poly:
        AddPoly(shape);
        break;
      case Shape::Sort::Glow:
        AddGlow(shape.points[0], shape.points[1], shape.colours[0], shape.add);
        break;
      case Shape::Sort::Thing:
        AddThing(shape);
        break;
      case Shape::Sort::Words:
        AddWords(shape);
        break;
    }
  }

  bool has_soft() const {
    return std::any_of(strokes_.begin(), strokes_.end(), [](const Stroke& stroke) { return stroke.is_soft; });
  }
  void Paint(Canvas& canvas, bool with_soft) const {
    for (const Stroke& stroke : strokes_) {
      if (stroke.inside) {
        const Shape& outline = *stroke.outline;
        canvas.Within(outline.points, outline.triangles, [&] { stroke.inside->Paint(canvas, with_soft); });
      } else if (with_soft || !stroke.is_soft) {
        stroke.draw(canvas);
      }
    }
  }

 private:
  using Picture = std::shared_ptr<const Image>;

  // Light, mist and whatever else has no edge of its own.
  static bool IsSoft(const Shape& shape) {
    const auto clearer = [](const Colour& a, const Colour& b) { return a.a < b.a; };
    const auto [least, most] = std::minmax_element(shape.colours.begin(), shape.colours.end(), clearer);
    return shape.add || shape.sort == Shape::Sort::Glow ||
           (least != shape.colours.end() && least->a != most->a);
  }
  void Push(std::function<void(Canvas&)> draw) { strokes_.push_back({std::move(draw), is_soft_}); }

  void AddPoly(const Shape& shape) {
    Push([&shape](Canvas& canvas) { canvas.Fill(shape.points, shape.triangles, shape.colours, shape.add); });
    if (shape.inside.empty()) return;
    const auto inside = std::make_shared<Strokes>(things_, fonts_, density_);
    for (const Shape& part : shape.inside) inside->Add(part);
    strokes_.push_back({.outline = &shape, .inside = inside});
  }
  void AddGlow(Point middle, Point reach, Colour colour, bool light) {
    Push([=](Canvas& canvas) { canvas.Glow(middle, reach, colour, light); });
  }
  void AddStamp(const Picture& picture, const Canvas::Place& place, const Canvas::Dye& dye) {
    Push([=](Canvas& canvas) { canvas.Stamp(*picture, place, dye); });
  }

  // A thin edge of light, so that a shape doesn't pass for a thing that is black.
  void AddRim(const Picture& picture, const Canvas::Place& place, float width) {
    constexpr int kSteps = 8;
    for (int i = 0; i < kSteps; ++i) {
      const float way = float(i) * 2 * float(M_PI) / kSteps;
      Canvas::Place moved = place;
      moved.middle = moved.middle + Point{std::cos(way), std::sin(way)} * width;
      AddStamp(picture, moved, {.colour = {1, 0.82f, 0.5f, 0.5f}, .flat = true});
    }
  }

  void AddWords(const Shape& shape) {
    if (shape.size <= 0) return;
    const auto line = std::make_shared<Image>(fonts_.Line(shape.name, shape.size * density_, shape.italic));
    AddStamp(line, {shape.points[0], float(line->height) / density_, shape.turn},
             {.colour = shape.colours[0], .flat = true});
  }

  void AddTile(const Shape& thing) {
    for (Shape part : DrawTile(thing.name, {thing.size, thing.size}).shapes) {
      for (Point& point : part.points) point = point + thing.points[0];
      if (part.sort == Shape::Sort::Words) {
        AddWords(part);
      } else {
        Push([part](Canvas& canvas) { canvas.Fill(part.points, part.triangles, part.colours, false); });
      }
    }
  }

  // A thing's own drawing, as fine as it will be seen.
  Image Portray(const Drawing& drawing, float size) const {
    const float whole = std::max(drawing.bounds.w, drawing.bounds.h);
    return GiveLight(Trim(Rasterise(drawing, things_, fonts_, 2 * density_ * size / whole)));
  }

  void AddThing(const Shape& shape) {
    const Thing* const thing = things_.Find(shape.name);
    const bool is_drawn = thing && thing->drawing;
    const Image drawn = is_drawn ? Portray(*thing->drawing, shape.size) : Image();
    const Image& emoji = is_drawn ? drawn : fonts_.Emoji(thing ? thing->emoji : shape.name);
    if (emoji.width == 0) return AddTile(shape);
    const float share = shape.size / float(std::max(emoji.width, emoji.height));
    const Point size{float(emoji.width) * share, float(emoji.height) * share};
    // Much smaller than the font has it, it would lose its thin lines.
    const Point pixels = size * (2 * density_);
    const Picture picture = std::make_shared<Image>(
        pixels.y < float(emoji.height) ? Scale(emoji, std::max(1, int(pixels.x)), std::max(1, int(pixels.y)))
                                       : emoji);

    const Canvas::Place place{shape.points[0], size.y, shape.turn, shape.flip};
    if (shape.tone == Tone::Missing) {
      const float reach = shape.size * kMissingGlow;
      AddGlow(place.middle, {reach, reach}, {1, 0.76f, 0.42f, 0.5f}, false);
      AddRim(picture, place, std::max(1.2f, shape.size * kRim));
      AddStamp(picture, place, {.colour = {0.091f, 0.059f, 0.054f, 0.93f}, .flat = true});
      return;
    }
    if (shape.shadow) {
      Canvas::Place below = place;
      below.middle = below.middle + kShadowDrop * shape.size;
      AddStamp(picture, below, {.colour = {0, 0, 0, 0.42f}, .flat = true});
    }
    const bool is_dyed = thing && !is_drawn;  // a drawing has its colours already
    const std::string own_tint = is_dyed ? thing->tint : "";
    const std::string& tint = shape.tint.empty() ? own_tint : shape.tint;
    Colour colour = tint.empty() ? Colour{} : FromHex(tint);
    if (shape.tone == Tone::Far) colour = {colour.r * 0.47f, colour.g * 0.4f, colour.b * 0.5f, colour.a};
    AddStamp(picture, place, {.colour = colour, .grey = is_dyed && thing->grey});
  }

  const Things& things_;
  const Fonts& fonts_;
  const float density_;
  struct Stroke {
    std::function<void(Canvas&)> draw{};
    bool is_soft = false;
    // Or else the strokes that are seen only within an outline.
    const Shape* outline = nullptr;
    std::shared_ptr<const Strokes> inside{};
  };
  std::vector<Stroke> strokes_;
  bool is_soft_ = false;  // what is being added
};

}  // namespace

static Image Draw(const Drawing& drawing, const Strokes& strokes, float density, bool with_soft) {
  Image image(std::max(1, int(std::ceil(drawing.bounds.w * density))),
              std::max(1, int(std::ceil(drawing.bounds.h * density))));
  constexpr int kRows = 16;
  std::atomic<int> next = 0;
  WorkTogether(HandsFor(image), [&] {
    Canvas canvas(image.width, kRows, {drawing.bounds.x, drawing.bounds.y}, density);
    for (int top = kRows * next++; top < image.height; top = kRows * next++) {
      canvas.Begin(top);
      strokes.Paint(canvas, with_soft);
      canvas.Finish(image);
    }
  });
  return image;
}

Image Rasterise(const Drawing& drawing, const Things& things, const Fonts& fonts, float density) {
  Strokes strokes(things, fonts, density);
  for (const Shape& shape : drawing.shapes) strokes.Add(shape);
  return Draw(drawing, strokes, density, true);
}

std::string Describe(const Drawing& drawing, const Things& things) {
  std::string all;
  const auto add = [&all](const auto* values, std::size_t count) {
    all += std::to_string(count) + ' ';
    all.append(reinterpret_cast<const char*>(values), count * sizeof *values);
  };
  add(&drawing.bounds, 1);
  for (const Shape& shape : drawing.shapes) {
    add(shape.points.data(), shape.points.size());
    add(shape.colours.data(), shape.colours.size());
    const float numbers[] = {float(shape.sort), float(shape.add),    float(shape.flip), float(shape.shadow),
                             float(shape.tone), float(shape.italic), shape.size,        shape.turn};
    add(numbers, std::size(numbers));
    all += shape.name + '\n' + shape.tint + '\n';
    const Thing* const thing = shape.sort == Shape::Sort::Thing ? things.Find(shape.name) : nullptr;
    if (!thing) continue;
    all += thing->emoji + '\n' + thing->tint + (thing->grey ? "\n1" : "\n0");
    if (thing->drawing) all += Describe(*thing->drawing, things);
  }
  return all;
}

Image Paint(const Drawing& drawing, const Things& things, const Fonts& fonts, float density) {
  Strokes strokes(things, fonts, density);
  for (const Shape& shape : drawing.shapes) strokes.Add(shape);
  const Image solid = Draw(drawing, strokes, density, false);
  Image whole = strokes.has_soft() ? Draw(drawing, strokes, density, true) : solid;
  PaintInGouache(solid, whole, density);
  return whole;
}
