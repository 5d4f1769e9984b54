#include "story/stage.h"

#include <algorithm>

#include "shell/game.h"
#include "shell/names.h"
#include "story/cursors.h"
#include "story/drops.h"
#include "story/gates.h"
#include "story/openable.h"
#include "story/remarks.h"
#include "story/zone_work.h"

using namespace story;

namespace {

constexpr double kNoteSeconds = 0.3;

}  // namespace

Tasks& Stage::tasks() const { return game_.tasks(); }

// --- Looks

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
  if (site.IsZone()) CheckZz(game_, site.Scene(), site.Zone());
  if (site.IsOpenable()) CheckDeployInvClose(game_);
}

// --- Playing

void Stage::AnimPlay(const std::string& animation, std::function<void()> then, const std::string& sound) {
  Ref object = game_.scene[animation];
  if (object && object->opacity == 0) object.Opacity(1);
  if (object && !sound.empty()) game_.story.sound.Effect(sound);
  game_.scene.Play(animation, std::move(then));
}

const Stage::Located* Stage::Find(const std::string& event) const {
  const auto found = steps_.find(event);
  return found == steps_.end() ? nullptr : &found->second;
}

const Note* Stage::HolderOf(const Site& site, const std::string& event) const {
  for (const Note& note : site.place->notes) {
    if (std::find(note.held.begin(), note.held.end(), event) != note.held.end()) return &note;
  }
  return nullptr;
}

// What is done inside an openable item happens to the item, wherever that is opened.
void Stage::Fire(const Site& site, const std::string& event) {
  game_.events.CallEventHandler(event);
  if (site.IsOpenable()) game_.events.CallRoomEventHandlers(site.Owner());
}

void Stage::Take(const std::string& event, bool forced) {
  const Located* const located = Find(event);
  if (!located) return;
  if (!game_.port.CheckEnergy(event) && !forced) return;
  game_.progress.SetEventDone(event);
  Fire(located->site, event);
  if (located->site.IsOpenable()) {
    GetObjectInvSfx(game_);
  } else {
    GetObjectSfx(game_);
  }
  if (!located->step->remark.empty()) ShowBbt(game_, located->step->remark);
  if (located->step->next) located->step->next(game_);
  TakeAlong(*located->step);
}

// What lies with it or is in the way comes along, whatever the energy gate answers.
void Stage::TakeAlong(const Step& step) {
  const std::string event = "get_" + step.taken_along;
  if (!step.taken_along.empty() && !game_.progress.IsEventDone(event)) Take(event, true);
}

bool Stage::IsReady(const Step& step) const {
  const auto pieces = pieces_.find(step.item);
  return pieces == pieces_.end() ||
         std::all_of(pieces->second.begin(), pieces->second.end(),
                     [this](const std::string& event) { return game_.progress.IsEventDone(event); });
}

bool Stage::Drop(const Site& site, const Step& step) {
  const std::string event = step.Event(), item = "inv_" + step.item;
  if (game_.progress.IsEventDone(event) || !IsReady(step)) return false;
  const Note* const holder = HolderOf(site, event);
  const std::string place = site.Object("obj", event);
  if (!game_.scene[place]->input) return false;  // something else comes first

  if (site.IsZone() && ApplyObj(game_, item, site.Gate())) return game_.zones.GotoSubRoom(site.Zone());
  if (site.IsOpenable() && ShowByInv(game_, item, site.Gate())) {
    ShowDeployInv(game_, site.Gate());
    return true;
  }
  if (holder && !open_holders_.contains(holder->name)) {
    if (!ApplyObj(game_, item, site.Object("spr", holder->name))) return false;
    MoveHolder(site, *holder, true);
    return true;
  }
  if (!ApplyObj(game_, item, place)) return false;
  if (game_.port.CheckEnergy(event)) PlayUse(site, step);
  return true;
}

Task Stage::PlayUse(Site site, const Step& step) {
  const std::string event = step.Event();
  under_way_ = event;
  game_.interface.popup.PopupHide();
  game_.interface.blackbartext.Hide();  // what was wrong here is put right
  Fire(site, event + "_inv");
  Fire(site, event + "_beg");
  TakeAlong(step);
  if (step.silence > 0) game_.story.sound.PauseMusEnv(step.silence);
  game_.Lock(true);
  // Named, because g++ 12 destroys a conditional's text twice inside an awaited call.
  const std::string sound = step.sound_name.empty() ? "aud_" + event : step.sound_name;
  co_await game_.Play(site.Object("anm", event), sound);

  std::vector<const Joint*> completed;
  for (const Joint& joint : site.place->joints) {
    const auto is_done = [&](const std::string& item) {
      return item == step.item || game_.progress.IsEventDone("use_" + item);
    };
    const bool is_member = std::find(joint.items.begin(), joint.items.end(), step.item) != joint.items.end();
    if (is_member && std::all_of(joint.items.begin(), joint.items.end(), is_done))
      completed.push_back(&joint);
  }
  for (const Joint* const joint : completed) {
    for (const std::string& thing : joint->hidden) {
      for (const std::string& name : Objects(site, thing)) game_.scene[name].Opacity(0);
    }
    for (const Joint::Played& next : joint->played) {
      co_await game_.Play(site.Object("anm", next.animation), next.sound);
    }
  }
  game_.Lock(false);
  game_.progress.SetEventDone(event);
  under_way_.clear();
  Fire(site, event + "_end");
  if (!step.remark.empty()) ShowBbt(game_, step.remark);
  if (step.next) step.next(game_);
  for (const Joint* const joint : completed) {
    if (joint->next) joint->next(game_);
  }
  if (site.IsZone()) BeginTurn(*site.room, site.place->name);
}

Task Stage::PlayClick(Site site, const Step& step) {
  const std::string event = step.Event();
  if (!game_.port.CheckEnergy(event)) co_return;
  under_way_ = event;
  Fire(site, event + "_inv");
  Fire(site, event + "_beg");
  game_.Lock(true);
  co_await game_.Play(site.Object("anm", event), step.sound_name);
  game_.Lock(false);
  game_.progress.SetEventDone(event);
  under_way_.clear();
  Fire(site, event + "_end");
  if (!step.remark.empty()) ShowBbt(game_, step.remark);
  if (step.next) step.next(game_);
}

// The place is pressed without the item: it shows that it doesn't give, and Anna says what would help.
Task Stage::PlayIdle(Site site, const Step& step) {
  game_.Lock(true);
  if (!step.sibling.empty() && !game_.progress.IsEventDone("use_" + step.sibling)) {
    AnimPlay(site.Object("anm", step.sibling + "_idle"), {});
  }
  co_await game_.Play(site.Object("anm", step.item + "_idle"), step.idle_sound);
  game_.scene[site.Object("anm", step.item + "_idle")].Opacity(0);
  game_.Lock(false);
  ShowBbt(game_, "bbt_" + site.place->name + "_" + step.Event());
}

void Stage::ReadNote(const Site& site, const Note& note) {
  const std::string taken = "get_" + note.taken_along;
  if (!note.taken_along.empty() && !game_.progress.IsEventDone(taken)) Take(taken);
  Notes::Manner manner;
  manner.text = note.remark;
  manner.pages = note.pages;
  game_.story.notes.NoteScale({site.Object("spr", note.name)}, manner);
  if (!note.voice.empty() && site.room && !HasMark(site.room->name, note.voice)) {
    SetMark(site.room->name, note.voice);
    game_.story.sound.PlayAudio("voc", "audio/" + game_.chapter.name + "/voc/" + note.voice);
  }
}

// A note with work on it opens in its place, so that things can be dropped on it.
Task Stage::MoveHolder(Site site, const Note& note, bool open) {
  constexpr Curve smooth = Curve::Smooth;
  const std::string small = site.Object("spr", note.name), big = small + "_big";
  const float shut = open ? 0 : 1, wide = 1 - shut;
  Scene& scene = game_.scene;
  game_.Lock(true);
  if (open) open_holders_.insert(note.name);
  scene.Animate(small, Property::Opacity, {{0, smooth, wide == 1 ? 1 : 0}, {kNoteSeconds, smooth, shut}});
  scene.Animate(small, Property::Scale, {{0, smooth, wide == 1 ? 1 : 0}, {kNoteSeconds, smooth, shut}});
  scene.Animate(big, Property::Opacity, {{0, smooth, shut}, {kNoteSeconds, smooth, wide}});
  scene.Animate(big, Property::Scale, {{0, smooth, shut}, {kNoteSeconds, smooth, wide}});
  scene[small].Input(!open);
  scene[big].Input(open);
  for (const std::string& event : note.held) {
    HintRecord& record = hint[event];
    (record.type == "use" ? record.use_place : record.clk_obj) = open ? site.Object("obj", event) : small;
  }
  game_.story.sound.PlayAudio("sfx", "audio/aud_paper");
  const Point from = open ? note.from : Point{}, to = open ? Point{} : note.from;
  const std::vector<Key> way{{0, smooth, from}, {kNoteSeconds, smooth, to}};
  co_await scene.Animated(big, Property::Position, way);
  if (!open) open_holders_.erase(note.name);
  game_.Lock(false);
  if (open) {
    const auto work = std::find_if(note.held.begin(), note.held.end(), [this](const std::string& event) {
      return event.starts_with("use_") && !game_.progress.IsEventDone(event);
    });
    const std::string remark = "bbt_" + site.place->name + "_";
    ShowBbt(game_, remark + (work == note.held.end() ? note.name : *work));
  }
}

void Stage::ShutHolder(const Site& site, const Note& note) {
  const std::string small = site.Object("spr", note.name), big = small + "_big";
  if (!open_holders_.erase(note.name)) return;
  game_.scene[small].Opacity(1).Scale(1).Input(true);
  game_.scene[big].Opacity(0).Scale(0).Input(false).Position(note.from);
  for (const std::string& event : note.held) {
    HintRecord& record = hint[event];
    (record.type == "use" ? record.use_place : record.clk_obj) = small;
  }
}

void Stage::PlayAmbience(const std::string& room) {
  const std::string path = "audio/" + game_.chapter.name + "/env/aud_" + room + "_env";
  game_.story.sound.StopAllEnv(path, true);
  game_.story.sound.PlayAudio("env", path, true);
}

void Stage::Open(const Room& room) {
  PlayAmbience(room.name);
  const std::string opened = "opn_" + room.name;
  if (!game_.progress.IsEventDone(opened)) game_.complete(opened);
  GoOn();
}

void Stage::GoOn() {
  const std::string zone = GetObjectName(game_.zones.GetCurrentSubRoom());
  for (const auto& room : rooms_) {
    if ("rm_" + room->name == game_.rooms.GetCurrentRoom() && BeginTurn(*room, zone)) return;
  }
  GiveTip();
}

bool Stage::BeginTurn(const Room& room, const std::string& zone) {
  const Turn* const due = DueTurn(room, zone);
  if (due) due->run(game_);
  return due;
}

void Stage::GiveTip() {
  if (game_.zones.subroom_anim() || game_.interface.map.IsMapOpen()) return;
  const std::string zone = GetObjectName(game_.zones.GetCurrentSubRoom());
  const Tip::Moment moment = zone.empty() ? Tip::Moment::Entering : Tip::Moment::Opening;
  for (const auto& room : rooms_) {
    if ("rm_" + room->name == game_.rooms.GetCurrentRoom()) GiveTip(*room, moment, zone);
  }
}

// What a closed zone has left to say is made up for when the room is entered again.
void Stage::GiveTip(const Room& room, Tip::Moment moment, const std::string& zone) {
  const auto is_done = [this](const std::string& event) { return game_.progress.IsEventDone(event); };
  for (const Tip& tip : room.tips) {
    const bool fits = moment == Tip::Moment::Entering ? tip.moment != Tip::Moment::Opening
                                                      : tip.moment == moment && tip.zone == zone;
    const bool is_due = fits && std::all_of(tip.earlier.begin(), tip.earlier.end(), is_done) &&
                        std::none_of(tip.later.begin(), tip.later.end(), is_done);
    if (is_due && game_.story.tutorials.TutorialShow(tip.page)) return;
  }
}

const Turn* Stage::DueTurn(const Room& room, const std::string& zone) const {
  const auto is_done = [&](const std::string& event) {
    const bool is_mark = event.find('_') == std::string::npos || event.starts_with("task_");
    return is_mark ? HasMark(room.name, event) : game_.progress.IsEventDone(event);
  };
  for (const Turn& turn : room.turns) {
    const bool is_due = turn.zone == zone && !is_done(turn.event) &&
                        std::all_of(turn.earlier.begin(), turn.earlier.end(), is_done);
    if (is_due) return &turn;
  }
  return nullptr;
}

void Stage::SetMark(const std::string& room, const std::string& mark) {
  game_.progress.EventRecord("opn_" + room)[mark] = true;
}

bool Stage::HasMark(const std::string& room, const std::string& mark) const {
  const std::string event = "opn_" + room;
  return game_.progress.HasRecord(event) && game_.progress.EventRecord(event).value(mark, false);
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

// --- The walkthrough

// The events of a place that have such a look.
static void AddCauses(const Place& place, const std::function<bool(const Look&)>& is_cause, Names& causes) {
  const auto has_cause = [&](const Looks& looks) {
    return std::any_of(looks.begin(), looks.end(), is_cause);
  };
  for (const Step& step : place.steps) {
    if (has_cause(step.looks)) causes.push_back(step.Event());
  }
  for (const Reaction& reaction : place.reactions) {
    if (has_cause(reaction.looks)) causes.push_back(reaction.event);
  }
  for (const Joint& joint : place.joints) {
    if (!has_cause(joint.looks)) continue;
    for (const std::string& item : joint.items) causes.push_back("use_" + item);
  }
}

// What a step needs: its item, and whatever frees its place or opens the zone. Where nothing does, the room
// must have opened.
ProgressRow Stage::MakeRow(const std::string& event) const {
  const Located* const located = Find(event);
  if (!located) return {event, "", {}};
  const Site& site = located->site;
  const Step& step = *located->step;
  Names after;
  // What lies on a note comes with the note.
  const Note* const holder = HolderOf(site, event);
  const std::string thing = holder ? holder->name : step.kind == Step::Kind::Get ? step.item : event;
  if (step.kind == Step::Kind::Use) {
    const auto pieces = pieces_.find(step.item);
    after = pieces == pieces_.end() ? Names{"get_" + step.item} : pieces->second;
  }
  const auto frees_it = [&](const Look& look) {
    return look.verb == Look::Verb::Frees && (look.name == thing || look.name == event);
  };
  const auto opens_zone = [&](const Look& look) {
    return look.verb == Look::Verb::Opens && look.name == site.Gate();
  };
  AddCauses(*site.place, frees_it, after);
  if (site.IsZone()) AddCauses(site.room->view, opens_zone, after);
  if (const std::string arrival = "get_" + GetObjectName(site.place->item); steps_.contains(arrival)) {
    after.push_back(arrival);
  }
  if (after.empty() && site.room) {
    // A room that begins in the dark opens for play when that is over.
    std::string opening = "opn_" + site.room->name;
    for (const Turn& turn : site.room->turns) {
      if (!turn.in_dark) break;
      opening = turn.event;
    }
    after.push_back(opening);
  }
  return {event, site.Owner(), after};
}
