/*
 * Runs a row of things, of which a window of window_ slots can be seen from first_ on. Add and
 * Remove change the row, and Lay then slides the slots to where their indices put them. The bar
 * takes over a thing's handlers while it is inside, and Remove gives them back. A drag runs from
 * StartDrag to StopDrag or LetGo, and a thing that was not taken returns by FlyBack. count_flying_
 * counts the flights in and back; Land ends one, or Remove does for a return that is cut short.
 */
#include "interface/slot_bar.h"

#include <algorithm>
#include <utility>

#include "interface/cursors.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/openable.h"

namespace {

constexpr float kPitch = 83.4f;
constexpr float kItemScale = 0.6f, kScaleFocus = 0.7f, kPictureSize = 66;
constexpr double kMoveSeconds = 0.3, kZoomSeconds = 0.15, kMorphSeconds = 0.3, kFlashSeconds = 0.3;

}  // namespace

// move_timer_ is made from widget_, so widget_ has to stand before it in the class.
SlotBar::SlotBar(Game& game, std::string widget)
    : carrier(game.scene, Interface::int_top),
      game_(game),
      widget_("int_" + std::move(widget)),
      move_timer_("tmr_" + widget_ + "_items_move") {}

void SlotBar::Init() {
  window_ = std::max(1, int(game_.app.config.Number("inventory_size", 8)));
  BindArrow("left", -1);
  BindArrow("right", 1);
}

Tasks& SlotBar::tasks() const { return game_.tasks(); }

std::string SlotBar::Slot(const std::string& part, const std::string& thing) const {
  return part + "_" + widget_ + "_" + GetObjectName(thing);
}

int SlotBar::Index(const std::string& thing) const {
  const auto found =
      std::find_if(objects_.begin(), objects_.end(), [&](const Entry& entry) { return entry.name == thing; });
  return found == objects_.end() ? -1 : int(found - objects_.begin());
}

// 0 is the leftmost slot of the window; -1 lies left of it, its size right of it.
int SlotBar::SlotPosition(int index) const { return std::clamp(index - first_, -1, window_); }

bool SlotBar::IsVisible(const std::string& thing) const {
  const int index = Index(thing);
  return index >= 0 && !IsOutside(SlotPosition(index));
}

bool SlotBar::IsMoving() const { return game_.scene.TimerLeft(move_timer_) > 0; }

bool SlotBar::IsUnderPointer() const {
  const Object* const panel = game_.scene.Find("spr_" + widget_);
  return panel->visible && game_.scene.IsOnScreen(*panel) &&
         game_.scene.Covers(*panel, game_.scene.pointer());
}

// --- Coming

void SlotBar::Add(const std::string& thing, bool in_view) {
  const int index = Has(thing) ? Index(thing) : int(objects_.size());
  const bool is_new = index == int(objects_.size());
  if (is_new) {
    objects_.push_back({thing});
  } else {
    ++objects_[std::size_t(index)].count;
  }
  // Moves the window no further than needed. With 8 slots and first_ at 0, index 9 allows 2 to 9,
  // so first_ becomes 2. This comes before MakeSlot, which places the new slot by it.
  if (in_view) first_ = std::clamp(first_, index - window_ + 1, index);
  if (is_new) MakeSlot(objects_.back());
  Lay();
}

void SlotBar::MakeSlot(Entry& entry) {
  Scene& scene = game_.scene;
  // Three nested objects keep the animations from fighting over one scale: Lay works on the hub,
  // FlyIn on the sub, and Zoom on the itm, which is also what the carrier picks up.
  const std::string thing = entry.name, hub = Slot("hub", thing), sub = Slot("sub", thing),
                    place = Slot("itm", thing);
  entry.position = SlotPosition(Index(thing));
  const float size = IsOutside(entry.position) ? 0 : 1;
  scene.Make(hub, Kind::Plain, "obj_" + widget_)
      .Position({kPitch * float(entry.position), 0})
      .Scale(size)
      .Opacity(size);
  scene.Make(sub, Kind::Plain, hub);
  scene.Make(place, Kind::Plain, sub).Depth(13).Scale(kItemScale);
  scene[thing].Attach(place).Position({0, 0}).Input(true).Draggable(true);

  Handlers& on = scene.Find(thing)->on;
  // The thing's own handlers are kept in the entry for Remove. The enter and leave handlers hold
  // copies, as a reference to the entry would not survive a change of the vector.
  const Handlers own = entry.own = on;
  on.drag_start = [this, thing] { StartDrag(thing); };
  on.drop = [this, thing] { StopDrag(thing); };
  on.let_go = [this] { LetGo(); };
  on.drag_move = [this] { carrier.Follow(); };
  on.enter = [this, thing, own] {
    Zoom(thing, kScaleFocus);
    ShowName(thing);
    if (own.enter) own.enter();
  };
  on.leave = [this, thing, own] {
    Zoom(thing, kItemScale);
    // While the thing is dragged its name stays up, even if the pointer leaves it.
    if (dragged_ != thing) game_.interface.popup.PopupHide();
    if (own.leave) own.leave();
  };
}

void SlotBar::ShowName(const std::string& thing) {
  if (const Thing* const known = game_.app.pictures.FindThing(WhatIsIn(game_, thing))) {
    game_.interface.popup.PopupShow("pop_item", {known->name});
  }
}

void SlotBar::Zoom(const std::string& thing, float scale) {
  const std::string place = Slot("itm", thing);
  if (!game_.scene.HasObject(place)) return;
  game_.scene.Animate(place, Property::Scale,
                      {{0, smooth, game_.scene[place]->scale}, {kZoomSeconds, smooth, Point{scale, scale}}});
}

// The thing must have been added before, since its entry is looked up at the start. The strings
// come by value because the task can outlive those of its caller.
Task SlotBar::FlyIn(std::string thing, std::string scene_object, std::string picture, bool fills,
                    Action then) {
  Scene& scene = game_.scene;
  const int count = objects_[std::size_t(Index(thing))].count;
  const std::string sub = Slot("sub", thing);
  std::string flying = Slot("fly", thing) + "_" + std::to_string(count);
  while (scene.HasObject(flying)) flying += "_again";  // a copy that has left the bar is still in the air
  const std::string morph = scene_object + "_morph", effect = "fx_" + GetObjectName(scene_object);

  const Point place = scene.PlaceIn(Interface::int_top, scene_object);
  scene.Make(flying, Kind::Plain, Interface::int_top).Position(place).Input(false);
  scene[scene_object].AttachKeepingPlace(flying).Position({0, 0});
  scene.Make(morph, Kind::Plain, flying).Depth(1000).Size({kPictureSize, kPictureSize}).Scale(0);
  scene.Find(morph)->picture = std::move(picture);
  scene.Make(effect + "_top", Kind::Sparkle, flying).Depth(1001).Scale(1.6f);
  ++count_flying_;
  if (fills) scene[sub].Scale(0);

  const std::vector<Key> shrink{{0, linear, scene[scene_object]->scale},
                                {kMorphSeconds, linear, Point{0, 0}}};
  const std::vector<Key> grow{{0, linear, Point{0, 0}}, {kMorphSeconds, linear, Point{1, 1}}};
  const std::vector<Key> fade{{0, smooth, 1}, {kFlashSeconds, smooth, 0}};
  const std::vector<Key> spread{{0, Curve::Decelerating, Point{0.4f, 0.4f}},
                                {kMorphSeconds, Curve::Decelerating, Point{1, 1}}};
  // The old picture shrinks while the new one grows, both in 0.3 seconds, and the flight begins
  // after that.
  scene.Animate(scene_object, Property::Scale, shrink);
  co_await scene.Animated(morph, Property::Scale, grow);
  scene.Make(effect + "_bot", Kind::Plain, flying).Depth(-1).Picture("interface/spr_int_inventory_smoke");
  scene.Animate(effect + "_bot", Property::Scale, spread);
  co_await carrier.FlyToSlot(flying, sub, fills);
  scene[morph].Opacity(0);
  co_await scene.Animated(flying, Property::Opacity, fade);

  scene[scene_object].Delete();
  scene[flying].Delete();
  // The thing may have been removed during the flight. Land runs in either case, to match the
  // count raised above.
  if (then && Has(thing)) then();
  Land();
}

void SlotBar::Land() {
  count_flying_ = std::max(0, count_flying_ - 1);
  // Called after every landing, not just the last one.
  if (settled) settled();
}

// --- Going

void SlotBar::Remove(const std::string& thing) {
  // Takes out the whole entry, whatever its count. The name passed in must not belong to an entry
  // of the bar, as it is still used after the erase.
  const int index = Index(thing);
  if (index < 0) return;
  Scene& scene = game_.scene;
  if (dragged_ == thing) {
    // Emptied before the drag is stopped, so that a LetGo during that would find nothing to send
    // back.
    dragged_.clear();
    scene.StopDrag();
    scene.SetCursor(CURSOR_DEFAULT);
  }
  // A flight back ends with its thing: its landing will not be told any more.
  if (objects_[std::size_t(index)].is_returning) --count_flying_;
  carrier.Stop(Slot("itm", thing));

  // If a thing left of the window goes, the same things stay in view. If one inside goes, the
  // window moves left to fill the gap: with 10 things, 8 slots and first_ at 2, removing index 5
  // makes first_ 1 and shows 1 to 8 of the 9 left. This needs the old indices, so it comes before
  // the erase.
  if (index < first_ || (IsVisible(thing) && first_ > 0)) --first_;
  Handlers own = std::move(objects_[std::size_t(index)].own);
  objects_.erase(objects_.begin() + index);
  Handlers& on = scene.Find(thing)->on;
  own.press = on.press;  // the bar never had these
  own.release = on.release;
  on = std::move(own);
  // Detached before its slot is deleted, as the thing lives on without it.
  scene[thing].Detach();
  scene[Slot("itm", thing)].Delete();
  scene[Slot("hub", thing)].Delete();
  Lay();
  if (settled) settled();
}

// The name is copied, because Remove erases the entry that it comes from.
void SlotBar::Clear() {
  while (!objects_.empty()) Remove(std::string(objects_.back().name));
}

// --- The window

void SlotBar::ShowObject(const std::string& thing) {
  const int index = Index(thing);
  if (index < 0 || IsVisible(thing)) return;
  // Brings the thing in by the nearer edge, from the left into the first slot, from the right into
  // the last: index 10 with 8 slots makes first_ 3.
  first_ = index < first_ ? index : index - window_ + 1;
  Lay();
}

void SlotBar::BindArrow(const std::string& side, int way) {
  const std::string arrow = "obj_" + widget_ + "_btn_" + side;
  game_.interface.BindGlow(arrow, "spr_" + widget_ + "_btn_" + side + "_focus");
  // The arrow is deaf until Lay finds something more on its side.
  game_.scene[arrow].OnPress([this, way] { ArrowClick(way); }).Input(false);
}

void SlotBar::ArrowClick(int way) {
  // The furthest start at which the window is still full: 10 things and 8 slots give 2, and fewer
  // things than slots give 0.
  const int last = std::max(0, int(objects_.size()) - window_);
  const int next = std::clamp(first_ + way, 0, last);
  if (next == first_ || (arrows_wait && IsMoving())) return;
  first_ = next;
  Lay();
}

void SlotBar::Lay() {
  Scene& scene = game_.scene;
  const bool more_left = first_ > 0, more_right = first_ + window_ < int(objects_.size());
  for (const auto& [side, more] : {std::pair{"left", more_left}, {"right", more_right}}) {
    scene["obj_" + widget_ + "_btn_" + side].Input(more);
    scene["spr_" + widget_ + "_btn_" + side + "_na"].Opacity(more ? 0 : 1);
  }
  for (int i = 0; i < int(objects_.size()); ++i) {
    Entry& entry = objects_[std::size_t(i)];
    const std::string hub = Slot("hub", entry.name);
    const int position = SlotPosition(i), before = std::exchange(entry.position, position);
    scene.Animate(hub, Property::X,
                  {{0, smooth, scene[hub]->position->x}, {kMoveSeconds, smooth, kPitch * float(position)}});
    const float size = IsOutside(position) ? 0 : 1;
    // Size and opacity are animated only if a slot crosses the edge of the window or does not have
    // its proper size yet.
    if (IsOutside(before) == IsOutside(position) && scene[hub]->scale.x == size) continue;
    const Curve curve = size == 0 ? Curve::Decelerating : Curve::Accelerating;
    scene.Animate(hub, Property::Scale,
                  {{0, curve, scene[hub]->scale}, {kMoveSeconds, curve, Point{size, size}}});
    scene.Animate(hub, Property::Opacity, {{0, curve, scene[hub]->opacity}, {kMoveSeconds, curve, size}});
  }
  // The timer has no action of its own; IsMoving asks how much of it is left.
  scene.SetTimer(move_timer_, kMoveSeconds, {});
}

// --- Dragging

void SlotBar::StartDrag(const std::string& thing) {
  Scene& scene = game_.scene;
  const Entry& entry = objects_[std::size_t(Index(thing))];
  // A thing on its way back can't be picked up until it has landed.
  if (entry.is_returning) return scene.StopDrag();
  scene.SetCursor(CURSOR_NULL);
  ShowName(thing);
  dragged_ = thing;
  scene[thing].Input(false);
  carrier.PickUp(Slot("itm", thing), [this, thing] { game_.scene[thing].Input(true); });
  if (lifted) lifted();
  // Copied before the call, because the handler may remove the thing and its entry with it.
  if (const Action own = entry.own.drag_start) own();
}

void SlotBar::StopDrag(const std::string& thing) {
  Scene& scene = game_.scene;
  game_.interface.popup.PopupHide();  // something else may have to be said now
  carrier.Follow();
  carrier.Stop(Slot("itm", thing));
  scene[thing].Input(false);
  if (const Action own = objects_[std::size_t(Index(thing))].own.drop) own();
  // Remove empties dragged_ when it takes out the dragged thing, so a name that is still there
  // means that the thing has to go back.
  const bool was_taken = std::exchange(dragged_, "") != thing;  // taken for good: it has left the bar
  scene.SetCursor(CURSOR_DEFAULT);
  if (!was_taken) FlyBack(thing);
}

void SlotBar::LetGo() {
  if (dragged_.empty()) return;
  const std::string thing = std::exchange(dragged_, "");
  game_.interface.popup.PopupHide();
  game_.scene[thing].Input(false);
  game_.scene.StopDrag();
  game_.scene.SetCursor(CURSOR_DEFAULT);
  FlyBack(thing);
}

void SlotBar::FlyBack(const std::string& thing) {
  // Makes StartDrag refuse the thing on its way, and lets Remove correct the count if it goes
  // before it lands.
  objects_[std::size_t(Index(thing))].is_returning = true;
  ++count_flying_;
  if (refused) refused();
  carrier.FlyBack(Slot("itm", thing), Slot("sub", thing), kItemScale, [this, thing] {
    game_.scene[thing].Input(true);
    // Looked up by name again, since the indices may have shifted during the flight.
    objects_[std::size_t(Index(thing))].is_returning = false;
    Land();
  });
}
