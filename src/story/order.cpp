/*
 * Finds out what has to be done before a closed thing can be taken, used or passed, and answers
 * the player with a remark about it. AllClosed lists the things still barred in the current room
 * and in the openable items, each with its outstanding events. WhatOpens picks the nearest of
 * these and follows the chain back to an earlier obstacle if there is one. Drops come in through
 * RefuseEarly, presses through AnswerPress and SayWhatIsHere. The list is built anew for each
 * question, so nothing here has to be kept in step with progress.
 */
#include "story/order.h"

#include <algorithm>
#include <cmath>

#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/drops.h"
#include "story/openable.h"
#include "story/remarks.h"

using namespace story;

namespace {

// Something that can't be taken or used yet, or that bars the way, and the events that are still to come
// first.
struct Closed {
  std::string object;  // without its kind: it may be a place to press or the thing that lies there
  // Points into the stage's own places, so a Closed is meant for use within one call and not for
  // keeping.
  const Place* place;  // where it is opened
  // Never empty, as ListClosed adds no entry without an outstanding event; NearestTo relies on
  // that when it dereferences the minimum.
  Names events;
  bool is_barrier = false;
};

std::vector<const Place*> PlacesAtHand(Game& game) {
  std::vector<const Place*> places;
  for (const auto& room : game.story.stage.rooms()) {
    if ("rm_" + room->name != game.rooms.GetCurrentRoom()) continue;
    places = room->Places();
  }
  for (const auto& openable : game.story.stage.openables()) places.push_back(openable.get());
  return places;
}

// Nobody wins a puzzle that hasn't begun.
Names StillToDo(Game& game, const Names& events) {
  const auto undone = [&game](Names names) {
    std::erase_if(names, [&game](const std::string& event) { return game.progress.IsEventDone(event); });
    return names;
  };
  Names left;
  for (const std::string& event : undone(events)) {
    const bool is_win = event.starts_with("win_");
    // A win is replaced by the undone events that lead to it. With two of three such events done,
    // the third alone is listed; with all done, the win itself is.
    Names first = is_win ? undone(game.story.walkthrough.LeadingTo(GetObjectName(event))) : Names{};
    if (first.empty()) first = {event};
    left.insert(left.end(), first.begin(), first.end());
  }
  return left;
}

// A look adds one entry for its verb and another if it also clears something. Those whose events
// are all done add none. Steps come before joints and joints before reactions, and WhatComesFirst
// depends on this order.
void ListClosed(Game& game, const Place& place, std::vector<Closed>& closed) {
  const auto list = [&](const Looks& looks, const Names& needed) {
    const Names events = StillToDo(game, needed);
    if (events.empty()) return;
    for (const Look& look : looks) {
      const std::string here = place.name + "_" + look.name;
      // An opened thing is named by the look alone, a freed one by place and look together.
      if (look.verb == Look::Verb::Opens) closed.push_back({GetObjectName(look.name), &place, events});
      if (look.verb == Look::Verb::Frees) closed.push_back({here, &place, events});
      if (look.Clears()) closed.push_back({here, &place, events, true});
    }
  };
  for (const Step& step : place.steps) list(step.looks, {step.Event()});
  for (const Joint& joint : place.joints) list(joint.looks, joint.Events());
  for (const Reaction& reaction : place.reactions) list(reaction.looks, reaction.events);
}

std::vector<Closed> AllClosed(Game& game) {
  std::vector<Closed> closed;
  for (const Place* const place : PlacesAtHand(game)) ListClosed(game, *place, closed);
  return closed;
}

// What an event is done to.
std::string DoneAt(const Place& place, const std::string& event) {
  return event.starts_with("get_") ? "spr_" + place.name + "_" + GetObjectName(event)
                                   : "obj_" + place.name + "_" + event;
}

// Of all that has to come first, what is done nearest to the closed thing: that is what one looks at.
std::string NearestTo(const Scene& scene, const std::string& object, const Closed& closed) {
  const auto middle = [&scene](const std::string& name) {
    if (!scene.HasObject(name)) return Scene::kNoPointer;
    const Object& thing = *scene.Find(name);
    // Taken to layout coordinates, because the two things compared may hang on different parents.
    return scene.ToLayout(thing, scene.HitArea(thing).Centre());
  };
  const auto distance = [&](const std::string& event) {
    const Point way = middle(DoneAt(*closed.place, event)) - middle(object);
    return std::hypot(way.x, way.y);
  };
  return *std::min_element(closed.events.begin(), closed.events.end(),
                           [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
}

std::string WhatOpens(Game& game, const std::string& object, const Closed& closed) {
  const std::string event = NearestTo(game.scene, object, closed), done_at = DoneAt(*closed.place, event);
  const auto step = game.story.stage.hint.find(event);
  const std::string gate = step == game.story.stage.hint.end() ? "" : step->second.zz_gate;
  for (const std::string& earlier : {gate, done_at}) {  // and something before that
    // The thing asked about is skipped, or the search would call itself with the same question.
    // One that already takes input is not barred, so nothing earlier needs naming.
    if (earlier == object || !game.scene.HasObject(earlier) || game.scene[earlier]->input) continue;
    const std::string remark = WhatComesFirst(game, earlier);
    if (!remark.empty()) return remark;
  }
  const std::string remark = RemarkOn(game, closed.place->name, event);
  // An event without a remark of its own falls back to the one kept under "mmg_" and its object
  // name.
  return remark.empty() ? RemarkOn(game, closed.place->name, "mmg_" + GetObjectName(event)) : remark;
}

constexpr float kNotThere = 1e9f;

// How much a thing covers that is seen where the player presses. A closed way is only a place to press: what
// one sees there belongs to the room.
float SizeAtPointer(Game& game, const std::string& name) {
  const Object* const object = game.scene.HasObject(name) ? game.scene.Find(name) : nullptr;
  if (!object || !object->visible || (object->opacity == 0 && !name.starts_with('g'))) return kNotThere;
  if (!game.scene.IsBelow(*object, game.Place())) return kNotThere;
  const Point at = game.scene.pointer();
  // A thing with a hit area, or without a picture, is tested by that area; others by the bounds of
  // their picture, with the pointer brought into the thing's own coordinates.
  const bool has_area = object->hit || object->picture.empty();
  const Rect area =
      has_area ? game.scene.HitArea(*object) : game.app.pictures.Bounds(object->picture, object->size);
  const bool is_here =
      has_area ? game.scene.Covers(*object, at) : area.Contains(game.scene.FromLayout(*object, at));
  return is_here ? area.w * area.h : kNotThere;
}

}  // namespace

std::string WhatComesFirst(Game& game, const std::string& object) {
  std::vector<Closed> all = AllClosed(game);
  // Searched from the back, so the entry listed last wins: a reaction before a step of the same
  // place, and an openable item before the room. Barriers are left out because they bar the way
  // and are not themselves what is closed.
  const auto found = std::find_if(all.rbegin(), all.rend(), [&object](const Closed& closed) {
    return !closed.is_barrier && closed.object == GetObjectName(object);
  });
  return found == all.rend() ? "" : WhatOpens(game, object, *found);
}

// True means that the drop landed on a spot belonging to this step and is dealt with here, even if
// no remark was found. False leaves it to the caller.
bool RefuseEarly(Game& game, const std::string& item, const std::string& place, const HintRecord& step) {
  const bool is_at_gate = !step.zz_gate.empty() && ApplyObj(game, item, step.zz_gate);
  const bool is_there = is_at_gate || IsTooEarly(game, item, place) || ApplyObj(game, item, step.use_place) ||
                        (step.room == "int_deploy_inv" &&
                         (ShowByInv(game, item, step.zz_gate) || ApplyObj(game, item, step.zz)));
  if (!is_there) return false;
  const std::string remark = WhatComesFirst(game, place);
  if (!remark.empty()) {
    ShowBbt(game, remark);
  } else if (is_at_gate) {
    game.zones.GotoSubRoom(step.zz);  // there the story goes on
  }
  return true;
}

bool SayWhatIsHere(Game& game) {
  std::string remark;
  float smallest = kNotThere;
  for (const Closed& closed : AllClosed(game)) {
    for (const char* kind : {"obj_", "spr_", "anm_", "gzz_", "grm_", "gmg_", "gho_"}) {
      const std::string object = kind + closed.object;
      const float size = SizeAtPointer(game, object);
      // The smallest thing under the pointer wins, as small things lie on large ones. Since
      // `smallest` starts at kNotThere, the first test also drops what isn't there. Anything of
      // scenery size counts only as a barrier.
      if (size >= smallest || (size >= kScenery && !closed.is_barrier)) continue;
      const std::string answer = WhatOpens(game, object, closed);
      // `smallest` shrinks only with an answer in hand, so a small thing without a remark doesn't
      // silence a larger one beneath it.
      if (!answer.empty()) remark = answer, smallest = size;
    }
  }
  if (remark.empty()) remark = WhatWaitsHere(game);
  if (!remark.empty()) ShowBbt(game, remark);
  return !remark.empty();
}

void AnswerPress(Game& game) {
  if (!SayWhatIsHere(game) && !game.IsMenu()) game.story.sound.PlayAudio("sfx", "audio/aud_press_nothing");
}
