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

std::string HoPlan::Case(const HoEntry& entry) const {
  const bool opens = std::find(entry.locks.begin(), entry.locks.end(), "case") != entry.locks.end();
  return Thing(entry.name + (opens ? "_case_open" : "_case_close"));
}

static const std::string& TextIn(const Json& row, const char* field) {
  static const std::string nothing;
  const auto found = row.find(field);
  return found == row.end() ? nothing : found->get_ref<const std::string&>();
}

static Json::json_pointer FlagOf(const HoEntry& entry, std::size_t lock) {
  const bool is_named = lock < entry.flags.size() && !entry.flags[lock].empty();
  return Json::json_pointer(is_named ? "/" + entry.flags[lock] : "");
}

static std::size_t NumberOf(const HoEntry& entry, const std::string& lock) {
  return std::size_t(std::find(entry.locks.begin(), entry.locks.end(), lock) - entry.locks.begin());
}

const Json& SearchRecord::Rows() const {
  static const Json none = Json::array();
  const auto found = record_.find("found");
  return found == record_.end() ? none : *found;
}

// Two halves have names of their own, which they didn't have in earlier versions.
bool SearchRecord::IsOf(const Json& row, const HoEntry& entry) const {
  const std::string &item = TextIn(row, "item"), &name = item.empty() ? TextIn(row, "task") : item;
  return name == entry.name || (plan_.kind == HoPlan::Kind::Pairs && name == entry.name + "_2");
}

// Nothing for the case that a thing was laid into: that has a row, too.
const HoEntry* SearchRecord::EntryOf(const Json& row) const {
  const auto entry = std::find_if(plan_.entries.begin(), plan_.entries.end(),
                                  [&](const HoEntry& each) { return IsOf(row, each); });
  return entry == plan_.entries.end() ? nullptr : &*entry;
}

void SearchRecord::InitHo() {
  record_ = {{"done", int(IsWon())}, {"start", 1}, {"hint_clk", false}};
  Clear();
}

void SearchRecord::Clear() {
  record_["found"] = Json::array();
  record_["unmark"] = Json::object();
  for (const HoEntry& entry : plan_.entries) {
    for (const std::string& flag : entry.flags) record_.erase(flag.substr(0, flag.find('/')));
  }
  for (const HoEntry& entry : plan_.entries) {
    const bool is_marked = !entry.note.empty() && plan_.panel == HoPlan::Panel::Words;
    if (is_marked) record_["unmark"][entry.name]["done"] = 0;
    if (!entry.note.empty()) record_[entry.name] = false;
    for (std::size_t lock = 0; lock < std::max(entry.locks.size(), entry.flags.size()); ++lock) {
      SetOpen(entry, lock, lock >= entry.locks.size());
    }
  }
}

void SearchRecord::SetOpen(const HoEntry& entry, std::size_t lock, bool is_open) {
  if (const Json::json_pointer flag = FlagOf(entry, lock); !flag.empty()) {
    record_[flag] = is_open;
  } else {
    record_["unmark"][entry.name]["done"] = int(is_open);
  }
}

bool SearchRecord::IsSound() const {
  if (Left() == 0 && !IsWon()) return false;
  return std::all_of(Rows().begin(), Rows().end(), [this](const Json& row) {
    return EntryOf(row) || TextIn(row, "task").find("_case_") != std::string::npos;
  });
}

void SearchRecord::Restate() {
  std::vector<std::pair<const HoEntry*, std::string>> found, open;
  for (const Json& row : Rows()) {
    if (const HoEntry* const entry = EntryOf(row)) found.emplace_back(entry, TextIn(row, "object"));
  }
  for (const HoEntry& entry : plan_.entries) {
    for (const std::string& lock : entry.locks) {
      if (!IsLocked(entry, lock)) open.emplace_back(&entry, lock);
    }
  }
  Clear();
  for (const auto& [entry, lock] : open) Unlock(*entry, lock);
  for (const auto& [entry, object] : found) Find(*entry, object);
}

void SearchRecord::Find(const HoEntry& entry, const std::string& object) {
  Json& found = record_["found"];
  const auto add = [&](const std::string& thing) {
    found.push_back({{"task", thing.substr(plan_.Thing("").size())}, {"object", thing}});
  };
  if (object == plan_.Item(entry)) {
    found.push_back({{"item", entry.name}, {"object", object}, {"target", plan_.Place("use_" + entry.name)}});
    if (!entry.locks.empty()) add(plan_.Case(entry));
  } else if (plan_.kind == HoPlan::Kind::Pairs) {
    add(object);
  } else {
    found.push_back({{"task", entry.name}, {"object", object}});
  }
  if (entry.note.empty()) return;
  record_[entry.name] = true;
  if (plan_.panel == HoPlan::Panel::Words) record_["unmark"][entry.name]["done"] = 1;
}

std::vector<std::string> SearchRecord::FoundObjects() const {
  std::vector<std::string> names;
  for (const Json& row : Rows()) {
    if (EntryOf(row)) names.push_back(TextIn(row, "object"));
  }
  return names;
}

bool SearchRecord::IsFound(const std::string& object) const {
  return std::any_of(Rows().begin(), Rows().end(),
                     [&object](const Json& row) { return TextIn(row, "object") == object; });
}

int SearchRecord::Left(const HoEntry& entry) const {
  const auto found =
      std::count_if(Rows().begin(), Rows().end(), [&](const Json& row) { return IsOf(row, entry); });
  return std::max(0, entry.count - int(found));
}

int SearchRecord::Left() const {
  int left = 0;
  for (const HoEntry& entry : plan_.entries) left += Left(entry);
  return left;
}

bool SearchRecord::IsLastLeft() const {
  return Left() > 0 && std::all_of(plan_.entries.begin(), plan_.entries.end(),
                                   [this](const HoEntry& entry) { return entry.last || Left(entry) == 0; });
}

std::vector<const HoEntry*> SearchRecord::Wanted() const {
  std::vector<const HoEntry*> wanted;
  const bool is_last_left = IsLastLeft();
  for (const HoEntry& entry : plan_.entries) {
    if (Left(entry) == 0 || (entry.last && !is_last_left)) continue;
    if (plan_.HasStrip() && wanted.size() == HoPlan::kOnStrip) break;
    wanted.push_back(&entry);
  }
  return wanted;
}

void SearchRecord::Unlock(const HoEntry& entry, const std::string& lock) {
  SetOpen(entry, NumberOf(entry, lock), true);
}

bool SearchRecord::IsLocked(const HoEntry& entry) const {
  return std::any_of(entry.locks.begin(), entry.locks.end(),
                     [&](const std::string& lock) { return IsLocked(entry, lock); });
}

bool SearchRecord::IsLocked(const HoEntry& entry, const std::string& lock) const {
  const std::size_t number = NumberOf(entry, lock);
  if (number == entry.locks.size()) return false;
  const Json::json_pointer flag = FlagOf(entry, number);
  const Json marks = record_.value("unmark", Json::object()).value(entry.name, Json::object());
  const bool is_open =
      flag.empty() ? marks.value("done", 0) == 1 : record_.contains(flag) && record_.at(flag) == true;
  // In earlier versions, all locks had a mark.
  return !is_open && marks.value(lock, Json()) != Json::object({{"done", 1}});
}

std::set<std::string> TakesInput(const HoPlan& plan, const SearchRecord& record, const HoView& view) {
  std::set<std::string> names;
  if (record.IsWon()) return names;
  for (const HoEntry* const entry : record.Wanted()) {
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
