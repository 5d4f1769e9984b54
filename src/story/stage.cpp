#include "story/stage.h"

#include <algorithm>

#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/openable.h"
#include "story/zone_work.h"

using namespace story;

Tasks& Stage::tasks() const { return game_.tasks(); }

const Located* Stage::Find(const std::string& event) const {
  const auto found = steps_.find(event);
  return found == steps_.end() ? nullptr : &found->second;
}

Names Stage::PiecesOf(const std::string& item) const {
  const auto found = pieces_.find(item);
  return found == pieces_.end() ? Names{} : found->second;
}

const Note* Stage::HolderOf(const Site& site, const std::string& event) const {
  for (const Note& note : site.place->notes) {
    if (std::find(note.held.begin(), note.held.end(), event) != note.held.end()) return &note;
  }
  return nullptr;
}

std::vector<std::string> Stage::Objects(const Site& site, const std::string& thing) const {
  if (game_.scene.HasObject(thing)) return {thing};
  std::vector<std::string> names;
  for (const char* kind : {"spr", "obj", "anm", "vid"}) {
    const std::string name = site.Object(kind, thing);
    if (game_.scene.HasObject(name)) names.push_back(name);
  }
  return names;
}

void Stage::Apply(const Site& site, const Looks& looks) {
  Scene& scene = game_.scene;
  for (const Look& look : looks) {
    const std::string sparkle = site.Object("gfx", look.name);
    switch (look.verb) {
      case Look::Verb::Gone:
        for (const std::string& name : Objects(site, look.name)) scene[name].Delete();
        if (scene.HasObject(sparkle)) scene[sparkle].Delete();
        break;
      case Look::Verb::Shown:
        for (const std::string& name : Objects(site, look.name)) scene[name].Opacity(1);
        break;
      case Look::Verb::Frees:
        for (const std::string& name : Objects(site, look.name)) scene[name].Input(true);
        if (scene.HasObject(sparkle)) scene[sparkle].Active(true);
        break;
      case Look::Verb::Rest:
        for (const std::string& name : Objects(site, look.name)) scene[name].Opacity(1).Frame(100);
        break;
      case Look::Verb::Loops:
        for (const std::string& name : Objects(site, look.name)) {
          scene[name].Opacity(1);
          scene.Play(name, {}, true);
        }
        break;
      case Look::Verb::Copy:
        if (scene.HasObject(site.Copy(look.name))) scene[site.Copy(look.name)].Opacity(1);
        break;
      case Look::Verb::Uncopy:
        if (scene.HasObject(site.Copy(look.name))) scene[site.Copy(look.name)].Delete();
        break;
      case Look::Verb::Opens:
        scene[look.name].Opacity(1).Input(true).Active(true);
        if (look.name.starts_with("grm_")) game_.port.exit_lights.GrmEventLightOn(look.name + "_focus");
        break;
    }
  }
}

bool Stage::IsJointDone(const Joint& joint) const {
  return std::all_of(joint.items.begin(), joint.items.end(),
                     [this](const std::string& item) { return game_.progress.IsEventDone("use_" + item); });
}

// A rebuilt game runs every member's end; each finds the joint done and shows it open.
void Stage::ApplyJoints(const Site& site, const std::string& item) {
  for (const Joint& joint : site.place->joints) {
    const bool is_member = std::find(joint.items.begin(), joint.items.end(), item) != joint.items.end();
    if (is_member && IsJointDone(joint)) Apply(site, joint.looks);
  }
}

// All that could be done at a place may be done now.
void Stage::CheckPlace(const Site& site) {
  if (site.IsOpenable()) CheckDeployInvClose(game_);
  if (!site.IsZone()) return;
  const bool is_left = std::any_of(hint.begin(), hint.end(), [&](const auto& step) {
    const auto& [event, record] = step;
    return record.zz == site.Zone() && game_.progress.HasRecord(event) && !game_.progress.IsEventDone(event);
  });
  if (!is_left) game_.scene["gfx_" + GetObjectName(site.Gate())].Delete();  // nothing calls there any more
  CheckZz(game_, site.Scene(), site.Zone());
}

void Stage::SetMark(const std::string& room, const std::string& mark) {
  game_.progress.EventRecord("opn_" + room)[mark] = true;
}

bool Stage::HasMark(const std::string& room, const std::string& mark) const {
  const std::string event = "opn_" + room;
  if (!game_.progress.HasRecord(event)) return game_.chapter.IsVisit();
  const Json& kept = game_.progress.EventRecord(event);
  return kept.contains(mark) && kept[mark] == true;
}

std::string Stage::WholeOf(const std::string& item) const {
  const std::string stem = item.substr(0, item.rfind('_'));
  return pieces_.contains(stem) ? stem : item;
}

void Stage::Receive(const std::string& item, const std::string& from) {
  const std::string whole = WholeOf(item);
  game_.interface.inventory.AddObject("inv_" + whole, from);
  if (whole != item) UpdateCount(whole);
}

void Stage::UpdateCount(const std::string& whole) {
  if (pieces_[whole].size() < 2) return;  // the others come in a later chapter
  int found = 0;
  for (const std::string& event : pieces_[whole]) {
    if (!game_.progress.IsEventDone(event)) continue;
    game_.scene["spr_inv_" + GetObjectName(event)].Opacity(1);
    ++found;
  }
  game_.interface.inventory.SetCount("inv_" + whole,
                                     std::to_string(found) + "/" + std::to_string(pieces_[whole].size()));
}

void Stage::RefreshSparkles(const Room& room) {
  const bool areas = game_.record.IsCustomOn("sparkle_area"),
             searches = game_.record.IsCustomOn("sparkle_ho");
  for (const std::string& gate : game_.scene.ChildrenOf("obj_" + room.name + "_gates")) {
    if (!gate.starts_with("grm_")) game_.scene[gate].Visible(gate.starts_with("gho_") ? searches : areas);
  }
  RefreshSparkles(room.view);
  for (const Place& zone : room.zones) RefreshSparkles(zone);
}

void Stage::RefreshSparkles(const Place& place) {
  for (const Step& step : place.steps) {
    const std::string sparkle = "gfx_" + place.name + "_" + step.item;
    if (game_.scene.HasObject(sparkle)) {
      game_.scene[sparkle].Visible(game_.record.IsCustomOn("sparkle_area"));
    }
  }
}
