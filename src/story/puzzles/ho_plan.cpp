#include "story/puzzles/ho_plan.h"

#include <algorithm>

#include "runtime/json.h"

std::vector<std::string> HoPlan::Things(const HoEntry& entry) const {
  if (kind == Kind::Pairs) return {Thing(entry.name), Thing(entry.name + "_2")};
  const int lying = std::max(entry.count, entry.parts);
  if (lying == 1) return {Thing(entry.name)};
  std::vector<std::string> names;
  for (int i = 1; i <= lying; ++i) names.push_back(Thing(entry.name + "_" + std::to_string(i)));
  return names;
}

static std::string FieldOf(const std::string& lock) {
  return lock.starts_with("use_") ? lock.substr(4) : lock;
}

void SearchRecord::InitHo(const HoPlan& plan) {
  record_["start"] = 1;
  record_["found"] = Json::array();
  record_["unmark"] = Json::object();
  record_["hint_clk"] = false;
  for (const HoEntry& entry : plan.entries) {
    if (entry.names_locks && !entry.note.empty()) record_[entry.name] = false;
    for (const std::string& lock : entry.locks) {
      record_["unmark"][entry.name]["done"] = 0;
      record_["unmark"][entry.name][lock] = {{"done", 0}};
      if (entry.names_locks) record_[FieldOf(lock)] = false;
    }
  }
}

bool SearchRecord::IsSound(const HoPlan& plan) const {
  if (Left(plan) == 0 && !IsWon()) return false;
  const Json found = record_.value("found", Json::array());
  return std::all_of(found.begin(), found.end(), [&plan](const Json& row) {
    const std::string task = row.value("task", "");
    return std::any_of(plan.entries.begin(), plan.entries.end(),
                       [&task](const HoEntry& entry) { return entry.name == task; });
  });
}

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
  for (const Json& row : record_.value("found", Json::array())) left -= row.value("task", "") == entry.name;
  return std::max(0, left);
}

int SearchRecord::Left(const HoPlan& plan) const {
  int left = 0;
  for (const HoEntry& entry : plan.entries) left += Left(entry);
  return left;
}

bool SearchRecord::IsLastLeft(const HoPlan& plan) const {
  return Left(plan) > 0 &&
         std::all_of(plan.entries.begin(), plan.entries.end(),
                     [this](const HoEntry& entry) { return entry.last || Left(entry) == 0; });
}

std::vector<const HoEntry*> SearchRecord::Wanted(const HoPlan& plan) const {
  std::vector<const HoEntry*> wanted;
  const bool is_last_left = IsLastLeft(plan);
  for (const HoEntry& entry : plan.entries) {
    if (Left(entry) == 0 || (entry.last && !is_last_left)) continue;
    if (plan.HasStrip() && wanted.size() == HoPlan::kOnStrip) break;
    wanted.push_back(&entry);
  }
  return wanted;
}

void SearchRecord::Unlock(const HoEntry& entry, const std::string& lock) {
  record_["unmark"][entry.name][lock] = {{"done", 1}};
  record_["unmark"][entry.name]["done"] = IsLocked(entry) ? 0 : 1;
  if (entry.names_locks) record_[FieldOf(lock)] = true;
}

bool SearchRecord::IsLocked(const HoEntry& entry) const {
  return std::any_of(entry.locks.begin(), entry.locks.end(),
                     [&](const std::string& lock) { return IsLocked(entry, lock); });
}

bool SearchRecord::IsLocked(const HoEntry& entry, const std::string& lock) const {
  if (std::find(entry.locks.begin(), entry.locks.end(), lock) == entry.locks.end()) return false;
  const auto field = record_.find(FieldOf(lock));
  if (entry.names_locks && field != record_.end() && *field == true) return false;
  const Json locks = record_.value("unmark", Json::object()).value(entry.name, Json::object());
  return !locks.contains(lock) || locks[lock] != Json::object({{"done", 1}});
}

std::set<std::string> TakesInput(const HoPlan& plan, const SearchRecord& record, const HoView& view) {
  std::set<std::string> names;
  if (record.IsWon()) return names;
  for (const HoEntry* const entry : record.Wanted(plan)) {
    if (entry->zone != view.zone || entry->note != view.note) continue;
    for (const std::string& lock : entry->locks) {
      if (record.IsLocked(*entry, lock)) names.insert({plan.Place(lock), plan.Thing(lock)});
    }
    if (record.IsLocked(*entry)) continue;
    for (const std::string& thing : plan.Things(*entry)) {
      if (!record.IsFound(thing)) names.insert(thing);
    }
  }
  return names;
}
