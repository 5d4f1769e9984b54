#include "shell/profile_store.h"

#include <algorithm>
#include <filesystem>

#include "runtime/files.h"
#include "runtime/log.h"

namespace {

// The JSON of a file; nothing when it is missing or broken.
std::optional<Json> ReadJson(const std::string& path) {
  const std::optional<std::string> text = ReadWholeFile(path);
  if (!text) return std::nullopt;
  try {
    return Json::parse(*text);
  } catch (const Json::parse_error& fault) {
    const auto line =
        1 +
        std::count(text->begin(), text->begin() + std::ptrdiff_t(std::min(fault.byte, text->size())), '\n');
    Log(path + ":" + std::to_string(line) + ": " + fault.what());
  }
  return std::nullopt;
}

// Text that is no proper Unicode is kept readable rather than refused.
std::string Write(const Json& json) { return json.dump(1, ' ', false, Json::error_handler_t::replace); }

}  // namespace

ProfileStore::ProfileStore(std::string folder) : folder_(std::move(folder)) {
  std::error_code fault;
  std::filesystem::create_directories(folder_, fault);
  if (fault) Log("can't make " + folder_ + ": " + fault.message());
  const std::string list = folder_ + "/profiles.json";
  if (ReadList()) {
    state_ = entries_.empty() ? State::NoProfile : State::Ready;
  } else {
    const bool was_there = std::filesystem::exists(list);
    if (was_there) SetAside(list);
    RebuildList();
    state_ = was_there ? State::Damaged : entries_.empty() ? State::NoProfile : State::Ready;
  }
}

bool ProfileStore::ReadList() {
  const std::optional<Json> list = ReadJson(folder_ + "/profiles.json");
  if (!list || !list->is_object() || !list->contains("profiles") || !(*list)["profiles"].is_array())
    return false;
  for (const Json& entry : (*list)["profiles"]) {
    if (!entry.is_object() || !entry.contains("name") || !entry["name"].is_string() ||
        !entry.contains("file") || !entry["file"].is_number_integer()) {
      entries_.clear();
      return false;
    }
    entries_.push_back({entry["name"], entry["file"]});
  }
  const auto current = list->find("current");
  if (current != list->end() && current->is_string() && Find(*current)) current_ = *current;
  if (current_.empty() && !entries_.empty()) current_ = entries_.back().name;
  return true;
}

// Every record knows its profile's name, so that the list can be made again.
void ProfileStore::RebuildList() {
  entries_.clear();
  for (int file = 1; file < 1000; ++file) {
    std::optional<Json> saved = ReadJson(RecordPath(file));
    if (!saved) saved = ReadJson(RecordPath(file) + ".old");
    if (!saved || !saved->is_object() || !saved->contains("name") || !(*saved)["name"].is_string()) continue;
    const std::string name = (*saved)["name"];
    if (!name.empty() && !Find(name)) entries_.push_back({name, file});
  }
  current_ = entries_.empty() ? "" : entries_.back().name;
  if (!entries_.empty()) SaveList();
}

bool ProfileStore::SaveList() {
  Json list{{"profiles", Json::array()}, {"current", current_}};
  for (const Entry& entry : entries_)
    list["profiles"].push_back({{"name", entry.name}, {"file", entry.file}});
  return ReplaceFile(folder_ + "/profiles.json", Write(list));
}

std::string ProfileStore::RecordPath(int file) const {
  return folder_ + "/profile-" + std::to_string(file) + ".json";
}

const ProfileStore::Entry* ProfileStore::Find(const std::string& name) const {
  const auto found =
      std::find_if(entries_.begin(), entries_.end(), [&](const Entry& entry) { return entry.name == name; });
  return found == entries_.end() ? nullptr : &*found;
}

std::vector<std::string> ProfileStore::Names() const {
  std::vector<std::string> names;
  for (const Entry& entry : entries_) names.push_back(entry.name);
  return names;
}

bool ProfileStore::Create(const std::string& name) {
  if (name.empty() || Find(name)) return false;
  int file = 1;  // one that holds nothing, not even what was set aside of another profile
  while (
      std::filesystem::exists(RecordPath(file)) || std::filesystem::exists(RecordPath(file) + ".old") ||
      std::any_of(entries_.begin(), entries_.end(), [&](const Entry& entry) { return entry.file == file; })) {
    ++file;
  }
  entries_.push_back({name, file});
  current_ = name;
  state_ = State::Ready;
  if (SaveList()) return true;
  entries_.pop_back();
  current_ = entries_.empty() ? "" : entries_.back().name;
  return false;
}

void ProfileStore::Delete(const std::string& name) {
  const Entry* const entry = Find(name);
  if (!entry) return;
  const std::string path = RecordPath(entry->file);
  entries_.erase(entries_.begin() + (entry - entries_.data()));
  if (current_ == name) current_ = entries_.empty() ? "" : entries_.back().name;
  if (entries_.empty()) state_ = State::NoProfile;
  if (!SaveList()) return;  // the list still names it: its record stays
  std::error_code ignored;
  for (const char* ending : {"", ".old", ".new"}) std::filesystem::remove(path + ending, ignored);
}

void ProfileStore::MakeCurrent(const std::string& name) {
  if (!Find(name) || current_ == name) return;
  current_ = name;
  SaveList();
}

ProfileStore::Loaded ProfileStore::Load(const std::function<bool(const Json&)>& is_sound) {
  Loaded loaded;
  const Entry* const entry = Find(current_);
  if (!entry) return loaded;
  const std::string newest = RecordPath(entry->file);
  for (const std::string& path : {newest, newest + ".old"}) {
    if (!std::filesystem::exists(path)) continue;
    const std::optional<Json> saved = ReadJson(path);
    if (saved && saved->is_object() && saved->contains("record") && is_sound((*saved)["record"])) {
      loaded.record = (*saved)["record"];
      loaded.restored = path != newest;
      return loaded;
    }
    SetAside(path);
    loaded.set_aside = true;
  }
  return loaded;
}

bool ProfileStore::Save(const Json& record) {
  const Entry* const entry = Find(current_);
  if (!entry) {
    Log("there is no profile to save");
    return false;
  }
  return ReplaceFile(RecordPath(entry->file), Write({{"name", entry->name}, {"record", record}}));
}

Json ProfileStore::LoadSettings() {
  const std::string path = folder_ + "/settings.json";
  if (!std::filesystem::exists(path)) return Json::object();
  const std::optional<Json> settings = ReadJson(path);
  if (settings && settings->is_object()) return *settings;
  SetAside(path);
  return Json::object();
}

bool ProfileStore::SaveSettings(const Json& settings) {
  return ReplaceFile(folder_ + "/settings.json", Write(settings));
}
