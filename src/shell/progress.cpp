/*
 * Records which events are started and done, sorts walkthrough steps by what they need, and
 * reports progress. Reads look the event up in the current chapter, while writes go through
 * EventRecord, which makes a missing record. On a visit an event without a record counts as
 * started and done, and writes to it land in a scratch copy. SetEventDone marks the event first,
 * then asks for a save, stirs the stage and sends the reports that fit the event's prefix.
 */
#include "shell/progress.h"

#include <algorithm>
#include <cstdio>
#include <set>
#include <utility>

#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/puzzles/mini_game.h"

std::vector<ProgressRow> InOrderOfNeed(std::vector<ProgressRow> rows) {
  std::vector<ProgressRow> ordered;
  std::set<std::string> done;
  const auto can_be_done = [&done](const ProgressRow& row) {
    return std::all_of(row.after.begin(), row.after.end(),
                       [&done](const std::string& event) { return done.contains(event); });
  };
  while (!rows.empty()) {
    // The search starts at the front each time, so rows keep their given order where needs allow.
    // With use_key after get_key, the input use_key, get_key comes out as get_key, use_key.
    auto next = std::find_if(rows.begin(), rows.end(), can_be_done);
    if (next == rows.end()) {
      Log("nothing leads to " + rows.front().event);
      // When needs form a circle or name an unknown event, the front row is taken anyway. Each
      // pass so removes one row, and the loop ends.
      next = rows.begin();
    }
    // The name is copied before the row is moved away, as a moved string can't be relied on.
    done.insert(next->event);
    ordered.push_back(std::move(*next));
    rows.erase(next);
  }
  return ordered;
}

std::vector<std::string> StoryMilestones(const std::string& name) {
  const Chapter* const chapter = FindChapter(name);
  if (!chapter || !chapter->walkthrough) return {};
  // A chapter's own list has precedence. Otherwise the walkthrough is filtered by prefix, and
  // steps such as "get_" drop out.
  if (chapter->milestones) return chapter->milestones();
  std::vector<std::string> steps = chapter->walkthrough();
  std::erase_if(steps, [](const std::string& event) {
    return !event.starts_with("opn_") && !event.starts_with("use_") && !event.starts_with("win_");
  });
  return steps;
}

Progress::Progress(Game& game) : game_(game), finished_(std::make_unique<Json>()) {}
Progress::~Progress() = default;

// There is one scratch record for all events: the next call overwrites it, so a returned reference
// must not be kept across calls.
Json& Progress::Finished(const std::string& event) {
  const Json& story = game_.record.Events(FindChapter(game_.chapter.home)->type);
  *finished_ = story.value(event, Json::object());
  // Both marks are set whatever the story's record says, so a visit finds the event completed even
  // when the story has no record of it.
  finished_->update({{"done", 1}, {"start", 1}});
  return *finished_;
}

Json& Progress::EventRecord(const std::string& event) {
  // An event that the visited chapter does record skips this and is changed for real.
  if (game_.chapter.IsVisit() && !HasRecord(event)) return Finished(event);
  Json& events = game_.record.Events(game_.chapter.type);
  if (!events.contains(event)) {
    Log("an event without a row in the walkthrough: " + event);
    events[event] = {{"done", 0}, {"start", 0}};
  }
  return events[event];
}

bool Progress::HasRecord(const std::string& event) const {
  return game_.record.Find(game_.chapter.type, event);
}

bool Progress::IsEventDone(const std::string& event) const {
  const Json* const record = game_.record.Find(game_.chapter.type, event);
  // Done means exactly 1, while IsEventStart takes anything above 0. A record without the field
  // counts as not done.
  return record ? record->value("done", 0.0) == 1 : game_.chapter.IsVisit();
}

bool Progress::IsDue(const ProgressRow& row) const {
  const auto is_done = [this](const std::string& event) { return IsEventDone(event); };
  // A row that needs nothing is due as soon as it isn't done, since all_of is true for an empty
  // list.
  return !is_done(row.event) && std::all_of(row.after.begin(), row.after.end(), is_done);
}

void Progress::SetEventStart(const std::string& event) { EventRecord(event)["start"] = 1; }

bool Progress::IsEventStart(const std::string& event) const {
  const Json* const record = game_.record.Find(game_.chapter.type, event);
  return record ? record->value("start", 0.0) > 0 : game_.chapter.IsVisit();
}

void Progress::SetEventDone(const std::string& event) {
  EventRecord(event)["done"] = 1;
  game_.record.has_news = true;
  if (game_.app.config.Is("freetoplay")) game_.app.SaveSoon();  // nobody pays twice for it
  game_.story.stage.Stir();
  // "opn_attic1" gives "opn" and "attic1": it counts as a step, and is reported as a place
  // unlocked and as a marketing placement.
  const std::string kind = GetObjectPrefix(event), stem = GetObjectName(event);
  const bool is_step = kind == "win" || kind == "use" || kind == "opn";
  if (is_step && !game_.chapter.IsVisit()) ReportShare(event);
  if (kind == "opn") game_.port.Report("UnlockLocation", {{"name", stem}});
  if (kind == "get") game_.port.Report("GetItem", {{"name", stem}});
  if (kind == "win") ReportWin(event);
  if (kind == "opn") game_.app.platform->MarketingPlacement("unlock_new_location", stem);
}

// A puzzle was won in a mini-game or in a room; a hidden-object scene reports its own win.
void Progress::ReportWin(const std::string& event) {
  const std::string& scene = game_.rooms.GetCurrentRoom();
  const std::string prefix = GetObjectPrefix(scene), stem = GetObjectName(scene);
  // A scene without "_" has no prefix and goes on, with "empty" as its name. Returning here leaves
  // skip_mg set for a later win.
  if (!prefix.empty() && prefix != "mg" && prefix != "rm") return;
  // In `mg_safe1` the event `win_safe` is named "safe1|win_safe". Reading the skip flag also
  // clears it, so one skip marks one win.
  game_.port.Report("CompleteMiniGame", {{"name", (stem.empty() ? "empty" : stem) + "|" + event},
                                         {"skip", std::exchange(game_.port.skip_mg, false) ? "yes" : "no"}});
}

// How far the player has come, in percent of the whole story or of the bonus chapter.
void Progress::ReportShare(const std::string& event) {
  const struct {
    const char *type, *name, *field;
  } stories[] = {{"std", "GameProgressMain", "game_progress_main"},
                 {"ext", "GameProgressBonus", "game_progress_bonus"}};
  for (const auto& [type, name, field] : stories) {
    const std::string reached = game_.record.Common(type).value("chapter", "");
    std::size_t total = 0, place = 0;
    for (const Chapter* const chapter : ChaptersOf(type)) {
      const std::vector<std::string> steps = StoryMilestones(chapter->name);
      const auto step = std::find(steps.begin(), steps.end(), event);
      if (chapter->name == reached && step != steps.end()) {
        // With chapters of 10 and 5 steps, the third step of the second gives 10 + 2 + 1 = 13, and
        // 13 of 15 is "86.67 %". The last step gives 100.
        place = total + std::size_t(step - steps.begin()) + 1;
      }
      total += steps.size();
    }
    char share[16];
    std::snprintf(share, sizeof share, "%.2f %%", 100 * double(place) / double(total));
    // The place stays 0 when the event is no milestone of the chapter reached in this story.
    // Nothing is sent then, and a story without steps never shows its division by zero.
    if (place > 0) game_.port.Report(name, {{field, share}});
  }
}
