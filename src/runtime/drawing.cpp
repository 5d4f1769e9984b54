#include "runtime/drawing.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <future>
#include <numbers>
#include <utility>

namespace {

constexpr float kPi = std::numbers::pi_v<float>;

Colour Mix(Colour a, Colour b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// --- Reading. Everything with straight or round edges becomes a fan of coloured corners.

class Reader {
 public:
  explicit Reader(const DataFile& file) : file_(file) {}

  void Read(pugi::xml_node parent, Point offset, std::vector<Shape>& into) {
    for (const pugi::xml_node node : parent.children()) {
      const std::string kind = node.name();
      if (node.type() != pugi::node_element || kind.find('_') != std::string::npos) continue;
      if (kind == "repeat") {
        const Point step = Need(node, "step");
        const int times = int(file_.Number(node, "times", 0));
        if (times < 1 || times > 1000) file_.Fail(node, "times is not between 1 and 1000");
        for (int i = 0; i < times; ++i) Read(node, offset + step * float(i), into);
        continue;
      }
      const std::size_t first = into.size();
      ReadShape(kind, node, into);
      for (std::size_t i = first; i < into.size(); ++i) {
        if (node.attribute("add")) into[i].add = file_.Flag(node, "add", false);
        const bool has_reach = into[i].sort == Shape::Sort::Glow;  // its second point is no place
        for (std::size_t p = 0; p < (has_reach ? 1 : into[i].points.size()); ++p) {
          into[i].points[p] = into[i].points[p] + offset;
        }
      }
    }
  }

 private:
  Point Need(pugi::xml_node node, const char* attribute) {
    const std::optional<Point> pair = file_.Pair(node, attribute);
    if (!pair) file_.Fail(node, std::string("<") + node.name() + "> needs " + attribute);
    return *pair;
  }
  Colour Hue(pugi::xml_node node, const char* attribute, const char* otherwise = nullptr) {
    if (!node.attribute(attribute) && otherwise) return Hue(node, otherwise);
    if (!node.attribute(attribute)) file_.Fail(node, std::string("<") + node.name() + "> needs " + attribute);
    return ParseColour(file_, node, node.attribute(attribute).value());
  }

  void ReadShape(const std::string& kind, pugi::xml_node node, std::vector<Shape>& into) {
    Shape shape;
    if (kind == "poly") {
      const std::vector<float> numbers = file_.Numbers(node, "points");
      if (numbers.size() < 6 || numbers.size() % 2 != 0)
        file_.Fail(node, "a poly needs three corners or more");
      for (std::size_t i = 0; i < numbers.size(); i += 2)
        shape.points.push_back({numbers[i], numbers[i + 1]});
      std::string word;
      for (const char c : file_.Word(node, "colours") + " ") {
        if (c != ' ') {
          word += c;
        } else if (!word.empty()) {
          shape.colours.push_back(ParseColour(file_, node, std::exchange(word, "")));
        }
      }
      if (shape.colours.size() != 1 && shape.colours.size() != shape.points.size()) {
        file_.Fail(node, "a poly needs one colour, or one for each corner");
      }
    } else if (kind == "fade") {
      const Point at = Need(node, "at"), size = Need(node, "size");
      const bool sideways = node.attribute("left");
      const Colour a = sideways ? Hue(node, "left") : Hue(node, "top");
      const Colour b = sideways ? Hue(node, "right", "left") : Hue(node, "bottom", "top");
      shape.points = {at, {at.x + size.x, at.y}, at + size, {at.x, at.y + size.y}};
      shape.colours = sideways ? std::vector{a, b, b, a} : std::vector{a, a, b, b};
    } else if (kind == "round") {
      shape = Round(Need(node, "at"), Need(node, "size"), file_.Number(node, "corner", 12), Hue(node, "top"),
                    Hue(node, "bottom", "top"));
    } else if (kind == "frame") {
      ReadFrame(node, into);
      return;
    } else if (kind == "oval") {
      const Point at = Need(node, "at"), size = Need(node, "size");
      shape.points.push_back(at);
      shape.colours.push_back(Hue(node, "middle"));
      constexpr int kCorners = 48;
      for (int i = 0; i <= kCorners; ++i) {
        const float angle = float(i) * 2 * kPi / kCorners;
        shape.points.push_back(at + Point{size.x * std::cos(angle), size.y * std::sin(angle)});
        shape.colours.push_back(Hue(node, "edge", "middle"));
      }
    } else if (kind == "glow" || kind == "shade") {
      shape.sort = Shape::Sort::Glow;
      shape.points = {Need(node, "at"), Need(node, "size")};
      shape.colours = {Hue(node, "colour")};
      shape.add = kind == "glow";
    } else if (kind == "beam") {
      const Point from = Need(node, "from"), to = Need(node, "to"), way = to - from;
      const float length = std::max(0.001f, std::hypot(way.x, way.y)),
                  width = file_.Number(node, "width", 10);
      const Point side{-way.y / length * width / 2, way.x / length * width / 2};
      const Colour top = Hue(node, "top"), bottom = Hue(node, "bottom", "top");
      shape.points = {from - side, to - side, to + side, from + side};
      shape.colours = {top, top, bottom, bottom};
    } else if (kind == "thing") {
      shape = ReadThing(node);
    } else if (kind == "words") {
      shape.sort = Shape::Sort::Words;
      shape.points = {Need(node, "at")};
      shape.colours = {Hue(node, "colour")};
      shape.name = node.text().get();
      shape.size = file_.Number(node, "letters", 18);
      shape.italic = file_.Flag(node, "italic", false);
    } else {
      file_.Fail(node, "there is no shape <" + kind + ">");
    }
    into.push_back(std::move(shape));
  }

  Shape ReadThing(pugi::xml_node node) {
    Shape shape;
    shape.sort = Shape::Sort::Thing;
    shape.name = file_.Word(node, "name", file_.Word(node, "emoji"));
    if (shape.name.empty()) file_.Fail(node, "a thing needs a name or an emoji");
    shape.points = {Need(node, "at")};
    shape.size = file_.Number(node, "size", 60);
    shape.turn = file_.Number(node, "turn", 0);
    shape.flip = file_.Flag(node, "flip", false);
    shape.shadow = file_.Flag(node, "shadow", true);
    shape.tint = file_.Word(node, "tint");
    if (!shape.tint.empty()) ParseColour(file_, node, shape.tint);
    const std::string tone = file_.Word(node, "tone", "bright");
    if (tone != "bright" && tone != "far" && tone != "missing") file_.Fail(node, "there is no tone " + tone);
    shape.tone = tone == "far" ? Tone::Far : tone == "missing" ? Tone::Missing : Tone::Bright;
    return shape;
  }

  static Shape Round(Point at, Point size, float corner, Colour top, Colour bottom) {
    Shape shape;
    const auto add = [&](Point p) {
      shape.points.push_back(p);
      shape.colours.push_back(Mix(top, bottom, std::clamp((p.y - at.y) / size.y, 0.0f, 1.0f)));
    };
    corner = std::min({corner, size.x / 2, size.y / 2});
    add(at + size * 0.5f);
    for (int quarter = 0; quarter < 4; ++quarter) {
      const Point middle{quarter == 0 || quarter == 3 ? at.x + corner : at.x + size.x - corner,
                         quarter < 2 ? at.y + corner : at.y + size.y - corner};
      for (int i = 0; i <= 8; ++i) {
        const float angle = kPi + float(quarter) * kPi / 2 + float(i) * kPi / 16;
        add(middle + Point{corner * std::cos(angle), corner * std::sin(angle)});
      }
    }
    add(shape.points[1]);
    return shape;
  }

  void ReadFrame(pugi::xml_node node, std::vector<Shape>& into) {
    const Point at = Need(node, "at"), size = Need(node, "size");
    const float corner = file_.Number(node, "corner", 14);
    struct Band {
      float width, corner;
      Colour top, bottom;
    };
    const auto grey = [](int r, int g, int b) {
      return Colour{float(r) / 255, float(g) / 255, float(b) / 255, 1};
    };
    for (const Band& band :
         {Band{9, 8, grey(34, 20, 13), grey(18, 10, 8)}, Band{7, 6, grey(214, 168, 98), grey(122, 80, 38)},
          Band{4.5f, 4, grey(88, 54, 28), grey(58, 34, 18)},
          Band{1.3f, 1, grey(232, 194, 126), grey(152, 106, 56)}}) {
      const Point margin{band.width, band.width};
      into.push_back(Round(at - margin, size + margin * 2, corner + band.corner, band.top, band.bottom));
    }
    into.push_back(Round(at, size, corner, Hue(node, "top"), Hue(node, "bottom", "top")));
  }

  const DataFile& file_;
};

// --- Drawing. A band of rows is drawn at twice its size and averaged, so that edges are smooth; bands are
// drawn side by side.

constexpr int kOversampling = 2;

class Canvas {
 public:
  Canvas(int width, int top, int rows, Point origin, float scale)
      : width_(width),
        top_(top),
        rows_(rows),
        origin_(origin),
        scale_(scale),
        pixels_(std::size_t(width) * std::size_t(rows), Colour{0, 0, 0, 0}) {}

  Point ToPixels(Point p) const {
    return {(p.x - origin_.x) * scale_, (p.y - origin_.y) * scale_ - float(top_)};
  }
  float scale() const { return scale_; }
  int width() const { return width_; }
  int rows() const { return rows_; }

  void Put(int x, int y, Colour c, bool add) {
    PutMultiplied(x, y, {c.r * c.a, c.g * c.a, c.b * c.a, c.a}, add);
  }
  // Light on a ground brightens it; on nothing it is a thing of its own.
  void PutMultiplied(int x, int y, Colour c, bool add) {
    Colour& to = pixels_[std::size_t(y) * std::size_t(width_) + std::size_t(x)];
    const float keep = add ? 1 : 1 - c.a;
    to.r = std::min(1.0f, to.r * keep + c.r);
    to.g = std::min(1.0f, to.g * keep + c.g);
    to.b = std::min(1.0f, to.b * keep + c.b);
    to.a = to.a + (1 - to.a) * c.a;
  }

  void Triangle(const Point (&p)[3], const Colour (&c)[3], bool add) {
    const float area = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (p[1].y - p[0].y);
    if (std::abs(area) < 1e-4f) return;
    const float low = std::min({p[0].y, p[1].y, p[2].y}), high = std::max({p[0].y, p[1].y, p[2].y});
    const int first = std::max(0, int(std::ceil(low - 0.5f))),
              end = std::min(rows_, int(std::ceil(high - 0.5f)));
    for (int y = first; y < end; ++y) {
      // Where the row's middle crosses the edges; each edge counts from its upper end on, so that neighbours
      // meet.
      const float at = float(y) + 0.5f;
      float left = 1e9f, right = -1e9f;
      for (int i = 0; i < 3; ++i) {
        const Point a = p[i], b = p[(i + 1) % 3];
        if ((a.y <= at) == (b.y <= at)) continue;
        const float x = a.x + (b.x - a.x) * (at - a.y) / (b.y - a.y);
        left = std::min(left, x), right = std::max(right, x);
      }
      const int from = std::max(0, int(std::ceil(left - 0.5f))),
                to = std::min(width_, int(std::ceil(right - 0.5f)));
      for (int x = from; x < to; ++x) {
        const Point q{float(x) + 0.5f, at};
        const float u = ((q.x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (q.y - p[0].y)) / area;
        const float v = ((p[1].x - p[0].x) * (q.y - p[0].y) - (q.x - p[0].x) * (p[1].y - p[0].y)) / area;
        const float w = 1 - u - v;
        Put(x, y,
            {c[0].r * w + c[1].r * u + c[2].r * v, c[0].g * w + c[1].g * u + c[2].g * v,
             c[0].b * w + c[1].b * u + c[2].b * v,
             std::clamp(c[0].a * w + c[1].a * u + c[2].a * v, 0.0f, 1.0f)},
            add);
      }
    }
  }

  void Glow(Point middle, Point reach, Colour colour, bool add) {
    const Point at = ToPixels(middle), size = reach * scale_;
    if (size.x <= 0 || size.y <= 0) return;
    const int first = std::max(0, int(at.y - size.y)), end = std::min(rows_, int(at.y + size.y) + 1);
    const int from = std::max(0, int(at.x - size.x)), to = std::min(width_, int(at.x + size.x) + 1);
    for (int y = first; y < end; ++y) {
      const float dy = (float(y) + 0.5f - at.y) / size.y;
      for (int x = from; x < to; ++x) {
        const float dx = (float(x) + 0.5f - at.x) / size.x;
        const float distance = dx * dx + dy * dy;
        if (distance >= 1) continue;
        const float strength = (1 - distance) * (1 - distance) * (1 - 0.55f * std::sqrt(distance));
        Put(x, y, {colour.r, colour.g, colour.b, colour.a * strength}, add);
      }
    }
  }

  // An image around a middle, `height` units high, turned, in colours that `paint` may change.
  template <class Paint>
  void Stamp(const Image& image, Point middle, float height, float turn, bool flip, const Paint& paint) {
    if (image.width == 0) return;
    const Point at = ToPixels(middle);
    const float zoom = float(image.height) / (height * scale_);  // image pixels in one of ours
    const float cosine = std::cos(-turn * kPi / 180), sine = std::sin(-turn * kPi / 180);
    const float reach = std::hypot(float(image.width), float(image.height)) / zoom / 2 + 1;
    const int first = std::max(0, int(at.y - reach)), end = std::min(rows_, int(at.y + reach) + 1);
    const int from = std::max(0, int(at.x - reach)), to = std::min(width_, int(at.x + reach) + 1);
    for (int y = first; y < end; ++y) {
      for (int x = from; x < to; ++x) {
        const float dx = (float(x) + 0.5f - at.x) * zoom, dy = (float(y) + 0.5f - at.y) * zoom;
        const float u = (dx * cosine - dy * sine) * (flip ? -1.0f : 1.0f) + float(image.width) / 2;
        const float v = dx * sine + dy * cosine + float(image.height) / 2;
        const Colour colour = Sample(image, u - 0.5f, v - 0.5f);
        if (colour.a > 0) PutMultiplied(x, y, paint(colour), false);
      }
    }
  }

  void AverageInto(Image& image) const {
    constexpr float kShare = 255.0f / (kOversampling * kOversampling);
    for (int y = 0; y < rows_ / kOversampling; ++y) {
      std::uint8_t* to = image.At(0, top_ / kOversampling + y);
      for (int x = 0; x < image.width; ++x, to += 4) {
        Colour sum{0, 0, 0, 0};
        for (int j = 0; j < kOversampling; ++j) {
          for (int i = 0; i < kOversampling; ++i) {
            const Colour& c = pixels_[std::size_t(y * kOversampling + j) * std::size_t(width_) +
                                      std::size_t(x * kOversampling + i)];
            sum = {sum.r + c.r, sum.g + c.g, sum.b + c.b, sum.a + c.a};
          }
        }
        to[0] = std::uint8_t(sum.r * kShare + 0.5f), to[1] = std::uint8_t(sum.g * kShare + 0.5f);
        to[2] = std::uint8_t(sum.b * kShare + 0.5f), to[3] = std::uint8_t(sum.a * kShare + 0.5f);
      }
    }
  }

 private:
  static Colour Sample(const Image& image, float x, float y) {
    const int left = int(std::floor(x)), top = int(std::floor(y));
    if (left < -1 || top < -1 || left >= image.width || top >= image.height) return {0, 0, 0, 0};
    const float fx = x - float(left), fy = y - float(top);
    float sum[4] = {};
    for (int j = 0; j < 2; ++j) {
      for (int i = 0; i < 2; ++i) {
        if (left + i < 0 || top + j < 0 || left + i >= image.width || top + j >= image.height) continue;
        const float share = (i ? fx : 1 - fx) * (j ? fy : 1 - fy) / 255;
        const std::uint8_t* const from = image.At(left + i, top + j);
        for (int k = 0; k < 4; ++k) sum[k] += float(from[k]) * share;
      }
    }
    return {sum[0], sum[1], sum[2], sum[3]};
  }

  int width_, top_, rows_;
  Point origin_;
  float scale_;
  std::vector<Colour> pixels_;
};

Colour FromHex(const std::string& text) {
  const unsigned long value = std::stoul(text.substr(0, 6), nullptr, 16);
  return {float(value >> 16 & 255) / 255, float(value >> 8 & 255) / 255, float(value & 255) / 255, 1};
}

void DrawThing(Canvas& canvas, const Shape& shape, const Things& things, const Fonts& fonts) {
  const Thing* const thing = things.Find(shape.name);
  const Image& image = fonts.Emoji(thing ? thing->emoji : shape.name);
  if (image.width == 0) return;
  const float longer = float(std::max(image.width, image.height));
  const float height = shape.size * float(image.height) / longer;
  const Point at = shape.points[0];

  if (shape.tone == Tone::Missing) {
    canvas.Glow(at, {shape.size * 0.85f, shape.size * 0.85f}, {1, 0.76f, 0.42f, 0.5f}, false);
    canvas.Stamp(image, at, height, shape.turn, shape.flip, [](Colour c) {
      return Colour{0.085f * c.a, 0.055f * c.a, 0.05f * c.a, c.a * 0.93f};
    });
    return;
  }
  if (shape.shadow) {
    const Point below{shape.size * 0.05f, shape.size * 0.07f};
    canvas.Stamp(image, at + below, height, shape.turn, shape.flip, [](Colour c) {
      return Colour{0, 0, 0, c.a * 0.42f};
    });
  }
  const std::string tint_text = !shape.tint.empty() ? shape.tint : thing ? thing->tint : "";
  Colour tint = tint_text.empty() ? Colour{} : FromHex(tint_text);
  if (shape.tone == Tone::Far) tint = {tint.r * 0.47f, tint.g * 0.4f, tint.b * 0.5f, 1};
  const bool grey = thing && thing->grey;
  canvas.Stamp(image, at, height, shape.turn, shape.flip, [&](Colour c) {
    if (grey) c.r = c.g = c.b = std::min(c.a, (c.r * 0.3f + c.g * 0.59f + c.b * 0.11f) * 1.25f);
    return Colour{c.r * tint.r, c.g * tint.g, c.b * tint.b, c.a};
  });
}

void Draw(Canvas& canvas, const Shape& shape, const Things& things, const Fonts& fonts) {
  const auto colour = [&](std::size_t i) { return shape.colours[shape.colours.size() == 1 ? 0 : i]; };
  switch (shape.sort) {
    case Shape::Sort::Poly:
      for (std::size_t i = 1; i + 1 < shape.points.size(); ++i) {
        canvas.Triangle({canvas.ToPixels(shape.points[0]), canvas.ToPixels(shape.points[i]),
                         canvas.ToPixels(shape.points[i + 1])},
                        {colour(0), colour(i), colour(i + 1)}, shape.add);
      }
      break;
    case Shape::Sort::Glow:
      canvas.Glow(shape.points[0], shape.points[1], shape.colours[0], shape.add);
      break;
    case Shape::Sort::Thing:
      DrawThing(canvas, shape, things, fonts);
      break;
    case Shape::Sort::Words: {
      const Image line = fonts.Line(shape.name, shape.size * canvas.scale(), shape.italic);
      const Colour c = shape.colours[0];
      canvas.Stamp(
          line, shape.points[0], float(line.height) / canvas.scale(), shape.turn, false, [&](Colour letter) {
            return Colour{letter.a * c.r * c.a, letter.a * c.g * c.a, letter.a * c.b * c.a, letter.a * c.a};
          });
      break;
    }
  }
}

}  // namespace

Rect BoundsOf(const std::vector<Shape>& shapes) {
  Point low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  const auto include = [&](Point p) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  };
  for (const Shape& shape : shapes) {
    if (shape.sort == Shape::Sort::Poly) {
      for (const Point p : shape.points) include(p);
      continue;
    }
    Point reach =
        shape.sort == Shape::Sort::Glow ? shape.points[1] : Point{shape.size * 0.56f, shape.size * 0.56f};
    if (shape.sort == Shape::Sort::Words)
      reach = {shape.size * 0.3f * float(shape.name.size()), shape.size * 0.7f};
    if (shape.tone == Tone::Missing) reach = reach * 1.55f;
    if (shape.turn != 0) reach = reach * 1.3f;
    include(shape.points[0] - reach);
    include(shape.points[0] + reach);
  }
  return shapes.empty() ? Rect{} : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

Colour ParseColour(const DataFile& file, pugi::xml_node node, const std::string& text) {
  const bool is_hex = text.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos;
  if (!is_hex || (text.size() != 6 && text.size() != 8)) file.Fail(node, "\"" + text + "\" is no colour");
  Colour colour = FromHex(text);
  if (text.size() == 8) colour.a = float(std::stoul(text.substr(6), nullptr, 16)) / 255;
  return colour;
}

Drawing ReadDrawing(const DataFile& file, pugi::xml_node object) {
  Drawing drawing;
  Reader(file).Read(object, {}, drawing.shapes);
  drawing.bounds = BoundsOf(drawing.shapes);
  return drawing;
}

Drawing DrawThing(const std::string& name, float size) {
  Shape shape;
  shape.sort = Shape::Sort::Thing;
  shape.name = name;
  shape.points = {{0, 0}};
  shape.size = size;
  return {{shape}, BoundsOf({shape})};
}

Image Rasterise(const Drawing& drawing, const Things& things, const Fonts& fonts, float density) {
  const int width = std::max(1, int(std::ceil(drawing.bounds.w * density)));
  const int height = std::max(1, int(std::ceil(drawing.bounds.h * density)));
  Image image(width, height);
  constexpr int kBand = 48;
  const auto draw_band = [&](int top) {
    const int rows = std::min(kBand, height - top);
    Canvas canvas(width * kOversampling, top * kOversampling, rows * kOversampling,
                  {drawing.bounds.x, drawing.bounds.y}, density * kOversampling);
    for (const Shape& shape : drawing.shapes) Draw(canvas, shape, things, fonts);
    canvas.AverageInto(image);
  };
  std::vector<std::future<void>> bands;
  const bool is_large = width * height > 300 * 300;
  for (int top = 0; top < height; top += kBand) {
    if (is_large) {
      bands.push_back(std::async(std::launch::async, draw_band, top));
    } else {
      draw_band(top);
    }
  }
  for (std::future<void>& band : bands) band.get();
  return image;
}
