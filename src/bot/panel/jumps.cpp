/*
 * Moves the story to another row of the walkthrough without playing it. Going forward, the events
 * still to be done are collected and replayed, and then the turns and the task that belong to that
 * point are worked out. Going back, the records of later events are zeroed, turns whose conditions
 * no longer hold are forgotten, and the chapter is begun again. Turns that are mere marks have no
 * row of their own, so the helpers derive one from the events that must come before them.
 */
#include "bot/panel/jumps.h"

#include <algorithm>

#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

// Where the player stands when the story has only come so far.
std::string RoomAfter(Game& game, std::size_t row) {
  const std::string& here = game.rooms.logical_room();
  // The player stays where he is if that room is still open. When going back, this holds only
  // because the later records are zeroed before.
  if (here.starts_with("rm_") && game.progress.IsEventDone("opn_" + GetObjectName(here))) return here;
  // Starts at the row itself and goes down to 0; testing before the decrement keeps the unsigned
  // index from wrapping round.
  for (std::size_t i = row + 1; i-- > 0;) {
    if (const std::string& place = game.progress_names[i].place; place.starts_with("rm_")) return place;
  }
  return game.chapter.start_room;
}

// A room also remembers turns that are no steps.
void ForgetTurns(Game& game) {
  for (const auto& room : game.story.stage.rooms()) {
    if (!game.progress.HasRecord("opn_" + room->name)) continue;
    Json& marks = game.progress.EventRecord("opn_" + room->name);
    // A condition may be another mark of this room or an event of the walkthrough; either will do.
    const auto was = [&](const std::string& event) {
      return marks.value(event, false) || game.progress.IsEventDone(event);
    };
    // Marks go in the order of the list, so one erased here also takes away later turns that
    // depend on it. A turn without conditions keeps its mark.
    for (const story::Turn& turn : room->turns) {
      const bool is_past = std::all_of(turn.earlier.begin(), turn.earlier.end(), was);
      if (turn.is_mark && !is_past) marks.erase(turn.event);
    }
  }
}

// Where an event stands in the walkthrough, counted from 1; 0: nowhere.
std::size_t RowOf(Game& game, const std::string& event) {
  const auto& rows = game.progress_names;
  const auto row =
      std::find_if(rows.begin(), rows.end(), [&](const ProgressRow& each) { return each.event == event; });
  // Counting from 1 lets an unknown event give 0, which never raises a maximum.
  return row == rows.end() ? 0 : std::size_t(row - rows.begin()) + 1;
}

// The row from which on a turn is due.
std::size_t DueFrom(Game& game, const story::Room& room, const story::Turn& turn) {
  // The latest of its conditions counts: a room opened in row 4 and earlier events in rows 7 and 5
  // give 7.
  std::size_t last = RowOf(game, "opn_" + room.name);
  for (const std::string& event : turn.earlier) last = std::max(last, RowOf(game, event));
  return last;
}

// Whoever has done more in a room has seen what was due there before.
void RememberTurns(Game& game) {
  const std::vector<ProgressRow>& rows = game.progress_names;
  for (const auto& room : game.story.stage.rooms()) {
    std::size_t last = 0;  // that was done there
    for (std::size_t i = 0; i < rows.size(); ++i) {
      const bool is_here = rows[i].place == "rm_" + room->name && !IsFind(rows[i].event);
      if (is_here && game.progress.IsEventDone(rows[i].event)) last = i + 1;
    }
    for (const story::Turn& turn : room->turns) {
      // Strictly less: a turn due from row 4 is remembered once something in row 5 or later was
      // done in the room, not by row 4 alone.
      if (turn.is_mark && DueFrom(game, *room, turn) < last) game.story.stage.SetMark(room->name, turn.event);
    }
  }
}

// The task is the one that came last.
void SetTask(Game& game) {
  if (game.chapter.IsVisit()) return;
  std::string task;
  std::size_t last = 0;
  // Keeps the task from the highest row seen so far; at equal rows the one brought later wins.
  const auto bring = [&](const story::Sequel& sequel, bool is_done, std::size_t row) {
    if (sequel.next_task.empty() || !is_done || row < last) return;
    task = sequel.next_task;
    last = row;
  };
  const Stage& stage = game.story.stage;
  for (const auto& room : stage.rooms()) {
    for (const story::Turn& turn : room->turns) {
      // Marks are read from the stage, so RememberTurns has to run before this when the story has
      // moved forward.
      const bool is_done =
          turn.is_mark ? stage.HasMark(room->name, turn.event) : game.progress.IsEventDone(turn.event);
      bring(turn.sequel, is_done, turn.is_mark ? DueFrom(game, *room, turn) : RowOf(game, turn.event));
    }
    for (const story::Place& zone : room->zones) {
      for (const story::Step& step : zone.steps) {
        bring(step.sequel, game.progress.IsEventDone(step.Event()), RowOf(game, step.Event()));
      }
    }
  }
  for (const auto& call : stage.calls()) {
    const std::string event = call->Event(game.chapter.name + "_inv");
    bring(call->sequel, game.progress.IsEventDone(event), RowOf(game, event));
  }
  // Written even if no task was found, so that an old one doesn't remain.
  game.record.Common(game.chapter.type)["task_current"] = task;
  game.interface.key_tasks.TakeUp();
}

// What nobody can do himself has come along with the step before it: a gift, or the start of a puzzle.
std::size_t WithAllThatComesAlong(Game& game, std::size_t row) {
  // Stops before the first event that is done by hand or is a find. If rows 6 and 7 come by
  // themselves, row 5 becomes 7.
  const std::vector<ProgressRow>& rows = game.progress_names;
  const auto comes_along = [&game](const std::string& event) {
    return !game.story.stage.IsDoneByHand(event) && !IsFind(event);
  };
  while (row + 1 < rows.size() && comes_along(rows[row + 1].event)) ++row;
  return row;
}

}  // namespace

// The first row not done, or the last row when everything is. The walkthrough must not be empty,
// or there is no row for the result to name; ProgressStep checks that first.
std::size_t ProgressFind(Game& game) {
  const auto& rows = game.progress_names;
  const auto next = std::find_if(rows.begin(), rows.end(), [&game](const ProgressRow& row) {
    return !game.progress.IsEventDone(row.event);
  });
  return std::min(std::size_t(next - rows.begin()), rows.size() - 1);
}

void ProgressStep(Game& game) {
  if (game.progress_names.empty()) return;
  const std::size_t next = ProgressFind(game);
  // Finds go one by one, as they also need an entry in the global record.
  if (IsFind(game.progress_names[next].event)) return ProgressExecuteOne(game, next);
  ProgressExecute(game, next, next);
}

void ProgressExecute(Game& game, std::size_t first, std::size_t last) {
  std::vector<std::string> steps;
  last = WithAllThatComesAlong(game, last);
  // Both ends are included. Events already done are left out, so they aren't replayed.
  for (std::size_t i = first; i <= last; ++i) {
    const std::string& event = game.progress_names[i].event;
    if (!game.progress.IsEventDone(event)) steps.push_back(event);
  }
  // The order matters: the turns are judged by what the replay has done, and the task by both.
  game.Replay(steps);
  RememberTurns(game);
  SetTask(game);
}

void ProgressExecuteOne(Game& game, std::size_t row) {
  const std::string& event = game.progress_names[row].event;
  if (game.progress.IsEventDone(event)) return game.Replay({});
  Json& kept = game.record.kx_global;
  if (event.starts_with("get_collect_")) kept["collect"][event] = {{"done", 1}};
  if (event.starts_with("get_screensaver_")) {
    // The index is the number after the last underscore, so a name ending in "_3" gives 3;
    // std::stoi throws if there is no number.
    kept["screensavers"][event] = {{"done", 1}, {"idx", std::stoi(event.substr(event.rfind('_') + 1))}};
  }
  game.Replay({event});
}

// The given row stays done, together with what came along with it.
void ProgressGoBack(Game& game, std::size_t row) {
  row = WithAllThatComesAlong(game, row);
  Json& records = game.record.Events(game.chapter.type);
  for (std::size_t i = row + 1; i < game.progress_names.size(); ++i) {
    const std::string& event = game.progress_names[i].event;
    // Finds are kept, and events without a record don't get one.
    if (!IsFind(event) && records.contains(event)) records[event] = {{"done", 0}, {"start", 0}};
  }
  // Only now, as the turns, the task and the room are judged by the zeroed records. The switch
  // comes last, so that the chapter begins with all of this in place.
  ForgetTurns(game);
  SetTask(game);
  game.record.Common(game.chapter.type)["currentroom"] = RoomAfter(game, row);
  game.LevelSwitch(game.chapter.name);
}
