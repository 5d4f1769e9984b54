/*
 * Turns the shapes written in an XML element into a list of Shape values, and such a list into
 * pixels. ReadDrawing lets Reader walk the elements, failing at the first mistake, and then
 * measures the result with BoundsOf. Rasterise hands the shapes to a Painter, which fetches and
 * scales the pictures and keeps the strokes as closures; one or more threads then replay them
 * strip by strip, each on a Canvas of its own. Order matters throughout, as a later shape lies on
 * an earlier one. Places are in layout units with y growing downwards, and density turns them into
 * pixels.
 */
#include "runtime/drawing.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <functional>
#include <iterator>
#include <memory>
#include <numbers>
#include <random>
#include <sstream>
#include <thread>
#include <unordered_map>

namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kLargestPicture = 4096;     // in layout units
constexpr Point kShadowDrop{0.05f, 0.07f};  // as parts of a thing's size
constexpr float kMissingGlow = 0.85f;

// The names of the shapes and the attributes each may have; Read allows "add" for all of them.
// ReadShape takes a name without a branch of its own for words, so a new entry here needs a branch
// there.
const std::unordered_map<std::string, std::string> kAttributes{
    {"poly", "points colours"},
    {"blob", "points top bottom left right"},
    {"fade", "at size top bottom left right"},
    {"round", "at size corner top bottom"},
    {"frame", "at size corner top bottom"},
    {"oval", "at size middle edge"},
    {"glow", "at size colour"},
    {"shade", "at size colour"},
    {"beam", "from to width top bottom"},
    {"thing", "name emoji at size turn flip shadow tone tint"},
    {"words", "at letters colour italic"},
    {"repeat", "times step"},
    {"scatter", "of seed at size step small large turn flip shadow tone tint"},
};

Colour Mix(Colour a, Colour b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

Colour FromHex(const std::string& text) {
  // Six digits get an opaque "ff" behind them, so the value is rrggbbaa: "6b452b" becomes
  // 6b452bff, and red is 0x6b = 107, or about 0.42. The text must be 6 or 8 hex digits;
  // ParseColour makes sure of that before it calls.
  const unsigned long value = std::stoul(text.size() == 8 ? text : text + "ff", nullptr, 16);
  const auto part = [value](int shift) { return float(value >> shift & 255) / 255; };
  return {part(24), part(16), part(8), part(0)};
}

Shape Box(Point at, Point size, const std::vector<Colour>& colours) {
  Shape shape;
  // Clockwise from the top left. The colours must follow the same order, which is why a sideways
  // fade passes a, b, b, a.
  shape.points = {at, {at.x + size.x, at.y}, at + size, {at.x, at.y + size.y}};
  shape.colours = colours;
  return shape;
}

Shape RoundBox(Point at, Point size, float corner, Colour top, Colour bottom) {
  Shape shape;
  const auto add = [&](Point p) {
    shape.points.push_back(p);
    shape.colours.push_back(Mix(top, bottom, std::clamp((p.y - at.y) / size.y, 0.0f, 1.0f)));
  };
  // Larger corners would make the arcs cross: a box of 20 by 10 with a corner of 14 gets 5.
  corner = std::min({corner, size.x / 2, size.y / 2});
  add(at + size * 0.5f);
  for (int quarter = 0; quarter < 4; ++quarter) {
    const Point middle{quarter == 0 || quarter == 3 ? at.x + corner : at.x + size.x - corner,
                       quarter < 2 ? at.y + corner : at.y + size.y - corner};
    for (int i = 0; i <= 8; ++i) {
      // Angles grow clockwise, since y points down: quarter 0 goes round the top left corner from
      // the left edge to the top one, followed by top right, bottom right and bottom left.
      const float angle = kPi + float(quarter) * kPi / 2 + float(i) * kPi / 16;
      add(middle + Point{corner * std::cos(angle), corner * std::sin(angle)});
    }
  }
  // The fan needs its first rim point again to close, which makes 1 + 4 * 9 + 1 = 38 points.
  add(shape.points[1]);
  return shape;
}

Shape Oval(Point at, Point reach, Colour middle, Colour edge) {
  constexpr int kCorners = 48;
  Shape shape;
  shape.points = {at};
  shape.colours = {middle};
  // Runs up to 48 inclusive, so that the last rim point falls on the first and closes the fan.
  // `reach` is half the width and half the height.
  for (int i = 0; i <= kCorners; ++i) {
    const float angle = float(i) * 2 * kPi / kCorners;
    shape.points.push_back(at + Point{reach.x * std::cos(angle), reach.y * std::sin(angle)});
    shape.colours.push_back(edge);
  }
  return shape;
}

// A closed curve through the points, filled from their middle.
Shape Blob(const std::vector<Point>& points, Colour from, Colour to, bool sideways) {
  constexpr int kSteps = 8;
  const std::size_t count = points.size();
  Shape shape;
  Point middle;
  for (const Point p : points) middle = middle + p * (1 / float(count));
  shape.points = {middle};
  // Each round is a Catmull-Rom curve from b to c, with a and d shaping its ends; at t = 0 it is
  // exactly b, so the outline passes through the given points. The round with i == count adds the
  // first point again to close it: 5 points give 1 + 5 * 8 + 1 = 42. Adding count before taking 1
  // away keeps the unsigned index from wrapping.
  for (std::size_t i = 0; i <= count; ++i) {
    const Point a = points[(i + count - 1) % count], b = points[i % count], c = points[(i + 1) % count],
                d = points[(i + 2) % count];
    for (int step = 0; step < (i == count ? 1 : kSteps); ++step) {
      const float t = float(step) / kSteps;
      shape.points.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                              (b * 3 - a - c * 3 + d) * (t * t * t)) *
                             0.5f);
    }
  }
  const auto place = [sideways](Point p) { return sideways ? p.x : p.y; };
  // The curve can swing out beyond the given points, so the colours are spread over its own
  // extent. The lower limit of length avoids a division by zero when it has none.
  const auto [low, high] = std::minmax_element(shape.points.begin(), shape.points.end(),
                                               [&](Point p, Point q) { return place(p) < place(q); });
  const float start = place(*low), length = std::max(0.001f, place(*high) - start);
  for (const Point p : shape.points) shape.colours.push_back(Mix(from, to, (place(p) - start) / length));
  return shape;
}

Shape Beam(Point from, Point to, float width, Colour top, Colour bottom) {
  const Point way = to - from;
  const float length = std::max(0.001f, std::hypot(way.x, way.y));
  // At right angles to the beam and half its width long: from (0, 0) to (10, 0) with a width of 4
  // it is (0, 2), so the top colour lies along y = -2. A beam going from right to left has that
  // colour on its lower side.
  const Point side{-way.y / length * width / 2, way.x / length * width / 2};
  Shape shape;
  shape.points = {from - side, to - side, to + side, from + side};
  shape.colours = {top, top, bottom, bottom};
  return shape;
}

// Everything with straight or round edges becomes a fan of coloured corners.
class Reader {
 public:
  explicit Reader(const DataFile& file) : file_(file) {}

  // Appends the shapes of `parent` in the order of the file, moved by `offset`. Elements with an
  // underscore in their name are passed over; other unknown ones fail.
  void Read(pugi::xml_node parent, Point offset, std::vector<Shape>& into) {
    for (const pugi::xml_node node : parent.children()) {
      const std::string kind = node.name();
      if (node.type() != pugi::node_element || kind.find('_') != std::string::npos) continue;
      const auto attributes = kAttributes.find(kind);
      if (attributes == kAttributes.end()) file_.Fail(node, "there is no shape <" + kind + ">");
      file_.AllowOnly(node, attributes->second + " add");
      if (kind == "repeat") {
        const Point step = Pair(node, "step");
        const float times = file_.Number(node, "times", 0);
        if (times < 1 || times > 1000) file_.Fail(node, "times is not between 1 and 1000");
        // The children are read anew for each copy, the first one unmoved. Nested repeats add up
        // their offsets, and a scatter inside starts from the same seed each time, so its copies
        // look alike.
        for (int i = 0; i < int(times); ++i) Read(node, offset + step * float(i), into);
        continue;
      }
      const std::size_t first = into.size();
      ReadShape(kind, node, into);
      for (std::size_t i = first; i < into.size(); ++i) {
        Shape& shape = into[i];
        shape.add = file_.Flag(node, "add", shape.add);
        // Only in a poly is each point a place. The second point of a glow is its reach and must
        // not be moved.
        const std::size_t places = shape.sort == Shape::Sort::Poly ? shape.points.size() : 1;
        for (std::size_t p = 0; p < places; ++p) shape.points[p] = shape.points[p] + offset;
      }
    }
  }

 private:
  void Need(pugi::xml_node node, const char* attribute) {
    if (!node.attribute(attribute)) file_.Fail(node, std::string("<") + node.name() + "> needs " + attribute);
  }
  Point Pair(pugi::xml_node node, const char* attribute) {
    Need(node, attribute);
    return *file_.Pair(node, attribute);
  }
  Point Size(pugi::xml_node node) {
    const Point size = Pair(node, "size");
    if (size.x < 0 || size.y < 0) file_.Fail(node, "size is less than nothing");
    return size;
  }
  Colour Hue(pugi::xml_node node, const char* attribute, const char* otherwise = nullptr) {
    // `otherwise` names another attribute: without "bottom", the colour of "top" serves for both
    // ends. When both are missing, the fault names the latter.
    if (!node.attribute(attribute) && otherwise) return Hue(node, otherwise);
    Need(node, attribute);
    return ParseColour(file_, node, node.attribute(attribute).value());
  }

  void ReadShape(const std::string& kind, pugi::xml_node node, std::vector<Shape>& into) {
    if (kind == "poly") {
      into.push_back(ReadPoly(node));
    } else if (kind == "blob") {
      const bool sideways = node.attribute("left");
      const Colour from = Hue(node, sideways ? "left" : "top");
      const Colour to = sideways ? Hue(node, "right", "left") : Hue(node, "bottom", "top");
      into.push_back(Blob(Points(node), from, to, sideways));
    } else if (kind == "fade") {
      const bool sideways = node.attribute("left");
      const Colour a = Hue(node, sideways ? "left" : "top");
      const Colour b = sideways ? Hue(node, "right", "left") : Hue(node, "bottom", "top");
      into.push_back(
          Box(Pair(node, "at"), Size(node), sideways ? std::vector{a, b, b, a} : std::vector{a, a, b, b}));
    } else if (kind == "round") {
      into.push_back(RoundBox(Pair(node, "at"), Size(node), file_.Number(node, "corner", 12),
                              Hue(node, "top"), Hue(node, "bottom", "top")));
    } else if (kind == "frame") {
      ReadFrame(node, into);
    } else if (kind == "oval") {
      into.push_back(Oval(Pair(node, "at"), Size(node), Hue(node, "middle"), Hue(node, "edge", "middle")));
    } else if (kind == "glow" || kind == "shade") {
      Shape& shape = into.emplace_back();
      shape.sort = Shape::Sort::Glow;
      shape.points = {Pair(node, "at"), Size(node)};
      shape.colours = {Hue(node, "colour")};
      shape.add = kind == "glow";
    } else if (kind == "beam") {
      into.push_back(Beam(Pair(node, "from"), Pair(node, "to"), file_.Number(node, "width", 10),
                          Hue(node, "top"), Hue(node, "bottom", "top")));
    } else if (kind == "thing") {
      const std::string name = file_.Word(node, "name", file_.Word(node, "emoji"));
      if (name.empty()) file_.Fail(node, "a thing needs a name or an emoji");
      into.push_back(ReadThing(file_, node, name, Pair(node, "at"), file_.Number(node, "size", 60)));
    } else if (kind == "scatter") {
      ReadScatter(node, into);
    } else {  // words
      Shape& shape = into.emplace_back();
      shape.sort = Shape::Sort::Words;
      shape.points = {Pair(node, "at")};
      shape.colours = {Hue(node, "colour")};
      shape.name = node.text().get();
      shape.size = file_.Number(node, "letters", 18);
      shape.italic = file_.Flag(node, "italic", false);
    }
  }

  std::vector<Point> Points(pugi::xml_node node) {
    const std::vector<float> numbers = file_.Numbers(node, "points");
    if (numbers.size() < 6 || numbers.size() % 2 != 0) {
      file_.Fail(node, std::string("a ") + node.name() + " needs three corners or more, each with x and y");
    }
    std::vector<Point> points;
    for (std::size_t i = 0; i < numbers.size(); i += 2) points.push_back({numbers[i], numbers[i + 1]});
    return points;
  }

  Shape ReadPoly(pugi::xml_node node) {
    Shape shape;
    shape.points = Points(node);
    std::istringstream words(file_.Word(node, "colours"));
    for (std::string word; words >> word;) shape.colours.push_back(ParseColour(file_, node, word));
    if (shape.colours.size() != 1 && shape.colours.size() != shape.points.size()) {
      file_.Fail(node, "a poly needs one colour, or one for each corner");
    }
    return shape;
  }

  // One thing in each cell of a grid, shaken out of place. They are dealt like cards, so that like things lie
  // far apart.
  void ReadScatter(pugi::xml_node node, std::vector<Shape>& into) {
    std::istringstream words(file_.Word(node, "of"));
    const std::vector<std::string> things{std::istream_iterator<std::string>(words), {}};
    if (things.empty()) file_.Fail(node, "there is nothing to scatter");
    const Point corner = Pair(node, "at"), size = Size(node);
    const float step = file_.Number(node, "step", 80), turn = file_.Number(node, "turn", 50);
    const float small = file_.Number(node, "small", 80), large = file_.Number(node, "large", small);
    // Limits the grid to about 2000 cells: 800 by 600 with a step of 20 makes 1200, while a step
    // of 10 would make 4800 and fails.
    if (step <= 0 || size.x * size.y > 2000 * step * step) file_.Fail(node, "step is too small");
    // The same seed deals the same picture only while the calls to random keep their order and
    // number. What shuffle does with them is up to the standard library, so another one may deal
    // differently.
    std::mt19937 random(std::uint32_t(file_.Number(node, "seed", 1)));
    const auto between = [&random](float low, float high) {
      return low + (high - low) * float(random()) / float(std::mt19937::max());
    };

    std::vector<std::string> deck;
    // Whole cells only: a width of 250 with a step of 80 gives 3 columns. Without columns the loop
    // doesn't run, so it never divides by zero.
    const int columns = int(size.x / step), rows = int(size.y / step);
    for (int cell = 0; cell < columns * rows; ++cell) {
      // A round deals the whole list before a thing comes again; one named twice in "of" comes
      // twice as often.
      if (deck.empty()) {
        deck = things;
        std::shuffle(deck.begin(), deck.end(), random);
      }
      const int row = cell / columns, column = cell % columns;
      const Point shake{between(-0.3f, 0.3f), between(-0.3f, 0.3f)};
      // Odd rows are shifted to the right. Even with the shake, a middle stays in its own cell:
      // 0.05 to 0.65 across in even rows, 0.35 to 0.95 in odd ones, and 0.2 to 0.8 down.
      const Point middle{float(column) + (row % 2 == 0 ? 0.35f : 0.65f), float(row) + 0.5f};
      Shape shape =
          ReadThing(file_, node, deck.back(), corner + (middle + shake) * step, between(small, large));
      // For a scatter, turn is the limit to both sides, so this replaces what ReadThing took from
      // the same attribute.
      shape.turn = between(-turn, turn);
      into.push_back(shape);
      deck.pop_back();
    }
  }

  // Dark wood, brass, wood and a bright line, each lying on the one before.
  void ReadFrame(pugi::xml_node node, std::vector<Shape>& into) {
    struct Band {
      float width, corner;
      const char *top, *bottom;
    };
    const Point at = Pair(node, "at"), size = Size(node);
    const float corner = file_.Number(node, "corner", 14);
    // Widest first, since each box covers the middle of the one before. What stays visible is the
    // difference: 9 - 7 = 2 units of the first, then 2.5, 3.2 and 1.3. The frame thus lies outside
    // of `size`, 9 units on each side.
    for (const Band& band : {Band{9, 8, "22140d", "120a08"}, Band{7, 6, "d6a862", "7a5026"},
                             Band{4.5f, 4, "58361c", "3a2212"}, Band{1.3f, 1, "e8c27e", "986a38"}}) {
      const Point margin{band.width, band.width};
      into.push_back(RoundBox(at - margin, size + margin * 2, corner + band.corner, FromHex(band.top),
                              FromHex(band.bottom)));
    }
    into.push_back(RoundBox(at, size, corner, Hue(node, "top"), Hue(node, "bottom", "top")));
  }

  const DataFile& file_;
};

// --- From shapes to pixels. What needs a font is fetched once; then the rows are drawn side by side.

class Painter {
 public:
  Painter(const Things& things, const Fonts& fonts, float density)
      : things_(things), fonts_(fonts), density_(density) {}

  // This changes strokes_, so it must be done before Paint runs on other threads. A poly is kept
  // by reference, so the shapes must live on until the last Paint.
  void Add(const Shape& shape) {
    switch (shape.sort) {
      case Shape::Sort::Poly:
        strokes_.push_back([&shape](Canvas& canvas) { canvas.Fan(shape.points, shape.colours, shape.add); });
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

  // Can run on several threads at once: it changes nothing in the painter, and each caller brings
  // its own canvas.
  void Paint(Canvas& canvas) const {
    for (const auto& stroke : strokes_) stroke(canvas);
  }

 private:
  using Picture = std::shared_ptr<const Image>;

  void AddGlow(Point middle, Point reach, Colour colour, bool light) {
    strokes_.push_back([=](Canvas& canvas) { canvas.Glow(middle, reach, colour, light); });
  }
  void AddStamp(const Picture& picture, const Canvas::Place& place, const Canvas::Dye& dye) {
    strokes_.push_back([=](Canvas& canvas) { canvas.Stamp(*picture, place, dye); });
  }

  void AddWords(const Shape& shape) {
    if (shape.size <= 0) return;
    const auto line = std::make_shared<Image>(fonts_.Line(shape.name, shape.size * density_, shape.italic));
    // The line is drawn in pixels, but Place wants layout units: 48 pixels at a density of 2 are
    // 24 units.
    AddStamp(line, {shape.points[0], float(line->height) / density_, shape.turn},
             {.colour = shape.colours[0], .flat = true});
  }

  // Draws a thing that has no picture as a box with its name. Only name, size and place are used;
  // turn, tone and shadow have no effect.
  void AddTile(const Shape& thing) {
    for (Shape part : DrawTile(thing.name, {thing.size, thing.size}).shapes) {
      for (Point& point : part.points) point = point + thing.points[0];
      if (part.sort == Shape::Sort::Words) {
        AddWords(part);
      } else {
        strokes_.push_back([part](Canvas& canvas) { canvas.Fan(part.points, part.colours, false); });
      }
    }
  }

  void AddThing(const Shape& shape) {
    const Thing* const thing = things_.Find(shape.name);
    const Image& emoji = fonts_.Emoji(thing ? thing->emoji : shape.name);
    if (emoji.width == 0) return AddTile(shape);
    const float share = shape.size / float(std::max(emoji.width, emoji.height));
    const Point size{float(emoji.width) * share, float(emoji.height) * share};
    // Much smaller than the font has it, it would lose its thin lines.
    const Point pixels = size * (2 * density_);
    // The canvas is twice as fine as the picture, hence the 2 above. An emoji of 136 by 128 at
    // size 60 is 60 by about 56.5 units; at density 1 that makes 112 pixels in height, less than
    // 128, so it is shrunk. It is not enlarged here.
    const Picture picture = std::make_shared<Image>(
        pixels.y < float(emoji.height) ? Scale(emoji, std::max(1, int(pixels.x)), std::max(1, int(pixels.y)))
                                       : emoji);

    const Canvas::Place place{shape.points[0], size.y, shape.turn, shape.flip};
    if (shape.tone == Tone::Missing) {
      const float reach = shape.size * kMissingGlow;
      AddGlow(place.middle, {reach, reach}, {1, 0.76f, 0.42f, 0.5f}, false);
      AddStamp(picture, place, {.colour = {0.091f, 0.059f, 0.054f, 0.93f}, .flat = true});
      return;
    }
    // The shadow goes first to lie below the thing. At size 100 it is moved 5 units right and 7
    // down, whichever way the thing is turned.
    if (shape.shadow) {
      Canvas::Place below = place;
      below.middle = below.middle + kShadowDrop * shape.size;
      AddStamp(picture, below, {.colour = {0, 0, 0, 0.42f}, .flat = true});
    }
    const std::string own_tint = thing ? thing->tint : "";
    // The shape's own tint goes before that of the thing. FromHex checks nothing, so a thing's
    // tint must be empty or have 6 or 8 hex digits.
    const std::string& tint = shape.tint.empty() ? own_tint : shape.tint;
    Colour colour = tint.empty() ? Colour{} : FromHex(tint);
    if (shape.tone == Tone::Far) colour = {colour.r * 0.47f, colour.g * 0.4f, colour.b * 0.5f, colour.a};
    AddStamp(picture, place, {.colour = colour, .grey = thing && thing->grey});
  }

  const Things& things_;
  const Fonts& fonts_;
  const float density_;
  std::vector<std::function<void(Canvas&)>> strokes_;
};

}  // namespace

Shape ReadThing(const DataFile& file, pugi::xml_node node, const std::string& name, Point at, float size) {
  Shape shape;
  shape.sort = Shape::Sort::Thing;
  shape.name = name;
  shape.points = {at};
  shape.size = size;
  if (size <= 0) file.Fail(node, "a thing needs a size");
  shape.turn = file.Number(node, "turn", 0);
  shape.flip = file.Flag(node, "flip", false);
  shape.shadow = file.Flag(node, "shadow", true);
  shape.tint = file.Word(node, "tint");
  // The colour itself isn't needed yet. Parsing it here makes a bad tint fail with its line,
  // before AddThing passes it to FromHex.
  if (!shape.tint.empty()) ParseColour(file, node, shape.tint);
  const std::string tone = file.Word(node, "tone", "bright");
  if (tone != "bright" && tone != "far" && tone != "missing") file.Fail(node, "there is no tone " + tone);
  shape.tone = tone == "far" ? Tone::Far : tone == "missing" ? Tone::Missing : Tone::Bright;
  return shape;
}

Drawing DrawThing(const std::string& name, float size) {
  Shape shape;
  shape.sort = Shape::Sort::Thing;
  shape.name = name;
  shape.points = {{0, 0}};
  shape.size = size;
  return {{shape}, BoundsOf({shape}), {-size / 2, -size / 2, size, size}};
}

Drawing DrawTile(const std::string& name, Point size) {
  const Point corner = size * -0.5f;
  const Colour top = FromHex("6b452b"), bottom = FromHex("3d261a");
  Shape label;
  label.sort = Shape::Sort::Words;
  label.points = {{0, 0}};
  label.colours = {FromHex("f5e0b2")};
  label.name = name;
  // Letters are taken to be half as wide as high, with room for one more: 11 letters on a width of
  // 60 give 60 / 6 = 10, while 4 would give 24 and are held at 22. size() counts bytes, so letters
  // outside ASCII make the label smaller.
  label.size = std::clamp(size.x / (float(name.size() + 1) * 0.5f), 3.0f, 22.0f);
  return {{Box(corner, size, {top, top, bottom, bottom}), label}, {corner.x, corner.y, size.x, size.y}};
}

// How far a shape that is no fan reaches to each side of its middle.
static Point ReachOf(const Shape& shape) {
  if (shape.sort == Shape::Sort::Glow) return shape.points[1];
  // Nearly as wide as the widest capitals.
  if (shape.sort == Shape::Sort::Words) {
    return {shape.size * 0.4f * float(shape.name.size()), shape.size * 0.8f};
  }
  if (shape.tone == Tone::Missing) return Point{kMissingGlow, kMissingGlow} * shape.size;
  const float angle = shape.turn * kPi / 180;
  // Half the width of a turned square: 0.5 of the size at 0 degrees, about 0.71 at 45.
  const float half = (std::abs(std::cos(angle)) + std::abs(std::sin(angle))) / 2;
  // The shadow falls to the right and down, but is allowed for on both sides, as BoundsOf uses one
  // reach for both.
  return (Point{half, half} + (shape.shadow ? kShadowDrop : Point{})) * shape.size;
}

Rect BoundsOf(const std::vector<Shape>& shapes) {
  if (shapes.empty()) return {};
  Point low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  const auto include = [&](Point p) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  };
  for (const Shape& shape : shapes) {
    if (shape.sort == Shape::Sort::Poly) {
      for (const Point p : shape.points) include(p);
    } else {
      include(shape.points[0] - ReachOf(shape));
      include(shape.points[0] + ReachOf(shape));
    }
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Colour ParseColour(const DataFile& file, pugi::xml_node node, const std::string& text) {
  // stoul would throw an error without file and line, so the text is checked first. An empty one
  // passes this test and fails by its length.
  const bool is_hex = text.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos;
  if (!is_hex || (text.size() != 6 && text.size() != 8)) file.Fail(node, "\"" + text + "\" is no colour");
  return FromHex(text);
}

Drawing ReadDrawing(const DataFile& file, pugi::xml_node object) {
  Drawing drawing;
  Reader(file).Read(object, {}, drawing.shapes);
  drawing.bounds = BoundsOf(drawing.shapes);
  if (std::max(drawing.bounds.w, drawing.bounds.h) > kLargestPicture) {
    file.Fail(object, "the picture is larger than any screen");
  }
  return drawing;
}

Image Rasterise(const Drawing& drawing, const Things& things, const Fonts& fonts, float density) {
  Painter painter(things, fonts, density);
  // Fonts and things are used only here, before the helpers start; the strokes themselves no
  // longer need them.
  for (const Shape& shape : drawing.shapes) painter.Add(shape);

  Image image(std::max(1, int(std::ceil(drawing.bounds.w * density))),
              std::max(1, int(std::ceil(drawing.bounds.h * density))));
  constexpr int kRows = 16;
  std::atomic<int> next = 0;
  const auto work = [&] {
    Canvas canvas(image.width, kRows, {drawing.bounds.x, drawing.bounds.y}, density);
    // next hands out each strip once: a height of 40 gives 0, 16 and 32, and a thread that gets 48
    // stops. The strips don't overlap, so the threads write to different rows.
    for (int top = kRows * next++; top < image.height; top = kRows * next++) {
      canvas.Begin(top);
      painter.Paint(canvas);
      canvas.Finish(image);
    }
  };
  const bool is_large = image.width * image.height > 300 * 300;
  std::vector<std::jthread> helpers;
  // i starts at 1 because this thread works, too: a count of 8 means 7 helpers. An unknown count
  // is reported as 0 and gives none.
  for (unsigned i = 1; is_large && i < std::thread::hardware_concurrency(); ++i) helpers.emplace_back(work);
  work();
  // The helpers write into image and use next and painter, so they must be done before the return
  // hands the image on.
  helpers.clear();  // waits for them
  return image;
}
