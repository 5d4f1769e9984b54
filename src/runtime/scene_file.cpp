#include "runtime/scene_file.h"

#include <filesystem>

namespace {

Kind KindOf(const std::string& name) {
  const std::string prefix = name.substr(0, name.find('_'));
  if (prefix == "anm" || prefix == "vid") return Kind::Clip;
  if (prefix == "txt") return Kind::Text;
  if (prefix == "gfx") return Kind::Sparkle;
  if (prefix == "grd") return Kind::Grid;
  return Kind::Plain;
}

class Loader {
 public:
  Loader(Scene& scene, Pictures& pictures, const std::string& path)
      : scene_(scene), pictures_(pictures), file_(path) {
    // "…/assets/levels/level1/rm_attic1/attic1.xml" holds pictures of "levels/level1/rm_attic1".
    const std::string folder = std::filesystem::path(path).parent_path().string();
    const std::size_t assets = folder.rfind("assets/");
    folder_ = assets == std::string::npos ? folder : folder.substr(assets + 7);
  }

  void Load() { LoadChildren(file_.root(), ""); }

 private:
  void LoadChildren(pugi::xml_node parent, const std::string& parent_name) {
    float depth = 0;
    for (const pugi::xml_node node : parent.children()) {
      const std::string name = node.name();
      if (node.type() != pugi::node_element || name.find('_') == std::string::npos) continue;
      if (scene_.HasObject(name)) file_.Fail(node, "there is a " + name + " already");
      const Kind kind = KindOf(name);
      Ref object = parent_name.empty() ? scene_.MakeStored(name, kind) : scene_.Make(name, kind, parent_name);
      object.Depth(file_.Number(node, "depth", depth++));
      Place(object, node);
      Draw(object, node);
      if (kind == Kind::Text) Write(*object.Get(), node);
      if (kind == Kind::Clip) {
        object.Get()->play.seconds = double(file_.Number(node, "seconds", 1));
        object.Get()->play.motion = file_.Word(node, "motion");
      }
      LoadChildren(node, name);
    }
  }

  void Place(Ref object, pugi::xml_node node) {
    object.Position(file_.Pair(node, "at").value_or(Point{}))
        .Opacity(file_.Number(node, "opacity", 1))
        .Scale(file_.Number(node, "scale", 1))
        .Visible(file_.Flag(node, "visible", true))
        .Input(file_.Flag(node, "input", true))
        .Active(file_.Flag(node, "active", true))
        .Draggable(file_.Flag(node, "draggable", false))
        .Hit(file_.Area(node, "hit"));
    const std::vector<float> size = file_.Numbers(node, "size");
    if (size.size() > 2) file_.Fail(node, "size wants one number or two");
    if (!size.empty()) object.Size({size[0], size.back()});
  }

  void Draw(Ref object, pugi::xml_node node) {
    const std::string path = folder_ + "/" + object->name;
    Drawing drawing = ReadDrawing(file_, node);
    const std::string thing = file_.Word(node, "thing", file_.Word(node, "emoji"));
    if (!thing.empty()) {
      Drawing alone = DrawThing(thing, std::max(object->size.x, object->size.y));
      Shape& shape = alone.shapes[0];
      const std::string tone = file_.Word(node, "tone", "bright");
      if (tone != "bright" && tone != "far" && tone != "missing")
        file_.Fail(node, "there is no tone " + tone);
      shape.tone = tone == "far" ? Tone::Far : tone == "missing" ? Tone::Missing : Tone::Bright;
      shape.turn = file_.Number(node, "turn", 0);
      shape.flip = file_.Flag(node, "flip", false);
      shape.shadow = file_.Flag(node, "shadow", true);
      shape.tint = file_.Word(node, "tint");
      if (!shape.tint.empty()) ParseColour(file_, node, shape.tint);
      drawing.shapes.insert(drawing.shapes.begin(), shape);
      drawing.bounds = BoundsOf(drawing.shapes);
    }
    if (drawing.shapes.empty()) return;
    if (!node.attribute("size")) object.Size({drawing.bounds.w, drawing.bounds.h});
    pictures_.Define(path, std::move(drawing));
    object.Get()->picture = path;
  }

  void Write(Object& object, pugi::xml_node node) {
    TextLook& text = object.text;
    text.id = file_.Word(node, "text");
    text.size = file_.Number(node, "letters", 20);
    text.italic = file_.Flag(node, "italic", false);
    text.centred = file_.Flag(node, "centred", true);
    text.wrap = file_.Number(node, "wrap", 0);
    const Colour c = ParseColour(file_, node, file_.Word(node, "colour", "ffe8ba"));
    const auto byte = [](float part) { return unsigned(part * 255 + 0.5f); };
    text.colour = byte(c.r) << 16 | byte(c.g) << 8 | byte(c.b);
  }

  Scene& scene_;
  Pictures& pictures_;
  DataFile file_;
  std::string folder_;
};

}  // namespace

void LoadSceneFile(Scene& scene, Pictures& pictures, const std::string& path) {
  Loader(scene, pictures, path).Load();
}
