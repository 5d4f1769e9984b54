/*
 * Works out where each event of a chapter happens and which events it needs first, and writes the
 * rows to the game's progress names. AddStep and AddSource have to be called before Arrange, which
 * reads what they stored while it builds the rows. MakeRow looks an event up among the registered
 * rows, then among what rooms and calls declare, and leaves the rest to SceneRow, which goes by
 * the event's prefix. Needs come from the outcomes that places declare; where those name nothing,
 * the opening of the room stands in.
 */
#include "story/walkthrough.h"

#include <algorithm>

#include "shell/game.h"
#include "shell/names.h"

using namespace story;

// A second call for the same event replaces the first row. A hint with an empty type registers the
// row alone and leaves the stage untouched.
void Walkthrough::AddStep(const ProgressRow& step, const HintRecord& where) {
  own_rows_[step.event] = step;
  if (!where.type.empty()) stage_.PointTo(step.event, where);
}

void Walkthrough::Arrange(const Names& order) {
  for (const auto& room : stage_.rooms()) {
    // Luggage that no step picks up gets a row without scene or needs, so that a step which needs
    // "get_" plus the item finds that event in the list.
    for (const std::string& item : room->luggage) {
      if (!stage_.Find("get_" + item)) game_.progress_names.push_back({"get_" + item, "", {}});
    }
  }
  for (const std::string& event : order) game_.progress_names.push_back(MakeRow(event));
  // The sort comes last because it needs the complete list, including the luggage and any rows
  // that were there before.
  game_.progress_names = InOrderOfNeed(game_.progress_names);
}

// The first match wins, so a row from AddStep overrides whatever the stage declares for the same
// event.
ProgressRow Walkthrough::MakeRow(const std::string& event) {
  if (const auto own = own_rows_.find(event); own != own_rows_.end()) return own->second;
  if (const Located* const located = stage_.Find(event)) return StepRow(*located);
  for (const auto& room : stage_.rooms()) {
    const std::string scene = "rm_" + room->name, opening = "opn_" + room->name;
    for (const Place& zone : room->zones) {
      const Site site{room.get(), &zone};
      for (const Spot& spot : zone.spots) {
        if (spot.name == event) return {event, scene, NeedsOf(site, event, event)};
      }
      for (const Note& note : zone.notes) {
        // A note is looked up by its event, but its needs are searched by its name, since outcomes
        // may free it under that name.
        if (note.event == event) return {event, scene, NeedsOf(site, event, note.name)};
      }
    }
    for (const Conversation& talk : room->talks) {
      const auto is_gift = [&event](const std::string& item) { return event == "get_" + item; };
      if (std::any_of(talk.gifts.begin(), talk.gifts.end(), is_gift)) {
        // A gift needs only the conversation that hands it over; what the conversation itself
        // needs stands in its own row.
        return {event, scene, {talk.Event(room->name)}};
      }
    }
    for (const Turn& turn : room->turns) {
      // Marks never make a row here. A turn without earlier events waits for its room to open,
      // except a "beg_" event, which needs nothing.
      if (turn.event != event || turn.is_mark) continue;
      return {event, scene,
              event.starts_with("beg_") ? Names{}
              : turn.earlier.empty()    ? Names{opening}
                                        : turn.earlier};
    }
  }
  for (const auto& call : stage_.calls()) {
    // Calls are tied to the bag of the home scene, not to a room, so their rows and those of their
    // gifts have an empty scene.
    const std::string taken = call->Event(game_.chapter.Home() + "_inv");
    if (event == taken) return {event, "", call->earlier};
    for (const std::string& item : call->gifts) {
      if (event == "get_" + item) return {event, "", {taken}};
    }
  }
  return SceneRow(event);
}

// What the player comes to, and what he wins.
ProgressRow Walkthrough::SceneRow(const std::string& event) {
  const std::string scene = GetObjectName(event);
  if (event.starts_with("beg_")) return {event, game_.chapter.start_room, {}};
  if (event.starts_with("opn_")) {
    // The start room needs nothing to open. Any other scene must have a beginning, or the event
    // falls through to the checks at the end.
    const bool is_start = "rm_" + scene == game_.chapter.start_room;
    const Names ways = is_start ? Names{} : BeginningsOf(scene);
    const auto exit = [&](const char* kind) {
      const auto module = game_.modules.find(kind + scene);
      return module == game_.modules.end() ? "" : module->second.exit_room;
    };
    // At most one of the two may be non-empty, because the names are simply joined: a scene is
    // expected to be either an "ho_" or an "mg_" module. Its row then names the exit room instead
    // of a room of its own.
    const std::string outside = exit("ho_") + exit("mg_");
    if (is_start || !ways.empty()) return {event, outside.empty() ? "rm_" + scene : outside, ways};
  }
  if (event.starts_with("win_")) {
    for (const char* kind : {"ho_", "mg_"}) {
      const auto module = game_.modules.find(kind + scene);
      if (module != game_.modules.end()) return {event, module->second.exit_room, {"opn_" + scene}};
    }
    for (const auto& room : stage_.rooms()) {
      for (const Place& zone : room->zones) {
        // A zone named "desk" with a search answers to "win_deskho" and takes the needs of its
        // first search. "win_desk" takes what begins the puzzle of that name. If either yields
        // nothing, the opening of the room is used.
        const bool has_search = !zone.searches.empty() && event == "win_" + zone.name + "ho";
        if (!has_search && scene != zone.name) continue;
        Names after = has_search ? zone.searches.front().earlier : BeginningsOf(scene);
        if (after.empty()) after = {OpeningOf(*room)};
        return {event, "rm_" + room->name, after};
      }
    }
  }
  // Something declared that it answers to this, and where.
  if (stage_.IsDoneByHand(event)) return {event, stage_.Where(event).room, {}};
  stage_.Fault("nothing leads to " + event);
  // The event still gets a row, with neither scene nor needs.
  return {event, "", {}};
}

// The events of a place that change it like that.
static Names Causes(const Place& place, const std::function<bool(const Outcome&)>& is_cause) {
  // Events are gathered in the order of the outcomes, and one that occurs in several outcomes is
  // listed as often.
  Names causes;
  for (const Outcome& outcome : place.Outcomes()) {
    if (is_cause(outcome)) causes.insert(causes.end(), outcome.events.begin(), outcome.events.end());
  }
  return causes;
}

static bool Has(const Outcome& outcome, Look::Verb verb, const std::string& name) {
  return std::any_of(outcome.looks.begin(), outcome.looks.end(),
                     [&](const Look& look) { return look.verb == verb && look.name == name; });
}

// What takes the player to a scene, or begins the puzzle of a zone.
Names Walkthrough::BeginningsOf(const std::string& scene) const {
  // A declared sequel takes precedence; gates are searched only when no sequel leads there.
  const Names leading = LeadingTo(scene);
  return leading.empty() ? OpeningGateTo(scene) : leading;
}

// Stops at the first match, room by room: turns, then talks, then steps and joints. The result is
// a single event, except for a joint, which gives all its events.
Names Walkthrough::LeadingTo(const std::string& scene) const {
  const auto leads = [&scene](const Sequel& sequel) {
    return sequel.next_room == scene || sequel.mini_game == scene;
  };
  for (const auto& room : stage_.rooms()) {
    for (const Turn& turn : room->turns) {
      if (leads(turn.sequel)) return {turn.event};
    }
    for (const Conversation& talk : room->talks) {
      if (leads(talk.sequel)) return {talk.Event(room->name)};
    }
    for (const Place* const place : room->Places()) {
      for (const Step& step : place->steps) {
        if (leads(step.sequel)) return {step.Event()};
      }
      for (const Joint& joint : place->joints) {
        if (leads(joint.sequel)) return joint.Events();
      }
    }
  }
  return {};
}

// What opens the gate that leads there. One that is always open needs no more than its room.
Names Walkthrough::OpeningGateTo(const std::string& scene) const {
  for (const auto& room : stage_.rooms()) {
    for (const std::string& gate : game_.scene.ChildrenOf("obj_" + room->name + "_gates")) {
      // The object name is taken twice, as a gate's name has two prefixes before the scene it
      // leads to.
      const std::string target = GetObjectName(GetObjectName(gate));
      if (target != scene || gate.starts_with("gzz_")) continue;
      Names causes;
      for (const Place* const place : room->Places()) {
        const Names more =
            Causes(*place, [&](const Outcome& outcome) { return Has(outcome, Look::Verb::Opens, gate); });
        causes.insert(causes.end(), more.begin(), more.end());
      }
      // The first gate to the scene decides, even if another room has one too, but all events in
      // its room that open it are listed.
      return causes.empty() ? Names{"opn_" + room->name} : causes;
    }
  }
  return {};
}

// An item may come in pieces, lie in the bag from the start, be taken or given, or be the prize of a search.
Names Walkthrough::SourcesOf(const std::string& item) const {
  // The order matters: pieces come before a pick-up, and that before a source from AddSource. The
  // last line names the event that luggage and gifts answer to. The result is never empty, which
  // NeedsOf relies on when it takes the front.
  if (const Names& pieces = stage_.PiecesOf(item); !pieces.empty()) return pieces;
  if (stage_.Find("get_" + item)) return {"get_" + item};
  if (const auto source = sources_.find(item); source != sources_.end()) return {source->second};
  return {"get_" + item};
}

// A room that begins in the dark opens for play when that is over.
std::string Walkthrough::OpeningOf(const Room& room) const {
  std::string opening = "opn_" + room.name;
  // The loop doesn't stop at a match, so the last turn that counts as an opening wins over earlier
  // ones and over the plain "opn_" event.
  for (const Turn& turn : room.turns) {
    const bool is_opening = turn.is_opening || (turn.in_dark && turn.earlier.empty());
    if (is_opening && !turn.is_mark) opening = turn.event;
  }
  return opening;
}

// What a step needs: its item, what brings it to light, and whatever frees its place.
ProgressRow Walkthrough::StepRow(const Located& located) const {
  const Site& site = located.site;
  const Step& step = *located.step;
  const std::string event = step.Event();
  Names after;
  const auto add = [&after](const Names& more) { after.insert(after.end(), more.begin(), more.end()); };
  if (step.kind == Step::Kind::Use && step.is_magic) {
    add(ScalePanel::SignsFor(step.item));
  } else if (step.kind == Step::Kind::Use && !step.is_loose) {
    add(SourcesOf(step.Used()));
  }
  if (step.kind == Step::Kind::Get) {
    // Only outcomes of the same place are searched for what brings the item.
    add(Causes(*site.place, [&step](const Outcome& outcome) {
      return std::find(outcome.brought.begin(), outcome.brought.end(), step.item) != outcome.brought.end();
    }));
  }
  // Things are freed under the name of their item, other steps under their event.
  const bool is_thing = step.kind == Step::Kind::Get || step.is_loose;
  const Names needs = NeedsOf(site, event, is_thing ? step.item : event);
  // The opening of the room is left out when something more specific is known. Using a key in an
  // open room, with after = {get_key} and needs = {opn_hall}, stays at {get_key}; if after were
  // empty, opn_hall would be added.
  if (after.empty() || needs != Names{site.room ? OpeningOf(*site.room) : ""}) add(needs);
  return {event, site.Owner(), after};
}

// Whatever frees a thing or opens its zone. Where nothing does, the room must have opened.
Names Walkthrough::NeedsOf(const Site& site, const std::string& event, const std::string& name) const {
  Names after;
  const auto add = [&after](const Names& more) { after.insert(after.end(), more.begin(), more.end()); };
  // What lies on a note comes with the note.
  const Note* const holder = stage_.HolderOf(event);
  const std::string thing = holder ? holder->name : name;
  add(Causes(*site.place, [&](const Outcome& outcome) {
    return Has(outcome, Look::Verb::Frees, thing) || Has(outcome, Look::Verb::Frees, event);
  }));
  if (site.IsZone()) {
    // The gate of a zone is opened from the room's own view, so that is where its causes are
    // looked for.
    add(Causes(site.room->view,
               [&](const Outcome& outcome) { return Has(outcome, Look::Verb::Opens, site.Gate()); }));
  }
  if (const std::string item = GetObjectName(site.place->item); !item.empty()) {
    const Names sources = SourcesOf(item);
    // An item counts here only if its first source is a step of the stage or it was given to
    // AddSource. Luggage without either adds nothing.
    if (stage_.Find(sources.front()) || sources_.contains(item)) add(sources);
  }
  // A site may have no room; then the result can stay empty.
  if (after.empty() && site.room) after.push_back(OpeningOf(*site.room));
  return after;
}
