#include "story/stage.h"

#include <algorithm>

#include "runtime/log.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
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

constexpr double kUseSeconds = 1.2, kIdleSeconds = 0.9, kNoteSeconds = 0.3;
constexpr Point kPiecePlaces[] = {{-26, -18}, {26, -18}, {0, 24}, {34, 26}, {-34, 26}};
constexpr Point kPartPlaces[] = {{-30, -28}, {30, -28}, {-30, 30}, {0, 34}};  // the plus has the last corner

std::function<void()> HoverCursor(Game& game, Cursor cursor) {
  return [&game, cursor] { SetCursor(game, cursor); };
}

}  // namespace

Tasks& Stage::tasks() const { return game_.tasks(); }

void Stage::Fault(const std::string& fault) {
  Log("scene: " + fault);
  faults_.push_back(fault);
}

// --- Building

void Stage::Add(Room declared) {
  rooms_.push_back(std::make_unique<const Room>(std::move(declared)));
  const Room& room = *rooms_.back();
  const std::string scene_name = "rm_" + room.name;
  LoadSceneFile(
      game_.scene, game_.app.pictures,
      game_.app.assets + "/levels/" + game_.chapter.name + "/" + scene_name + "/" + room.name + ".xml");
  game_.room_names.push_back(scene_name);

  std::vector<Site> sites{{&room, &room.view}};
  for (const Place& zone : room.zones) sites.push_back({&room, &zone});
  Build(sites);
  BindLifecycle(room);
}

void Stage::Add(std::vector<Place> declared) {
  const std::string& chapter = game_.chapter.name;
  const std::string closed = chapter + "_inv_deploy";
  LoadSceneFile(game_.scene, game_.app.pictures,
                game_.app.assets + "/levels/" + chapter + "/inv/openables.xml");
  game_.scene.MakeStored(closed, Kind::Plain);

  std::vector<Site> sites;
  for (Place& place : declared) {
    openables_.push_back(std::make_unique<const Place>(std::move(place)));
    sites.push_back({nullptr, openables_.back().get()});
    if (!game_.scene.Find(sites.back().Zone())) Fault("no place for " + sites.back().Zone());
    game_.scene[sites.back().Zone()].Attach(closed).Active(false).Input(false);
    MakeIcon(sites.back());
  }
  Build(sites);
  game_.events.AddSubscriber("update_game_mode_" + closed, [this] {
    for (const auto& place : openables_) RefreshSparkles(*place);
  });
}

void Stage::Build(const std::vector<Site>& sites) {
  for (const Site& site : sites) {
    for (const Step& step : site.place->steps) {
      steps_[step.Event()] = {site, &step};
      if (!step.whole.empty()) pieces_[step.whole].push_back(step.Event());
    }
  }
  for (const Site& site : sites) MakeObjects(site);
  for (const Site& site : sites) {
    for (const Step& step : site.place->steps) SetFirstState(site, step.looks);
    for (const Joint& joint : site.place->joints) SetFirstState(site, joint.looks);
    for (const Reaction& reaction : site.place->reactions) SetFirstState(site, reaction.looks);
  }
  for (const Site& site : sites) Bind(site);
}

// What can be put into an openable item, or taken out of it, has a small picture on its icon.
void Stage::MakeIcon(const Site& site) {
  const std::string& icon = site.place->item;
  game_.interface.inventory.MakeItem(icon)
      .OnPress([this, icon] { ShowDeployInv(game_, icon); })
      .OnHover(HoverCursor(game_, CURSOR_LOUPE), HoverCursor(game_, CURSOR_DEFAULT));
  std::size_t parts = 0;
  for (const Step& step : site.place->steps) {
    const std::string name = site.Copy(step.item);
    if (step.kind == Step::Kind::Click) continue;
    const bool is_part = step.kind == Step::Kind::Use, is_drawn = game_.scene.HasObject(name);
    Ref picture = game_.scene.Make(name, Kind::Plain, icon).Input(false).Opacity(0);
    if (is_drawn) continue;
    picture.Picture("things/" + step.item)
        .Size(is_part ? Point{52, 52} : Point{76, 76})
        .Position(is_part ? kPartPlaces[parts++ % std::size(kPartPlaces)] : Point{});
  }
  CreateDeployPlus(game_, icon);
}

// The animations and sparkles that every step needs lie where its thing lies; a scene file only places the
// thing.
void Stage::MakeObjects(const Site& site) {
  const auto must_exist = [this](const std::string& name) {
    if (!game_.scene.Find(name)) Fault("no place for " + name);
  };
  for (const Step& step : site.place->steps) {
    if (step.kind == Step::Kind::Get) {
      const std::string sprite = site.Object("spr", step.item);
      must_exist(sprite);
      if (Object* const object = game_.scene.Find(sprite); object && object->parent) {
        game_.scene.Make(site.Object("gfx", step.item), Kind::Sparkle, object->parent->name)
            .Position(object->position + Point{object->size.x * 0.2f, -object->size.y * 0.25f})
            .Depth(object->depth + 0.5f);
      }
      if (!step.whole.empty()) MakePieces(step.whole);
    } else if (step.kind == Step::Kind::Use) {
      const std::string place = site.Object("obj", step.Event());
      must_exist(place);
      const std::string missing = game_.scene[place]->picture;  // the idle hint doesn't give the answer away
      MakeLike(site.Object("anm", step.item + "_idle"), place, "shake", kIdleSeconds, missing);
      MakeLike(site.Object("anm", step.Event()), place, "settle", kUseSeconds, "things/" + step.item);
    } else {
      must_exist(site.Object("obj", step.Event()));
    }
  }
  for (const Note& note : site.place->notes) {
    must_exist(site.Object("spr", note.name));
    must_exist(site.Object("spr", note.name + "_big"));
  }
}

void Stage::MakeLike(const std::string& name, const std::string& model, const std::string& motion,
                     double seconds, const std::string& picture) {
  const Object* const like = game_.scene.Find(model);
  if (!like || !like->parent || game_.scene.HasObject(name)) return;
  Ref made = game_.scene.Make(name, Kind::Clip, like->parent->name);
  made.Picture(picture).Position(like->position).Depth(like->depth + 0.25f).Opacity(0);
  made.Size(like->size);
  made.Get()->play.motion = motion;
  made.Get()->play.seconds = seconds;
}

// An item of several pieces shows on its icon which of them are there.
void Stage::MakePieces(const std::string& whole) {
  const std::string item = "inv_" + whole;
  if (!game_.scene.HasObject(item)) game_.scene.MakeStored(item, Kind::Plain).Size({110, 110});
  const std::size_t count = pieces_[whole].size();
  for (std::size_t i = 1; i <= count && i <= std::size(kPiecePlaces); ++i) {
    const std::string piece = "spr_inv_" + whole + "_" + std::to_string(i);
    if (game_.scene.HasObject(piece)) continue;
    game_.scene.Make(piece, Kind::Plain, item)
        .Picture("things/" + whole)
        .Size({64, 64})
        .Position(kPiecePlaces[i - 1])
        .Opacity(0);
  }
}

// What some event will show starts hidden, and what it will free starts out of reach.
void Stage::SetFirstState(const Site& site, const Looks& looks) {
  const auto settle = [this](const std::string& name) -> Ref {
    return first_states_.insert(name).second ? game_.scene[name] : Ref(game_.scene, nullptr);
  };
  for (const Look& look : looks) {
    switch (look.verb) {
      case Look::Verb::Shown:
        for (const std::string& name : Objects(site, look.name)) game_.scene[name].Opacity(0);
        break;
      case Look::Verb::Frees:
        for (const std::string& name : Objects(site, look.name)) settle(name).Input(false);
        if (const std::string sparkle = site.Object("gfx", look.name); game_.scene.HasObject(sparkle)) {
          settle(sparkle).Active(false);
        }
        break;
      case Look::Verb::Copy:
        if (!game_.scene.Find(site.Copy(look.name))) Fault("no place for " + site.Copy(look.name));
        settle(site.Copy(look.name)).Opacity(0);
        break;
      case Look::Verb::Uncopy:
        if (!game_.scene.Find(site.Copy(look.name))) Fault("no place for " + site.Copy(look.name));
        break;
      case Look::Verb::Opens:
        if (!game_.scene.Find(look.name)) Fault("no place for " + look.name);
        settle(look.name).Opacity(0).Input(false).Active(false);
        break;
      case Look::Verb::Gone:
      case Look::Verb::Rest:
        if (Objects(site, look.name).empty()) Fault("no place for " + site.Object("*", look.name));
        break;
    }
  }
}

void Stage::Bind(const Site& site) {
  for (const Step& step : site.place->steps) {
    if (step.kind == Step::Kind::Get) BindGet(site, step);
    if (step.kind == Step::Kind::Use) BindUse(site, step);
    if (step.kind == Step::Kind::Click) BindClick(site, step);
  }
  for (const Note& note : site.place->notes) BindNote(site, note);
  for (const Spot& spot : site.place->spots) {
    const std::string name = site.Object("obj", spot.name);
    if (!game_.scene.Find(name)) Fault("no place for " + name);
    game_.scene[name].OnPress([this, &spot] { spot.run(game_); });
    game_.scene[name].OnHover([this] { SetCursor(game_, CURSOR_HAND); },
                              [this] { SetCursor(game_, CURSOR_DEFAULT); });
  }
  for (const Reaction& reaction : site.place->reactions) {
    game_.events.AddSubscriber(
        reaction.event,
        [this, site, &reaction] {
          if (!game_.progress.IsEventDone(reaction.event)) return;
          Apply(site, reaction.looks);
          if (reaction.next) reaction.next(game_);
          CheckPlace(site);
        },
        site.Owner());
    if (reaction.pressed.empty()) continue;
    HintRecord record = MakeHint(site, "click");
    record.clk_obj = reaction.pressed;
    hint[reaction.event] = record;
  }
  if (site.IsZone()) {
    const std::string gate = site.Gate();
    if (!game_.scene.Find(gate)) Fault("no place for " + gate);
    if (!site.place->stays_open) {
      std::vector<std::string>& events = game_.modules[site.Scene()].room_events[site.Zone()];
      for (const Step& step : site.place->steps) events.push_back(step.Event());
      for (const Reaction& reaction : site.place->reactions) events.push_back(reaction.event);
      if (!site.place->searches.empty()) events.push_back("win_" + site.place->name + "ho");
    }
  }
  if (site.IsZone()) {
    game_.modules[site.Zone()].open = [this, site] {
      GiveTip(*site.room, Tip::Moment::Opening, site.place->name);
    };
  }
  if (!site.Zone().empty()) {
    game_.modules[site.Zone()].close = [this, site] {
      for (const Note& note : site.place->notes) {
        if (!note.held.empty()) ShutHolder(site, note);
      }
      if (site.IsZone()) GiveTip(*site.room, Tip::Moment::Closing, site.place->name);
    };
  }
  for (const Search& search : site.place->searches) {
    hint["win_" + site.place->name + "ho"] = MakeHint(site, "click");
    searches_.push_back(std::make_unique<MiniSearch>(game_, site.Scene(), site.place->name, search));
  }
}

HintRecord Stage::MakeHint(const Site& site, const std::string& type) const {
  HintRecord record;
  record.type = type;
  record.room = site.Scene();
  record.zz = site.Zone();
  record.zz_gate = site.Gate();
  return record;
}

void Stage::BindGet(const Site& site, const Step& step) {
  const std::string sprite = site.Object("spr", step.item), event = step.Event();
  game_.scene[sprite]
      .OnPress([this, event] { Take(event); })
      .OnHover(HoverCursor(game_, CURSOR_GET), HoverCursor(game_, CURSOR_DEFAULT));
  HintRecord record = MakeHint(site, "get");
  record.get_obj = sprite;
  hint[event] = record;

  game_.events.AddSubscriber(event, [this, site, &step, sprite] {
    for (const std::string& part : step.parts) {
      for (const std::string& name : Objects(site, part)) game_.scene[name].AttachKeepingPlace(sprite);
    }
    const std::string& item = step.whole.empty() ? step.item : step.whole;
    game_.interface.inventory.AddObject("inv_" + item, sprite);
    if (!step.whole.empty()) UpdateCount(step.whole);
  });
  game_.events.AddSubscriber(
      event,
      [this, site, &step] {
        game_.scene[site.Object("gfx", step.item)].Delete();
        if (site.IsZone() && game_.scene.HasObject(site.Copy(step.item)))
          game_.scene[site.Copy(step.item)].Delete();
        Apply(site, step.looks);
        CheckPlace(site);
      },
      site.Owner());
}

// A use and a click run in three phases. Live play fires them one by one around the animation; rebuilding a
// saved game fires the event alone, which runs all three.
void Stage::SubscribePhases(const Site& site, const std::string& event, std::function<void()> inv,
                            std::function<void()> beg, std::function<void()> end) {
  game_.events.AddSubscriber(event, inv);
  game_.events.AddSubscriber(event, beg, site.Owner());
  game_.events.AddSubscriber(event, end, site.Owner());
  game_.events.AddSubscriber(event + "_inv", inv, site.Owner());
  game_.events.AddSubscriber(event + "_beg", beg, site.Owner());
  game_.events.AddSubscriber(event + "_end", end, site.Owner());
}

void Stage::BindUse(const Site& site, const Step& step) {
  const std::string event = step.Event(), place = site.Object("obj", event);
  game_.scene[place]
      .OnPress([this, site, &step] { PlayIdle(site, step); })
      .OnHover(HoverCursor(game_, CURSOR_USE), HoverCursor(game_, CURSOR_DEFAULT));
  const Note* const holder = HolderOf(site, event);
  HintRecord record = MakeHint(site, "use");
  record.use_obj = "inv_" + step.item;
  record.use_place = holder ? site.Object("spr", holder->name) : place;
  hint[event] = record;
  game_.modules[site.Scene()].use[step.item].push_back([this, site, &step] { return Drop(site, step); });

  const bool has_rest = std::any_of(step.looks.begin(), step.looks.end(), [&](const Look& look) {
    return look.name == event && (look.verb == Look::Verb::Gone || look.verb == Look::Verb::Rest);
  });
  SubscribePhases(
      site, event, [this, &step] { game_.interface.inventory.DeleteObject("inv_" + step.item); },
      [this, site, &step, place] {
        game_.scene[place].Delete();
        game_.scene[site.Object("anm", step.item + "_idle")].Delete();
      },
      [this, site, &step, has_rest] {
        if (!has_rest) Apply(site, rest(step.Event()));
        Apply(site, step.looks);
        ApplyJoints(site, step.item);
        CheckPlace(site);
      });
}

void Stage::BindClick(const Site& site, const Step& step) {
  const std::string event = step.Event(), place = site.Object("obj", event);
  game_.scene[place]
      .OnPress([this, site, &step] { PlayClick(site, step); })
      .OnHover(HoverCursor(game_, CURSOR_HAND), HoverCursor(game_, CURSOR_DEFAULT));
  const Note* const holder = HolderOf(site, event);
  HintRecord record = MakeHint(site, "click");
  record.clk_obj = holder ? site.Object("spr", holder->name) : place;
  hint[event] = record;
  SubscribePhases(
      site, event, [this] { CheckDeployInvPlus(game_); }, [this, place] { game_.scene[place].Delete(); },
      [this, site, &step] {
        Apply(site, step.looks);
        CheckPlace(site);
      });
}

void Stage::BindNote(const Site& site, const Note& note) {
  const std::string small = site.Object("spr", note.name), big = small + "_big";
  game_.scene[big].Opacity(0).Input(false);
  game_.scene[small].OnHover(HoverCursor(game_, CURSOR_LOUPE), HoverCursor(game_, CURSOR_DEFAULT));
  if (note.held.empty()) {
    game_.scene[small].OnPress([this, site, &note] { ReadNote(site, note); });
    return;
  }
  game_.scene[big].Position(note.from).Scale(0);
  game_.scene[small].OnPress([this, site, &note] { MoveHolder(site, note, true); });
  game_.scene[big].OnPress([this, site, &note] { MoveHolder(site, note, false); });
  for (const std::string& event : note.held) {
    if (steps_.contains(event)) continue;
    HintRecord record = MakeHint(site, "click");
    record.clk_obj = small;
    hint[event] = record;
  }
}

void Stage::BindLifecycle(const Room& room) {
  const std::string scene_name = "rm_" + room.name;
  Module& module = game_.modules[scene_name];
  module.pre_open = [this, &room, scene_name] {
    const Turn* const due = DueTurn(room);
    const float light = due && due->in_dark ? 0 : 1;
    game_.scene[scene_name].Colour({light, light, light});
  };
  module.open = [this, &room] { Open(room); };
  for (const std::string& gate : game_.scene.ChildrenOf("obj_" + room.name + "_gates")) {
    BindGate(game_, gate);
    if (!gate.starts_with("grm_")) MarkGate(gate);
  }
  game_.events.AddSubscriber(
      "update_game_mode_" + room.name, [this, &room] { RefreshSparkles(room); }, scene_name);
  game_.events.AddSubscriber(
      "opn_" + room.name, [] {}, scene_name);
}

// What is worth a closer look twinkles in the upper part of its gate.
void Stage::MarkGate(const std::string& gate) {
  const Rect area = game_.scene.HitArea(*game_.scene.Find(gate));
  game_.scene.Make("gfx_" + GetObjectName(gate), Kind::Sparkle, gate)
      .Position({area.x + area.w * 0.62f, area.y + area.h * 0.3f})
      .Input(false);
}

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
      case Look::Verb::Copy:
        if (scene.HasObject(site.Copy(look.name))) scene[site.Copy(look.name)].Opacity(1);
        break;
      case Look::Verb::Uncopy:
        if (scene.HasObject(site.Copy(look.name))) scene[site.Copy(look.name)].Delete();
        break;
      case Look::Verb::Opens:
        scene[look.name].Opacity(1).Input(true).Active(true);
        if (look.name.starts_with("grm_")) game_.port.GrmEventLightOn(look.name + "_focus");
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
  Fire(site, event + "_inv");
  Fire(site, event + "_beg");
  if (!step.taken_along.empty() && !game_.progress.IsEventDone("get_" + step.taken_along)) {
    Take("get_" + step.taken_along, true);
  }
  game_.Lock(true);
  // Named, because g++ 12 destroys a conditional's text twice inside an awaited call.
  const std::string sound = step.sound_name.empty() ? "aud_" + event : step.sound_name;
  co_await game_.Play(site.Object("anm", event), sound);

  const Joint* completed = nullptr;
  for (const Joint& joint : site.place->joints) {
    const auto is_done = [&](const std::string& item) {
      return item == step.item || game_.progress.IsEventDone("use_" + item);
    };
    const bool is_member = std::find(joint.items.begin(), joint.items.end(), step.item) != joint.items.end();
    if (is_member && std::all_of(joint.items.begin(), joint.items.end(), is_done)) completed = &joint;
  }
  if (completed) {
    for (const std::string& thing : completed->hidden) {
      for (const std::string& name : Objects(site, thing)) game_.scene[name].Opacity(0);
    }
    for (const Joint::Played& next : completed->played) {
      co_await game_.Play(site.Object("anm", next.animation), next.sound);
    }
  }
  game_.Lock(false);
  game_.progress.SetEventDone(event);
  under_way_.clear();
  Fire(site, event + "_end");
  if (!step.remark.empty()) ShowBbt(game_, step.remark);
  if (step.next) step.next(game_);
  if (completed && completed->next) completed->next(game_);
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
  if (const Turn* const due = DueTurn(room)) {
    due->run(game_);
  } else {
    GiveTip();
  }
}

void Stage::GiveTip() {
  if (game_.zones.subroom_anim()) return;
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

const Turn* Stage::DueTurn(const Room& room) const {
  const auto is_done = [&](const std::string& event) {
    return event.find('_') == std::string::npos ? HasMark(room.name, event)
                                                : game_.progress.IsEventDone(event);
  };
  for (const Turn& turn : room.turns) {
    if (!is_done(turn.event) && std::all_of(turn.earlier.begin(), turn.earlier.end(), is_done)) return &turn;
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

// What a step needs: its item, and whatever frees its place. Where nothing does, the room must have opened.
ProgressRow Stage::MakeRow(const std::string& event) const {
  const Located* const located = Find(event);
  if (!located) return {event, "", {}};
  const Site& site = located->site;
  const Step& step = *located->step;
  Names after;
  // What lies on a note comes with the note.
  const Note* const holder = HolderOf(site, event);
  const std::string thing = holder ? holder->name : step.kind == Step::Kind::Get ? step.item : event;
  const auto frees_it = [&](const Looks& looks) {
    return std::any_of(looks.begin(), looks.end(), [&](const Look& look) {
      return look.verb == Look::Verb::Frees && (look.name == thing || look.name == event);
    });
  };
  if (step.kind == Step::Kind::Use) {
    const auto pieces = pieces_.find(step.item);
    after = pieces == pieces_.end() ? Names{"get_" + step.item} : pieces->second;
  }
  for (const Step& other : site.place->steps) {
    if (frees_it(other.looks)) after.push_back(other.Event());
  }
  for (const Reaction& reaction : site.place->reactions) {
    if (frees_it(reaction.looks)) after.push_back(reaction.event);
  }
  for (const Joint& joint : site.place->joints) {
    if (!frees_it(joint.looks)) continue;
    for (const std::string& item : joint.items) after.push_back("use_" + item);
  }
  if (const std::string arrival = "get_" + GetObjectName(site.place->item); steps_.contains(arrival)) {
    after.push_back(arrival);
  }
  if (after.empty() && site.room) {
    // The last turn that keeps the room dark is what opens it for play.
    std::string opening = "opn_" + site.room->name;
    for (const Turn& turn : site.room->turns) {
      if (turn.in_dark) opening = turn.event;
    }
    after.push_back(opening);
  }
  return {event, site.Owner(), after};
}
