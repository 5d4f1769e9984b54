/*
 * Finds what Anna says about the thing under the pointer, or about a step that can't be done yet.
 * The pointer leads to an object, its names lead to the events that settle it, and those still
 * undone choose the remark. WhatIsMeant does this for a place on screen, and WhatComesFirst
 * follows closed things back to what must be done before them. AnswerPress at the end turns the
 * outcome into words or a tap.
 */
#include "story/answers.h"

#include <algorithm>

#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/remarks.h"

using namespace story;

namespace {

// Nobody wins a puzzle that hasn't begun.
Names StillToDo(Game& game, const Names& events) {
  // Takes its list by value, since it erases from it; the order of what is left decides which step
  // speaks first.
  const auto undone = [&game](Names names) {
    std::erase_if(names, [&game](const std::string& event) { return game.progress.IsEventDone(event); });
    return names;
  };
  Names left;
  for (const std::string& event : undone(events)) {
    // A win gives way to the undone steps that lead to it. With a done and b not, "win_x" becomes
    // b; once both are done it stands for itself.
    Names first =
        event.starts_with("win_") ? undone(game.story.walkthrough.LeadingTo(GetObjectName(event))) : Names{};
    if (first.empty()) first = {event};
    left.insert(left.end(), first.begin(), first.end());
  }
  return left;
}

// The events of a place that do such a thing to one of its objects.
template <class Test>
Names EventsThat(const Place& place, const std::string& thing, const Test& does) {
  Names events;
  for (const Outcome& outcome : place.Outcomes()) {
    const bool is_one = std::any_of(outcome.looks.begin(), outcome.looks.end(), [&](const Look& look) {
      return does(look) && place.NameOf(look.name) == thing;
    });
    // One fitting look is enough to bring in all the events of its outcome.
    if (is_one) events.insert(events.end(), outcome.events.begin(), outcome.events.end());
  }
  return events;
}

// Then the thing is open, in reach, or out of the way.
bool EndsIt(const Look& look) { return look.Clears() || look.Admits(); }

std::string RemarkAt(const Game& game, const Place& place, const std::string& event) {
  const std::string remark = FindRemark(game, place.name, event);
  // A step without words of its own borrows those of the "mmg_" object with the same name.
  return remark.empty() ? FindRemark(game, place.name, "mmg_" + GetObjectName(event)) : remark;
}

// What a drawn thing is, or belongs to, one after the other.
Names NamesOf(const Place& place, const Object& thing) {
  return thing.about.empty() ? Names{place.NameOf(thing.name)} : InOrder(thing.about);
}

// An item of the bag is looked at as a whole, and speaks of the step whose turn it is.
std::string RemarkBefore(Game& game, const Place& place, const Names& steps) {
  if (place.item.empty() || steps.empty() || !game.story.stage.IsDoneByHand(steps.front())) return "";
  const std::string target = game.story.stage.Where(steps.front()).place;
  // The step is early when its target exists but can't be pressed yet; then the remark is about
  // what opens that target.
  const bool is_early = game.scene.HasObject(target) && !game.scene[target]->input;
  return is_early ? WhatComesFirst(game, target) : "";
}

// The first one that Anna has words for speaks; once its steps are done, it has nothing more to say.
Meant MeaningOf(Game& game, const Place& place, const Object& thing) {
  Meant meant;
  for (const std::string& name : NamesOf(place, thing)) {
    // A name that is itself an event is its own step. Any other stands for the events that clear
    // it or let the player reach it.
    const Names steps = game.story.stage.Find(name) ? Names{name} : EventsThat(place, name, EndsIt);
    const Names left = StillToDo(game, steps);
    // Gathered for every name, even after a remark has been found, so the caller learns of all the
    // open steps.
    meant.events.insert(meant.events.end(), left.begin(), left.end());
    // Having no steps at all isn't the same as having done them: such a name may still have a
    // remark.
    if (!meant.remark.empty() || (left.empty() && !steps.empty())) continue;
    const bool is_its_place = thing.about.empty() && game.story.stage.Find(name);  // one sees what it lacks
    if (!is_its_place) meant.remark = RemarkBefore(game, place, left);
    if (meant.remark.empty()) meant.remark = FindRemark(game, place.name, name);
    if (meant.remark.empty() && !left.empty()) meant.remark = RemarkAt(game, place, left.front());
  }
  return meant;
}

// The top thing that is drawn where the pointer is, or has an area there.
const Object* SeenHere(const Game& game, const Place& place) {
  const Point at = game.scene.pointer();
  return game.scene.SeenAt(at, game.Place(), [&](const Object& object) {
    // A picture counts only where it is drawn, so its empty parts let the pointer through to what
    // lies behind.
    if (!object.picture.empty()) return IsDrawnAt(game, object, at);
    const bool is_area = !object.about.empty() || game.story.stage.Find(place.NameOf(object.name));
    return is_area && game.scene.Covers(object, at);
  });
}

}  // namespace

bool IsDrawnAt(const Game& game, const Object& object, Point at) {
  return !object.picture.empty() &&
         game.app.pictures.IsDrawn(object.picture, object.size, game.scene.FromLayout(object, at));
}

// Where the top thing is mute, a way may still be closed.
Meant WhatIsMeant(Game& game) {
  const Place* const place = game.story.stage.PlaceOnScreen();
  if (!place) return {};
  const Point at = game.scene.pointer();
  const Object* seen = SeenHere(game, *place);
  // A mute part passes the question to its parent, up to the place itself. Something fitted, or
  // with names of its own, ends the climb even without a remark, so that nothing behind it answers
  // instead.
  for (; seen && seen->name != game.Place(); seen = seen->parent) {
    const Meant meant = MeaningOf(game, *place, *seen);
    const bool is_fitted = game.progress.IsEventDone(place->NameOf(seen->name));  // and lacks nothing
    if (!meant.remark.empty() || is_fitted || !seen->about.empty()) return meant;
  }
  const std::string gates = "obj_" + place->name + "_gates";
  if (!game.scene.HasObject(gates)) return {};
  for (const Object* const gate : game.scene.Find(gates)->children) {
    if (!game.scene.Covers(*gate, at)) continue;
    if (const Meant meant = MeaningOf(game, *place, *gate); !meant.remark.empty()) return meant;
  }
  return {};
}

bool HasMeaning(const Game& game, const Place& place, const std::string& name) {
  return name == "-" || game.story.stage.Find(name) || !FindRemark(game, place.name, name).empty() ||
         !EventsThat(place, name, EndsIt).empty();
}

std::string RemarkOnItem(const Game& game, const std::string& item) {
  const Place* const place = game.story.stage.PlaceOnScreen();
  const Object* const seen = place ? SeenHere(game, *place) : nullptr;
  if (!seen) return "";
  for (const std::string& name : NamesOf(*place, *seen)) {
    // Tries each name of the thing together with the item, and the first pair that has a remark
    // wins.
    const std::string remark = FindRemark(game, place->name, name + "_" + GetObjectName(item));
    if (!remark.empty()) return remark;
  }
  return "";
}

std::string RemarkOnStep(const Game& game, const std::string& event, const std::string& item) {
  const Located* const step = game.story.stage.Find(event);
  if (!step) return "";
  return FindRemark(game, step->site.place->name, item.empty() ? event : event + "_" + GetObjectName(item));
}

std::string WhatComesFirst(Game& game, const std::string& object, const std::string& item) {
  const auto admits = [](const Look& look) { return look.Admits(); };
  for (const Place* const place : game.story.stage.PlacesAtHand()) {
    // Only looks that admit count here, not those that clear, since the question is how the object
    // comes within reach.
    const Names left = StillToDo(game, EventsThat(*place, place->NameOf(object), admits));
    if (left.empty()) continue;
    const HintRecord step = game.story.stage.Where(left.front());
    for (const std::string& earlier : {step.zz_gate, step.place}) {
      // The object itself is passed over, or the call below would ask the same question again.
      // Whatever already takes input holds nothing up.
      if (earlier == object || !game.scene.HasObject(earlier) || game.scene[earlier]->input) continue;
      // Goes back as far as it can: if a drawer waits for a step inside a closed box, the box is
      // asked about first, and the drawer's own step speaks only if that yields nothing.
      const std::string remark = WhatComesFirst(game, earlier, item);
      if (!remark.empty()) return remark;
    }
    const std::string own = item.empty() ? "" : RemarkOnStep(game, left.front(), item);
    return own.empty() ? RemarkAt(game, *place, left.front()) : own;
  }
  return "";
}

bool SayWhatIsHere(Game& game) {
  // Answers false both when text help is off and when there is nothing to say, so AnswerPress can
  // tap in either case.
  if (!game.record.HasHelp("text")) return false;
  const std::string remark = WhatIsMeant(game).remark;
  if (!remark.empty()) ShowBbt(game, remark);
  return !remark.empty();
}

void Tap(Game& game) { game.story.sound.PlayAudio("sfx", "audio/aud_press_nothing"); }

void SayOrTap(Game& game, const std::string& remark) {
  game.record.HasHelp("text") ? ShowBbt(game, remark) : Tap(game);
}

void AnswerPress(Game& game) {
  // A press in the menu that finds no remark stays silent.
  if (!SayWhatIsHere(game) && !game.IsMenu()) Tap(game);
}
