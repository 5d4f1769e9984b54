/*
 * Makes the parts that a room is declared with, and derives names and outcomes from them. The
 * factories return parts by value, so that the `&&` setters of room.h can be chained on them.
 * Remains completes the looks of a step or joint as that is added to a place, and Outcomes later
 * hands out these completed looks. A conversation is kept twice in its room: as data, and inside
 * the turn that starts it.
 */
#include "story/room.h"

#include <algorithm>
#include <iterator>
#include <sstream>

#include "shell/names.h"
#include "story/talk.h"

namespace story {

Names InOrder(const std::string& events) {
  std::istringstream words(events);
  return {std::istream_iterator<std::string>(words), {}};
}

Looks swap(const std::string& name) { return Join(uncopy(name + "_close"), copy(name + "_open")); }

Looks Remains(const Looks& said, const std::vector<Played>& played, const Names& hidden) {
  Looks all = said;
  // It reads `all` as it grows, so a look from the declaration wins over a derived one, and
  // repeats add nothing. Hidden things go first: one that is both played and hidden gets Gone and
  // no Rest.
  const auto is_settled = [&all](const std::string& thing) {
    return std::any_of(all.begin(), all.end(),
                       [&](const Look& look) { return look.name == thing && look.Clears(); });
  };
  for (const std::string& thing : hidden) {
    if (!is_settled(thing)) all.push_back({Look::Verb::Gone, thing});
  }
  for (const Played& part : played) {
    if (!is_settled(part.animation)) all.push_back({Look::Verb::Rest, part.animation});
  }
  return all;
}

std::string Step::Event() const {
  const char* const prefix = kind == Kind::Get ? "get_" : kind == Kind::Use ? "use_" : "clk_";
  return prefix + item;
}

static Step MakeStep(Step::Kind kind, std::string item) {
  Step made;
  made.kind = kind;
  made.item = std::move(item);
  return made;
}
Step get(std::string item) { return MakeStep(Step::Kind::Get, std::move(item)); }
Step use(std::string item) { return MakeStep(Step::Kind::Use, std::move(item)); }
Step click(std::string thing) { return MakeStep(Step::Kind::Click, std::move(thing)); }

Names Joint::Events() const {
  Names events;
  for (const std::string& item : items) events.push_back(use(item).Event());
  return events;
}

Note note(std::string name) {
  Note made;
  made.name = std::move(name);
  return made;
}

Names Search::Things(const std::string& zone, int thing) const {
  const std::string name = "spr_" + zone + "_obj" + std::to_string(thing);
  if (kind != Kind::Pairs) return {name};
  return singles.contains(thing) ? Names{name + "_1"} : Names{name + "_1", name + "_2"};
}

Spot spot(std::string name, Then run) { return {std::move(name), std::move(run), {}}; }
Spot remark(std::string name) { return {std::move(name), {}, {}}; }

Hum hum(std::string name) {
  Hum made;
  made.name = std::move(name);
  return made;
}

std::vector<Outcome> Place::Outcomes() const {
  std::vector<Outcome> outcomes;
  // An Outcome refers to the looks and items inside this place, so the loops must not copy the
  // parts, and the result is valid only while the place lives unchanged.
  for (const Step& step : steps) outcomes.push_back({{step.Event()}, step.looks, step.brought});
  for (const Reaction& reaction : reactions)
    outcomes.push_back({reaction.events, reaction.looks, reaction.brought});
  for (const Joint& joint : joints) outcomes.push_back({joint.Events(), joint.looks, joint.brought});
  return outcomes;
}

std::string Place::NameOf(const std::string& object) const {
  // The underscore keeps `chest1` from claiming `chest12_lid`, while `chest1_use_keyg1` gives
  // `use_keyg1`.
  const std::string stem = GetObjectName(object), start = name + "_";
  return stem.starts_with(start) ? stem.substr(start.size()) : object;
}

Turn turn(std::string event) {
  Turn made;
  made.event = std::move(event);
  return made;
}

Turn turn(std::string event, Then own) {
  Turn made = turn(std::move(event));
  made.own = std::move(own);
  return made;
}

Turn moment(std::string name, Then own) {
  Turn made = turn(std::move(name), std::move(own));
  made.is_mark = true;
  return made;
}

Turn arrival(std::string words, int music) {
  Turn made = turn("arrival");
  made.is_mark = true;
  made.sequel.remark = std::move(words);
  if (music == 0) return made;
  // The setter needs an rvalue, hence the move. Music 2 gives `audio/aud_first_appear_2_mus` for
  // 27 seconds.
  return std::move(made).music("audio/aud_first_appear_" + std::to_string(music) + "_mus",
                               music == 1 ? 26 : 27);
}

Turn video(const std::string& name, Voice voice) {
  Turn made = turn("see_" + name);
  made.film = name;
  made.voice = voice;
  made.in_dark = true;
  return made;
}

Conversation talk(std::string name) {
  Conversation made;
  made.name = std::move(name);
  return made;
}

Names Conversation::Speakers() const {
  Names all{Speaker()};
  for (const std::string& look : looks) {
    // A look may name another speaker before a colon; without one the line is the first speaker's.
    // For `corey1_1`, a look `anna:x` gives `corey`, `anna`.
    const std::size_t colon = look.find(':');
    if (colon == std::string::npos) continue;
    const std::string other = look.substr(0, colon);
    if (std::find(all.begin(), all.end(), other) == all.end()) all.push_back(other);
  }
  return all;
}

std::vector<const Place*> Room::Places() const {
  // These point into this room: a copy of it, or a zone added later, needs a new list.
  std::vector<const Place*> places{&view};
  for (const Place& zone : zones) places.push_back(&zone);
  return places;
}

void Room::Add(Conversation part) {
  // The event is named after the room, so `name` must be set before parts are added. The lambda
  // keeps copies of its own, which lets `part` be moved into `talks` below.
  Turn due = turn(part.Event(name), [where = name, part](Game& game) { Talk(game, where, part); });
  due.earlier = part.earlier;
  due.sequel = part.sequel;
  turns.push_back(std::move(due));
  talks.push_back(std::move(part));
}

Tip tip(std::string page) {
  Tip made;
  made.page = std::move(page);
  return made;
}

}  // namespace story
