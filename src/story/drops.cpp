#include "story/drops.h"

#include <algorithm>
#include <cmath>

#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/answers.h"
#include "story/openable.h"
#include "story/puzzles/ho_scene.h"
#include "story/remarks.h"

namespace {

constexpr float kHand = 70;  // whoever lets go so near means it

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

// How far the pointer is from a place, or from its other parts that are as good.
float DistanceTo(Game& game, const Object& place) {
  const Point from = game.scene.FromLayout(place, game.scene.pointer());
  float nearest = Distance(game.scene.HitArea(place), from);
  if (!place.picture.empty())
    nearest = std::min(nearest, Distance(game.app.pictures.Bounds(place.picture, place.size), from));
  for (const Object* const part : place.children) {
    if (part->on.press) nearest = std::min(nearest, DistanceTo(game, *part));
  }
  return nearest;
}

// The bag, or the panel in its place: whatever is let go there is put back, and lies below no thing's place.
bool IsOverBag(const Game& game) {
  return game.interface.inventory.IsUnderPointer() || game.interface.item_panel.IsUnderPointer();
}

// A place that can be seen and reached right now; null for any other.
const Object* FindPlace(Game& game, const std::string& name) {
  const bool is_moving = game.zones.subroom_anim() || game.interface.deploy_inv.IsAnim();
  if (is_moving || game.story.notes.IsOpen() || !game.scene.HasObject(name)) return nullptr;
  const Object* const place = game.scene.Find(name);
  const bool is_reached = game.scene.IsBelow(*place, game.Place()) && place->parent;
  return is_reached && TakesInput(*place->parent) ? place : nullptr;
}

// A press there would be meant for that place.
bool IsPressed(const Game& game, const Want& want) {
  const Object* const pressed = game.scene.PressTarget(game.scene.pointer());
  return pressed && game.scene.IsBelow(*pressed, want.place);
}

// The top thing that is drawn there, of all that belongs to `root`.
const Object* SeenIn(Game& game, const std::string& root) {
  const Point at = game.scene.pointer();
  return game.scene.SeenAt(at, root, [&](const Object& object) { return IsDrawnAt(game, object, at); });
}

// Another step's place is seen there, and still waits. What has been fitted is a part of the whole.
bool IsOnOtherPart(Game& game, const std::string& event) {
  const story::Place* const place = game.story.stage.PlaceOnScreen();
  for (const Object* part = SeenIn(game, game.Place()); place && part && part->name != game.Place();
       part = part->parent) {
    const std::string name = place->NameOf(part->name);
    if (game.story.stage.Find(name)) return name != event && !game.progress.IsEventDone(name);
  }
  return false;
}

// Only icons that open take something there.
Dropped WhereInTheBag(Game& game, const std::string& thing) {
  Dropped dropped;
  for (Want& want : game.story.stage.Wants()) {
    want.place = game.story.stage.Where(want.event).zz_gate;  // also while it lies open: then it closes
    want.leads_there = true;
    if (!ShowByInv(game, want.place)) continue;
    (want.thing == thing ? dropped.taken_by : dropped.refused_by) = want;
  }
  return dropped;
}

// The place in the same close-up that wants the thing, now or later.
std::optional<Want> WantedHere(Game& game, const std::string& thing) {
  if (game.Place() == game.rooms.GetCurrentRoom()) return {};
  const std::vector<Want> wants = game.story.stage.Wants();
  const auto wanted = std::find_if(wants.begin(), wants.end(), [&](const Want& want) {
    return want.thing == thing && FindPlace(game, want.place);
  });
  return wanted == wants.end() ? std::nullopt : std::optional(*wanted);
}

// Both do one thing together, and are often alike: there each place has to speak for itself. A sun is no bed
// for the silver turtle.
bool AreJoint(const Game& game, const Want& one, const Want& other) {
  const Located* const step = game.story.stage.Find(one.event);
  if (!step) return false;
  const std::vector<story::Joint>& joints = step->site.place->joints;
  return std::any_of(joints.begin(), joints.end(), [&](const story::Joint& joint) {
    const auto has = [&joint](const Want& want) {
      return std::find(joint.items.begin(), joint.items.end(), GetObjectName(want.event)) !=
             joint.items.end();
    };
    return has(one) && has(other);
  });
}

// What she says of a thing on a place that waits for another. An empty goblet isn't quite wrong for a full
// one; nor is a stone for the setting beside its own.
std::string RemarkOnWrong(Game& game, const Want& refused, const std::string& item) {
  const std::string own = RemarkOnStep(game, refused.event, item);
  const std::optional<Want> wanted = own.empty() ? WantedHere(game, item) : std::nullopt;
  if (!wanted) return own;
  const bool speaks_itself = !refused.area.empty() || AreJoint(game, refused, *wanted);
  return RemarkOnStep(game, speaks_itself ? refused.event : wanted->event);
}

// What she says where nothing waits: it was missed, and not by much. An item that lies open takes its parts
// almost anywhere: whoever misses that has changed his mind.
std::string RemarkOnMiss(Game& game, const std::string& item) {
  const std::string own = RemarkOnItem(game, item);
  const std::optional<Want> wanted = own.empty() ? WantedHere(game, item) : std::nullopt;
  const bool is_missed = wanted && !wanted->is_early && wanted->area.empty();
  return is_missed ? RemarkOnStep(game, wanted->event) : own;
}

}  // namespace

Dropped WhereItGoes(Game& game, const std::string& thing) {
  if (IsOverBag(game)) return WhereInTheBag(game, thing);
  std::vector<Want> wants = game.story.stage.Wants();
  std::erase_if(wants, [&](const Want& want) {
    const Object* const place = FindPlace(game, want.place);
    return !place || (want.leads_there && !place->input);
  });
  std::stable_partition(wants.begin(), wants.end(), [](const Want& want) { return !want.is_early; });

  // The place that would take a press, or what is drawn there.
  const auto is_pressed = [&game](const Want& want) { return IsPressed(game, want); };
  const Object* const pressed = game.scene.PressTarget(game.scene.pointer());
  const bool is_place = std::any_of(wants.begin(), wants.end(), is_pressed);
  // Two places of one thing may be about each other: a hole that wants thread and needle.
  const Meant seen = is_place ? Meant{.events = story::InOrder(pressed->about)} : WhatIsMeant(game);
  const auto is_meant = [&](const Want& want) {
    return is_pressed(want) ||
           std::find(seen.events.begin(), seen.events.end(), want.event) != seen.events.end();
  };

  const Want* nearest = nullptr;
  float distance = kHand;
  for (const Want& want : wants) {
    if (want.thing != thing) continue;
    if (is_meant(want)) return {.taken_by = want};
    const float to_place = DistanceTo(game, *game.scene.Find(want.place));
    if (!want.area.empty()) {  // all of it takes the thing, but for the places of others
      if (to_place > 0 && IsOnOtherPart(game, want.event)) continue;
      if (SeenIn(game, want.area) || DistanceTo(game, *game.scene.Find(want.area)) <= kHand)
        return {.taken_by = want};
    }
    if (to_place > distance || (nearest && to_place == distance)) continue;
    nearest = &want;
    distance = to_place;
  }
  for (const Want& want : wants) {
    if (!want.is_early && is_meant(want)) return {.refused_by = want};
  }
  const bool is_person = pressed && pressed->on.press && pressed->name.starts_with("anm_");
  if (!nearest || is_person) return {};
  return {.taken_by = *nearest};
}

bool IsLetGoOn(Game& game, const std::string& target) {
  const HoScene* const search = FindHoScene(game);
  const Object* const place = IsOverBag(game) ? nullptr : FindPlace(game, target);
  if (!search || !place || !place->input) return false;
  const float distance = DistanceTo(game, *place);
  const std::vector<std::string> places = search->Places();
  return distance <= kHand && std::none_of(places.begin(), places.end(), [&](const std::string& name) {
           const Object* const other = FindPlace(game, name);
           return other && other != place && DistanceTo(game, *other) < distance;
         });
}

bool ApplyObj(Game& game, const std::string& thing, const std::string& target) {
  const Dropped dropped = WhereItGoes(game, thing);
  return dropped.taken_by && dropped.taken_by->place == target;
}

bool UseItem(const std::vector<std::function<bool()>>& handlers) {
  return std::any_of(handlers.begin(), handlers.end(), [](const auto& takes) { return takes(); });
}

bool DropItem(Game& game, const std::string& item) {
  if (game.interface.IsLocked()) return false;  // something else is being done
  for (const auto& openable : game.story.stage.openables()) {
    const bool is_there = ShowByInv(game, openable->item);
    if (is_there) game.events.CallRoomEventHandlers(openable->item);  // it may not have been opened yet
  }
  const Dropped dropped = WhereItGoes(game, item);
  if (dropped.taken_by && game.story.stage.Use(*dropped.taken_by)) return true;
  if (UseItem(game.modules[game.rooms.GetCurrentRoom()].use[GetObjectName(item)])) return true;
  if (dropped.refused_by) {
    const std::string remark = RemarkOnWrong(game, *dropped.refused_by, item);
    const bool is_part = !IsPressed(game, *dropped.refused_by);  // which has words about itself
    if (remark.empty() && is_part) return false;
    remark.empty() ? WrongApply(game) : ShowBbt(game, remark);
    return true;
  }
  if (IsOverBag(game)) return false;
  const std::string remark = RemarkOnMiss(game, item);
  if (remark.empty()) return false;
  ShowBbt(game, remark);
  return true;
}
