/*
 * Carries tracks, clips and timers through time. Each is a Run in impl_->runs: the starting
 * methods put it there, Advance moves those that aren't held still to the nearest end and calls
 * the triggers there, and stopping marks them dead. Triggers may start and stop runs themselves,
 * so nothing is erased while Advance is at work; it sweeps up at its end. An inactive or paused
 * object keeps its runs, which go on later from where they stood.
 */
#include <algorithm>
#include <cmath>

#include "runtime/log.h"
#include "runtime/scene_impl.h"

namespace {

constexpr double kTinyTime = 1e-9;

// The numbers of an object that a property stands for, in the order of a Value.
std::vector<float*> Fields(Object& object, Property property) {
  switch (property) {
    case Property::Opacity:
      return {&object.opacity};
    case Property::Position:
      return {&object.position.Change().x, &object.position.Change().y};
    case Property::X:
      return {&object.position.Change().x};
    case Property::Y:
      return {&object.position.Change().y};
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

// Whether two tracks would write the same field. X and Y may run side by side, but Position shuts
// out both.
bool Collide(Property a, Property b) {
  const auto covers = [](Property whole, Property part) {
    return (whole == Property::Position && (part == Property::X || part == Property::Y)) ||
           (whole == Property::Scale && (part == Property::ScaleX || part == Property::ScaleY));
  };
  return a == b || covers(a, b) || covers(b, a);
}

float Bend(Curve curve, float t) {
  switch (curve) {
    case linear:
      return t;
    case Curve::Accelerating:
      return t * t;
    case Curve::Decelerating:
      return 1 - (1 - t) * (1 - t);
    case smooth:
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

void Apply(Run& run) {
  if (run.sort == Run::Sort::Clip) {
    run.object->play.position = std::min(run.elapsed, run.length);
    return;
  }
  if (run.sort != Run::Sort::Track || run.keys.empty()) return;
  // Keys must be in order of time. With keys at 0, 1 and 3 seconds and 1.5 elapsed, the way goes
  // from the second to the third: span 2, t = 0.25 before bending. Before the first key or after
  // the last, both ends are the same key, so the span is 0 and its value holds.
  const auto after = std::upper_bound(run.keys.begin(), run.keys.end(), run.elapsed + kTinyTime,
                                      [](double time, const Key& key) { return time < key.time; });
  const Key& to = after == run.keys.end() ? run.keys.back() : *after;
  const Key& from = after == run.keys.begin() ? run.keys.front() : *(after - 1);
  const double span = to.time - from.time;
  const float t =
      span > 0 ? Bend(to.curve, float(std::clamp((run.elapsed - from.time) / span, 0.0, 1.0))) : 1;
  const float start[] = {from.value.a, from.value.b, from.value.c};
  const float end[] = {to.value.a, to.value.b, to.value.c};
  const std::vector<float*> fields = Fields(*run.object, run.property);
  for (std::size_t i = 0; i < fields.size(); ++i) *fields[i] = start[i] + (end[i] - start[i]) * t;
}

}  // namespace

void Scene::Animate(std::string_view name, Property property, std::vector<Key> keys, Action then, bool loop) {
  Object* const object = Find(name);
  if (!object) {
    Log("track on a missing object: " + std::string(name));
    // Whoever waits for the track must still go on, so its trigger comes from a timer without
    // length.
    if (then) After(0, std::move(then));
    return;
  }
  // The new track replaces those that write the same fields; their triggers are dropped unrun.
  impl_->Drop([&](const Run& run) {
    return run.sort == Run::Sort::Track && run.object == object && Collide(run.property, property);
  });
  const double length = keys.empty() ? 0 : keys.back().time;
  Run& run = impl_->Start({.sort = Run::Sort::Track,
                           .object = object,
                           .order = 0,
                           .length = length,
                           .then = std::move(then),
                           .loop = loop && length > kTinyTime,
                           .property = property,
                           .keys = std::move(keys)});
  Apply(run);
}

// `full_seconds` is for the whole way from 0 to 1: with 2 seconds, 0.25 to 1 takes 1.5. On a
// missing object the way is 0 and Animate sees to the trigger.
void Scene::Fade(std::string_view name, float opacity, double full_seconds, Curve curve, Action then) {
  const Object* const object = Find(name);
  const float from = object ? object->opacity : opacity;
  Animate(name, Property::Opacity,
          {{0, curve, from}, {std::abs(opacity - from) * full_seconds, curve, opacity}}, std::move(then));
}

void Scene::StopTrack(std::string_view name, Property property) {
  const Object* const object = Find(name);
  impl_->Drop([&](const Run& run) {
    return run.sort == Run::Sort::Track && run.object == object && Collide(run.property, property);
  });
}

bool Scene::IsAnimated(std::string_view name, Property property) const {
  const Object* const object = Find(name);
  return std::any_of(impl_->runs.begin(), impl_->runs.end(), [&](const auto& run) {
    return !run->dead && run->sort == Run::Sort::Track && run->object == object &&
           Collide(run->property, property);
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
                .loop = loop && object->play.seconds > kTinyTime,
                .keys = {}});
}

void Scene::StopClip(std::string_view name) {
  Object* const object = Find(name);
  if (!object || !object->play.playing) return;
  object->play.playing = false;
  impl_->Drop([&](const Run& run) { return run.sort == Run::Sort::Clip && run.object == object; });
}

void Scene::SetTimer(std::string_view name, double seconds, Action then, std::string_view owner) {
  // One timer per name, whoever owns it; the old one goes even if the new owner is missing.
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
  // next_order grows with each start, so each of these names differs from the ones made here
  // before.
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
Scene::Awaiter Scene::Animated(std::string object, Property property, std::vector<Key> keys) {
  return {[this, object = std::move(object), property, keys = std::move(keys)](Action then) mutable {
    Animate(object, property, std::move(keys), std::move(then));
  }};
}

std::multiset<std::string> Scene::Running() const {
  std::multiset<std::string> names;
  for (const auto& run : impl_->runs) {
    // Loops are left out, as they come to no end by themselves; paused runs still count here,
    // unlike in IsBusy.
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

void Scene::PauseAllBut(std::initializer_list<std::string_view> objects) {
  // An empty list, or one with no known name, pauses nothing: IsPaused takes an empty awake_ for
  // no pause at all.
  awake_.clear();
  for (const std::string_view name : objects) {
    if (const Object* const object = Find(name)) awake_.push_back(object);
  }
}

bool Scene::IsPaused(const Object& object) const {
  if (awake_.empty()) return false;
  for (const Object* at = &object; at; at = at->parent) {
    if (std::find(awake_.begin(), awake_.end(), at) != awake_.end()) return false;
  }
  return true;
}

void Scene::EmptyHand() {
  // LetGo notes the order numbers of the runs its trigger starts. If nothing was held, the range
  // of the last time stands, so a way back still under way is finished, too.
  LetGo();
  for (std::uint64_t order = impl_->way_back; order < impl_->way_back_end; ++order) {
    const auto found = std::find_if(impl_->runs.begin(), impl_->runs.end(), [order](const auto& run) {
      return !run->dead && run->order == order && run->sort == Run::Sort::Track;
    });
    if (found == impl_->runs.end()) continue;
    Run& run = **found;
    run.elapsed = run.length;
    Apply(run);
    run.dead = true;
    // Moved out first: outside of Advance, the trigger may sweep away the very run it belongs to.
    if (const Action then = std::move(run.then)) then();
  }
}

// Time goes from one end to the next: everything moves on together to the earliest end, what ends there runs
// its trigger, and the rest of the step follows.
void Scene::Advance(double seconds) {
  if (impl_->advancing) return;
  // From here on Drop only marks, so the pointers in `moving` and `ended` hold whatever a trigger
  // stops.
  impl_->advancing = true;
  auto& runs = impl_->runs;
  // Runs without length that the last Advance started may end in this one. Had they ended at once,
  // two that start each other would never let it finish.
  for (auto& run : runs) run->waits = false;

  std::vector<Run*> moving;
  double left = seconds;
  do {
    moving.clear();
    // With 1 second left and timers due in 0.3 and 0.8, the steps are 0.3, 0.5 and 0.2; what the
    // first trigger starts still gets the other 0.7.
    double step = left;
    for (const auto& run : runs) {
      if (run->dead || run->waits || !IsActive(*run->object) || IsPaused(*run->object)) continue;
      moving.push_back(run.get());
      if (run->Ends()) step = std::min(step, run->Left());
    }
    if (awake_.empty()) now_ += step;
    left -= step;
    std::vector<Run*> ended;
    for (Run* run : moving) {
      run->elapsed += step;
      if (!run->Ends()) {
        // Wraps round: at 1.75 of 2, a step of 0.5 gives 0.25. Only runs longer than kTinyTime are
        // made to loop, so the length isn't 0.
        run->elapsed = std::fmod(run->elapsed, run->length);
      } else if (run->Left() <= kTinyTime) {
        run->elapsed = run->length;
        ended.push_back(run);
      }
      if (step > 0 || run->length <= 0) Apply(*run);
    }
    if (ended.empty()) break;
    // Tracks and clips before timers, then in order of start: a timer's trigger finds motions that
    // end with it already done.
    std::sort(ended.begin(), ended.end(), [](const Run* a, const Run* b) {
      const bool a_is_timer = a->sort == Run::Sort::Timer, b_is_timer = b->sort == Run::Sort::Timer;
      return a_is_timer != b_is_timer ? b_is_timer : a->order < b->order;
    });
    for (Run* run : ended) {
      if (run->dead) continue;  // an earlier trigger stopped or replaced it
      if (!IsActive(*run->object) || IsPaused(*run->object))
        continue;       // frozen at its very end: it goes on when its time does
      if (run->loop) {  // its trigger runs each time it comes round
        run->elapsed = 0;
        Apply(*run);
        Action(run->then)();
        continue;
      }
      // Marked as over before the trigger, which may play the same clip again; clearing `playing`
      // afterwards would switch off the new one.
      run->dead = true;
      if (run->sort == Run::Sort::Clip) run->object->play.playing = false;
      if (const Action then = std::move(run->then)) then();
    }
  } while (left > 0 || std::any_of(runs.begin(), runs.end(), [this](const auto& run) {
             // Even with no time left, ends that are due are still served, such as a run frozen at
             // its end that a trigger has woken.
             return !run->dead && !run->waits && run->Ends() && run->Left() <= 0 && IsActive(*run->object) &&
                    !IsPaused(*run->object);
           }));

  impl_->advancing = false;
  impl_->Sweep();
  graveyard_.clear();
  // What has moved may now lie under a pointer that stands still, so enter and leave are settled
  // here. `advancing` is off by then, so runs that these handlers start don't wait.
  PointerMove(pointer_);
}
