/*
 * Works out from a plan and its JSON record what has been found in a hidden-object scene, what is
 * left and what can be pressed. InitHo lays out the record, Find and Unlock add to it, and every
 * count is taken anew from its rows. TakesInput combines this with what lies open over the scene.
 */
#include "story/search_record.h"

#include <algorithm>

std::vector<std::string> HoPlan::Things(const HoEntry& entry) const {
  if (entry.count == 1) return {Thing(entry.name)};
  std::vector<std::string> names;
  for (int i = 1; i <= entry.count; ++i) names.push_back(Thing(entry.name + "_" + std::to_string(i)));
  return names;
}

void SearchRecord::InitHo(const HoPlan& plan) {
  record_["start"] = 1;
  record_["found"] = Json::array();
  record_["unmark"] = Json::object();
  record_["hint_clk"] = false;
  for (const HoEntry& entry : plan.entries) {
    if (entry.locked) record_["unmark"][entry.name] = {{"done", 0}};
  }
}

// Left counts rows, so each find should be recorded only once.
void SearchRecord::Find(const std::string& entry, const std::string& object) {
  record_["start"] = 1;
  record_["found"].push_back({{"task", entry}, {"object", object}});
}

std::vector<std::string> SearchRecord::FoundObjects() const {
  std::vector<std::string> names;
  for (const Json& row : record_.value("found", Json::array())) names.push_back(row.value("object", ""));
  return names;
}

bool SearchRecord::IsFound(const std::string& object) const {
  const std::vector<std::string> found = FoundObjects();
  return std::find(found.begin(), found.end(), object) != found.end();
}

int SearchRecord::Left(const HoEntry& entry) const {
  int left = entry.count;
  // The comparison subtracts 1 for each matching row: a count of 3 with two rows leaves 1.
  for (const Json& row : record_.value("found", Json::array())) left -= row.value("task", "") == entry.name;
  return std::max(0, left);
}

int SearchRecord::Left(const HoPlan& plan) const {
  int left = 0;
  for (const HoEntry& entry : plan.entries) left += Left(entry);
  return left;
}

void SearchRecord::Unlock(const std::string& entry) { record_["unmark"][entry]["done"] = 1; }

bool SearchRecord::IsLocked(const std::string& entry) const {
  const Json locks = record_.value("unmark", Json::object());
  return locks.contains(entry) && locks[entry].value("done", 0) == 0;
}

std::set<std::string> TakesInput(const HoPlan& plan, const SearchRecord& record, const HoView& view) {
  std::set<std::string> names;
  if (record.IsWon() || view.note) return names;
  const int left = record.Left(plan);
  for (const HoEntry& entry : plan.entries) {
    const bool is_covered = !view.zone.empty() && view.zone != entry.zone;
    // The total includes the entry itself. With three other things left, 1 < 4 holds it back; once
    // it alone is left, 1 < 1 is false and it takes input.
    const bool is_too_early = entry.last && record.Left(entry) < left;
    if (is_covered || is_too_early) continue;
    // While locked, an entry offers its place instead of its things.
    if (record.IsLocked(entry.name)) {
      names.insert(plan.Place(entry));
      continue;
    }
    for (const std::string& thing : plan.Things(entry)) {
      if (!record.IsFound(thing)) names.insert(thing);
    }
  }
  return names;
}
