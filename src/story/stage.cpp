/*
 * Answers by event name where a step is done, what still waits for a thing and which pieces make
 * up an item, and brings the scene up to date with the progress. The maps steps_, where_, holders_
 * and pieces_ are the shared ground: where_ has the fixed place of a step, and Where corrects it
 * by the notes that are open at the moment. Wants builds on Where, and Receive on WholeOf and
 * UpdateCount. Whether an event is done is asked of the game's progress each time, not kept here.
 */
#include "story/stage.h"

#include <algorithm>
#include <utility>

#include "interface/scene_view.h"
#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/openable.h"
#include "story/zone_work.h"

using namespace story;

// The scenery reports and asks through these callbacks. Some hold `this`, so a Stage must stay
// where it was made.
Stage::Stage(Game& game)
    : game_(game),
      scenery_(game.scene, [&game](const std::string& event) { return game.progress.IsEventDone(event); }) {
  scenery_.on_fault = [this](const std::string& fault) { Fault(fault); };
  scenery_.is_watched = [&game] { return !game.IsLoading(); };
  scenery_.on_way_open = [this, &game](const std::string& gate) {
    // The light of an exit is named after its gate: "grm_hall" has "grm_hall_focus".
    if (gate.starts_with("grm_")) game.port.exit_lights.GrmEventLightOn(gate + "_focus");
    const Room* const room = CurrentRoom();
    if (room && !game.rooms.IsSwitching()) ShowNextRooms(*room);  // what was done here may have changed them
  };
}

Tasks& Stage::tasks() const { return game_.tasks(); }

// The pointer leads into the map and holds as long as that entry isn't erased.
const Located* Stage::Find(const std::string& event) const {
  const auto found = steps_.find(event);
  return found == steps_.end() ? nullptr : &found->second;
}

Names Stage::PiecesOf(const std::string& item) const {
  const auto found = pieces_.find(item);
  return found == pieces_.end() ? Names{} : found->second;
}

const Note* Stage::HolderOf(const std::string& event) const {
  const auto found = holders_.find(event);
  return found == holders_.end() ? nullptr : found->second.second;
}

// An unknown event gives an empty record. For a thing on a note only `place` changes: with place
// "desk", note "letter" and event "get_key" it is "obj_desk_get_key" while the note is open and
// "spr_desk_letter" while it is shut.
HintRecord Stage::Where(const std::string& event) const {
  const auto known = where_.find(event);
  if (known == where_.end()) return {};
  HintRecord step = known->second;
  const auto holder = holders_.find(event);
  if (holder == holders_.end()) return step;
  const auto& [site, note] = holder->second;
  step.place =
      open_holders_.contains(note->name) ? site.Object("obj", event) : site.Object("spr", note->name);
  return step;
}

Names Stage::DoneByHand() const {
  Names events;
  for (const auto& [event, where] : where_) events.push_back(event);
  return events;
}

std::vector<Want> Stage::Wants() const {
  std::vector<Want> wants;
  const std::string here = game_.Place();
  for (const auto& [event, known] : where_) {
    if (known.thing.empty() || game_.progress.IsEventDone(event)) continue;
    const HintRecord step = Where(event);
    // A step in a zone is near only when that zone is on the screen. For "zz_desk" in "rm_hall", a
    // player who stands in "rm_hall" gets the zone's gate as the target, with leads_there set; in
    // "zz_desk" he gets the place itself.
    const std::string& close_up = step.zz.empty() ? step.room : step.zz;
    Want want{event, step.thing, close_up == here ? step.place : step.zz_gate};
    want.leads_there = close_up != here;
    const Note* const holder = HolderOf(event);
    if (holder && open_holders_.contains(holder->name)) {
      // On an open note the whole large picture takes the thing, and in an openable item the whole
      // view does.
      want.area = open_holders_.at(holder->name);
    } else if (step.room == "int_deploy_inv" && close_up == here) {
      want.area = here;
    }
    // The step's own object is asked, not the picture of a shut note that Where may have put in
    // its stead. It must exist before its input is read.
    if (!game_.scene.HasObject(known.place)) continue;
    want.is_early = !game_.scene[known.place]->input;
    wants.push_back(want);
  }
  return wants;
}

// All that could be done at a place may be done now.
void Stage::CheckPlace(const Site& site) {
  if (site.IsOpenable()) CheckDeployInvClose(game_);
  if (!site.IsZone()) return;
  // Steps without a progress record don't count as left, so they can't keep the gate's effect
  // alive.
  const bool is_left = std::any_of(where_.begin(), where_.end(), [&](const auto& step) {
    const auto& [event, record] = step;
    return record.zz == site.Zone() && game_.progress.HasRecord(event) && !game_.progress.IsEventDone(event);
  });
  if (!is_left) game_.scene["gfx_" + GetObjectName(site.Gate())].Delete();  // nothing calls there any more
  CheckZz(game_, site.Scene(), site.Zone());
}

void Stage::SetMark(const std::string& room, const std::string& mark) {
  game_.progress.EventRecord("opn_" + room)[mark] = true;
}

// Without a record the answer is the same for every mark: yes on a visit, otherwise no. With one,
// a mark that is absent or not true counts as not set.
bool Stage::HasMark(const std::string& room, const std::string& mark) const {
  const std::string event = "opn_" + room;
  if (!game_.progress.HasRecord(event)) return game_.chapter.IsVisit();
  const Json& kept = game_.progress.EventRecord(event);
  return kept.contains(mark) && kept[mark] == true;
}

// Only the last part of the name is cut off, and only if the rest is a known set: "torn_map_2"
// becomes "torn_map" if pieces_ has that, while "old_key" stays whole when there is no set "old".
// A name without an underscore comes back as it is.
std::string Stage::WholeOf(const std::string& item) const {
  const std::string stem = item.substr(0, item.rfind('_'));
  return pieces_.contains(stem) ? stem : item;
}

void Stage::Receive(const std::string& item, const std::string& from) {
  const std::string whole = WholeOf(item);
  if (whole == item) return game_.interface.inventory.AddObject("inv_" + item, from);
  // A part flies as what it is, and is one of the set when it has landed.
  game_.interface.inventory.AddObject("inv_" + whole, from, "things/" + item,
                                      [this, whole] { UpdateCount(whole); });
}

// Counts afresh from the progress, so a repeated call does no harm. Pass only names that pieces_
// knows: the lookup would add any other as an empty set, and WholeOf would then take it for one.
void Stage::UpdateCount(const std::string& whole) {
  if (pieces_[whole].size() < 2) return;  // the others come in a later chapter
  int found = 0;
  for (const std::string& event : pieces_[whole]) {
    if (!game_.progress.IsEventDone(event)) continue;
    game_.scene["spr_inv_" + GetObjectName(event)].Opacity(1);
    ++found;
  }
  // Two pieces found out of three show as "2/3".
  game_.interface.inventory.SetCount("inv_" + whole,
                                     std::to_string(found) + "/" + std::to_string(pieces_[whole].size()));
}

// What collectors look for doesn't show from afar, and whoever looks is here by now.
void Stage::ShowNextRooms(const Room& room) {
  SceneView view{.scene = game_.chapter.Home() + "/rm_" + room.name};
  for (const auto& [event, place, after] : game_.progress_names) {
    // Finds and the opening of this room are passed on as done whatever the progress says.
    const bool is_done = IsFind(event) || event == "opn_" + room.name || game_.progress.IsEventDone(event);
    if (is_done) view.done.push_back(event);
  }
  ::ShowNextRooms(game_.app, game_.scene, view);
}

// Gates "gho_" follow the setting for searches and the others that for areas; "grm_" gates are
// left as they are. The sparkles on things follow in the room's view and in each zone.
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

void Stage::PlaceSparkles(const Place& place) {
  for (const Step& step : place.steps) {
    const std::string name = place.name + "_" + step.item;
    if (!game_.scene.HasObject("gfx_" + name) || !game_.scene.HasObject("spr_" + name)) continue;
    Object& sparkle = *game_.scene.Find("gfx_" + name);
    const Object& thing = *game_.scene.Find("spr_" + name);
    // Position and picture together tell whether the search must be repeated; a thing that hasn't
    // changed keeps its sparkle where it is.
    const std::pair state{Point(thing.position), thing.picture};
    const auto [known, is_new] = sparkling_.try_emplace(name, state);
    // The exchange stores the new state and compares the old one in a single step, so the next
    // call measures against this one.
    if (!is_new && std::exchange(known->second, state) == state) continue;
    // The values are copied into the lambda because it may run later, when the thing has changed.
    // The search works relative to the thing: with the thing at (100, 50) and the sparkle at (130,
    // 60) it is given (30, 10), and an answer of (28, 14) puts the sparkle at (128, 64).
    sparkle.position =
        Position(Late<Point>([&pictures = game_.app.pictures, at = Point(thing.position),
                              picture = thing.picture, size = thing.size, before = sparkle.position] {
          return at + pictures.FindDrawn(picture, size, before - at);
        }));
  }
}
