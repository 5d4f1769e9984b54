#include <algorithm>

#include "bot/bot.h"
#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/puzzles/ho_scene.h"

// What the automatic player does for an event, and how it gets there.

namespace {

constexpr int kPatience = 3;  // attempts with an item that can't be taken hold of

bool IsGate(const std::string& name) {
  return name.starts_with("gzz") || name.starts_with("grm") || name.starts_with("gho") ||
         name.starts_with("gmg");
}

}  // namespace

bool Bot::Press(const std::string& object) {
  const bool sent = hands_.BotTryObjClick(object);
  if (!sent) ++report_.refused;
  return sent;
}

// --- The next event

Bot::Next Bot::PlayHinted(const std::string& event) {
  const HintRecord hint = game_.story.hints.Find(event);
  if (const Json state = game_.progress.EventRecord(event); state != state_of_event_) {
    state_of_event_ = state;  // a puzzle that moves wants the same thing pressed many times
    hands_.ForgetAttempts();
  }
  const bool is_search = hint.type == "win";
  if (!is_search && GoTo(hint.zz.empty() ? hint.room : hint.zz)) {
    return hint.room.starts_with("mg_") ? 3 : 1;
  }
  if (!is_playing_) return kNoWait;  // there was no way
  const bool is_mini_game = event.starts_with("win") && !event.ends_with("ho") && !is_search;
  if (settings_.stop_on_mg && is_mini_game) {
    Stop("a mini-game is left to you");
    return kNoWait;
  }
  // An event that the configuration claims is left to whoever set it.
  if (!game_.app.config.Text("bot.clicker." + event).empty() || Handle(Moment::There, event)) return 2;
  if (TouchThings()) return 1.5;
  return Act(event, hint);
}

Bot::Next Bot::Act(const std::string& event, const HintRecord& hint) {
  const bool is_win = event.starts_with("win_");
  if (hint.type == "win") return Search(hint.room);
  if (hint.type == "get") return Press(hint.place) ? Done(event, 1) : Skip(event);
  if (hint.type == "use" && !is_win) return UseItem(event, hint);
  if (hint.type == "use") {  // two things that belong together
    if (!Press(hint.thing)) return Skip(event);
    // The first press may have made the pair already.
    game_.scene.After(1, [this, place = hint.place] { hands_.BotTryObjClick(place); });
    return 2;
  }
  if (is_win && !event.ends_with("ho") && SkipMiniGame()) return Done(event, 3);
  return Press(hint.place) ? Done(event, 1) : Skip(event);
}

Bot::Next Bot::UseItem(const std::string& event, const HintRecord& hint) {
  const std::string& item = hint.thing;
  ScalePanel& scale = game_.interface.scale_panel;
  if (ScalePanel::Has(item) && !scale.IsShown()) {
    scale.Show();
    return 1;
  }
  const std::vector<Inventory::Entry>& bag = game_.interface.inventory.objects();
  const bool is_in_bag =
      std::any_of(bag.begin(), bag.end(), [&](const Inventory::Entry& entry) { return entry.name == item; });
  if (is_in_bag && shown_item_ != item) {
    shown_item_ = item;
    game_.interface.inventory.ShowObject(item);
    return 1;
  }
  if (place_presses_ < settings_.use_place_clicks && Press(hint.place)) {
    ++place_presses_;
    return 1;
  }
  place_presses_ = 0;
  const Object* const thing = game_.scene.Find(item);
  if (!thing || !game_.scene.HasObject(hint.place)) return Skip(event);
  if (!thing->input || !thing->draggable) {
    if (++tries_with_item_[item] > kPatience) game_.scene[item].Input(true).Draggable(true);
    return 1;
  }
  if (hands_.BotClickLogger(item) >= game_.app.config.Number("bot.clicks_before_stop", 6)) return Skip(event);
  hands_.TryObjDragDrop(item, hint.place, [this, event] { wait_ = *Done(event, 1) * settings_.step_wait; });
  return kNoWait;
}

// A hidden-object scene: what its list can point at is found; if nothing is left to do so, the developers'
// key ends it.
Bot::Next Bot::Search(const std::string& scene) {
  if (game_.rooms.GetCurrentRoom() != scene) {
    GoTo(scene);
    return is_playing_ ? 1 : kNoWait;
  }
  if (!settings_.ho_skip && PressSearched()) return 2.5;
  if (settings_.ho_skip || settings_.allow_skip) {
    if (!settings_.ho_skip) ++report_.skipped;
    hands_.BotSendKey(' ');
  }
  return 1;
}

bool Bot::HasWorkOnNote() const {
  HoScene* const search = FindHoScene(game_);
  const std::vector<std::string> things = search ? search->CreateHint() : std::vector<std::string>();
  const Object* const thing = things.empty() ? nullptr : game_.scene.Find(things[0]);
  const std::string& note = game_.story.notes.big_pic();
  return thing && thing->name != note && game_.scene.IsBelow(*thing, note);
}

bool Bot::PressSearched() {
  HoScene* const search = FindHoScene(game_);
  const std::vector<std::string> things = search ? search->CreateHint() : std::vector<std::string>();
  if (things.empty()) {
    if (!game_.zones.IsInSubRoom()) return false;
    game_.zones.CloseSubRoom();
    return true;
  }
  if (things.size() == 1) return Press(things[0]);
  if (game_.scene[things[0]]->draggable) {
    game_.interface.item_panel.ShowObject(things[0]);  // it can be taken next time, if it has to scroll
    hands_.TryObjDragDrop(things[0], things[1]);
    return true;
  }
  return Press(things[0]) && Press(things[1]);
}

// A scene that nothing points at is entered by its gate.
Bot::Next Bot::Enter(const std::string& event) {
  const std::string name = GetObjectName(event);
  std::string scene = (name.starts_with("ho") ? "ho_" : "mg_") + name;
  if (game_.scene.HasObject("rm_" + name)) scene = "rm_" + name;
  if (GoTo(scene)) {
    entered_.clear();
    return is_playing_ ? 1 : kNoWait;
  }
  if (entered_ == scene) return Skip(event);
  entered_ = scene;  // it may need a moment to notice
  return 1;
}

Bot::Next Bot::SetAside(const std::string& event) {
  if (!settings_.no_hint_skip || !set_aside_.insert(event).second) return Skip(event);
  return 1;
}

Bot::Next Bot::Skip(const std::string& event) {
  if (Handle(Moment::Stuck, event)) return 1;
  if (!settings_.allow_skip) {
    Stop("can't do " + event);
    return kNoWait;
  }
  ++report_.skipped;
  game_.complete(event);
  return 1;
}

// To leave in the middle of an action shows what a saved game forgets. The record remembers where it was.
Bot::Next Bot::Done(const std::string& event, double periods) {
  if (settings_.force_quit <= 0) return periods;
  Json& last = game_.record.kx_global["bot"]["force_quit"];
  const int count = last.is_object() && last.value("prg", "") == event ? last.value("count", 0) : 0;
  if (count >= settings_.force_quit) return periods;
  last = {{"prg", event}, {"count", count + 1}, {"level", game_.chapter.name}};
  report_.chosen.erase(report_.playing);  // whoever leaves a scene of a mode has to choose it again
  game_.LevelSwitch("menu");
  return kNoWait;
}

// --- Ways

bool Bot::GoTo(const std::string& place) {
  Interface& interface = game_.interface;
  const std::string here = game_.Place(), room = game_.rooms.GetCurrentRoom();
  if (here == place || place.empty()) return false;  // what is on the bar is here, too
  if (here.starts_with("deploy_")) return Press("spr_int_deploy_inv_close"), true;
  if (here.starts_with("zz_")) return Press("obj_int_frame_subroom_button"), true;
  if (place.starts_with("deploy_")) {
    const std::string item = place.substr(std::string("deploy_").size());
    if (shown_item_ != item) {
      shown_item_ = item;
      interface.inventory.ShowObject(item);
    } else if (!Press(item)) {
      Stop("can't reach '" + place + "'. There is no '" + item + "' in inventory");
    }
    return true;
  }
  const std::string next = way_->Next(room, place);
  if (next.empty()) {
    Stop("can't reach " + place + " from " + room);
  } else {
    hands_.BotTryObjClick(BotWay::Gate(room, next), way_->IsParent(room, next));
  }
  return true;
}

bool Bot::OpenMap(const std::string& event) {
  int& count = maps_opened_[event + " " + game_.Place()];
  if (count >= settings_.map_open || !Press("obj_int_button_map")) return false;
  ++count;
  return true;
}

// Everything that belongs to no event: curious players press it, too.
bool Bot::TouchThings() {
  if (settings_.all_objs_touch <= 0) return false;
  for (const std::string& thing : LooseThings()) {
    if (touched_[thing] >= settings_.all_objs_touch || !hands_.BotTryObjClick(thing)) continue;
    ++touched_[thing];
    return true;
  }
  return false;
}

std::vector<std::string> Bot::LooseThings() const {
  std::set<std::string> wanted;
  for (const std::string& event : game_.story.stage.DoneByHand()) {
    wanted.insert(game_.story.stage.Where(event).place);
  }
  std::vector<std::string> things;
  const std::function<void(const Object&)> look = [&](const Object& parent) {
    for (const Object* child : parent.children) {
      if (!child->input || IsGate(child->name)) continue;
      if (child->on.press && !wanted.contains(child->name)) things.push_back(child->name);
      look(*child);
    }
  };
  if (const Object* const place = game_.scene.Find(game_.Place())) look(*place);
  return things;
}

bool Bot::SkipMiniGame() {
  if (!game_.scene["int_button_skip"]->active) return false;
  for (const std::string& place : {game_.Place(), game_.rooms.GetCurrentRoom()}) {
    const auto module = game_.modules.find(place);
    if (module == game_.modules.end() || !module->second.skip) continue;
    module->second.skip();
    return true;
  }
  return false;
}
