#include <algorithm>

#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/answers.h"
#include "story/drops.h"
#include "story/openable.h"
#include "story/remarks.h"
#include "story/stage.h"

using namespace story;

void Stage::AnimPlay(const std::string& animation, std::function<void()> then, const std::string& sound) {
  constexpr double kComes = 0.1;
  const Ref object = game_.scene[animation];
  if (object && object->opacity == 0) game_.scene.Fade(animation, 1, kComes);
  if (object && !sound.empty()) game_.story.sound.Effect(sound);
  game_.scene.Play(animation, std::move(then));
}

// What is done inside an openable item happens to the item, wherever that is opened.
void Stage::Fire(const Site& site, const std::string& event) {
  game_.events.CallEventHandler(event);
  if (site.IsOpenable()) game_.events.CallRoomEventHandlers(site.Owner());
}

void Stage::Take(const std::string& event, bool forced) {
  const Located* const located = Find(event);
  if (!located) return;
  const Step& step = *located->step;
  // What is taken along is never worth a word about being tired: that would come in the middle of something.
  const bool is_affordable = !forced || step.is_free || game_.port.CheckEnergy(event, true);
  const bool has_energy = step.is_free || (is_affordable && game_.port.CheckEnergy(event));
  if (!has_energy && !forced) return;
  if (!has_energy && step.can_stay) {
    game_.progress.EventRecord(event)["stays"] = true;
    return;
  }
  if (step.is_magic) {
    TakeSign(located->site, step);
    return;
  }
  game_.progress.SetEventDone(event);
  Fire(located->site, event);
  if (!step.is_free) located->site.IsOpenable() ? GetObjectInvSfx(game_) : GetObjectSfx(game_);
  Follow(step.sequel);
  TakeAlong(step.taken_along);
  TakeAlong(step.brought);
  if (!step.played.empty()) PlayTaken(located->site, step);
}

// What stirs where the thing lay.
Task Stage::PlayTaken(Site site, const Step& step) {
  game_.Lock(true);
  Task shown = PlayAct(site, step.hidden, step.played);
  co_await shown;
  game_.Lock(false);
}

// It counts once the scale has it.
Task Stage::TakeSign(Site site, const Step& step) {
  const std::string sign = site.Object("spr", step.item);
  game_.story.sound.Effect(step.sound_name);
  Task taken = game_.interface.scale_panel.Take(sign);
  co_await taken;
  game_.complete(step.Event());
  Follow(step.sequel);
}

// What lies with it or is in the way comes along, whatever the energy gate answers. A note that is in the way
// counts as read.
void Stage::TakeAlong(const Names& items) {
  for (const std::string& item : items) {
    if (steps_.contains("get_" + item)) {
      // What was left where it lies is not taken by a game that is loaded, either.
      const std::string event = "get_" + item;
      const bool stays = game_.progress.EventRecord(event).value("stays", false);
      if (!stays && !game_.progress.IsEventDone(event)) Take(event, true);
    } else if (!game_.progress.IsEventDone(item)) {
      game_.complete(item);
    }
  }
}

bool Stage::IsWhole(const std::string& thing) const {
  const Names pieces = PiecesOf(GetObjectName(thing));
  return std::all_of(pieces.begin(), pieces.end(),
                     [this](const std::string& event) { return game_.progress.IsEventDone(event); });
}

bool Stage::Use(const Want& want) {
  const std::string first =
      want.is_early ? WhatComesFirst(game_, where_.at(want.event).place, want.thing) : "";
  if (!first.empty() || (!want.is_early && !IsWhole(want.thing))) {
    ShowBbt(game_, first.empty() ? "bbt_pieces_missing" : first);
    return true;
  }
  const Located* const located = Find(want.event);
  if (!located) return false;
  const auto& [site, step] = *located;
  if (want.leads_there) {
    site.IsZone() ? void(game_.zones.GotoSubRoom(site.Zone())) : ShowDeployInv(game_, site.Gate());
  } else if (const Note* const holder = HolderOf(want.event); holder && want.area.empty()) {
    MoveHolder(site, *holder, true);
  } else if (want.is_early) {
    return true;  // there the story goes on
  } else if (step->kind == Step::Kind::Click) {
    PlayClick(site, *step);
  } else if (game_.port.CheckEnergy(want.event)) {
    PlayUse(site, *step);
  }
  return true;
}

// What an action shows beside its own animation: what was in the way goes, and the rest is played in turn.
Task Stage::PlayAct(Site site, const Names& hidden, std::vector<Played> played) {
  constexpr double kGoes = 0.2;
  for (const std::string& thing : hidden) {
    for (const std::string& name : scenery_.Objects(site, thing)) game_.scene.Fade(name, 0, kGoes);
  }
  for (const Played& next : played) {
    co_await game_.Play(site.Object("anm", next.animation), next.sound);
  }
}

// What the use of that item brings to its end: all others have been used.
std::vector<const Joint*> Stage::CompletedBy(const Site& site, const std::string& last_item) const {
  const auto is_used = [&](const std::string& item) {
    return item == last_item || game_.progress.IsEventDone("use_" + item);
  };
  std::vector<const Joint*> completed;
  for (const Joint& joint : site.place->joints) {
    const Names& items = joint.items;
    const bool is_member = std::find(items.begin(), items.end(), last_item) != items.end();
    if (is_member && std::all_of(items.begin(), items.end(), is_used)) completed.push_back(&joint);
  }
  return completed;
}

Task Stage::PlayJoint(Site site, const Joint& joint, std::string last_item) {
  TakeAlong(joint.taken_along);
  std::vector<Played> played = joint.played;
  const auto own_sound = joint.last_sounds.find(last_item);
  if (own_sound != joint.last_sounds.end() && !played.empty()) played.front().sound = own_sound->second;
  Task opened = PlayAct(site, joint.hidden, played);
  co_await opened;
}

Task Stage::PlayUse(Site site, const Step& step) {
  const std::string event = step.Event();
  under_way_ = event;
  game_.interface.popup.PopupHide();
  game_.interface.key_tasks.PutAside();
  game_.interface.blackbartext.Hide();  // what was wrong here is put right
  Fire(site, event + "_inv");
  Fire(site, event + "_beg");
  TakeAlong(step.taken_along);
  if (step.silence > 0) game_.story.sound.Hush(step.silence);
  if (step.is_magic) {
    Task gone = game_.interface.scale_panel.Hide();
    co_await gone;
  }
  game_.Lock(true);
  game_.story.place_sounds.Update();
  // Named, because g++ 12 destroys a conditional's text twice inside an awaited call.
  const std::string sound = step.sound_name.empty() ? "aud_" + event : step.sound_name;
  co_await game_.Play(site.Object("anm", event), sound);
  Task shown = PlayAct(site, step.hidden, step.played);
  co_await shown;

  const std::vector<const Joint*> completed = CompletedBy(site, step.item);
  for (const Joint* const joint : completed) {
    Task opened = PlayJoint(site, *joint, step.item);
    co_await opened;
  }
  Finish(site, step);
  for (const Joint* const joint : completed) {
    TakeAlong(joint->brought);
    Follow(joint->sequel);
  }
}

// The animation of a use or a click is over: from now on it is done.
void Stage::Finish(const Site& site, const Step& step) {
  const std::string event = step.Event();
  game_.Lock(false);
  game_.progress.SetEventDone(event);
  under_way_.clear();
  Fire(site, event + "_end");
  TakeAlong(step.brought);
  Follow(step.sequel);
}

Task Stage::PlayClick(Site site, const Step& step) {
  const std::string event = step.Event();
  if (!step.is_free && !game_.port.CheckEnergy(event)) co_return;
  under_way_ = event;
  Fire(site, event + "_inv");
  Fire(site, event + "_beg");
  TakeAlong(step.taken_along);
  game_.Lock(true);
  const std::string own = site.Object("anm", event);  // not every click has one
  if (game_.scene.HasObject(own)) co_await game_.Play(own, step.sound_name);
  Task shown = PlayAct(site, step.hidden, step.played);
  co_await shown;
  Finish(site, step);
}

// The place is pressed without the item, or another one that is as good and may have a remark of its own.
Task Stage::PlayIdle(Site site, const Step& step, std::string pressed) {
  if (!step.sibling.empty() && !game_.progress.IsEventDone("use_" + step.sibling)) {
    AnimPlay(site.Object("anm", step.sibling + "_idle"), {});
  }
  const bool is_partner_in = !step.partner.empty() && game_.progress.IsEventDone("use_" + step.partner);
  const std::string film = site.Object("vid", step.item + "_idle");
  const bool has_film = is_partner_in && game_.scene.HasObject(film);
  const std::string own = FindRemark(game_, site.place->name, site.place->NameOf(pressed));
  return ShowMissing(game_, has_film ? film : site.Object("anm", step.item + "_idle"),
                     is_partner_in ? step.partner_sound : step.idle_sound,
                     own.empty() ? "bbt_" + site.place->name + "_" + step.Event() : own);
}
