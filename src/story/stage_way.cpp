#include <algorithm>

#include "shell/names.h"
#include "story/stage.h"

using namespace story;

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
