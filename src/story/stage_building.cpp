#include <algorithm>
#include <iterator>

#include "interface/cursors.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/answers.h"
#include "story/openable.h"
#include "story/stage.h"
#include "story/talk.h"

using namespace story;

// From a declaration and its scene file to the objects of a room and their first state.

namespace {

constexpr Point kThreePieces[] = {{-26, -25}, {26, -25}, {0, 15}};  // above their number
constexpr Point kFivePieces[] = {{-26, -25}, {26, -25}, {-26, 15}, {26, 15}, {0, -5}};
constexpr Point kPartPlaces[] = {{-30, -28}, {30, -28}, {-30, 30}, {0, 34}};  // the plus has the last corner

// What a room shows of its close-ups, and what they don't have.
Names MissingIn(const Scene& scene, const Object& room) {
  Names missing;
  if (room.shown && !room.shown->IsRoom()) {
    const std::set<std::string>& things = room.shown->things;
    std::copy_if(things.begin(), things.end(), std::back_inserter(missing),
                 [&scene](const std::string& name) { return !scene.HasObject(name); });
  }
  for (const Object* const child : room.children) {
    for (const std::string& name : MissingIn(scene, *child)) missing.push_back(name);
  }
  return missing;
}

// What is said of the things in a place, and means nothing there.
Names Meaningless(const Game& game, const Place& place, const Object& thing) {
  Names names = InOrder(thing.about);
  std::erase_if(names, [&](const std::string& name) { return HasMeaning(game, place, name); });
  for (const Object* const child : thing.children) {
    for (const std::string& name : Meaningless(game, place, *child)) names.push_back(name);
  }
  return names;
}

}  // namespace

void Stage::Fault(const std::string& fault) {
  Log("scene: " + fault);
  faults_.push_back(fault);
}

void Stage::Expect(const std::string& object) {
  if (!game_.scene.Find(object)) Fault("no place for " + object);
}

void Stage::Add(Room declared) {
  rooms_.push_back(std::make_unique<const Room>(std::move(declared)));
  const Room& room = *rooms_.back();
  const std::string scene_name = "rm_" + room.name;
  game_.rooms.Load(scene_name);

  std::vector<Site> sites{{&room, &room.view}};
  for (const Place& zone : room.zones) sites.push_back({&room, &zone});
  Build(sites);
  for (const std::string& name : MissingIn(game_.scene, *game_.scene.Find(scene_name))) {
    Fault("no place for " + name);
  }
  BindLuggage(room);
  for (const Conversation& talk : room.talks) BindTalk(game_, room.name, talk);
  BindLifecycle(room);
}

void Stage::Add(std::vector<Place> declared) {
  const std::string& chapter = game_.chapter.Home();
  const std::string closed = chapter + "_inv_deploy";
  LoadSceneFile(game_.scene, game_.app.pictures,
                game_.app.assets + "/levels/" + chapter + "/inv/openables.xml");
  game_.scene.MakeStored(closed, Kind::Plain);

  std::vector<Site> sites;
  for (Place& place : declared) {
    openables_.push_back(std::make_unique<const Place>(std::move(place)));
    sites.push_back({nullptr, openables_.back().get()});
    Expect(sites.back().Zone());
    game_.scene[sites.back().Zone()].Attach(closed).Active(false).Input(false);
    MakeIcon(sites.back());
  }
  Build(sites);
  game_.events.AddSubscriber("update_game_mode_" + closed, [this] {
    for (const auto& place : openables_) RefreshSparkles(*place);
  });
}

void Stage::Add(std::vector<Conversation> declared) {
  for (Conversation& call : declared) {
    calls_.push_back(std::make_unique<const Conversation>(std::move(call)));
    const std::string scene = game_.chapter.Home() + "_inv";
    BindTalk(game_, scene, *calls_.back());
    // It can be taken anywhere.
    where_[calls_.back()->Event(scene)] = {.type = "click", .place = "obj_int_button_skull"};
  }
}

// The bag is filled by handlers of events that are done before anything else. A chapter without a film at its
// beginning has begun with that.
void Stage::PackBag() {
  const std::string begun = "beg_" + game_.chapter.name;
  const bool has_film = std::any_of(rooms_.begin(), rooms_.end(), [&begun](const auto& room) {
    return std::any_of(room->turns.begin(), room->turns.end(),
                       [&begun](const Turn& turn) { return turn.event == begun; });
  });
  if (game_.progress.HasRecord(begun) && !has_film) game_.progress.EventRecord(begun)["done"] = 1;
  for (const auto& room : rooms_) {
    for (const std::string& item : room->luggage) game_.progress.EventRecord("get_" + item)["done"] = 1;
  }
  // What older games left lying, and can't be left any more, has come along.
  for (const auto& [event, located] : steps_) {
    if (located.step->can_stay || !game_.progress.HasRecord(event)) continue;
    Json& saved = game_.progress.EventRecord(event);
    if (saved.erase("stays") > 0) saved["done"] = 1;
  }
}

void Stage::BindLuggage(const Room& room) {
  for (const std::string& item : room.luggage) {
    const std::string event = "get_" + item;
    if (!steps_.contains(event)) game_.events.AddSubscriber(event, [this, item] { Receive(item); });
  }
}

// Pieces that are found have been counted with their rooms. The others are known when all rooms are.
void Stage::CountGivenPieces() {
  const auto add = [this](const std::string& item) {
    const std::string event = "get_" + item, whole = WholeOf(item);
    if (whole == item || steps_.contains(event)) return;
    pieces_[whole].push_back(event);
    MakePieces(whole);
  };
  for (const auto& room : rooms_) {
    for (const std::string& item : room->luggage) add(item);
    for (const Conversation& talk : room->talks) {
      for (const std::string& item : talk.gifts) add(item);
    }
  }
}

void Stage::Build(const std::vector<Site>& sites) {
  for (const Site& site : sites) {
    for (const Step& step : site.place->steps) {
      steps_[step.Event()] = {site, &step};
      if (step.kind != Step::Kind::Get || step.whole.empty()) continue;
      pieces_[step.whole].push_back(step.Event());
      MakePieces(step.whole);
    }
    for (const Search& search : site.place->searches)
      game_.story.walkthrough.AddSource(search.item, "win_" + site.place->name + "ho");
  }
  scenery_.Build(sites);
  for (const Site& site : sites) {
    Bind(site);
    const Object* const drawn = game_.scene.Find(site.Zone().empty() ? site.Scene() : site.Zone());
    if (!drawn) continue;
    for (const std::string& name : Meaningless(game_, *site.place, *drawn)) {
      Fault(drawn->name + " has something about " + name + ", which is nothing there");
    }
  }
}

// The icon of an openable item shows its close-up, `spr_inv_bar1 shows="deploy_inv_bar1"`. Else what can be
// put into it, or taken out of it, has a small picture there.
void Stage::MakeIcon(const Site& site) {
  const std::string& icon = site.place->item;
  game_.interface.inventory.MakeItem(icon)
      .OnPress([this, icon] { ShowDeployInv(game_, icon); })
      .OnHover(HoverCursor(game_, CURSOR_LOUPE));
  CreateDeployPlus(game_, icon);
  if (const std::string small = "spr_" + icon; game_.scene.HasObject(small)) {
    game_.scene[icon].Get()->picture.clear();
    game_.scene[small].Attach(icon).Input(false);
    return;
  }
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
}

// An item of several pieces shows on its icon which of them are there.
void Stage::MakePieces(const std::string& whole) {
  const std::string item = "inv_" + whole;
  if (pieces_[whole].size() < 2) return;
  if (!game_.scene.HasObject(item)) game_.scene.MakeStored(item, Kind::Plain).Size({110, 110});
  const auto number = [](const std::string& event) { return std::size_t(event.back() - '0'); };
  std::size_t last = 0;  // the others may lie in rooms that are still to come
  for (const std::string& event : pieces_[whole]) last = std::max(last, number(event));
  const Point* const places = last > std::size(kThreePieces) ? kFivePieces : kThreePieces;
  for (const std::string& event : pieces_[whole]) {
    const std::string piece = "spr_inv_" + GetObjectName(event);
    if (!game_.scene.HasObject(piece)) {
      game_.scene.Make(piece, Kind::Plain, item)
          .Picture("things/" + GetObjectName(event))
          .Size({58, 58})
          .Opacity(0);
    }
    game_.scene[piece].Position(places[number(event) - 1]);
  }
}
