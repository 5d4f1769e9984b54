/*
 * Turns one scene file into objects of a Scene and drawings in Pictures. A Loader walks down the
 * elements once: it makes an object, sets its place, settles its picture and then goes into its
 * children, so a parent is there before what hangs on it. Drawings are merely defined on the way
 * and read when they are first needed, which is why they share ownership of the file. What `shows`
 * names is looked up after the walk, when the objects exist.
 */
#include "runtime/scene_file.h"

#include <algorithm>
#include <cstring>
#include <iterator>
#include <sstream>

namespace {

// All that a room can ever show, from its own place.
constexpr Rect kScreen{-kWideMargin, 0, kWidestLayout, kDesignSize.y};

// The pieces join into one string, so each but the last ends in a space: without it "draggable"
// and "seconds" would run into one word.
constexpr const char* kAttributes =
    "at size thing emoji tone turn flip shadow tint hit depth opacity scale visible input active draggable "
    "seconds motion loop text letters colour wrap italic centred painted shows middle from whole clip arch "
    "about";

Kind KindOf(const std::string& name) {
  const std::string prefix = name.substr(0, name.find('_'));
  if (prefix == "anm" || prefix == "vid") return Kind::Clip;
  if (prefix == "txt") return Kind::Text;
  if (prefix == "gfx") return Kind::Sparkle;
  if (prefix == "grd") return Kind::Grid;
  return Kind::Plain;
}

// Whether anything is drawn of an object: its shapes, or a thing.
bool HasPicture(pugi::xml_node node) {
  const auto is_shape = [](pugi::xml_node part) {
    return part.type() == pugi::node_element && !std::strchr(part.name(), '_');
  };
  return node.attribute("thing") || node.attribute("emoji") || node.find_child(is_shape);
}

// As the nearest element around it says.
bool IsPainted(const DataFile& file, pugi::xml_node node, const std::string& folder) {
  while (node && !node.attribute("painted")) node = node.parent();
  // If no element on the way up has the attribute, `node` is null by now and the folder decides.
  return file.Flag(node, "painted", !folder.starts_with("interface"));
}

// `size` is the object's own, if it has one.
Drawing ReadPicture(const DataFile& file, pugi::xml_node node, const std::string& folder, Point size,
                    const Things& things) {
  Drawing drawing = ReadDrawing(file, node, &things.figures(), things.kinds());
  const std::string thing = file.Word(node, "thing", file.Word(node, "emoji"));
  if (!thing.empty()) {
    // The thing becomes the first shape, the one whose points hit="shape" takes. It was not among
    // those that ReadDrawing measured, so the bounds are taken again.
    drawing.shapes.insert(drawing.shapes.begin(), ReadThing(file, node, thing, {}, std::max(size.x, size.y)));
    drawing.bounds = BoundsOf(drawing.shapes);
  }
  drawing.is_painted = IsPainted(file, node, folder);
  // The last part of the folder: "levels/level1/rm_attic1" gives "rm_attic1". Without a slash,
  // rfind gives npos, which plus 1 is 0, and the whole folder is compared.
  const bool fills_screen = node.name() == folder.substr(folder.rfind('/') + 1);
  if (fills_screen) drawing.bounds = Overlap(drawing.bounds, kScreen);
  drawing.body = drawing.bounds;
  // Around the object's place: a size of 700 by 500 gives {-350, -250, 700, 500}.
  if (size.x > 0 && size.y > 0) drawing.body = {-size.x / 2, -size.y / 2, size.x, size.y};
  return drawing;
}

// Lives for one call of LoadSceneFile. What outlasts it, the picture measure and the late
// drawings, must not capture `this`.
class Loader {
 public:
  Loader(Scene& scene, Pictures& pictures, const std::string& path)
      : scene_(scene),
        pictures_(pictures),
        source_(std::make_shared<const DataFile>(path)),
        file_(*source_),
        folder_(pictures.FolderOf(path)) {}

  void Load() {
    scene_.SetPictureMeasure(
        [&pictures = pictures_](const std::string& path) { return pictures.Size(path); });
    LoadChildren(file_.root(), "");
    for (const pugi::xml_node node : shows_) Show(*scene_.Find(node.name()), node);
  }

 private:
  void LoadChildren(pugi::xml_node parent, const std::string& parent_name) {
    float depth = 0;
    for (const pugi::xml_node node : parent.children()) {
      const std::string name = node.name();
      if (node.type() != pugi::node_element || name.find('_') == std::string::npos) continue;
      file_.AllowOnly(node, kAttributes);
      if (scene_.HasObject(name)) file_.Fail(node, "there is a " + name + " already");
      const Kind kind = KindOf(name);
      Ref object = parent_name.empty() ? scene_.MakeStored(name, kind) : scene_.Make(name, kind, parent_name);
      // The count goes on even where a depth is given: three siblings, the second with depth="9",
      // get 0, 9 and 2.
      object.Depth(file_.Number(node, "depth", depth++));
      // Draw reads the size and the press area that Place sets, so it comes second.
      Place(object, node);
      Draw(object, node);
      if (kind == Kind::Text) Write(*object.Get(), node);
      if (node.attribute("from") || file_.Flag(node, "whole", false)) object.FadesAsOne();
      if (kind == Kind::Clip) {
        object.Get()->play.seconds = double(file_.Number(node, "seconds", 1));
        object.Get()->play.motion = file_.Word(node, "motion");
        if (node.attribute("from")) object.Get()->play.from = double(file_.Number(node, "from", 0));
        // Play takes the length of its run from play.seconds, so the seconds have to be set
        // before.
        if (file_.Flag(node, "loop", false)) scene_.Play(name, {}, true);
      }
      if (node.attribute("shows")) shows_.push_back(node);
      LoadChildren(node, name);
    }
  }

  // The place that they lie in is the outermost object around them.
  void Show(Object& object, pugi::xml_node node) {
    std::istringstream names(file_.Word(node, "shows"));
    Shown shown{.things = {std::istream_iterator<std::string>(names), {}},
                .middle = file_.Pair(node, "middle").value_or(Point{}),
                .corner = file_.Number(node, "arch", 0)};
    for (const std::string& name : shown.things) {
      const Object* at = scene_.HasObject(name) ? scene_.Find(name) : nullptr;
      while (at && at->parent) at = at->parent;
      // The last name that is found decides. Names that are missing are passed over here; it fails
      // only if none gives a place and this isn't a room.
      if (at) shown.place = at->name;
    }
    if (shown.place.empty() && !shown.IsRoom()) file_.Fail(node, "there is nothing to show");
    if (node.attribute("tint")) {
      const Colour light = ParseColour(file_, node, file_.Word(node, "tint"));
      object.tint = {light.r, light.g, light.b};
    }
    object.shown = std::move(shown);
  }

  // For width and height: two numbers, or one for both.
  Point Both(pugi::xml_node node, const char* attribute) const {
    const std::vector<float> numbers = file_.Numbers(node, attribute);
    if (numbers.empty() || numbers.size() > 2) {
      file_.Fail(node, std::string(attribute) + " wants one number or two");
    }
    // With one number, front and back are the same: "0.4" gives {0.4, 0.4}.
    return {numbers[0], numbers.back()};
  }

  // Asked before `hit` is read as an area, since the word is no rectangle.
  bool HasOutline(pugi::xml_node node) { return file_.Word(node, "hit") == "shape"; }

  void Place(Ref object, pugi::xml_node node) {
    object.Position(file_.Pair(node, "at").value_or(Point{}))
        .Opacity(file_.Number(node, "opacity", 1))
        .Scale(node.attribute("scale") ? Both(node, "scale") : Point{1, 1})
        .Visible(file_.Flag(node, "visible", true))
        .Input(file_.Flag(node, "input", true))
        .Active(file_.Flag(node, "active", true))
        .Draggable(file_.Flag(node, "draggable", false))
        .Hit(HasOutline(node) ? std::nullopt : file_.Area(node, "hit"))
        .Clip(file_.Area(node, "clip"));
    if (node.attribute("size")) object.Size(Both(node, "size"));
    object.Get()->is_mark = file_.Word(node, "tone") == "missing";
    object.Get()->about = file_.Word(node, "about");
  }

  // Nothing is read before somebody wants to know what it looks like.
  void Draw(Ref object, pugi::xml_node node) {
    const Point size = object->size;
    const bool has_size = size.x > 0 && size.y > 0;
    const std::string path = folder_ + "/" + object->name;
    if (!pictures_.HasDrawing(path)) {  // a chapter that begins once more finds it drawn
      if (!HasPicture(node)) {
        // Without shapes nothing here gives the object a size, so a PNG is used only if the file
        // states one.
        if (has_size && pictures_.HasPng(path)) object.Get()->picture = path;
        return;
      }
      // The closure holds copies and a share in the file: `node` only points into its tree and
      // would dangle once the Loader is gone.
      pictures_.Define(
          path, Late<Drawing>([node, size, folder = folder_, file = source_, things = pictures_.things()] {
            return ReadPicture(*file, node, folder, size, *things);
          }));
    }
    if (!has_size) {
      const Late<Rect> bounds = pictures_.BoundsOf(path);
      object.Get()->size = Extent(bounds);
      if (!object->hit) object.Get()->hit = bounds;  // the shapes need not lie around its place
    }
    object.Get()->picture = path;
    if (!HasOutline(node)) return;
    // An outline needs the points at once, so such a drawing is not left for later.
    const std::vector<Shape>& shapes = pictures_.FindDrawing(path)->shapes;
    if (!shapes.empty()) object.Get()->outline = shapes.front().points;
  }

  void Write(Object& object, pugi::xml_node node) {
    TextLook& text = object.text;
    text.id = file_.Word(node, "text");
    text.size = file_.Number(node, "letters", 20);
    text.italic = file_.Flag(node, "italic", false);
    text.centred = file_.Flag(node, "centred", true);
    text.wrap = file_.Number(node, "wrap", 0);
    const Colour c = ParseColour(file_, node, file_.Word(node, "colour", "ffe8ba"));
    // Rounds to the nearest step: 0.5 gives 127.5 + 0.5 = 128, and 1 gives 255.5, cut to 255.
    const auto byte = [](float part) { return unsigned(part * 255 + 0.5f); };
    text.colour = byte(c.r) << 16 | byte(c.g) << 8 | byte(c.b);
  }

  Scene& scene_;
  Pictures& pictures_;
  const std::shared_ptr<const DataFile> source_;  // as long as something in it has not been read
  // Has to stay below source_: members are set up in the order of declaration, and this one refers
  // into it.
  const DataFile& file_;
  std::string folder_;                 // below assets/
  std::vector<pugi::xml_node> shows_;  // what they show may stand further down
};

}  // namespace

void LoadSceneFile(Scene& scene, Pictures& pictures, const std::string& path) {
  Loader(scene, pictures, path).Load();
}
