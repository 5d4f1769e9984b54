/*
 * Shapes become a list of strokes, in their order, and workers then replay the whole list once for
 * each band of rows of the image. The costly pictures of things are made beforehand, so replaying
 * changes nothing in the list. Strokes hold references to shapes, things and fonts, which must
 * outlive them. A finished painting also goes through the gouache, which gets an image of the
 * solid strokes beside the whole one. Describe turns the same input into bytes that can be
 * compared.
 */
#include <algorithm>
#include <array>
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

  // Each thing has a picture of its own. They are made side by side.
  void Add(const std::vector<Shape>& shapes) {
    constexpr std::size_t kFew = 8;
    std::vector<std::size_t> things;
    for (std::size_t i = 0; i < shapes.size(); ++i) {
      if (shapes[i].sort == Shape::Sort::Thing) things.push_back(i);
    }
    // A slot for every shape, so that workers write to different places and need no lock; it stays
    // null for what is no thing. The counter below gives each index to one worker.
    std::vector<Picture> portraits(shapes.size());
    std::atomic<std::size_t> next = 0;
    WorkTogether(things.size() / kFew, [&] {
      for (std::size_t i = next++; i < things.size(); i = next++) {
        portraits[things[i]] = Portray(shapes[things[i]]);
      }
    });
    for (std::size_t i = 0; i < shapes.size(); ++i) Add(shapes[i], portraits[i]);
  }

  bool has_soft() const {
    return std::any_of(strokes_.begin(), strokes_.end(), [](const Stroke& stroke) {
      return stroke.inside ? stroke.inside->has_soft() : stroke.is_soft;
    });
  }
  void Paint(Canvas& canvas) const {
    for (const Stroke& stroke : strokes_) {
      canvas.is_soft = stroke.is_soft;
      if (stroke.inside) {
        const Shape& outline = *stroke.outline;
        canvas.Within(outline.points, outline.triangles, [&] { stroke.inside->Paint(canvas); });
      } else {
        stroke.draw(canvas);
      }
    }
  }

 private:
  using Picture = std::shared_ptr<const Image>;

  // Light, mist and whatever else has no edge of its own.
  static bool IsSoft(const Shape& shape) {
    const auto clearer = [](const Colour& a, const Colour& b) { return a.a < b.a; };
    // Colours of one clearness are an even surface, even a half clear one: 0.5 and 0.5 stay solid,
    // 1 and 0.5 are soft. Without colours there is nothing to read here, hence the check below.
    const auto [least, most] = std::minmax_element(shape.colours.begin(), shape.colours.end(), clearer);
    return shape.add || shape.sort == Shape::Sort::Glow ||
           (least != shape.colours.end() && least->a != most->a);
  }
  void Push(std::function<void(Canvas&)> draw) { strokes_.push_back({std::move(draw), is_soft_}); }

  void AddPoly(const Shape& shape) {
    Push([&shape](Canvas& canvas) { canvas.Fill(shape.points, shape.triangles, shape.colours, shape.add); });
    if (shape.inside.empty()) return;
    const auto inside = std::make_shared<Strokes>(things_, fonts_, density_);
    inside->Add(shape.inside);
    strokes_.push_back({.outline = &shape, .inside = inside});
  }

  void Add(const Shape& shape, const Picture& portrait) {
    is_soft_ = IsSoft(shape);
    switch (shape.sort) {
      case Shape::Sort::Poly:
        AddPoly(shape);
        break;
      case Shape::Sort::Glow:
        AddGlow(shape.points[0], shape.points[1], shape.colours[0], shape.add);
        break;
      case Shape::Sort::Thing:
        AddThing(shape, portrait);
        break;
      case Shape::Sort::Words:
        AddWords(shape);
        break;
    }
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
    // These shapes are gone after the loop, so the stroke takes a copy of the part, unlike the
    // reference in AddPoly. Words are turned into an image at once and need none.
    for (Shape part : DrawTile(thing.name, {thing.size, thing.size}).shapes) {
      for (Point& point : part.points) point = point + thing.points[0];
      if (part.sort == Shape::Sort::Words) {
        AddWords(part);
      } else {
        Push([part](Canvas& canvas) { canvas.Fill(part.points, part.triangles, part.colours, false); });
      }
    }
  }

  // As fine as it will be seen; null for what has no picture.
  Picture Portray(const Shape& shape) const {
    const Thing* const thing = things_.Find(shape.name);
    if (thing && thing->drawing) {
      // The longer side gets twice the pixels it will cover, before Trim: 200 units wide, a size
      // of 50 and a density of 2 give 2 * 2 * 50 / 200 = 1 pixel for a unit, thus 200 for the 100
      // that are seen. Things inside the drawing come through here again, by way of Rasterise.
      const float whole = std::max(thing->drawing->bounds.w, thing->drawing->bounds.h);
      const float density = 2 * density_ * shape.size / whole;
      return std::make_shared<Image>(GiveLight(Trim(Rasterise(*thing->drawing, things_, fonts_, density))));
    }
    const Image& emoji = fonts_.Emoji(thing ? thing->emoji : shape.name);
    if (emoji.width == 0) return nullptr;
    // Much smaller than the font has it, it would lose its thin lines.
    const float share = 2 * density_ * shape.size / float(std::max(emoji.width, emoji.height));
    // This pointer owns nothing and frees nothing, so the emoji must stay in the fonts while
    // strokes use it. At 128 pixels and a density of 2, a size of 40 gives a share of 1.25 and
    // takes it as it is; 20 gives 0.625, a copy 80 pixels wide.
    if (share >= 1) return Picture(Picture(), &emoji);  // the fonts keep it
    return std::make_shared<Image>(Scale(emoji, std::max(1, int(float(emoji.width) * share)),
                                         std::max(1, int(float(emoji.height) * share))));
  }

  void AddThing(const Shape& shape, const Picture& picture) {
    if (!picture) return AddTile(shape);
    const Thing* const thing = things_.Find(shape.name);
    const bool is_drawn = thing && thing->drawing;
    // The size is that of the longer side: a picture of 200 by 100 with a size of 50 is 25 high.
    // If the thing stands, its point is at its foot, so the middle goes up by half of that, 12.5.
    const float height =
        shape.size * float(picture->height) / float(std::max(picture->width, picture->height));
    const Point up{0, shape.stands ? height / 2 : 0};
    const Canvas::Place place{shape.points[0] - up, height, shape.turn, shape.flip};
    // A missing thing is built from back to front, light, rim, dark shape, and leaves out shadow
    // and tint. Its glow counts as soft only if the shape itself does, because the flag was set
    // from the shape.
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
    // A tint of the shape wins over that of the thing. The thing's own is for an emoji alone, but
    // a shape's tint reaches a drawing as well.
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

// The solid shapes alone are drawn as well, if somebody wants them.
static Image Draw(const Drawing& drawing, const Strokes& strokes, float density, Image* solid = nullptr) {
  Image image(std::max(1, int(std::ceil(drawing.bounds.w * density))),
              std::max(1, int(std::ceil(drawing.bounds.h * density))));
  if (solid) *solid = Image(image.width, image.height);
  constexpr int kRows = 16;
  std::atomic<int> next = 0;
  // Each worker has a canvas of its own and takes the next free band: an image of 40 rows has
  // bands from 0, 16 and 32. No two bands share a row, so all can write to one image without a
  // lock.
  WorkTogether(HandsFor(image), [&] {
    Canvas canvas(image.width, kRows, {drawing.bounds.x, drawing.bounds.y}, density, solid);
    for (int top = kRows * next++; top < image.height; top = kRows * next++) {
      canvas.Begin(top);
      strokes.Paint(canvas);
      canvas.Finish(image);
      if (solid) canvas.FinishSolid(*solid);
    }
  });
  return image;
}

Image Rasterise(const Drawing& drawing, const Things& things, const Fonts& fonts, float density) {
  Strokes strokes(things, fonts, density);
  strokes.Add(drawing.shapes);
  return Draw(drawing, strokes, density);
}

static std::string Describe(const std::vector<Shape>& shapes, const Things& things) {
  std::string all;
  // The number of values comes first, so that neighbours can't run together: ab and c give "2 ab1
  // c", but a and bc give "1 a2 bc". Values go in as raw bytes, so they must hold no pointers or
  // padding.
  const auto add = [&all](const auto& values) {
    all += std::to_string(std::size(values)) + ' ';
    all.append(reinterpret_cast<const char*>(std::data(values)),
               std::size(values) * sizeof *std::data(values));
  };
  for (const Shape& shape : shapes) {
    const auto& [sort, points, colours, triangles, inside, is_light, name, size, turn, flip, shadow, italic,
                 stands, tone, tint] = shape;  // nothing is forgotten
    add(points), add(colours), add(triangles), add(name), add(tint);
    add(std::array{float(sort), float(is_light), size, turn, float(flip), float(shadow), float(italic),
                   float(stands), float(tone)});
    add(Describe(inside, things));
    // A shape has only the name of its thing, so what the name leads to goes in too; otherwise a
    // new emoji or drawing would leave the bytes as they were.
    const Thing* const thing = sort == Shape::Sort::Thing ? things.Find(name) : nullptr;
    if (!thing) continue;
    add(thing->emoji), add(thing->tint), add(std::array{thing->grey});
    if (thing->drawing) add(Describe(*thing->drawing, things));
  }
  return all;
}

std::string Describe(const Drawing& drawing, const Things& things) {
  const Rect& bounds = drawing.bounds;
  return std::to_string(bounds.x) + ' ' + std::to_string(bounds.y) + ' ' + std::to_string(bounds.w) + ' ' +
         std::to_string(bounds.h) + ' ' + Describe(drawing.shapes, things);
}

Image Paint(const Drawing& drawing, const Things& things, const Fonts& fonts, float density) {
  Strokes strokes(things, fonts, density);
  strokes.Add(drawing.shapes);
  Image solid;
  Image whole = Draw(drawing, strokes, density, strokes.has_soft() ? &solid : nullptr);
  if (!strokes.has_soft()) solid = whole;
  // Black that falls over a place stays black, and is quicker to draw.
  const bool is_plain = std::equal(whole.pixels.begin() + 4, whole.pixels.end(), whole.pixels.begin());
  // The test above compares each value with the one four before it, which makes all pixels equal
  // to the first. An image has at least one pixel, so its start is within range.
  if (!is_plain) PaintInGouache(solid, whole, density);
  return whole;
}
