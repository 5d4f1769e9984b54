/*
 * Holds the objects of a scene by name and turns points between an object's own coordinates and
 * those of the layout. Scale, turn and position are applied from an object up through its parents,
 * and undone from the outermost parent down. Hit tests build on that: a layout point is brought
 * into the object's coordinates and compared with its area there.
 */
#include "runtime/scene.h"

#include <algorithm>

#include "runtime/scene_impl.h"

Scene::Scene(std::uint32_t seed, TextMeasure measure_text)
    : impl_(std::make_unique<Impl>()), random_(seed), measure_text_(std::move(measure_text)) {
  MakeStored("root", Kind::Plain);
  SetLayoutWidth(layout_width_);
}

// The body runs before any member is destroyed, so whatever clearing the tasks sets off still
// finds the whole scene.
Scene::~Scene() { tasks_.Clear(); }

Object* Scene::Find(std::string_view name) const {
  const auto found = objects_.find(name);
  if (found != objects_.end()) return found->second.get();
  if (!name.empty() && !known_names_.contains(std::string(name))) unknown_names_.emplace(name);
  return nullptr;
}

Ref Scene::operator[](std::string_view name) { return Ref(*this, Find(name)); }

Ref Scene::MakeStored(std::string_view name, Kind kind) {
  // The kind asked for is ignored when the name is taken.
  if (const auto found = objects_.find(name); found != objects_.end()) return Ref(*this, found->second.get());
  auto made = std::make_unique<Object>();
  made->name = name;
  made->kind = kind;
  known_names_.emplace(name);
  unknown_names_.erase(std::string(name));
  Object* const object = made.get();
  // The key is a view of the object's own name, so that name must not change while the object is
  // in the map.
  objects_.emplace(object->name, std::move(made));
  return Ref(*this, object);
}

Ref Scene::Make(std::string_view name, Kind kind, std::string_view parent) {
  return MakeStored(name, kind).Attach(parent);
}

bool Scene::IsBelow(const Object& object, std::string_view ancestor) const {
  for (const Object* at = &object; at; at = at->parent) {
    if (at->name == ancestor) return true;
  }
  return false;
}

bool Scene::IsOnScreen(const Object& object) const { return IsBelow(object, "root"); }

std::vector<std::string> Scene::ChildrenOf(std::string_view parent) const {
  std::vector<std::string> names;
  if (const Object* const object = Find(parent)) {
    for (const Object* child : object->children) names.push_back(child->name);
  }
  return names;
}

std::optional<Extent> Scene::PictureSize(const std::string& path) const {
  return measure_picture_ ? measure_picture_(path) : std::nullopt;
}

// `first` must not be greater than `last`.
int Scene::Random(int first, int last) { return std::uniform_int_distribution<int>(first, last)(random_); }

Point Scene::ToLayout(const Object& object, Point local) const {
  for (const Object* at = &object; at; at = at->parent) {
    if (!at->parent && at->name == "root") break;  // layout coordinates are the root's own
    // With scale 2, no turn and position (100, 50), the local point (10, 0) becomes (120, 50).
    local = Turned({local.x * at->scale.x, local.y * at->scale.y}, at->rotation) + at->position;
  }
  return local;
}

Point Scene::FromLayout(const Object& object, Point layout) const {
  if (!object.parent && object.name == "root") return layout;
  // The steps of ToLayout are undone in reverse: position, turn, then scale. (120, 50) gives (20,
  // 0) and then (10, 0) again.
  const Point outer = (object.parent ? FromLayout(*object.parent, layout) : layout) - object.position;
  const Point turned = Turned(outer, -object.rotation);
  constexpr float kNowhere = 1e9f;  // nothing lies inside an object of size 0
  return {object.scale.x != 0 ? turned.x / object.scale.x : kNowhere,
          object.scale.y != 0 ? turned.y / object.scale.y : kNowhere};
}

Point Scene::PlaceIn(std::string_view space, std::string_view object) const {
  const Object *const within = Find(space), *const at = Find(object);
  // A missing object counts as lying at the layout's origin; a missing space leaves the result in
  // layout coordinates.
  const Point place = at ? ToLayout(*at) : Point{};
  return within ? FromLayout(*within, place) : place;
}
Point Scene::PointerIn(std::string_view space) const {
  const Object* const within = Find(space);
  return within ? FromLayout(*within, pointer()) : pointer();
}

Point Scene::DrawnSize(const Object& object) const {
  if (object.kind == Kind::Text && measure_text_) return measure_text_(object.text);
  return object.size;
}

Rect Scene::HitArea(const Object& object) const {
  if (object.hit) return *object.hit;
  const Point size = DrawnSize(object);
  // The origin is the middle: a size of 40 by 20 gives {-20, -10, 40, 20}.
  return {-size.x / 2, -size.y / 2, size.x, size.y};
}

bool Scene::Covers(const Object& object, Point layout) const {
  const Point at = FromLayout(object, layout);
  // An outline can only narrow the hit area, never reach beyond it.
  return HitArea(object).Contains(at) && (object.outline.empty() || IsInside(object.outline, at));
}

bool Scene::IsOver(std::string_view a, std::string_view b) const {
  const Object* const upper = Find(a);
  const Object* const lower = Find(b);
  return upper && lower && Covers(*lower, ToLayout(*upper));
}

void Scene::SetLayoutWidth(float width) {
  // The new width is stored before the handler runs, and compared after clamping, so asking again
  // for more than the widest calls nothing.
  const float before = std::exchange(layout_width_, std::clamp(width, kDesignSize.x, kWidestLayout));
  if (before != layout_width_ && on_layout_changed) on_layout_changed();
}
