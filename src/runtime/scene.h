#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <random>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "runtime/object.h"
#include "runtime/task.h"

class Scene;

// The shape of a movement between two keys.
enum class Curve { Linear, Accelerating, Decelerating, Smooth };
constexpr Curve linear = Curve::Linear, smooth = Curve::Smooth;  // short enough for tables of keys

// What a track can move. Position and Scale move both axes; the others a single number or a colour.
enum class Property { Opacity, Position, X, Y, Scale, ScaleX, ScaleY, Rotation, Depth, Tint };

// A value of any property: a number, a point or a tint.
struct Value {
  float a = 0, b = 0, c = 0;
  Value() = default;
  Value(float number) : a(number), b(number), c(number) {}
  Value(double number) : Value(float(number)) {}
  Value(int number) : Value(float(number)) {}
  Value(Point p) : a(p.x), b(p.y) {}
  Value(const Position& place) : Value(Point(place)) {}
  Value(Tint t) : a(t.r), b(t.g), c(t.b) {}
};

// The value a property has reached after `time` seconds; `curve` shapes the way to it from the key before.
// Two keys at one time are a jump.
struct Key {
  double time = 0;
  Curve curve = Curve::Linear;
  Value value;
};

// A scene object by name. The object may be missing: then every call does nothing and every question has the
// answer of a fresh object, so that replays may touch what is long gone.
class Ref {
 public:
  Ref(Scene& scene, Object* object) : scene_(&scene), object_(object) {}

  explicit operator bool() const { return object_ != nullptr; }
  Object* Get() const { return object_; }
  // The object's data to read. A missing object reads as a fresh one.
  const Object* operator->() const { return &**this; }
  const Object& operator*() const;

  Ref& Opacity(float value);
  Ref& Visible(bool on);
  Ref& Input(bool on);
  Ref& Active(bool on);
  Ref& Position(Point place);
  Ref& X(float x);
  Ref& Y(float y);
  Ref& Scale(float both);
  Ref& Scale(Point each);
  Ref& Rotation(float radians);
  Ref& Depth(float depth);
  Ref& Colour(Tint tint);
  Ref& Picture(std::string path);  // takes the picture's own size when one is known
  Ref& Size(Point size) { return Size(Extent(size)); }
  Ref& Size(const Extent& size);
  Ref& Hit(std::optional<Rect> area);
  Ref& Clip(std::optional<Rect> area);
  Ref& FadesAsOne();
  Ref& Draggable(bool on);
  Ref& TextId(std::string id);
  Ref& Words(std::string words);
  Ref& TextParam(int index, std::string value);
  Ref& Frame(double frame);  // stands still at that frame, or at the last one
  Ref& OnPress(Action action);
  Ref& OnHover(Action enter, Action leave);
  Ref& OnHover(Hover what) { return OnHover(std::move(what.enter), std::move(what.leave)); }
  Ref& AddHover(Action enter, Action leave = {});  // after what it does there already

  // Hang the object under another one, keeping its local place.
  Ref& Attach(std::string_view parent);
  // The same, keeping its place, size and turn on the screen.
  Ref& AttachKeepingPlace(std::string_view parent);
  // Take it off the screen into the store; it keeps its properties and can be attached again.
  Ref& Detach();
  // Delete it with all below it. Its tracks, timers and clips end without their triggers.
  void Delete();
  // The same for everybody but the eye, which sees it stay for that long, and fade in as much time again.
  void FadeAway(double seconds);

 private:
  Scene* scene_;
  Object* object_;
};

// The tree of all objects of a running chapter, with everything that moves in it. It knows no rule of the
// game.
//
// Time only passes in Advance. End triggers run by their end time, ties in the order in which they were
// started, tracks and clips before timers; so one long step gives the same result as many short ones. What is
// started with no length at all ends in the next Advance, never inside the call that starts it.
class Scene {
 public:
  static constexpr Point kNoPointer{-10000, -10000};

  // Measures a text in layout units, wrapped and with its parameters filled in.
  using TextMeasure = std::function<Point(const TextLook&)>;
  // The natural size of a picture; nothing for an unknown one.
  using PictureMeasure = std::function<std::optional<Extent>(const std::string& path)>;

  explicit Scene(std::uint32_t seed = 0, TextMeasure measure_text = {});
  ~Scene();
  Scene(const Scene&) = delete;
  Scene& operator=(const Scene&) = delete;

  // --- Objects. The root is "root"; its origin is the design screen's top left.
  Ref operator[](std::string_view name);
  Object* Find(std::string_view name) const;
  // Whether there is one right now; asking for a name that never was is no fault here.
  bool HasObject(std::string_view name) const { return objects_.contains(name); }
  // Make an object under a parent. One that has the name already is returned as it stands, attached there.
  Ref Make(std::string_view name, Kind kind, std::string_view parent);
  // Make it without a place on the screen.
  Ref MakeStored(std::string_view name, Kind kind);
  bool IsOnScreen(const Object& object) const;  // hangs, through its parents, under the root
  bool IsBelow(const Object& object, std::string_view ancestor) const;
  std::vector<std::string> ChildrenOf(std::string_view parent) const;
  // Every name that was asked for and never existed: a misspelling, or a hole in the scene data.
  const std::set<std::string>& UnknownNames() const { return unknown_names_; }
  std::size_t CountObjects() const { return objects_.size(); }

  // --- Space.
  Point ToLayout(const Object& object, Point local = {}) const;
  Point FromLayout(const Object& object, Point layout) const;
  // Where an object is, or the pointer, in the coordinates of the object `space`.
  Point PlaceIn(std::string_view space, std::string_view object) const;
  Point PointerIn(std::string_view space) const;
  Rect HitArea(const Object& object) const;     // in its own coordinates
  Point DrawnSize(const Object& object) const;  // at scale 1; texts are measured at once
  bool Covers(const Object& object, Point layout) const;
  // The place of `a` lies in the hit area of `b`, whatever their switches say.
  bool IsOver(std::string_view a, std::string_view b) const;
  void SetLayoutWidth(float width);  // 1024 to 1366; keeps the design screen in the middle
  float layout_width() const { return layout_width_; }
  Action on_layout_changed;

  // --- Tracks. One a property: a new one replaces the old and drops its end trigger, as Stop and Delete do.
  void Animate(std::string_view object, Property property, std::vector<Key> keys, Action then = {},
               bool loop = false);
  // Fade from the present opacity. A whole fade takes `full_seconds`, a part of one as much less.
  void Fade(std::string_view object, float opacity, double full_seconds, Curve curve = Curve::Linear,
            Action then = {});
  void StopTrack(std::string_view object, Property property);
  bool IsAnimated(std::string_view object, Property property) const;

  // --- Clips. A missing clip ends at once, inside the call.
  void Play(std::string_view clip, Action then = {}, bool loop = false);
  void StopClip(std::string_view clip);  // its end trigger is dropped

  // --- Timers. Setting a running one again replaces its time and its trigger.
  // A timer with an `owner` stands still while that object is inactive and dies with it.
  void SetTimer(std::string_view name, double seconds, Action then, std::string_view owner = "root");
  void After(double seconds, Action then);
  void StopTimer(std::string_view name);
  double TimerLeft(std::string_view name) const;  // 0 when it is not running

  // --- For coroutines: the same, awaited.
  struct Awaiter {
    std::function<void(Action)> start;
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> waiting) {
      auto begin = std::move(start);
      begin([waiting] { waiting.resume(); });
    }
    void await_resume() const {}
  };
  Awaiter Wait(double seconds);
  Awaiter Animated(std::string object, Property property, std::vector<Key> keys);
  Tasks& tasks() { return tasks_; }

  void Advance(double seconds);
  // Let time stand still for all but these objects and what hangs below them, until Resume.
  void PauseAllBut(std::initializer_list<std::string_view> objects);
  void Resume() { awake_.clear(); }
  double now() const { return now_; }  // seconds that have passed, without pauses
  bool IsBusy() const;                 // a track, clip or timer with an end trigger is running
  // The tracks, clips and timers that run and will end, by their objects or names: nothing may be left over
  // in a room at rest.
  std::multiset<std::string> Running() const;

  // --- Pointer, in layout coordinates. Handlers run before the call returns, whoever moves the pointer.
  void PointerMove(Point to);
  void PointerPress();
  void PointerRelease();
  void PointerLeave();  // out of the window
  // A press that came while something lay above: now it has gone. `is_held`: if the button is still down, it
  // holds what lies there.
  void PressAgain(Point at, bool is_held = true);
  bool IsHeld(std::string_view object) const;  // pressed, and the button is still down over it
  Point pointer() const { return pointer_; }
  // Told of every press before it is delivered, with the object that will get it; null for none. Of a press
  // that will lay down what is carried, with that: if it stops the drag, the press goes to what lies below.
  std::function<void(const Object*)> on_press;
  // Where a press at that point would go: the top object there that takes presses and has a use for them.
  Object* PressTarget(Point layout) const;
  // The top object below `place` that can be seen and passes the test, whether it takes presses or not.
  const Object* SeenAt(Point layout, std::string_view place,
                       const std::function<bool(const Object&)>& is_there) const;
  // Let an object be dragged without a press; its start handler runs before the call returns. It is dropped
  // where the next press is let go.
  void StartDrag(std::string_view object);
  // The player means something else: what he carries goes back to where it came from.
  void LetGo();
  void EmptyHand();  // the same at once; what is still on its way back has arrived, too
  void StopDrag();   // no drop handler runs
  const Object* dragged() const { return dragged_; }

  void SetCursor(int number) { cursor_ = number; }
  int cursor() const { return cursor_; }

  std::mt19937& random() { return random_; }
  int Random(int first, int last);  // a whole number, both ends included

  void SetPictureMeasure(PictureMeasure measure) { measure_picture_ = std::move(measure); }
  std::optional<Extent> PictureSize(const std::string& path) const;

 private:
  friend class Ref;
  struct Impl;  // tracks, timers and the pointer's memory
  bool IsPaused(const Object& object) const;
  void BecomeGhost(Object& object);
  std::unordered_map<std::string_view, std::unique_ptr<Object>> objects_;  // keyed by the objects' own names
  std::vector<std::unique_ptr<Object>> graveyard_;  // deleted, perhaps inside a handler of their own
  std::set<std::string> known_names_;
  mutable std::set<std::string> unknown_names_;
  std::unique_ptr<Impl> impl_;
  Tasks tasks_;
  double now_ = 0;
  std::vector<const Object*> awake_;  // what goes on under a pause
  float layout_width_ = 1024;
  Point pointer_ = kNoPointer;
  Object* hovered_ = nullptr;
  Object* dragged_ = nullptr;
  int cursor_ = 1;
  std::mt19937 random_;
  TextMeasure measure_text_;
  PictureMeasure measure_picture_;
};
