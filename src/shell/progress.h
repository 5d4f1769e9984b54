#pragma once
#include <memory>
#include <string>
#include <vector>

#include "runtime/json_fwd.h"

class Game;

// A step of the walkthrough: an event, where the player does it, and what must be done before.
struct ProgressRow {
  std::string event;
  std::string place;  // a room, an openable item, or nothing
  std::vector<std::string> after;
};

// The same steps, with none before what it needs. Saved games are rebuilt in this order, so that an item is
// taken before it is used.
std::vector<ProgressRow> InOrderOfNeed(std::vector<ProgressRow> rows);

// The player's progress: which events are started and done. A caller that completes a step marks it here
// first and fires it through the event queue then.
class Progress {
 public:
  explicit Progress(Game& game);
  ~Progress();

  void SetEventDone(const std::string& event);
  bool IsEventDone(const std::string& event) const;
  bool IsDue(const ProgressRow& row) const;  // it is still to be done, and all before it is done
  void SetEventStart(const std::string& event);
  bool IsEventStart(const std::string& event) const;

  // The event's record with the fields that scenes keep in it. An event without a record is a fault of the
  // content: it is told in the log, and a record is made, so that nothing is lost. A visit sees it as the
  // story left it, and whatever it writes there is forgotten.
  Json& EventRecord(const std::string& event);
  bool HasRecord(const std::string& event) const;

 private:
  void ReportShare(const std::string& event);
  void ReportWin(const std::string& event);
  Json& Finished(const std::string& event);
  Game& game_;
  std::unique_ptr<Json> finished_;
};

// The steps of a chapter that count as progress of the story: places reached, things used, puzzles won. Empty
// for one that is not there.
std::vector<std::string> StoryMilestones(const std::string& chapter);
