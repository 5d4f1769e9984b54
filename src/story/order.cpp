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

struct Opener {
  const Place* place;
  Names events;  // that are still to come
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

// Without their kinds: what is opened may be a place to press or the thing that lies there.
std::string OpenedBy(const Place& place, const Look& look) {
  if (look.verb == Look::Verb::Opens) return GetObjectName(look.name);
  return look.verb == Look::Verb::Frees ? place.name + "_" + look.name : "";
}

// Calls `found` with the name of all that is opened at a place, and the events that have to come first.
template <class Found>
void ForEachClosed(Game& game, const Place& place, const Found& found) {
  const auto tell = [&](const Looks& looks, Names events) {
    std::erase_if(events, [&game](const std::string& event) { return game.progress.IsEventDone(event); });
    for (const Look& look : looks) {
      const std::string object = OpenedBy(place, look);
      if (!events.empty() && !object.empty()) found(object, events);
    }
  };
  for (const Step& step : place.steps) tell(step.looks, {step.Event()});
  for (const Joint& joint : place.joints) {
    Names events;
    for (const std::string& item : joint.items) events.push_back("use_" + item);
    tell(joint.looks, events);
  }
  for (const Reaction& reaction : place.reactions) tell(reaction.looks, reaction.events);
}

Opener OpenerOf(Game& game, const std::string& closed) {
  Opener opener{};
  for (const Place* const place : PlacesAtHand(game)) {
    ForEachClosed(game, *place, [&](const std::string& object, const Names& events) {
      if (object == GetObjectName(closed)) opener = {place, events};
    });
  }
  return opener;
}

// What an event is done to.
std::string DoneAt(const Place& place, const std::string& event) {
  return event.starts_with("get_") ? "spr_" + place.name + "_" + GetObjectName(event)
                                   : "obj_" + place.name + "_" + event;
}

// Of all that has to come first, what is done nearest to the closed thing: that is what one looks at.
std::string NearestTo(const Scene& scene, const std::string& closed, const Opener& opener) {
  const auto middle = [&scene](const std::string& name) {
    const Object* const object = scene.HasObject(name) ? scene.Find(name) : nullptr;
    return object ? scene.ToLayout(*object, scene.HitArea(*object).Centre()) : Scene::kNoPointer;
  };
  const auto distance = [&](const std::string& event) {
    const Point way = middle(DoneAt(*opener.place, event)) - middle(closed);
    return std::hypot(way.x, way.y);
  };
  return *std::min_element(opener.events.begin(), opener.events.end(),
                           [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
}

}  // namespace

std::string WhatComesFirst(Game& game, const std::string& object) {
  const Opener opener = OpenerOf(game, object);
  if (!opener.place) return "";
  const std::string event = NearestTo(game.scene, object, opener), done_at = DoneAt(*opener.place, event);
  if (game.scene.HasObject(done_at) && !game.scene[done_at]->input) {  // and something before that
    const std::string earlier = WhatComesFirst(game, done_at);
    if (!earlier.empty()) return earlier;
  }
  const std::string remark = "bbt_" + opener.place->name + "_" + event;
  return game.app.strings.Has(remark) ? remark : "";
}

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

void AnswerPress(Game& game) {
  const auto is_here = [&game](const std::string& name) {
    const Object* const object = game.scene.HasObject(name) ? game.scene.Find(name) : nullptr;
    if (!object || object->input || !object->visible || object->opacity == 0) return false;
    if (!game.scene.IsBelow(*object, game.Place())) return false;
    const Rect area = game.scene.HitArea(*object);
    return area.w * area.h < kScenery && game.scene.Covers(*object, game.scene.pointer());
  };
  std::string remark;
  for (const Place* const place : PlacesAtHand(game)) {
    ForEachClosed(game, *place, [&](const std::string& name, const Names&) {
      for (const char* kind : {"obj_", "spr_", "gzz_"}) {
        if (remark.empty() && is_here(kind + name)) remark = WhatComesFirst(game, kind + name);
      }
    });
  }
  if (!remark.empty()) return ShowBbt(game, remark);
  if (!game.IsMenu()) game.story.sound.PlayAudio("sfx", "audio/aud_press_nothing");
}
