/*
 * Turns the XML elements below an object into Shape values and measures the whole. ReadDrawing
 * hands the object to a Reader, whose Read takes the children one by one: ReadElement checks the
 * attributes, ReadShape builds the shapes, and Read is called again for what lies inside of a
 * shape or is to be repeated. An error raised by Fail ends the element it belongs to, while its
 * neighbours are still read. The Reader holds references to the file and the kinds and a pointer
 * to the figures, so these must outlive it.
 */
#include <algorithm>
#include <cmath>
#include <cstring>
#include <iterator>
#include <sstream>
#include <unordered_map>

#include "runtime/figures.h"
#include "runtime/heaps.h"
#include "runtime/log.h"
#include "runtime/shapes.h"

namespace {

constexpr float kLargestPicture = 4096;  // in layout units

// The elements that can be drawn, each with the attributes it may have; ReadElement appends `add`
// to every list. A new shape needs an entry here and a branch in ReadShape, since the last branch
// there takes whatever is left over as words.
const std::unordered_map<std::string, std::string> kShapeAttributes{
    {"poly", "points colours"},
    {"blob", "points top bottom left right"},
    {"fade", "at size top bottom left right"},
    {"round", "at size corner top bottom"},
    {"frame", "at size corner top bottom"},
    {"paper", "at size seed top bottom"},
    {"oval", "at size middle edge"},
    {"glow", "at size colour"},
    {"shade", "at size colour"},
    {"limb", "points light dark"},
    {"beam", "from to width top bottom"},
    {"part", "name at size turn flip tint"},
    {"thing", "name emoji at size turn flip shadow tone tint stand"},
    {"words", "at letters colour italic"},
    {"repeat", "times step"},
    {"scatter", "of but seed at size within stand step small large turn flip shadow tone tint"},
    {"shelf", "of large but boxes seed at size top bottom tint"},
};

// Everything with straight or round edges becomes a fan of coloured corners.
class Reader {
 public:
  Reader(const DataFile& file, const Figures* figures, const Kinds& kinds)
      : file_(file), figures_(figures), kinds_(kinds) {}

  // What can't be read is told, and the rest is drawn without it.
  std::vector<Shape> Read(pugi::xml_node parent) {
    std::vector<Shape> all;
    for (const pugi::xml_node node : parent.children()) {
      // Text between the elements is skipped too. Without the test for an underscore, ReadElement
      // would fail on a nested object as an unknown shape.
      if (node.type() != pugi::node_element || std::strchr(node.name(), '_')) continue;
      // The shapes join the list only once the whole element has been read, so one that fails
      // halfway leaves nothing behind. A bad child inside of a poly is caught by the inner Read,
      // and the poly itself stays.
      Attempt([&] {
        std::vector<Shape> shapes = ReadElement(node);
        std::move(shapes.begin(), shapes.end(), std::back_inserter(all));
      });
    }
    return all;
  }

 private:
  std::vector<Shape> ReadElement(pugi::xml_node node) {
    const std::string kind = node.name();
    const auto attributes = kShapeAttributes.find(kind);
    if (attributes == kShapeAttributes.end()) file_.Fail(node, "there is no shape <" + kind + ">");
    file_.AllowOnly(node, attributes->second + " add");
    // The children of a repeat are the shapes to draw, so it must leave before the code below
    // takes them for something lying inside of a shape.
    if (kind == "repeat") return Repeat(node);
    std::vector<Shape> shapes;
    ReadShape(kind, node, shapes);
    // What ReadShape chose is the default: a glow stays light and a shade stays shadow unless the
    // element says otherwise.
    for (Shape& shape : shapes) shape.add = file_.Flag(node, "add", shape.add);
    // The text of words is a child node as well, and must not be read as shapes.
    if (!node.first_child() || kind == "words") return shapes;
    // `inside` belongs to one Poly. A frame, for example, makes five shapes, so it would not be
    // clear which of them should hold the children.
    if (shapes.size() != 1 || shapes[0].sort != Shape::Sort::Poly) {
      file_.Fail(node, "nothing can lie inside of a <" + kind + ">");
    }
    shapes[0].inside = Read(node);
    return shapes;
  }

  // The first copy stays where it is, and copy i is moved by i steps: 19 times with a step of "74
  // 0" puts the last one 18 * 74 = 1332 units to the right. A fraction in `times` is dropped, so
  // 2.7 gives two copies.
  std::vector<Shape> Repeat(pugi::xml_node node) {
    const Point step = Pair(node, "step");
    const float times = file_.Number(node, "times", 0);
    if (times < 1 || times > 1000) file_.Fail(node, "times is not between 1 and 1000");
    const std::vector<Shape> once = Read(node);
    std::vector<Shape> shapes;
    for (int i = 0; i < int(times); ++i) {
      // Each copy starts from the unmoved shape, because PlaceShape changes its argument and the
      // steps would otherwise add up.
      for (Shape shape : once) {
        PlaceShape(shape, {.at = step * float(i)});
        shapes.push_back(std::move(shape));
      }
    }
    return shapes;
  }
  void Need(pugi::xml_node node, const char* attribute) {
    if (!node.attribute(attribute)) file_.Fail(node, std::string("<") + node.name() + "> needs " + attribute);
  }
  // The file's Pair gives an optional, which is taken here without a test, so Need has to come
  // first.
  Point Pair(pugi::xml_node node, const char* attribute) {
    Need(node, attribute);
    return *file_.Pair(node, attribute);
  }
  // Zero passes here; ReadShelf, which needs more, tests again.
  Point Size(pugi::xml_node node) {
    const Point size = Pair(node, "size");
    if (size.x < 0 || size.y < 0) file_.Fail(node, "size is less than nothing");
    return size;
  }
  // `otherwise` is the name of a second attribute, not a colour: without `bottom`, Hue(node,
  // "bottom", "top") gives the colour of `top`, and the shape has one even colour. With neither
  // there, the error names the second.
  Colour Hue(pugi::xml_node node, const char* attribute, const char* otherwise = nullptr) {
    if (!node.attribute(attribute) && otherwise) return Hue(node, otherwise);
    Need(node, attribute);
    return ParseColour(file_, node, node.attribute(attribute).value());
  }

  // A text without words gives an empty list and no error. ReadPoly turns that down by its count;
  // ReadShelf passes it on.
  std::vector<Colour> Colours(pugi::xml_node node, const char* attribute) {
    std::vector<Colour> colours;
    std::istringstream words(file_.Word(node, attribute));
    for (std::string word; words >> word;) colours.push_back(ParseColour(file_, node, word));
    return colours;
  }

  // Appends one shape or several to `into`. ReadElement has looked up `kind` before, so nothing
  // unknown gets here.
  void ReadShape(const std::string& kind, pugi::xml_node node, std::vector<Shape>& into) {
    if (kind == "poly") {
      into.push_back(ReadPoly(node));
    } else if (kind == "blob") {
      // `left` alone decides the direction; when it is there, `top` and `bottom` are not looked
      // at.
      const bool sideways = node.attribute("left");
      const Colour from = Hue(node, sideways ? "left" : "top");
      const Colour to = sideways ? Hue(node, "right", "left") : Hue(node, "bottom", "top");
      into.push_back(Blob(Points(node), from, to, sideways));
    } else if (kind == "fade") {
      const bool sideways = node.attribute("left");
      const Colour a = Hue(node, sideways ? "left" : "top");
      const Colour b = sideways ? Hue(node, "right", "left") : Hue(node, "bottom", "top");
      // The colours go around the box from the top left corner: top left, top right, bottom right,
      // bottom left. So a, b, b, a runs from left to right, and a, a, b, b from top to bottom.
      into.push_back(
          Box(Pair(node, "at"), Size(node), sideways ? std::vector{a, b, b, a} : std::vector{a, a, b, b}));
    } else if (kind == "round") {
      into.push_back(RoundBox(Pair(node, "at"), Size(node), file_.Number(node, "corner", 12),
                              Hue(node, "top"), Hue(node, "bottom", "top")));
    } else if (kind == "frame") {
      ReadFrame(node, into);
    } else if (kind == "paper") {
      const auto seed = unsigned(file_.Number(node, "seed", 1));
      const std::vector<Shape> sheet =
          Paper(Pair(node, "at"), Size(node), seed, Hue(node, "top"), Hue(node, "bottom", "top"));
      into.insert(into.end(), sheet.begin(), sheet.end());
    } else if (kind == "oval") {
      into.push_back(Oval(Pair(node, "at"), Size(node), Hue(node, "middle"), Hue(node, "edge", "middle")));
    } else if (kind == "glow" || kind == "shade") {
      // The shape is in the list before its attributes are read. If one of them fails, ReadElement
      // throws away the whole list with it.
      Shape& shape = into.emplace_back();
      shape.sort = Shape::Sort::Glow;
      shape.points = {Pair(node, "at"), Size(node)};
      shape.colours = {Hue(node, "colour")};
      shape.add = kind == "glow";
    } else if (kind == "limb") {
      into.push_back(ReadLimb(node));
    } else if (kind == "part") {
      ReadPart(node, into);
    } else if (kind == "beam") {
      into.push_back(Beam(Pair(node, "from"), Pair(node, "to"), file_.Number(node, "width", 10),
                          Hue(node, "top"), Hue(node, "bottom", "top")));
    } else if (kind == "thing") {
      // With both attributes there, `name` wins.
      const std::string name = file_.Word(node, "name", file_.Word(node, "emoji"));
      if (name.empty()) file_.Fail(node, "a thing needs a name or an emoji");
      into.push_back(ReadThing(file_, node, name, Pair(node, "at"), file_.Number(node, "size", 60)));
    } else if (kind == "scatter") {
      ReadScatter(node, into);
    } else if (kind == "shelf") {
      ReadShelf(node, into);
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

  // Six numbers are the fewest: "0 0 10 0 5 8" gives the corners (0, 0), (10, 0) and (5, 8), and a
  // seventh number fails. ReadScatter reads its outline with this too, from `within`.
  std::vector<Point> Points(pugi::xml_node node, const char* attribute = "points") {
    const std::vector<float> numbers = file_.Numbers(node, attribute);
    if (numbers.size() < 6 || numbers.size() % 2 != 0) {
      file_.Fail(node, std::string("a ") + node.name() + " needs three corners or more, each with x and y");
    }
    std::vector<Point> points;
    for (std::size_t i = 0; i < numbers.size(); i += 2) points.push_back({numbers[i], numbers[i + 1]});
    return points;
  }

  Shape ReadPoly(pugi::xml_node node) {
    const std::vector<Point> points = Points(node);
    const std::vector<Colour> colours = Colours(node, "colours");
    if (colours.size() != 1 && colours.size() != points.size()) {
      file_.Fail(node, "a poly needs one colour, or one for each corner");
    }
    return Poly(points, colours);
  }

  // Numbers go by threes: "0 0 8 40 0 4" is a limb from (0, 0), 8 wide, to (40, 0), 4 wide.
  Shape ReadLimb(pugi::xml_node node) {
    const std::vector<float> numbers = file_.Numbers(node, "points");
    if (numbers.size() < 6 || numbers.size() % 3 != 0) {
      file_.Fail(node, "a limb needs two points or more, each with x, y and its width there");
    }
    std::vector<Joint> joints;
    for (std::size_t i = 0; i < numbers.size(); i += 3) {
      joints.push_back({{numbers[i], numbers[i + 1]}, numbers[i + 2]});
    }
    return Limb(joints, Hue(node, "light"), Hue(node, "dark", "light"));
  }

  // Without `at` the part stays at the place where it was drawn. Without figures each name fails
  // as an unknown part.
  void ReadPart(pugi::xml_node node, std::vector<Shape>& into) {
    const std::string name = file_.Word(node, "name");
    const std::vector<Shape>* const part = figures_ ? figures_->Find(name) : nullptr;
    if (!part) file_.Fail(node, "there is no part " + name);
    const Placing placing{.at = file_.Pair(node, "at").value_or(Point{}),
                          .size = file_.Number(node, "size", 1),
                          .turn = file_.Number(node, "turn", 0),
                          .flip = file_.Flag(node, "flip", false),
                          .tint = node.attribute("tint") ? Hue(node, "tint") : Colour{}};
    // The shapes found belong to the figures and serve other drawings too, so each is copied
    // before PlaceShape changes it.
    for (Shape shape : *part) {
      PlaceShape(shape, placing);
      into.push_back(std::move(shape));
    }
  }

  // `but` is taken away from whichever list is asked for, so on a shelf it also thins out `large`.
  // A list with nothing left fails, so a heap has at least one kind to choose from.
  std::vector<std::string> Named(pugi::xml_node node, const char* attribute) {
    std::vector<std::string> kinds = KindsOf(file_.Word(node, attribute), kinds_);
    for (const std::string& unwanted : KindsOf(file_.Word(node, "but"), kinds_)) std::erase(kinds, unwanted);
    if (kinds.empty()) file_.Fail(node, std::string("there is nothing to ") + node.name());
    return kinds;
  }

  void ReadScatter(pugi::xml_node node, std::vector<Shape>& into) {
    Heap heap(Named(node, "of"), unsigned(file_.Number(node, "seed", 1)));
    Heap::Spread spread;
    // An outline takes the place of `at` and `size`: the area is then the box around it, and
    // Points makes sure of three corners.
    if (node.attribute("within")) {
      spread.outline = Points(node, "within");
      Shape outline;
      outline.points = spread.outline;
      const Rect area = BoundsOf({outline});
      spread.corner = {area.x, area.y};
      spread.size = {area.w, area.h};
    } else {
      spread.corner = Pair(node, "at");
      spread.size = Size(node);
    }
    spread.step = file_.Number(node, "step", spread.step);
    // The area divided by the square of the step tells about how many things there will be, and
    // 2000 is the most. An area of 800 by 600 fails with a step of 15, as 480000 is more than
    // 450000, and passes with 16. A negative step looks harmless once squared, hence its own test.
    const bool is_full = spread.size.x * spread.size.y > 2000 * spread.step * spread.step;
    if (spread.step <= 0 || is_full) file_.Fail(node, "step is too small");
    Heap::Look look;
    look.small = file_.Number(node, "small", look.small);
    // Without `large` all things have the size `small`.
    look.large = file_.Number(node, "large", look.small);
    // The sample carries the look that all things of the heap share, and has no name yet.
    // ReadThing also fails here if `small` is not above zero.
    look.sample = ReadThing(file_, node, "", {}, look.small);
    // Things that stand lean by 5 at most unless the element has a `turn`, less than a loose heap
    // may.
    look.turn = file_.Number(node, "turn", look.sample.stands ? 5 : look.turn);
    const std::vector<Shape> things = heap.Scatter(spread, look);
    into.insert(into.end(), things.begin(), things.end());
  }

  void ReadShelf(pugi::xml_node node, std::vector<Shape>& into) {
    constexpr float kBoard = 16;
    const Point foot = Pair(node, "at"), size = Size(node);
    // The height is tested first, so the width is compared with a positive number: a shelf 20 high
    // may be up to 2000 wide.
    if (size.y < 20 || size.x > 100 * size.y) file_.Fail(node, "the shelf is too low");
    Heap heap(Named(node, "of"), unsigned(file_.Number(node, "seed", 1)));
    const Shape sample = ReadThing(file_, node, "", {}, size.y);
    const std::vector<Shape> things =
        heap.Shelf({foot, size, Named(node, "large"), Colours(node, "boxes")}, sample);
    into.insert(into.end(), things.begin(), things.end());
    if (!node.attribute("top")) return;
    const Colour wood = Hue(node, "top"), dark = Hue(node, "bottom", "top");
    // The board hangs 16 units down from `at`, below the height given by `size`, and comes last in
    // the list, after the things on it.
    into.push_back(Box(foot, {size.x, kBoard}, {wood, wood, dark, dark}));
  }

  // Dark wood, brass, wood and a bright line, each lying on the one before.
  void ReadFrame(pugi::xml_node node, std::vector<Shape>& into) {
    struct Band {
      float width, corner;
      const char *top, *bottom;
    };
    const Point at = Pair(node, "at"), size = Size(node);
    const float corner = file_.Number(node, "corner", 14);
    // The widest band comes first, since each later one covers all but the rim of the one before.
    // Around a box of 100 by 60 at (0, 0), the first begins at (-9, -9), measures 118 by 78 and
    // has corners of 14 + 8 = 22. Rims of 2, 2.5, 3.2 and 1.3 units remain to be seen, and the
    // frame reaches 9 units beyond `at` and `size`.
    for (const Band& band : {Band{9, 8, "22140d", "120a08"}, Band{7, 6, "d6a862", "7a5026"},
                             Band{4.5f, 4, "58361c", "3a2212"}, Band{1.3f, 1, "e8c27e", "986a38"}}) {
      const Point margin{band.width, band.width};
      into.push_back(RoundBox(at - margin, size + margin * 2, corner + band.corner, FromHex(band.top),
                              FromHex(band.bottom)));
    }
    into.push_back(RoundBox(at, size, corner, Hue(node, "top"), Hue(node, "bottom", "top")));
  }

  const DataFile& file_;
  const Figures* figures_;
  const Kinds& kinds_;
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
  shape.stands = file.Flag(node, "stand", false);
  shape.tint = file.Word(node, "tint");
  // The tint is kept as text; it is parsed here only so that a bad colour fails while its element
  // is still known.
  if (!shape.tint.empty()) ParseColour(file, node, shape.tint);
  const std::string tone = file.Word(node, "tone", "bright");
  if (tone != "bright" && tone != "far" && tone != "missing") file.Fail(node, "there is no tone " + tone);
  shape.tone = tone == "far" ? Tone::Far : tone == "missing" ? Tone::Missing : Tone::Bright;
  return shape;
}

// An empty text passes the test for hex digits and is turned down by its length.
Colour ParseColour(const DataFile& file, pugi::xml_node node, const std::string& text) {
  const bool is_hex = text.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos;
  if (!is_hex || (text.size() != 6 && text.size() != 8)) file.Fail(node, "\"" + text + "\" is no colour");
  return FromHex(text);
}

Drawing ReadDrawing(const DataFile& file, pugi::xml_node object, const Figures* figures, const Kinds& kinds) {
  Drawing drawing;
  drawing.shapes = Reader(file, figures, kinds).Read(object);
  drawing.bounds = BoundsOf(drawing.shapes);
  // What counts is the extent of the shapes, not how far they lie from the object; exactly 4096
  // still passes. This error is not caught here but goes to the caller, and no drawing is
  // returned.
  if (std::max(drawing.bounds.w, drawing.bounds.h) > kLargestPicture) {
    file.Fail(object, "the picture is larger than any screen");
  }
  return drawing;
}
