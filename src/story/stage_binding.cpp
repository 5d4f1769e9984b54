/*
 * Ties declared places, with their steps, notes, spots, reactions and turns, to handlers on scene
 * objects, named events and modules. A press starts a method of the Stage that fires events;
 * subscribers made here answer by changing the scenery and checking the place, and a saved game is
 * rebuilt through the same events. Along the way where_ collects, by event, where a hint should
 * lead. Bind relies on Build, which has already filled steps_ and built the scenery for its sites.
 * Handlers copy the Site but refer to steps, notes and reactions, so those declarations must keep
 * their addresses.
 */
#include <algorithm>

#include "interface/cursors.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/answers.h"
#include "story/drops.h"
#include "story/gates.h"
#include "story/openable.h"
#include "story/remarks.h"
#include "story/stage.h"

using namespace story;

// What the objects of a room answer to: presses, drops, events and the turns of the scene's life.

void Stage::Bind(const Site& site) {
  for (const Step& step : site.place->steps) {
    if (step.kind == Step::Kind::Get) BindGet(site, step);
    if (step.kind == Step::Kind::Use) BindUse(site, step);
    if (step.kind == Step::Kind::Click) BindClick(site, step);
  }
  for (const Note& note : site.place->notes) BindNote(site, note);
  for (const Spot& spot : site.place->spots) BindSpot(site, spot);
  for (const Reaction& reaction : site.place->reactions) BindReaction(site, reaction);
  if (site.IsZone()) BindZone(site);
  if (site.IsOpenable()) {
    game_.modules[site.Zone()].pre_open += [this, site] { PlaceSparkles(*site.place); };
  }
  // The room's own view has no zone name, so only zones and openable items are cleaned up on
  // closing.
  if (!site.Zone().empty()) {
    game_.modules[site.Zone()].close += [this, site] {
      for (const Note& note : site.place->notes) {
        if (!note.held.empty()) ShutHolder(site, note);
      }
      // An openable item has no room, so this return must come before *site.room is used below. A
      // zone gives its closing tip only if no turn of the story begins.
      game_.story.place_sounds.Update();
      // What opens instead comes first; one comes back here from it.
      if (!site.IsZone() || game_.interface.deploy_inv.IsAnim()) return Stir();
      if (!BeginTurn()) GiveTip(*site.room, Tip::Moment::Closing, site.place->name);
    };
  }
  for (const Search& search : site.place->searches) {
    // A place "desk" gives "win_deskho". Build and BindZone put the same name together for
    // themselves, so a change here has to be made there too.
    const std::string event = "win_" + site.place->name + "ho";
    where_[event] = MakeHint(site, "click");
    game_.events.AddSubscriber(
        event, [this, site] { CheckPlace(site); }, site.Owner());
    searches_.push_back(std::make_unique<MiniSearch>(game_, site.Scene(), site.place->name, search));
  }
}

void Stage::BindSpot(const Site& site, const Spot& spot) {
  if (!spot.run) return BindRemark(site, spot.name);
  const std::string name = site.Object("obj", spot.name);
  Expect(name);
  game_.scene[name].OnPress([this, &spot] { spot.run(game_); }).OnHover(HoverCursor(game_, CURSOR_HAND));
}

void Stage::BindRemark(const Site& site, const std::string& thing) {
  if (game_.chapter.IsVisit()) return;  // there only finds are left
  const std::string text = "bbt_" + site.place->name + "_" + thing;
  // A fault is only logged and collected. Binding goes on, and with no objects the loop below
  // simply does nothing.
  if (scenery_.Objects(site, thing).empty()) Fault("no place for " + site.Object("*", thing));
  if (!game_.app.strings.Has(text)) Fault("no text for " + text);
  for (const std::string& name : scenery_.Objects(site, thing)) {
    game_.scene[name].OnPress([this, text] { SayOrTap(game_, text); });
  }
}

void Stage::BindReaction(const Site& site, const Reaction& reaction) {
  const auto react = [this, site, &reaction] {
    // When the scenery refuses the reaction, nothing is brought, no follow-up runs and the place
    // isn't checked.
    if (!scenery_.React(site, reaction)) return;
    TakeAlong(reaction.brought);
    if (reaction.next) reaction.next(game_);
    CheckPlace(site);
  };
  for (const std::string& event : reaction.events) {
    // Both names are needed: in live play Take fires "get_key" as it stands, while Finish fires
    // only "use_key_end".
    game_.events.AddSubscriber(event, react, site.Owner());
    game_.events.AddSubscriber(event + "_end", react, site.Owner());  // as a use or a click tells it
    if (reaction.pressed.empty()) continue;
    HintRecord record = MakeHint(site, "click");
    record.place = reaction.pressed;
    where_[event] = record;
  }
}

// A zone goes on with the story when it opens. Unless it stays, it is over when everything in it is done;
// what only answers to somewhere else doesn't keep it open.
void Stage::BindZone(const Site& site) {
  const Place& zone = *site.place;
  Expect(site.Gate());
  if (!zone.has_frame) game_.zones.SetWay(site.Zone(), {.button = zone.button});
  game_.modules[site.Zone()].open += [this] {
    game_.story.place_sounds.Update();
    GoOn();
  };
  if (zone.stays_open) return;
  // These are the events that must be done before the zone is over. One that can't happen, listed
  // here, would keep the zone open.
  std::vector<std::string>& events = game_.modules[site.Scene()].room_events[site.Zone()];
  for (const Step& step : zone.steps) events.push_back(step.Event());
  for (const Note& note : zone.notes) {
    if (!note.event.empty()) events.push_back(note.event);
  }
  for (const Turn& turn : site.room->turns) {
    if (turn.zone == zone.name && !turn.is_mark) events.push_back(turn.event);
  }
  for (const Reaction& reaction : zone.reactions) {
    for (const std::string& event : reaction.events) {
      // A reaction counts if something in the zone is pressed for it, or if it answers to the
      // zone's own end, "win_desk" for a zone "desk".
      if (!reaction.pressed.empty() || event == "win_" + zone.name) events.push_back(event);
    }
  }
  if (!zone.searches.empty()) events.push_back("win_" + zone.name + "ho");
}

// Fills in what hints of one site have in common. The caller adds the object to point at and, for
// a use, the thing to drag.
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
  game_.scene[sprite].OnPress([this, event] { Take(event); }).OnHover(HoverCursor(game_, CURSOR_GET));
  HintRecord record = MakeHint(site, "get");
  record.place = sprite;
  where_[event] = record;

  // Getting the item is subscribed without an owner, apart from the change to the place below,
  // which belongs to the site's owner.
  game_.events.AddSubscriber(event, [this, site, &step, sprite] {
    // A magic sign has gone to the scale panel in TakeSign before its event fires, so its sprite
    // is deleted and nothing is received.
    if (step.is_magic) return game_.scene[sprite].Delete();
    // The parts are attached before Receive gets the sprite, so that they belong to it by then,
    // and they keep their place on the screen.
    for (const std::string& part : step.parts) {
      for (const std::string& name : scenery_.Objects(site, part))
        game_.scene[name].AttachKeepingPlace(sprite);
    }
    Receive(step.item, sprite);
  });
  game_.events.AddSubscriber(
      event,
      [this, site, &step] {
        scenery_.Take(site, step);
        CheckPlace(site);
      },
      site.Owner());
}

// A use and a click run in three phases. Live play fires them one by one around the animation; rebuilding a
// saved game fires the event alone, which runs all three.
void Stage::SubscribePhases(const Site& site, const std::string& event, std::function<void()> inv,
                            std::function<void()> beg, std::function<void()> end) {
  // Under the plain event the phases are subscribed in the order they are played. A phase left out
  // here, or under its own suffix, would make a loaded game differ from a played one.
  game_.events.AddSubscriber(event, inv);
  game_.events.AddSubscriber(event, beg, site.Owner());
  game_.events.AddSubscriber(event, end, site.Owner());
  game_.events.AddSubscriber(event + "_inv", inv, site.Owner());
  game_.events.AddSubscriber(event + "_beg", beg, site.Owner());
  game_.events.AddSubscriber(event + "_end", end, site.Owner());
}

void Stage::BindUse(const Site& site, const Step& step) {
  const std::string event = step.Event(), place = site.Object("obj", event);
  std::vector<std::string> places = game_.scene.ChildrenOf(place);  // it may be as good in another one
  places.push_back(place);
  for (const std::string& name : places) {
    // A press only plays the idle answer. The use itself starts in Use, when the item is dropped.
    // The name goes along because a child may have its own remark.
    game_.scene[name]
        .OnPress([this, site, &step, name] { PlayIdle(site, step, name); })
        .OnHover(HoverCursor(game_, CURSOR_USE));
  }
  HintRecord record = MakeHint(site, "use");
  record.thing = site.Dragged(step);
  record.place = place;
  where_[event] = record;
  if (step.is_loose) BindLoose(site, step);

  SubscribePhases(
      site, event,
      [this, site, &step] {
        constexpr double kLetGo = 0.1;
        // A loose thing was never in the bag, so it fades where it is. Otherwise the item leaves
        // the bag, unless it stays there or is magic.
        if (step.is_loose) {
          game_.scene[site.Dragged(step)].FadeAway(kLetGo);
        } else if (!step.stays_in_bag && !step.is_magic) {
          game_.interface.inventory.DeleteObject(site.Dragged(step));
        }
      },
      [this, site, &step] { scenery_.Begin(site, step); },
      [this, site, &step] {
        scenery_.Finish(site, step);
        CheckPlace(site);
      });
  BindReturn(site, step);
}

// What an action gives back is in the bag, wherever a saved game begins.
void Stage::BindReturn(const Site& site, const Step& step) {
  if (step.given_back.empty()) return;
  const auto give = [this, &step] { game_.interface.inventory.AddObject("inv_" + step.given_back, ""); };
  // Rebuilding fires the plain event, live play the one with "_end", so the item is given once
  // either way, and in live play only after the animation.
  game_.events.AddSubscriber(step.Event(), give);
  game_.events.AddSubscriber(step.Event() + "_end", give, site.Owner());
}

// A thing that never comes into the bag is dragged from where it lies, over all else that lies there. Put
// down anywhere but where it belongs, it flies back.
void Stage::BindLoose(const Site& site, const Step& step) {
  constexpr double kHomeSeconds = 0.3;
  constexpr float kOverAll = 100;
  const std::string thing = site.Dragged(step), hand = site.Object("obj", "transporter");
  Object* const object = game_.scene.Find(thing);
  if (!object || !object->parent) return Fault("no place for " + thing);
  // The parent and the position at binding time are home. Later the thing may hang on the hand,
  // and neither could be read from it then.
  const std::string home = object->parent->name;
  // While it is dragged, the thing is a child of this object, whose depth lifts it over its
  // neighbours.
  game_.scene.Make(hand, Kind::Plain, home).Depth(kOverAll);
  game_.scene[thing].Draggable(true).OnHover(HoverCursor(game_, CURSOR_GET));
  object->on.drag_start = [this, site, thing, hand] {
    game_.scene[thing].Attach(hand);
    game_.story.sound.Effect("aud_zz_" + site.place->name + "_take");
  };
  object->on.drag_move = [this, thing, hand] { game_.scene[thing].Position(game_.scene.PointerIn(hand)); };
  const auto fly_home = [this, site, thing, home, place = object->position] {
    // The place has to be read before Attach changes the parent. The flight then starts where the
    // thing was let go and ends at its first position 0.3 seconds later.
    const Point from = game_.scene.PlaceIn(home, thing);
    game_.scene[thing].Attach(home);
    game_.story.sound.Effect("aud_zz_" + site.place->name + "_drop");
    game_.scene.Animate(thing, Property::Position, {{0, smooth, from}, {kHomeSeconds, smooth, place}});
  };
  object->on.let_go = fly_home;
  object->on.drop = [this, site, &step, thing, home, fly_home, place = object->position] {
    const Point from = game_.scene.PlaceIn(home, thing);
    game_.scene[thing].Attach(home).Position(place);  // what is said now stands clear of it
    const std::optional<Want> want = WhereItGoes(game_, thing).taken_by;
    const bool is_told = !game_.interface.IsLocked() && want && Use(*want);
    // PlayUse sets under_way_ before it first waits, so a use that has just begun is seen here.
    // The thing must not fly home then, as the use makes it fade.
    if (under_way_ == step.Event()) return;
    // If the target takes input now, the remark on the step is said, otherwise the one for a miss.
    // Both depend on the step having a missed text.
    const bool is_awaited = game_.scene[site.Object("obj", step.Event())]->input;
    if (!is_told && !step.missed.empty())
      ShowBbt(game_, is_awaited ? RemarkOnStep(game_, step.Event()) : step.missed);
    // It was put home above for the remark. Without going back to where it was dropped, fly_home
    // would start at its own goal and show no flight.
    game_.scene[thing].Position(from);
    fly_home();
  };
}

void Stage::BindClick(const Site& site, const Step& step) {
  const std::string event = step.Event(), place = site.Object("obj", event);
  game_.scene[place]
      .OnPress([this, site, &step] { PlayClick(site, step); })
      .OnHover(HoverCursor(game_, CURSOR_HAND));
  HintRecord record = MakeHint(site, "click");
  record.place = place;
  // With a tool the hint also shows what to drag: Use starts PlayClick when a wanted item is
  // dropped on a click step.
  if (!step.tool.empty()) record.thing = site.Dragged(step);
  where_[event] = record;
  SubscribePhases(
      site, event, [this] { CheckDeployInvPlus(game_); }, [this, site, &step] { scenery_.Begin(site, step); },
      [this, site, &step] {
        scenery_.Finish(site, step);
        CheckPlace(site);
      });
  BindReturn(site, step);
}

void Stage::BindNote(const Site& site, const Note& note) {
  const std::string small = site.Object("spr", note.name), big = small + "_big";
  game_.scene[small].OnHover(HoverCursor(game_, CURSOR_LOUPE));
  if (!note.event.empty()) BindReading(site, note);
  if (!note.mark.empty()) {
    // Unfold fades the outer page out only once, in live play. On later loads the mark, kept under
    // the room's name, hides it again.
    game_.modules[site.Scene()].load += [this, site, &note] {
      if (HasMark(site.room->name, note.mark))
        game_.scene[site.Object("spr", note.name + "_big_1")].Opacity(0);
    };
  }
  if (note.held.empty()) {
    game_.scene[small].OnPress([this, site, &note] { ReadNote(site, note); });
    return;
  }
  // A note with work on it isn't read through ReadNote: the small picture opens it and the big one
  // shuts it.
  game_.scene[small].OnPress([this, site, &note] { MoveHolder(site, note, true); });
  game_.scene[big].OnPress([this, site, &note] { MoveHolder(site, note, false); });
  for (const std::string& event : note.held) {
    holders_[event] = {site, &note};
    // Steps make their own, more exact hints. Build enters the steps of its sites before binding
    // any of them, so this test doesn't depend on their order.
    if (!steps_.contains(event)) where_[event] = MakeHint(site, "click");
  }
}

void Stage::BindLifecycle(const Room& room) {
  const std::string scene_name = "rm_" + room.name;
  Module& module = game_.modules[scene_name];
  module.pre_open += [this, &room, scene_name] {
    const Turn* const due = DueTurn(room);
    const bool is_dark = due && due->in_dark;
    const float light = is_dark ? 0 : 1;
    // The colour is set on every opening, so a room that was dark for a turn is light again when
    // none is due in the dark.
    game_.scene[scene_name].Colour({light, light, light});
    if (is_dark) game_.interface.InterfaceSetVisible(false, false);
    ShowNextRooms(room);
  };
  // Undoes the hiding above, in case the room is left while the interface is still hidden.
  module.close += [this] { game_.interface.InterfaceSetVisible(true); };
  module.open += [this, &room] { Open(room); };
  const std::string gates = "obj_" + room.name + "_gates";
  Expect(gates);
  for (const std::string& gate : game_.scene.ChildrenOf(gates)) {
    BindGate(game_, gate);
    if (gate.starts_with("grm_")) {
      // In a room "hall" the gate "grm_hall_attic" gives "opn_attic", the event the room "attic"
      // subscribes to below. Insert keeps a hint that is already there, so the first gate found
      // stays the way.
      where_.insert({"opn_" + gate.substr(("grm_" + room.name + "_").size()),
                     {.type = "click", .place = gate, .room = scene_name}});
    } else {
      MarkGate(gate);
    }
  }
  for (const Turn& turn : room.turns) BindTurn(room, turn);
  game_.events.AddSubscriber(
      "update_game_mode_" + room.name,
      [this, &room] {
        RefreshSparkles(room);
        for (const Place* const place : room.Places()) PlaceSparkles(*place);
      },
      scene_name);
  game_.events.AddSubscriber(
      "opn_" + room.name, [] {}, scene_name);
}

// It comes by itself: the hint only has to lead there. What it played keeps its last picture.
void Stage::BindTurn(const Room& room, const Turn& turn) {
  if (!turn.played.empty()) {
    game_.events.AddSubscriber(
        turn.event, [this, &room, &turn] { scenery_.Rest(room, turn); }, "rm_" + room.name);
  }
  // A hint made by a step, reaction or gate is more exact and is kept. This works because Add
  // binds the places before the turns.
  if (turn.is_mark || turn.own || where_.contains(turn.event)) return;
  const std::string scene = "rm_" + room.name;
  HintRecord record{.type = "click", .place = scene, .room = scene};
  if (!turn.zone.empty()) {
    // For a turn in zone "desk" of room "hall" the hint leads to "zz_desk" through the gate
    // "gzz_hall_desk", no longer to the room itself.
    record.zz = record.place = "zz_" + turn.zone;
    record.zz_gate = "gzz_" + room.name + "_" + turn.zone;
  }
  where_[turn.event] = record;
}

// What is worth a closer look twinkles in the upper part of its gate, unless its sparkle is drawn elsewhere.
void Stage::MarkGate(const std::string& gate) {
  const std::string sparkle = "gfx_" + GetObjectName(gate);
  if (game_.scene.HasObject(sparkle)) return;
  const Rect area = game_.scene.HitArea(*game_.scene.Find(gate));
  // A gate area at 10, 20 that is 100 wide and 50 high gets its sparkle at 72, 35. It takes no
  // input, so presses there are left to the gate.
  game_.scene.Make(sparkle, Kind::Sparkle, gate)
      .Position({area.x + area.w * 0.62f, area.y + area.h * 0.3f})
      .Input(false);
}
