#include <algorithm>
#include <cmath>

#include "runtime/motion.h"
#include "runtime/scene_impl.h"

namespace {

constexpr float kClickDistance = 10;  // a press that is let go nearer than this picks up and carries on

bool HasUseForPointer(const Object& object) {
  const Handlers& on = object.on;
  return object.draggable || on.press || on.release || on.enter || on.leave || on.drag_start || on.drop;
}

void SortByDepth(std::vector<Object*>& children) {
  const auto nearer = [](const Object* a, const Object* b) { return a->depth < b->depth; };
  if (!std::is_sorted(children.begin(), children.end(), nearer)) {
    std::stable_sort(children.begin(), children.end(), nearer);
  }
}

// The top object at a point that is there, of those whose parents let one through: later and deeper children
// lie over earlier ones and over their parents.
template <class Pass, class Test>
Object* TopAt(const Scene& scene, Object& object, Point layout, const Pass& lets_through,
              const Test& is_there) {
  if (!lets_through(object)) return nullptr;
  if (object.clip && !object.clip->Contains(scene.FromLayout(object, layout))) return nullptr;
  SortByDepth(object.children);
  for (auto child = object.children.rbegin(); child != object.children.rend(); ++child) {
    if (Object* const found = TopAt(scene, **child, layout, lets_through, is_there)) return found;
  }
  return is_there(object) ? &object : nullptr;
}

bool TakesInput(const Object& object) { return object.input; }

// A part of a clip moves by the seconds of the whole.
double SecondsPlayed(const Object& object) {
  return object.play.position + (object.parent ? SecondsPlayed(*object.parent) : 0);
}

// What has been opened, drawn up or taken off is no longer where it was drawn, and what comes later isn't
// yet.
bool IsElsewhere(const Object& object) {
  const ClipState& play = object.play;
  if (IsDirected(play.motion)) return DirectedPose(play.motion, SecondsPlayed(object)).opacity == 0;
  if (play.motion.empty() || play.loop) return false;
  const bool has_moved = play.position > 0;
  const Point size = object.size;
  const Pose pose = PoseAt(play.motion, has_moved ? play.position / play.seconds : 0, size);
  const bool is_away = pose.hinge != Hinge::None || std::abs(pose.offset.x) > size.x / 3 ||
                       std::abs(pose.offset.y) > size.y / 3;
  return pose.opacity == 0 || (has_moved && is_away);
}

bool IsSeen(const Object& object) { return object.visible && object.opacity > 0 && !IsElsewhere(object); }

}  // namespace

Object* Scene::PressTarget(Point layout) const {
  return TopAt(*this, *Find("root"), layout, TakesInput, [&](const Object& object) {
    return &object != dragged_ && (object.on.press || object.draggable) && Covers(object, layout);
  });
}

const Object* Scene::SeenAt(Point layout, std::string_view place,
                            const std::function<bool(const Object&)>& is_there) const {
  Object* const root = Find(place);
  if (!root) return nullptr;
  return TopAt(*this, *root, layout, IsSeen, is_there);
}

void Scene::PointerMove(Point to) {
  pointer_ = to;
  Object* const under = TopAt(*this, *Find("root"), to, TakesInput, [&](const Object& object) {
    return &object != dragged_ && HasUseForPointer(object) && Covers(object, to);
  });
  if (under != hovered_) {
    Object* const left = hovered_;
    hovered_ = under;
    if (left && left->on.leave) Action(left->on.leave)();
    if (hovered_ == under && under && under->on.enter) Action(under->on.enter)();
  }
  if (hovered_ && hovered_->on.move) Action(hovered_->on.move)();
  if (dragged_ && dragged_->on.drag_move) Action(dragged_->on.drag_move)();
}

void Scene::PointerPress() {
  impl_->is_down = true;
  if (dragged_) {  // carried without a button held: it is laid down where this press is let go
    impl_->held = impl_->lays_down = true;
    if (on_press) on_press(dragged_);
    if (dragged_) return;  // else it was let go, for what lies below it
  }
  Object* const target = PressTarget(pointer_);
  impl_->pressed = target;
  impl_->pressed_at = pointer_;
  if (on_press) on_press(target);
  if (!target) return;
  const bool draggable = target->draggable, ends_itself = bool(target->on.release);
  const std::string name = target->name;
  if (target->on.press) Action(target->on.press)();
  if (draggable && !dragged_ && objects_.contains(name)) StartDrag(name);
  if (dragged_ && !ends_itself) impl_->held = true;  // also what the press has put into the hand
}

void Scene::PointerRelease() {
  impl_->is_down = false;
  Object* const pressed = std::exchange(impl_->pressed, nullptr);
  const Point way = pointer_ - impl_->pressed_at;
  const bool is_click = std::hypot(way.x, way.y) < kClickDistance;
  const bool lays_down = std::exchange(impl_->lays_down, false);
  if (dragged_ && std::exchange(impl_->held, false) && (lays_down || !is_click)) {
    Object* const dropped = std::exchange(dragged_, nullptr);
    if (dropped->on.drop) Action(dropped->on.drop)();
  } else if (pressed && pressed->on.release) {
    Action(pressed->on.release)();
  }
}

void Scene::PressAgain(Point at, bool is_held) {
  const Point now = pointer_;
  const bool is_down = impl_->is_down;
  PointerMove(at);
  PointerPress();
  if (!is_down || !is_held) PointerRelease();
  impl_->is_down = is_down;
  PointerMove(now);
}

bool Scene::IsHeld(std::string_view object) const {
  return impl_->pressed && impl_->pressed->name == object && Covers(*impl_->pressed, pointer_);
}

void Scene::PointerLeave() { PointerMove(kNoPointer); }

void Scene::StartDrag(std::string_view name) {
  Object* const object = Find(name);
  if (!object) return;
  dragged_ = object;
  impl_->held = impl_->lays_down = false;
  if (object->on.drag_start) Action(object->on.drag_start)();
}

void Scene::LetGo() {
  const Object* const held = dragged_;
  StopDrag();
  if (!held) return;
  impl_->way_back = impl_->next_order;
  if (const Action back = held->on.let_go ? held->on.let_go : held->on.drop) back();
  impl_->way_back_end = impl_->next_order;
}

void Scene::StopDrag() {
  dragged_ = nullptr;
  impl_->held = impl_->lays_down = false;
}
