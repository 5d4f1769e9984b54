/*
 * Lets loose things be picked up, carried on a top layer and sent home when nothing takes them.
 * Add records where a thing lies and ties its drag handlers to the hand, so it must be called
 * while the thing is at home. A drop asks the thing's `takes`, which therefore has to be set; a
 * refusal starts Return, and PutBack cuts short whatever is held or flying.
 */
#include "story/puzzles/ho_hand.h"

#include "interface/cursors.h"
#include "shell/game.h"

// Over the scene and over a close-up of it.
static constexpr const char* kLayer = Interface::int_top;

HoHand::HoHand(Game& game) : game_(game), carrier_(game.scene, kLayer) {}

Tasks& HoHand::tasks() const { return game_.tasks(); }

void HoHand::Add(const std::string& thing, Use use) {
  Ref object = game_.scene[thing];
  if (!object || !object->parent) return;
  homes_[thing] = {object->parent->name, object->position, std::move(use)};
  object.Draggable(true).OnHover(HoverCursor(game_, CURSOR_GET));
  Handlers& on = object.Get()->on;
  on.drag_start = [this, thing] { Lift(thing); };
  on.drag_move = [this] { carrier_.Follow(); };
  on.drop = [this, thing] { Drop(thing); };
  on.let_go = [this, thing] { LetGo(thing); };
}

void HoHand::Lift(const std::string& thing) {
  const Use& use = homes_[thing].use;
  carrier_.PickUp(thing, {});
  Enlarge(thing, use.scale);
  game_.story.sound.Effect(use.take_sound.empty() ? "audio/aud_ho_all_take" : use.take_sound);
  if (use.lifted) use.lifted();
}

void HoHand::Drop(const std::string& thing) {
  carrier_.Follow();
  carrier_.Stop(thing);
  if (!homes_[thing].use.takes()) Return(thing);
}

void HoHand::LetGo(const std::string& thing) {
  carrier_.Stop(thing);
  Return(thing);
}

void HoHand::Enlarge(const std::string& thing, float scale) {
  // Starts from the present scale, so a thing caught while still growing shrinks without a jump.
  game_.scene.Animate(thing, Property::Scale,
                      {{0, smooth, game_.scene[thing]->scale}, {0.15, smooth, Point{scale, scale}}});
}

// Takes the name by value, as the coroutine runs on after the caller's string may be gone.
Task HoHand::Return(std::string thing) {
  Scene& scene = game_.scene;
  const Home& home = homes_[thing];
  game_.story.sound.Effect(home.use.drop_sound.empty() ? "audio/aud_ho_all_drop" : home.use.drop_sound);
  scene[thing].Input(false);
  Enlarge(thing, 1);
  const Point to =
      scene.FromLayout(*scene.Find(kLayer), scene.ToLayout(*scene.Find(home.parent), home.place));
  const std::vector<Key> way{{0, smooth, scene[thing]->position}, {0.25, smooth, to}};
  co_await scene.Animated(thing, Property::Position, way);
  scene[thing].Attach(home.parent).Position(home.place).Input(true);
  if (home.use.returned) home.use.returned();
}

void HoHand::PutBack() {
  Scene& scene = game_.scene;
  if (scene.dragged() && homes_.contains(scene.dragged()->name)) scene.StopDrag();
  for (const auto& [thing, home] : homes_) {
    const Object* const object = scene.Find(thing);
    // What hangs on the layer is held or on its way; things at home are passed over and get no
    // `returned` call.
    if (!object || !object->parent || object->parent->name != kLayer) continue;
    carrier_.Stop(thing);
    scene.StopTrack(thing, Property::Scale);
    scene[thing].Attach(home.parent).Position(home.place).Scale(1).Input(true);
    if (home.use.returned) home.use.returned();
  }
}
