#include "runtime/scene.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "runtime/log.h"

namespace {

const Object kFresh;

// The numbers of an object that a property stands for, in the order of a Value.
std::vector<float*> Fields(Object& object, Property property) {
  switch (property) {
    case Property::Opacity:
      return {&object.opacity};
    case Property::Position:
      return {&object.position.x, &object.position.y};
    case Property::X:
      return {&object.position.x};
    case Property::Y:
      return {&object.position.y};
    case Property::Scale:
      return {&object.scale.x, &object.scale.y};
    case Property::ScaleX:
      return {&object.scale.x};
    case Property::ScaleY:
      return {&object.scale.y};
    case Property::Rotation:
      return {&object.rotation};
    case Property::Depth:
      return {&object.depth};
    case Property::Tint:
      return {&object.tint.r, &object.tint.g, &object.tint.b};
  }
  return {};
}

bool Overlap(Property a, Property b) {
  const auto covers = [](Property whole, Property part) {
    return (whole == Property::Position && (part == Property::X || part == Property::Y)) ||
           (whole == Property::Scale && (part == Property::ScaleX || part == Property::ScaleY));
  };
  return a == b || covers(a, b) || covers(b, a);
}

float Shape(Curve curve, float t) {
  switch (curve) {
    case Curve::Linear:
      return t;
    case Curve::Accelerating:
      return t * t;
    case Curve::Decelerating:
      return 1 - (1 - t) * (1 - t);
    case Curve::Smooth:
      return t * t * (3 - 2 * t);
  }
  return t;
}

bool IsActive(const Object& object) {
  for (const Object* at = &object; at; at = at->parent) {
    if (!at->active) return false;
  }
  return true;
}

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

constexpr double kNever = std::numeric_limits<double>::infinity();
constexpr double kTinyTime = 1e-9;
constexpr float kClickDistance = 10;  // a press that is let go nearer than this picks up and carries on

}  // namespace

// Whatever runs and ends: a track, a clip or a timer.
struct Run {
  enum class Sort { Track, Clip, Timer } sort;
  Object* object;
  std::uint64_t order;  // counts up with every start
  double length = 0;
  double elapsed = 0;
  Action then;
  bool loop = false;
  bool waits = false;  // started during this Advance without a length: ends in the next one
  Property property = Property::Opacity;
  std::vector<Key> keys;
  std::string name;  // of a timer
  bool dead = false;

  double Left() const { return std::max(0.0, length - elapsed); }
};

struct Scene::Impl {
  std::vector<std::unique_ptr<Run>> runs;
  std::uint64_t next_order = 0;
  bool advancing = false;

  // The pointer's memory.
  Object* pressed = nullptr;
  Point pressed_at;
  bool held = false;  // the drag ends with the release, not with the next press

  Run& Start(Run run) {
    run.order = next_order++;
    run.waits = advancing && run.length <= 0;
    runs.push_back(std::make_unique<Run>(std::move(run)));
    return *runs.back();
  }

  template <class Test>
  void Drop(Test test) {
    for (auto& run : runs) {
      if (!run->dead && test(*run)) run->dead = true;
    }
    if (!advancing) Sweep();
  }
  void Sweep() {
    std::erase_if(runs, [](const auto& run) { return run->dead; });
  }
  Run* Find(std::string_view timer) const {
    for (const auto& run : runs) {
      if (!run->dead && run->sort == Run::Sort::Timer && run->name == timer) return run.get();
    }
    return nullptr;
  }
};

static void Apply(Run& run) {
  if (run.sort == Run::Sort::Clip) {
    run.object->play.position = std::min(run.elapsed, run.length);
    return;
  }
  if (run.sort != Run::Sort::Track || run.keys.empty()) return;
  const auto after = std::upper_bound(run.keys.begin(), run.keys.end(), run.elapsed + kTinyTime,
                                      [](double time, const Key& key) { return time < key.time; });
  const Key& to = after == run.keys.end() ? run.keys.back() : *after;
  const Key& from = after == run.keys.begin() ? run.keys.front() : *(after - 1);
  const double span = to.time - from.time;
  const float t =
      span > 0 ? Shape(to.curve, float(std::clamp((run.elapsed - from.time) / span, 0.0, 1.0))) : 1;
  const float start[] = {from.value.a, from.value.b, from.value.c};
  const float end[] = {to.value.a, to.value.b, to.value.c};
  const std::vector<float*> fields = Fields(*run.object, run.property);
  for (std::size_t i = 0; i < fields.size(); ++i) *fields[i] = start[i] + (end[i] - start[i]) * t;
}

// --- Ref

const Object* Ref::operator->() const { return object_ ? object_ : &kFresh; }

Ref& Ref::Opacity(float value) { return object_ ? (object_->opacity = value, *this) : *this; }
Ref& Ref::Visible(bool on) { return object_ ? (object_->visible = on, *this) : *this; }
Ref& Ref::Input(bool on) { return object_ ? (object_->input = on, *this) : *this; }
Ref& Ref::Active(bool on) { return object_ ? (object_->active = on, *this) : *this; }
Ref& Ref::Position(Point place) { return object_ ? (object_->position = place, *this) : *this; }
Ref& Ref::X(float x) { return object_ ? (object_->position.x = x, *this) : *this; }
Ref& Ref::Y(float y) { return object_ ? (object_->position.y = y, *this) : *this; }
Ref& Ref::Scale(float both) { return Scale(Point{both, both}); }
Ref& Ref::Scale(Point each) { return object_ ? (object_->scale = each, *this) : *this; }
Ref& Ref::Rotation(float radians) { return object_ ? (object_->rotation = radians, *this) : *this; }
Ref& Ref::Depth(float depth) { return object_ ? (object_->depth = depth, *this) : *this; }
Ref& Ref::Colour(Tint tint) { return object_ ? (object_->tint = tint, *this) : *this; }
Ref& Ref::Size(Point size) { return object_ ? (object_->size = size, *this) : *this; }
Ref& Ref::Hit(std::optional<Rect> area) { return object_ ? (object_->hit = area, *this) : *this; }
Ref& Ref::Clip(std::optional<Rect> area) { return object_ ? (object_->clip = area, *this) : *this; }
Ref& Ref::Draggable(bool on) { return object_ ? (object_->draggable = on, *this) : *this; }

Ref& Ref::Picture(std::string path) {
  if (!object_) return *this;
  if (const std::optional<Point> size = scene_->PictureSize(path)) object_->size = *size;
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
  scene_->StopClip(object_->name);
  object_->play.position = std::clamp(frame / kFramesPerSecond, 0.0, object_->play.seconds);
  return *this;
}

Ref& Ref::OnPress(Action action) { return object_ ? (object_->on.press = std::move(action), *this) : *this; }
Ref& Ref::OnHover(Action enter, Action leave) {
  if (object_) object_->on.enter = std::move(enter), object_->on.leave = std::move(leave);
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
  Detach();
  object_->parent = to;
  to->children.push_back(object_);
  return *this;
}

Ref& Ref::AttachKeepingPlace(std::string_view parent) {
  const Object* const to = scene_->Find(parent);
  if (!object_ || !to) return *this;
  const auto turn_and_size = [](const Object* at) {
    std::pair<float, Point> sum{0, {1, 1}};
    for (; at; at = at->parent) {
      sum.first += at->rotation;
      sum.second = {sum.second.x * at->scale.x, sum.second.y * at->scale.y};
    }
    return sum;
  };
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

void Ref::Delete() {
  if (!object_) return;
  Object* const doomed = object_;
  object_ = nullptr;
  while (!doomed->children.empty()) Ref(*scene_, doomed->children.back()).Delete();
  Ref(*scene_, doomed).Detach();

  Scene::Impl& impl = *scene_->impl_;
  impl.Drop([&](const Run& run) { return run.object == doomed; });
  if (impl.pressed == doomed) impl.pressed = nullptr;
  if (scene_->dragged_ == doomed) scene_->dragged_ = nullptr;
  if (scene_->awake_ == doomed) scene_->awake_ = nullptr;
  const bool was_hovered = scene_->hovered_ == doomed;
  if (was_hovered) scene_->hovered_ = nullptr;
  const Action leave = was_hovered ? doomed->on.leave : Action();

  // The object may be deleting itself: its handlers must outlive the call that runs them.
  scene_->graveyard_.push_back(std::move(scene_->objects_.find(doomed->name)->second));
  scene_->objects_.erase(doomed->name);
  if (leave) leave();
}

// --- Scene: objects

Scene::Scene(std::uint32_t seed, TextMeasure measure_text)
    : impl_(std::make_unique<Impl>()), random_(seed), measure_text_(std::move(measure_text)) {
  MakeStored("root", Kind::Plain);
  SetLayoutWidth(layout_width_);
}

Scene::~Scene() { tasks_.Clear(); }

Object* Scene::Find(std::string_view name) const {
  const auto found = objects_.find(name);
  if (found != objects_.end()) return found->second.get();
  if (!name.empty() && !known_names_.contains(std::string(name))) unknown_names_.emplace(name);
  return nullptr;
}

Ref Scene::operator[](std::string_view name) { return Ref(*this, Find(name)); }

Ref Scene::MakeStored(std::string_view name, Kind kind) {
  if (const auto found = objects_.find(name); found != objects_.end()) return Ref(*this, found->second.get());
  auto made = std::make_unique<Object>();
  made->name = name;
  made->kind = kind;
  known_names_.emplace(name);
  unknown_names_.erase(std::string(name));
  Object* const object = made.get();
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

std::optional<Point> Scene::PictureSize(const std::string& path) const {
  return measure_picture_ ? measure_picture_(path) : std::nullopt;
}

// --- Scene: space

Point Scene::ToLayout(const Object& object, Point local) const {
  for (const Object* at = &object; at; at = at->parent) {
    if (!at->parent && at->name == "root") break;  // layout coordinates are the root's own
    const float cosine = std::cos(at->rotation), sine = std::sin(at->rotation);
    const Point scaled{local.x * at->scale.x, local.y * at->scale.y};
    local = Point{scaled.x * cosine - scaled.y * sine, scaled.x * sine + scaled.y * cosine} + at->position;
  }
  return local;
}

Point Scene::FromLayout(const Object& object, Point layout) const {
  if (!object.parent && object.name == "root") return layout;
  const Point outer = (object.parent ? FromLayout(*object.parent, layout) : layout) - object.position;
  const float cosine = std::cos(-object.rotation), sine = std::sin(-object.rotation);
  const Point turned{outer.x * cosine - outer.y * sine, outer.x * sine + outer.y * cosine};
  constexpr float kNowhere = 1e9f;  // nothing lies inside an object of size 0
  return {object.scale.x != 0 ? turned.x / object.scale.x : kNowhere,
          object.scale.y != 0 ? turned.y / object.scale.y : kNowhere};
}

Point Scene::DrawnSize(const Object& object) const {
  if (object.kind == Kind::Text && measure_text_) return measure_text_(object.text);
  return object.size;
}

Rect Scene::HitArea(const Object& object) const {
  if (object.hit) return *object.hit;
  const Point size = DrawnSize(object);
  return {-size.x / 2, -size.y / 2, size.x, size.y};
}

bool Scene::Covers(const Object& object, Point layout) const {
  return HitArea(object).Contains(FromLayout(object, layout));
}

bool Scene::IsOver(std::string_view a, std::string_view b) const {
  const Object* const upper = Find(a);
  const Object* const lower = Find(b);
  return upper && lower && Covers(*lower, ToLayout(*upper));
}

void Scene::SetLayoutWidth(float width) {
  const float before = std::exchange(layout_width_, std::clamp(width, kDesignSize.x, kWidestLayout));
  if (before != layout_width_ && on_layout_changed) on_layout_changed();
}

// --- Scene: tracks, clips, timers

void Scene::Animate(std::string_view name, Property property, std::vector<Key> keys, Action then, bool loop) {
  Object* const object = Find(name);
  if (!object) {
    Log("track on a missing object: " + std::string(name));
    if (then) After(0, std::move(then));
    return;
  }
  impl_->Drop([&](const Run& run) {
    return run.sort == Run::Sort::Track && run.object == object && Overlap(run.property, property);
  });
  const double length = keys.empty() ? 0 : keys.back().time;
  Run& run = impl_->Start({.sort = Run::Sort::Track,
                           .object = object,
                           .order = 0,
                           .length = length,
                           .then = std::move(then),
                           .loop = loop && length > 0,
                           .property = property,
                           .keys = std::move(keys)});
  Apply(run);
}

void Scene::Fade(std::string_view name, float opacity, double full_seconds, Curve curve, Action then) {
  const Object* const object = Find(name);
  const float from = object ? object->opacity : opacity;
  Animate(name, Property::Opacity,
          {{0, curve, from}, {std::abs(opacity - from) * full_seconds, curve, opacity}}, std::move(then));
}

void Scene::StopTrack(std::string_view name, Property property) {
  const Object* const object = Find(name);
  impl_->Drop([&](const Run& run) {
    return run.sort == Run::Sort::Track && run.object == object && Overlap(run.property, property);
  });
}

bool Scene::IsAnimated(std::string_view name, Property property) const {
  const Object* const object = Find(name);
  return std::any_of(impl_->runs.begin(), impl_->runs.end(), [&](const auto& run) {
    return !run->dead && run->sort == Run::Sort::Track && run->object == object &&
           Overlap(run->property, property);
  });
}

void Scene::Play(std::string_view name, Action then, bool loop) {
  Object* const object = Find(name);
  if (!object) {
    if (then) then();
    return;
  }
  StopClip(name);
  object->play.position = 0;
  object->play.playing = true;
  object->play.loop = loop;
  impl_->Start({.sort = Run::Sort::Clip,
                .object = object,
                .order = 0,
                .length = object->play.seconds,
                .then = std::move(then),
                .loop = loop && object->play.seconds > 0,
                .keys = {}});
}

void Scene::StopClip(std::string_view name) {
  Object* const object = Find(name);
  if (!object || !object->play.playing) return;
  object->play.playing = false;
  impl_->Drop([&](const Run& run) { return run.sort == Run::Sort::Clip && run.object == object; });
}

void Scene::SetTimer(std::string_view name, double seconds, Action then, std::string_view owner) {
  StopTimer(name);
  Object* const object = Find(owner);
  if (!object) return;
  impl_->Start({.sort = Run::Sort::Timer,
                .object = object,
                .order = 0,
                .length = std::max(0.0, seconds),
                .then = std::move(then),
                .keys = {},
                .name = std::string(name)});
}

void Scene::After(double seconds, Action then) {
  SetTimer("after " + std::to_string(impl_->next_order), seconds, std::move(then));
}

void Scene::StopTimer(std::string_view name) {
  impl_->Drop([&](const Run& run) { return run.sort == Run::Sort::Timer && run.name == name; });
}

double Scene::TimerLeft(std::string_view name) const {
  const Run* const run = impl_->Find(name);
  return run ? run->Left() : 0;
}

Scene::Awaiter Scene::Wait(double seconds) {
  return {[this, seconds](Action then) { After(seconds, std::move(then)); }};
}
Scene::Awaiter Scene::Played(std::string clip) {
  return {[this, clip = std::move(clip)](Action then) { Play(clip, std::move(then)); }};
}
Scene::Awaiter Scene::Animated(std::string object, Property property, std::vector<Key> keys) {
  return {[this, object = std::move(object), property, keys = std::move(keys)](Action then) mutable {
    Animate(object, property, std::move(keys), std::move(then));
  }};
}

std::multiset<std::string> Scene::Running() const {
  std::multiset<std::string> names;
  for (const auto& run : impl_->runs) {
    if (!run->dead && !run->loop && IsActive(*run->object))
      names.insert(run->name.empty() ? run->object->name : run->name);
  }
  return names;
}

bool Scene::IsBusy() const {
  return std::any_of(impl_->runs.begin(), impl_->runs.end(), [this](const auto& run) {
    return !run->dead && !run->loop && run->then && !IsPaused(*run->object);
  });
}

void Scene::PauseAllBut(std::string_view object) { awake_ = Find(object); }

bool Scene::IsPaused(const Object& object) const { return awake_ && !IsBelow(object, awake_->name); }

// Time goes from one end to the next: everything moves on together to the earliest end, what ends there runs
// its trigger, and the rest of the step follows.
void Scene::Advance(double seconds) {
  if (impl_->advancing) return;
  impl_->advancing = true;
  auto& runs = impl_->runs;
  for (auto& run : runs) run->waits = false;

  std::vector<Run*> moving;
  double left = seconds;
  do {
    moving.clear();
    double step = left;
    for (const auto& run : runs) {
      if (run->dead || run->waits || !IsActive(*run->object) || IsPaused(*run->object)) continue;
      moving.push_back(run.get());
      if (!run->loop) step = std::min(step, run->Left());
    }
    if (!awake_) now_ += step;
    left -= step;
    std::vector<Run*> ended;
    for (Run* run : moving) {
      run->elapsed += step;
      if (run->loop) {
        run->elapsed = std::fmod(run->elapsed, run->length);
      } else if (run->Left() <= kTinyTime) {
        run->elapsed = run->length;
        ended.push_back(run);
      }
      if (step > 0 || run->length <= 0) Apply(*run);
    }
    if (ended.empty()) break;
    std::sort(ended.begin(), ended.end(), [](const Run* a, const Run* b) {
      const bool a_is_timer = a->sort == Run::Sort::Timer, b_is_timer = b->sort == Run::Sort::Timer;
      return a_is_timer != b_is_timer ? b_is_timer : a->order < b->order;
    });
    for (Run* run : ended) {
      if (run->dead) continue;  // an earlier trigger stopped or replaced it
      if (!IsActive(*run->object) || IsPaused(*run->object))
        continue;  // frozen at its very end: it goes on when its time does
      run->dead = true;
      if (run->sort == Run::Sort::Clip) run->object->play.playing = false;
      if (const Action then = std::move(run->then)) then();
    }
  } while (left > 0 || std::any_of(runs.begin(), runs.end(), [this](const auto& run) {
             return !run->dead && !run->waits && !run->loop && run->Left() <= 0 && IsActive(*run->object) &&
                    !IsPaused(*run->object);
           }));

  impl_->advancing = false;
  impl_->Sweep();
  graveyard_.clear();
  PointerMove(pointer_);
}

// --- Scene: pointer

// The top object at a point that passes the test: later and deeper children lie over earlier ones and over
// their parents.
template <class Test>
static Object* TopAt(const Scene& scene, Object& object, Point layout, const Test& test) {
  if (!object.input) return nullptr;
  if (object.clip && !object.clip->Contains(scene.FromLayout(object, layout))) return nullptr;
  SortByDepth(object.children);
  for (auto child = object.children.rbegin(); child != object.children.rend(); ++child) {
    if (Object* const found = TopAt(scene, **child, layout, test)) return found;
  }
  return test(object) && scene.Covers(object, layout) ? &object : nullptr;
}

Object* Scene::PressTarget(Point layout) const {
  return TopAt(*this, *Find("root"), layout, [this](const Object& object) {
    return &object != dragged_ && (object.on.press || object.draggable);
  });
}

void Scene::PointerMove(Point to) {
  pointer_ = to;
  Object* const under = TopAt(*this, *Find("root"), to, [this](const Object& object) {
    return &object != dragged_ && HasUseForPointer(object);
  });
  if (under != hovered_) {
    Object* const left = hovered_;
    hovered_ = under;
    if (left && left->on.leave) Action(left->on.leave)();
    if (hovered_ == under && under && under->on.enter) Action(under->on.enter)();
  }
  if (dragged_ && dragged_->on.drag_move) Action(dragged_->on.drag_move)();
}

void Scene::PointerPress() {
  if (dragged_) {  // carried without a button held: this press lets go
    Object* const dropped = std::exchange(dragged_, nullptr);
    if (dropped->on.drop) Action(dropped->on.drop)();
    return;
  }
  Object* const target = PressTarget(pointer_);
  impl_->pressed = target;
  impl_->pressed_at = pointer_;
  if (on_press) on_press(target);
  if (!target) return;
  const bool draggable = target->draggable;
  const std::string name = target->name;
  if (target->on.press) Action(target->on.press)();
  if (draggable && !dragged_ && objects_.contains(name)) {
    StartDrag(name);
    impl_->held = true;
  }
}

void Scene::PointerRelease() {
  Object* const pressed = std::exchange(impl_->pressed, nullptr);
  const Point way = pointer_ - impl_->pressed_at;
  const bool is_click = std::hypot(way.x, way.y) < kClickDistance;
  if (dragged_ && std::exchange(impl_->held, false) && !is_click) {
    Object* const dropped = std::exchange(dragged_, nullptr);
    if (dropped->on.drop) Action(dropped->on.drop)();
  } else if (pressed && pressed->on.release) {
    Action(pressed->on.release)();
  }
}

void Scene::PointerLeave() { PointerMove(kNoPointer); }

void Scene::StartDrag(std::string_view name) {
  Object* const object = Find(name);
  if (!object) return;
  dragged_ = object;
  impl_->held = false;
  if (object->on.drag_start) Action(object->on.drag_start)();
}

void Scene::StopDrag() {
  dragged_ = nullptr;
  impl_->held = false;
}

int Scene::Random(int first, int last) { return std::uniform_int_distribution<int>(first, last)(random_); }
