/*
 * Works out object names from a scene's plan, keeps what has been found and opened there, and
 * turns that into saved Json and back. Finds and opened locks are kept by the address of their
 * entry, so the plan has to outlive its records and its entries must not move. What is left,
 * wanted or locked is worked out anew at each question, and TakesInput builds on those answers.
 */
#include "story/puzzles/ho_plan.h"

#include <algorithm>

#include "runtime/json.h"

// Behind the scene's prefix, a pair is "obj_3" and "obj_3_2", a single thing has no number, and a
// count or parts of 3 gives "obj_3_1" to "obj_3_3".
std::vector<std::string> HoPlan::Things(const HoEntry& entry) const {
  if (kind == Kind::Pairs) return {Thing(entry.name), Thing(entry.name + "_2")};
  const int lying = std::max(entry.count, entry.parts);
  if (lying == 1) return {Thing(entry.name)};
  std::vector<std::string> names;
  for (int i = 1; i <= lying; ++i) names.push_back(Thing(entry.name + "_" + std::to_string(i)));
  return names;
}

std::string HoPlan::Case(const HoEntry& entry) const {
  const bool opens = std::any_of(entry.locks.begin(), entry.locks.end(),
                                 [](const HoLock& lock) { return lock.name == "case"; });
  return Thing(entry.name + (opens ? "_case_open" : "_case_close"));
}

// --- As it is saved

static Json::json_pointer FlagOf(const HoLock& lock) { return Json::json_pointer("/" + lock.flag); }

// What a table holds there. Nothing, where it is no table.
static const Json& Under(const Json& table, const std::string& key) {
  // Static, because a reference to it is handed out. Null has no keys and equals no number, so
  // calls can be nested over a path that isn't there.
  static const Json nothing;
  const auto found = table.find(key);
  return found == table.end() ? nothing : *found;
}

// In earlier versions, all locks had a mark.
static bool IsOpenIn(const Json& saved, const HoEntry& entry, const HoLock& lock) {
  const Json& mark = Under(Under(saved, "unmark"), entry.name);
  // A mark is compared with the number 1 and a flag with true, as Write puts them down. The flag
  // "opened/0" is looked up as the path "/opened/0".
  const bool is_open = lock.flag.empty() ? Under(mark, "done") == 1
                                         : saved.contains(FlagOf(lock)) && saved.at(FlagOf(lock)) == true;
  return is_open || Under(Under(mark, lock.name), "done") == 1;
}

SearchRecord::SearchRecord(const HoPlan& plan, const Json& saved) : plan_(&plan) {
  // Some rows may have been taken in before reading fails, so a false answer and an exception both
  // end in a whole new record.
  try {
    if (Read(saved)) return;
  } catch (const Json::exception&) {
  }
  *this = SearchRecord(plan);
}

// Two halves have names of their own, which they didn't have in earlier versions. Beside a thing that was
// laid into its case, the case is told.
bool SearchRecord::Read(const Json& saved) {
  for (const Json& row : saved.value("found", Json::array())) {
    const std::string object = row.at("object");
    // Such a row, which Write adds beside a placed thing, stands for no find of its own, and a row
    // without an entry makes the whole record be refused.
    if (object.find("_case_") != std::string::npos) continue;
    const auto entry = std::find_if(plan_->entries.begin(), plan_->entries.end(), [&](const HoEntry& each) {
      const std::vector<std::string> things = plan_->Things(each);
      return object == plan_->Item(each) || std::find(things.begin(), things.end(), object) != things.end();
    });
    if (entry == plan_->entries.end()) return false;
    // A second row for the same object would lower what is left of its entry twice.
    if (!IsFound(object)) Find(*entry, object);
  }
  for (const HoEntry& entry : plan_->entries) {
    // Whoever has found something of an entry must have got past its locks, whatever the flags
    // say.
    const bool is_reached = Left(entry) < entry.count;
    for (const HoLock& lock : entry.locks) {
      if (is_reached || IsOpenIn(saved, entry, lock)) Unlock(entry, lock.name);
    }
  }
  return Left() > 0 || Under(saved, "done") == 1;
}

void SearchRecord::Write(Json& saved) const {
  Json &found = saved["found"] = Json::array(), &marks = saved["unmark"] = Json::object();
  // Thing("") is the bare prefix, so "spr_homemory1_obj_3_2" is put down as the task "obj_3_2".
  const auto add = [&](const std::string& thing) {
    found.push_back({{"task", thing.substr(plan_->Thing("").size())}, {"object", thing}});
  };
  for (const auto& [entry, object] : found_) {
    if (object == plan_->Item(*entry)) {
      const std::string target = plan_->Place("use_" + entry->name);
      found.push_back({{"item", entry->name}, {"object", object}, {"target", target}});
      if (!entry->locks.empty()) add(plan_->Case(*entry));
    } else if (plan_->kind == HoPlan::Kind::Pairs) {
      add(object);
    } else {
      found.push_back({{"task", entry->name}, {"object", object}});
    }
  }
  // "opened/0" and "opened/1" both lie in "opened". All flags are cleared before one is written,
  // since clearing in the next loop would wipe the first as the second is reached.
  for (const HoEntry& entry : plan_->entries) {
    for (const HoLock& lock : entry.locks) saved.erase(lock.flag.substr(0, lock.flag.find('/')));
  }
  for (const HoEntry& entry : plan_->entries) {
    if (!entry.note.empty()) {
      const bool is_read = Left(entry) < entry.count;
      saved[entry.name] = is_read;
      if (plan_->panel == HoPlan::Panel::Words) marks[entry.name]["done"] = int(is_read);
    }
    for (const HoLock& lock : entry.locks) {
      const bool is_open = !IsLocked(entry, lock.name);
      if (lock.flag.empty()) {
        marks[entry.name]["done"] = int(is_open);
      } else {
        saved[FlagOf(lock)] = is_open;
      }
    }
  }
}

// --- What was found, and what is left

std::vector<std::string> SearchRecord::FoundObjects() const {
  std::vector<std::string> names;
  for (const auto& [entry, object] : found_) names.push_back(object);
  return names;
}

bool SearchRecord::IsFound(const std::string& object) const {
  return std::any_of(found_.begin(), found_.end(),
                     [&object](const auto& found) { return found.second == object; });
}

int SearchRecord::Left(const HoEntry& entry) const {
  // A count of 3 with two finds leaves 1. One thing in 3 parts has a count of 1, and is done at
  // the first find.
  const auto found = std::count_if(found_.begin(), found_.end(),
                                   [&entry](const auto& each) { return each.first == &entry; });
  return std::max(0, entry.count - int(found));
}

int SearchRecord::Left() const {
  int left = 0;
  for (const HoEntry& entry : plan_->entries) left += Left(entry);
  return left;
}

bool SearchRecord::IsLastLeft() const {
  return Left() > 0 && std::all_of(plan_->entries.begin(), plan_->entries.end(),
                                   [this](const HoEntry& entry) { return entry.last || Left(entry) == 0; });
}

std::vector<const HoEntry*> SearchRecord::Wanted() const {
  std::vector<const HoEntry*> wanted;
  const bool is_last_left = IsLastLeft();
  for (const HoEntry& entry : plan_->entries) {
    // What is done is skipped before the strip is measured, so the others move up: with the first
    // two of twelve done, it asks for the third to the eighth.
    if (Left(entry) == 0 || (entry.last && !is_last_left)) continue;
    if (plan_->HasStrip() && wanted.size() == HoPlan::kOnStrip) break;
    wanted.push_back(&entry);
  }
  return wanted;
}

bool SearchRecord::IsLocked(const HoEntry& entry) const {
  return std::any_of(entry.locks.begin(), entry.locks.end(),
                     [&](const HoLock& lock) { return IsLocked(entry, lock.name); });
}

bool SearchRecord::IsLocked(const HoEntry& entry, const std::string& lock) const {
  // A lock that the entry doesn't have counts as open, so entries can be asked about a lock
  // without checking first.
  const bool has_it = !lock.empty() && std::any_of(entry.locks.begin(), entry.locks.end(),
                                                   [&](const HoLock& each) { return each.name == lock; });
  return has_it && !open_.contains({&entry, lock});
}

std::set<std::string> TakesInput(const HoPlan& plan, const SearchRecord& record, const HoView& view) {
  std::set<std::string> names;
  for (const HoEntry* const entry : record.Wanted()) {
    if (entry->zone != view.zone || entry->note != view.note) continue;
    for (const HoLock& lock : entry->locks) {
      if (record.IsLocked(*entry, lock.name)) names.insert({plan.Place(lock.name), plan.Thing(lock.name)});
    }
    // Behind two locks of which one is open, only the closed one takes input, and the thing itself
    // not yet.
    if (record.IsLocked(*entry)) continue;
    for (const std::string& thing : plan.Things(*entry)) {
      if (!record.IsFound(thing)) names.insert(thing);
    }
  }
  return names;
}
