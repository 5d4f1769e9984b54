#include "story/answers.h"

#include <algorithm>

#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/drops.h"
#include "story/openable.h"
#include "story/remarks.h"

using namespace story;

namespace {

// Nobody wins a puzzle that hasn't begun.
Names StillToDo(Game& game, const Names& events) {
  const auto undone = [&game](Names names) {
    std::erase_if(names, [&game](const std::string& event) { return game.progress.IsEventDone(event); });
    return names;
  };
  Names left;
  for (const std::string& event : undone(events)) {
    Names first =
        event.starts_with("win_") ? undone(game.story.walkthrough.LeadingTo(GetObjectName(event))) : Names{};
    if (first.empty()) first = {event};
    left.insert(left.end(), first.begin(), first.end());
  }
  return left;
}

// The events that open a thing, free it or take it away.
Names OpeningsOf(const Place& place, const std::string& thing) {
  Names events;
  for (const Outcome& outcome : place.Outcomes()) {
    const bool opens = std::any_of(outcome.looks.begin(), outcome.looks.end(), [&](const Look& look) {
      return look.Opens() && place.NameOf(look.name) == thing;
    });
    if (opens) events.insert(events.end(), outcome.events.begin(), outcome.events.end());
  }
  return events;
}

std::string RemarkOnStep(const Game& game, const Place& place, const std::string& event) {
  const std::string remark = RemarkOn(game, place.name, event);
  return remark.empty() ? RemarkOn(game, place.name, "mmg_" + GetObjectName(event)) : remark;
}

// What Anna says of a thing: its own remark, or that of the step which opens it. Nothing once that is done.
std::string RemarkAbout(Game& game, const Place& place, const std::string& thing) {
  const bool is_step = game.story.stage.Find(thing);
  const Names openings = is_step ? Names{thing} : OpeningsOf(place, thing), left = StillToDo(game, openings);
  if (left.empty() && !openings.empty()) return "";
  const std::string own = RemarkOn(game, place.name, thing);
  return own.empty() && !left.empty() ? RemarkOnStep(game, place, left.front()) : own;
}

// The first remark that there is on what a drawn thing belongs to.
std::string RemarkOn(Game& game, const Place& place, const Object& thing) {
  for (const std::string& name : BelongingsOf(place, thing)) {
    const std::string remark = RemarkAbout(game, place, name);
    if (!remark.empty()) return remark;
  }
  return "";
}

// The top thing speaks for itself, or for what it is fixed to. Where it is mute, a way may still be closed.
std::string WhatIsSeenHere(Game& game) {
  const Place* const place = game.story.stage.PlaceOnScreen();
  if (!place) return "";
  const Point at = game.scene.pointer();
  const Object* seen = game.scene.SeenAt(at, game.Place(), [&](const Object& object) {
    if (!object.picture.empty())
      return game.app.pictures.IsDrawn(object.picture, object.size, game.scene.FromLayout(object, at));
    const bool is_area = !object.about.empty() || game.story.stage.Find(place->NameOf(object.name));
    return is_area && game.scene.Covers(object, at);
  });
  for (; seen && seen->name != game.Place(); seen = seen->parent) {
    const std::string remark = RemarkOn(game, *place, *seen);
    const bool is_fitted = game.progress.IsEventDone(place->NameOf(seen->name));  // and lacks nothing
    if (!remark.empty() || is_fitted || !seen->about.empty()) return remark;
  }
  const std::string gates = "obj_" + place->name + "_gates";
  if (!game.scene.HasObject(gates)) return "";
  for (const Object* const gate : game.scene.Find(gates)->children) {
    const std::string remark = game.scene.Covers(*gate, at) ? RemarkOn(game, *place, *gate) : "";
    if (!remark.empty()) return remark;
  }
  return "";
}

}  // namespace

std::string WhatComesFirst(Game& game, const std::string& object) {
  for (const Place* const place : game.story.stage.PlacesAtHand()) {
    const Names left = StillToDo(game, OpeningsOf(*place, place->NameOf(object)));
    if (left.empty()) continue;
    const auto step = game.story.stage.hint.find(left.front());
    if (step != game.story.stage.hint.end()) {
      const HintRecord& where = step->second;
      for (const std::string& earlier : {where.zz_gate, where.get_obj + where.use_place + where.clk_obj}) {
        if (earlier == object || !game.scene.HasObject(earlier) || game.scene[earlier]->input) continue;
        const std::string remark = WhatComesFirst(game, earlier);
        if (!remark.empty()) return remark;
      }
    }
    return RemarkOnStep(game, *place, left.front());
  }
  return "";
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

bool SayWhatIsHere(Game& game) {
  const std::string remark = WhatIsSeenHere(game);
  if (!remark.empty()) ShowBbt(game, remark);
  return !remark.empty();
}

void AnswerPress(Game& game) {
  if (!SayWhatIsHere(game) && !game.IsMenu()) game.story.sound.PlayAudio("sfx", "audio/aud_press_nothing");
}
