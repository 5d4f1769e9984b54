/*
 * Setters write straight into one object of a scene and hand back the handle, so that calls can be
 * chained. A handle without an object ignores them and reads as a fresh object. The tree is kept
 * on both sides, parent and children, so Attach and Detach change the two together. An object
 * leaves at once by Delete, or by FadeAway, which renames it, lets it fade and deletes it at the
 * end.
 */
#include <algorithm>

#include "runtime/scene_impl.h"

static const Object kFresh;

const Object& Ref::operator*() const { return object_ ? *object_ : kFresh; }

Ref& Ref::Opacity(float value) { return object_ ? (object_->opacity = value, *this) : *this; }
Ref& Ref::Visible(bool on) { return object_ ? (object_->visible = on, *this) : *this; }
Ref& Ref::Input(bool on) { return object_ ? (object_->input = on, *this) : *this; }
Ref& Ref::Active(bool on) { return object_ ? (object_->active = on, *this) : *this; }
Ref& Ref::Position(Point place) { return object_ ? (object_->position = place, *this) : *this; }
Ref& Ref::X(float x) { return object_ ? (object_->position.Change().x = x, *this) : *this; }
Ref& Ref::Y(float y) { return object_ ? (object_->position.Change().y = y, *this) : *this; }
Ref& Ref::Scale(float both) { return Scale(Point{both, both}); }
Ref& Ref::Scale(Point each) { return object_ ? (object_->scale = each, *this) : *this; }
Ref& Ref::Rotation(float radians) { return object_ ? (object_->rotation = radians, *this) : *this; }
Ref& Ref::Depth(float depth) { return object_ ? (object_->depth = depth, *this) : *this; }
Ref& Ref::Colour(Tint tint) { return object_ ? (object_->tint = tint, *this) : *this; }
Ref& Ref::Size(const Extent& size) { return object_ ? (object_->size = size, *this) : *this; }
Ref& Ref::Hit(std::optional<Rect> area) {
  if (object_) object_->hit = area ? std::make_shared<const Rect>(*area) : nullptr;
  return *this;
}
Ref& Ref::FadesAsOne() { return object_ ? (object_->fades_as_one = true, *this) : *this; }
Ref& Ref::Clip(std::optional<Rect> area) { return object_ ? (object_->clip = area, *this) : *this; }
Ref& Ref::Draggable(bool on) { return object_ ? (object_->draggable = on, *this) : *this; }

Ref& Ref::Picture(std::string path) {
  if (!object_) return *this;
  if (const std::optional<Extent> size = scene_->PictureSize(path)) object_->size = *size;
  object_->picture = std::move(path);
  return *this;
}

Ref& Ref::TextId(std::string id) {
  return object_ ? (object_->text.id = std::move(id), object_->text.words.clear(), *this) : *this;
}
Ref& Ref::Words(std::string words) {
  return object_ ? (object_->text.words = std::move(words), object_->text.id.clear(), *this) : *this;
}
Ref& Ref::TextParam(int index, std::string value) {
  return object_ ? (object_->text.params.at(std::size_t(index)) = std::move(value), *this) : *this;
}

Ref& Ref::Frame(double frame) {
  if (!object_) return *this;
  // A running clip would move on from the frame, so it stops first. A frame before the start or
  // past the end becomes the nearest there is.
  scene_->StopClip(object_->name);
  object_->play.position = std::clamp(frame / kFramesPerSecond, 0.0, object_->play.seconds);
  return *this;
}

Ref& Ref::OnPress(Action action) { return object_ ? (object_->on.press = std::move(action), *this) : *this; }
Ref& Ref::OnHover(Action enter, Action leave) {
  if (object_) object_->on.enter = std::move(enter), object_->on.leave = std::move(leave);
  return *this;
}

static void AddTo(Action& action, Action more) {
  // Two actions are joined only if both are there, because an empty one can't be called. The older
  // one runs first.
  if (!action || !more) {
    if (more) action = std::move(more);
    return;
  }
  action = [first = std::move(action), second = std::move(more)] {
    first();
    second();
  };
}
Ref& Ref::AddHover(Action enter, Action leave) {
  if (!object_) return *this;
  AddTo(object_->on.enter, std::move(enter));
  AddTo(object_->on.leave, std::move(leave));
  return *this;
}

Ref& Ref::Detach() {
  if (object_ && object_->parent) {
    std::erase(object_->parent->children, object_);
    object_->parent = nullptr;
  }
  return *this;
}

Ref& Ref::Attach(std::string_view parent) {
  Object* const to = scene_->Find(parent);
  if (!object_ || !to || object_->parent == to) return *this;
  for (const Object* at = to; at; at = at->parent) {
    if (at == object_) return *this;  // an object can't hang below itself
  }
  // Detach needs the old parent, so it comes before the new one is set.
  Detach();
  object_->parent = to;
  to->children.push_back(object_);
  return *this;
}

Ref& Ref::AttachKeepingPlace(std::string_view parent) {
  const Object* const to = scene_->Find(parent);
  if (!object_ || !to) return *this;
  // Turns add up and scales multiply on the way to the root. A turn of 0.6 in all needs 0.4 below
  // a parent with 0.2; a scale of 6 needs 3 below one of 2.
  const auto turn_and_size = [](const Object* at) {
    std::pair<float, Point> sum{0, {1, 1}};
    for (; at; at = at->parent) {
      sum.first += at->rotation;
      sum.second = {sum.second.x * at->scale.x, sum.second.y * at->scale.y};
    }
    return sum;
  };
  // All this is measured while the object still hangs in its old place. Attach may refuse, and
  // then nothing has changed.
  const Point place = scene_->ToLayout(*object_);
  const auto [turn, size] = turn_and_size(object_);
  const auto [to_turn, to_size] = turn_and_size(to);
  Attach(parent);
  if (object_->parent != to) return *this;
  object_->position = scene_->FromLayout(*to, place);
  object_->rotation = turn - to_turn;
  if (to_size.x != 0 && to_size.y != 0) object_->scale = {size.x / to_size.x, size.y / to_size.y};
  return *this;
}

// What fades has a name that nobody knows, and neither moves nor takes presses.
void Ref::FadeAway(double seconds) {
  if (!object_) return;
  if (object_->opacity == 0 || !scene_->IsOnScreen(*object_)) return Delete();
  Object* const ghost = object_;
  scene_->BecomeGhost(*ghost);
  const float clearness = ghost->opacity;
  // It stays as clear as it was for the given time and takes as long again to vanish: with 0.5 it
  // begins to fade at 0.5 and is gone at 1. The end looks it up by name, as a pointer could be
  // stale by then.
  scene_->Animate(ghost->name, Property::Opacity,
                  {{0, linear, clearness}, {seconds, linear, clearness}, {2 * seconds, linear, 0}},
                  [scene = scene_, name = ghost->name] { (*scene)[name].Delete(); });
  object_ = nullptr;
}

void Scene::BecomeGhost(Object& object) {
  impl_->Drop([&object](const Run& run) { return run.object == &object; });
  if (dragged_ == &object) dragged_ = nullptr;
  const auto known = objects_.find(object.name);
  // The entry can't change its key, so the object is taken out before the erase, which would
  // destroy it, and put back under a name that a number makes unique, such as fading_7_door. The
  // children follow, so that their names are free too.
  std::unique_ptr<Object> owner = std::move(known->second);
  objects_.erase(known);
  object.name = "fading_" + std::to_string(impl_->next_order++) + "_" + object.name;
  object.input = false;
  objects_.emplace(object.name, std::move(owner));
  for (Object* const child : object.children) BecomeGhost(*child);
}

void Ref::Delete() {
  if (!object_) return;
  // The handle is emptied first. Children go before their parent, and each takes itself off the
  // list in Detach, which is what ends the loop.
  Object* const doomed = object_;
  object_ = nullptr;
  while (!doomed->children.empty()) Ref(*scene_, doomed->children.back()).Delete();
  Ref(*scene_, doomed).Detach();

  Scene::Impl& impl = *scene_->impl_;
  // Runs and the scene's own pointers have to let go of the object before it leaves the map, or
  // they would be left with a stale address.
  impl.Drop([&](const Run& run) { return run.object == doomed; });
  if (impl.pressed == doomed) impl.pressed = nullptr;
  if (scene_->dragged_ == doomed) scene_->dragged_ = nullptr;
  std::erase(scene_->awake_, doomed);
  const bool was_hovered = scene_->hovered_ == doomed;
  if (was_hovered) scene_->hovered_ = nullptr;
  const Action leave = was_hovered ? doomed->on.leave : Action();

  // The object may be deleting itself: its handlers must outlive the call that runs them.
  scene_->graveyard_.push_back(std::move(scene_->objects_.find(doomed->name)->second));
  scene_->objects_.erase(doomed->name);
  // This comes last, when the scene no longer knows the object, so a handler that changes the
  // scene doesn't meet a half-finished removal.
  if (leave) leave();
}
