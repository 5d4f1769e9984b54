#include "story/drops.h"

#include <algorithm>
#include <cmath>

#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/openable.h"
#include "story/remarks.h"

using story::Names;

namespace {

constexpr float kHand = 70;  // whoever lets go so near means it
constexpr float kNowhere = 1e9f;

bool TakesInput(const Object& object) {
  for (const Object* at = &object; at; at = at->parent) {
    if (!at->input) return false;
  }
  return true;
}

float Distance(const Rect& area, Point at) {
  const Point nearest{std::clamp(at.x, area.x, area.x + area.w), std::clamp(at.y, area.y, area.y + area.h)};
  return std::floor(std::hypot(at.x - nearest.x, at.y - nearest.y));  // whole units: edges belong to it
}

// The step that is done at a place.
const Located* StepAt(const Game& game, const Object& place) {
  const std::size_t use = place.name.find("_use_");
  return use == std::string::npos ? nullptr : game.story.stage.Find(place.name.substr(use + 1));
}

// Her remark about the place of a step, or about a certain item there: `bbt_<place>_<event>_<item>`.
bool SayAt(Game& game, const HintRecord& step, const std::string& item = "") {
  const std::string remark = "bbt_" + GetObjectName(step.use_place) + item;
  if (!game.app.strings.Has(remark)) return false;
  ShowBbt(game, remark);
  return true;
}

// What is seen of a place beside itself: its second part, what belongs to it as a chest does to its keyhole,
// and what the item moves away. Smoke is for all of the ants, wherever they sit.
std::vector<const Object*> PartsOf(Game& game, const Object& place) {
  std::vector<const Object*> parts;
  const story::Place* const here = game.story.stage.PlaceOnScreen();
  if (!here) return parts;
  Names meant{here->NameOf(place.name)};
  if (const Located* const located = StepAt(game, place)) {
    for (const story::Look& look : located->step->looks) {
      if (look.Clears()) meant.push_back(look.name);
    }
  }
  const std::function<void(const Object&)> look_at = [&](const Object& thing) {
    if (!thing.visible || thing.opacity == 0) return;
    const Names belongings = BelongingsOf(*here, thing);
    const bool is_part = (thing.parent == &place && thing.on.press) ||
                         std::find_first_of(belongings.begin(), belongings.end(), meant.begin(),
                                            meant.end()) != belongings.end();
    if (is_part) parts.push_back(&thing);
    for (const Object* child : thing.children) look_at(*child);
  };
  look_at(*game.scene.Find(game.Place()));
  return parts;
}

// How far what was let go lies from all that is seen of a place.
float DistanceTo(Game& game, const std::string& item, const Object& place) {
  const Scene& scene = game.scene;
  const auto distance = [&](const Object& thing) {
    const Point from = scene.FromLayout(thing, scene.pointer());
    const float to_area = Distance(scene.HitArea(thing), from);
    if (thing.picture.empty()) return to_area;
    return std::min(to_area, Distance(game.app.pictures.Bounds(thing.picture, thing.size), from));
  };
  float nearest = distance(place);
  if (const Object* const dragged = scene.Find(item))
    nearest =
        std::min(nearest, Distance(scene.HitArea(place), scene.FromLayout(place, scene.ToLayout(*dragged))));
  for (const Object* const part : PartsOf(game, place)) nearest = std::min(nearest, distance(*part));
  return nearest;
}

// The bag, or the panel in its place: whatever is let go there is put back, and lies below no thing's place.
bool IsOverBag(const Game& game) {
  return game.interface.inventory.IsUnderPointer() || game.interface.item_panel.IsUnderPointer();
}

// A place that can be seen and reached right now; null for any other.
const Object* FindPlace(Game& game, const std::string& name) {
  const bool is_moving = game.zones.subroom_anim() || game.interface.deploy_inv.IsAnim();
  if (is_moving || IsOverBag(game) || game.story.notes.IsOpen() || !game.scene.HasObject(name))
    return nullptr;
  const Object* const place = game.scene.Find(name);
  const bool is_reached = game.scene.IsBelow(*place, game.Place()) && place->parent;
  return is_reached && TakesInput(*place->parent) ? place : nullptr;
}

// Does any place that waits for something pass the test? It is given the step, too.
template <class Test>
bool IsAnyWaiting(Game& game, const Test& test) {
  for (const auto& [event, step] : game.story.stage.hint) {
    if (step.type != "use" || game.progress.IsEventDone(event)) continue;
    for (const std::string& name : {step.use_place, step.zz_gate}) {
      const Object* const place = FindPlace(game, name);
      if (place && place->input && test(*place, step)) return true;
    }
  }
  return false;
}

// Where a close-up waits for one thing more, that thing is meant for it wherever one lets it go.
bool IsAllThatWaits(Game& game, const Object& place) {
  const std::string& zone = game.zones.GetCurrentSubRoom();
  if (zone.empty() || game.Place() != zone || !game.scene.IsBelow(place, zone)) return false;
  return game.scene.Covers(*game.scene.Find(zone), game.scene.pointer()) &&
         !IsAnyWaiting(game, [&place](const Object& other, const HintRecord&) { return &other != &place; });
}

// Let go beside its place in the close-up that wants it, an item isn't wrong: Anna speaks of that place.
bool SayWhereItBelongs(Game& game, const std::string& item) {
  if (game.Place() == game.rooms.GetCurrentRoom()) return false;
  return IsAnyWaiting(
      game, [&](const Object&, const HintRecord& step) { return step.use_obj == item && SayAt(game, step); });
}

// An item of the bag that opens waits for its parts, too.
bool IsOnWaitingIcon(Game& game, const std::string& item) {
  const auto& hints = game.story.stage.hint;
  return std::any_of(hints.begin(), hints.end(), [&](const auto& hint) {
    const auto& [event, step] = hint;
    return step.type == "use" && step.room == "int_deploy_inv" && !game.progress.IsEventDone(event) &&
           ShowByInv(game, item, step.zz_gate);
  });
}

}  // namespace

Names BelongingsOf(const story::Place& place, const Object& thing) {
  return thing.about.empty() ? Names{place.NameOf(thing.name)} : story::InOrder(thing.about);
}

bool ApplyObj(Game& game, const std::string& item, const std::string& target) {
  const Object* const place = FindPlace(game, target);
  if (!place || !place->input) return false;
  const float distance = DistanceTo(game, item, *place);
  if (distance > kHand) return IsAllThatWaits(game, *place);
  if (distance == 0) return true;
  // Something else may be meant: whoever stands there, what wants the item, too, and is nearer, or what lies
  // right there.
  const Object* const under = game.scene.PressTarget(game.scene.pointer());
  if (under && under->name.starts_with("anm_")) return false;
  return !IsAnyWaiting(game, [&](const Object& other, const HintRecord& step) {
    if (&other == place) return false;
    return step.use_obj == item ? DistanceTo(game, item, other) < distance
                                : game.scene.Covers(other, game.scene.pointer());
  });
}

bool IsTooEarly(Game& game, const std::string& item, const std::string& name) {
  const Object* const place = FindPlace(game, name);
  return place && !place->input && DistanceTo(game, item, *place) <= kHand;
}

bool UseItem(const std::vector<std::function<bool()>>& handlers) {
  return std::any_of(handlers.begin(), handlers.end(), [](const auto& takes) { return takes(); });
}

bool DropItem(Game& game, const std::string& item) {
  if (game.interface.IsLocked()) return false;  // something else is being done
  const auto is_taken_by = [&](const std::string& place) {
    const auto module = game.modules.find(place);
    if (module == game.modules.end()) return false;
    const auto handlers = module->second.use.find(GetObjectName(item));
    return handlers != module->second.use.end() && UseItem(handlers->second);
  };
  if (is_taken_by(game.rooms.GetCurrentRoom()) || is_taken_by("int_deploy_inv")) return true;
  const auto is_over = [&](const Object& place, const HintRecord&) {
    return DistanceTo(game, item, place) == 0;
  };
  // An empty goblet isn't quite wrong for a full one.
  const auto almost_fits = [&](const Object& place, const HintRecord& step) {
    return is_over(place, step) && SayAt(game, step, "_" + GetObjectName(item));
  };
  if (SayWhereItBelongs(game, item) || IsAnyWaiting(game, almost_fits)) return true;
  const bool is_wrong = IsOnWaitingIcon(game, item) || IsAnyWaiting(game, is_over);
  if (is_wrong) WrongApply(game);
  return is_wrong;
}
