/*
 * Keeps a hidden-object search as a JSON record and answers from it what is found, left and
 * locked. InitHo lays the record out, Find and Unlock change it, and the queries read it with
 * defaults, so a missing "found" or "unmark" counts as empty. TakesInput joins the record with the
 * plan and the current view to name what may be pressed.
 */
#include "story/puzzles/search_record.h"

#include <algorithm>

#include "runtime/json.h"

std::vector<std::string> HoPlan::Things(const HoEntry& entry) const {
  if (kind == Kind::Pairs) return {Thing(entry.name), Thing(entry.name + "_2")};
  // Count 3 with parts 1 gives names ending in _1 to _3; a single one keeps its bare name.
  const int lying = std::max(entry.count, entry.parts);
  if (lying == 1) return {Thing(entry.name)};
  std::vector<std::string> names;
  for (int i = 1; i <= lying; ++i) names.push_back(Thing(entry.name + "_" + std::to_string(i)));
  return names;
}

void SearchRecord::InitHo(const HoPlan& plan) {
  record_["start"] = 1;
  record_["found"] = Json::array();
  record_["unmark"] = Json::object();
  record_["hint_clk"] = false;
  for (const HoEntry& entry : plan.entries) {
    // An entry without locks gets no row here, and IsLocked takes a missing row as open.
    for (const std::string& lock : entry.locks) {
      record_["unmark"][entry.name]["done"] = 0;
      record_["unmark"][entry.name][lock] = {{"done", 0}};
    }
  }
}

void SearchRecord::Find(const std::string& entry, const std::string& object) {
  record_["start"] = 1;
  // Rows are not checked for repeats, and Left subtracts one for each row of the entry.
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
  for (const Json& row : record_.value("found", Json::array())) left -= row.value("task", "") == entry.name;
  return std::max(0, left);
}

int SearchRecord::Left(const HoPlan& plan) const {
  int left = 0;
  for (const HoEntry& entry : plan.entries) left += Left(entry);
  return left;
}

bool SearchRecord::IsLastLeft(const HoPlan& plan) const {
  // True only while something is left and all of it belongs to entries marked last.
  return Left(plan) > 0 &&
         std::all_of(plan.entries.begin(), plan.entries.end(),
                     [this](const HoEntry& entry) { return entry.last || Left(entry) == 0; });
}

void SearchRecord::Unlock(const std::string& entry, const std::string& lock) {
  Json& locks = record_["unmark"][entry];
  locks[lock] = {{"done", 1}};
  // Of two locks, undoing the first leaves the entry at 0 and the second sets it to 1.
  const bool is_open = std::all_of(locks.begin(), locks.end(), [](const Json& one) {
    return !one.is_object() || one.value("done", 0) == 1;  // the other one is the entry's own mark
  });
  locks["done"] = is_open ? 1 : 0;
}

bool SearchRecord::IsLocked(const std::string& entry) const {
  const Json locks = record_.value("unmark", Json::object());
  return locks.contains(entry) && locks[entry].value("done", 0) == 0;
}

bool SearchRecord::IsLocked(const std::string& entry, const std::string& lock) const {
  const Json locks = record_.value("unmark", Json::object()).value(entry, Json::object());
  return locks.contains(lock) && locks[lock].value("done", 0) == 0;
}

std::set<std::string> TakesInput(const HoPlan& plan, const SearchRecord& record, const HoView& view) {
  std::set<std::string> names;
  if (record.IsWon() || view.note) return names;
  const bool is_last_left = record.IsLastLeft(plan);
  for (const HoEntry& entry : plan.entries) {
    // An empty view zone covers nothing.
    const bool is_covered = !view.zone.empty() && view.zone != entry.zone;
    if (is_covered || (entry.last && !is_last_left)) continue;
    for (const std::string& lock : entry.locks) {
      if (record.IsLocked(entry.name, lock)) names.insert(plan.Place(entry, lock));
    }
    // Places of locks still shut were added above; the things themselves join only once the whole
    // entry is open.
    if (record.IsLocked(entry.name)) continue;
    for (const std::string& thing : plan.Things(entry)) {
      if (!record.IsFound(thing)) names.insert(thing);
    }
  }
  return names;
}
