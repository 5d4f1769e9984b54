/*
 * Keeps the list of profiles, their numbered record files and the machine's settings in one
 * folder. The constructor takes the lock first, then reads the list or rebuilds it from the
 * records. New text goes to disk through Replace, which refuses while another game holds the lock.
 * Records and settings are read through LoadNewest, which falls back on the ".old" copy. Create
 * and Delete change the list in memory first, and take that back when it can't be written.
 */
#include "shell/profile_store.h"

#include <algorithm>
#include <filesystem>
#include <optional>
#include <regex>
#include <utility>

#include "runtime/files.h"
#include "runtime/json.h"
#include "runtime/log.h"

namespace {

// Runs while folder_ is initialized, so that the folder is there before lock_ opens its file in
// it. A failure is only logged, and the path is returned all the same.
std::string Made(std::string folder) {
  std::error_code fault;
  std::filesystem::create_directories(folder, fault);
  if (fault) Log("can't make " + folder + ": " + fault.message());
  return folder;
}

// The JSON of a file; nothing when it is missing or broken.
std::optional<Json> ReadJson(const std::string& path) {
  const std::optional<std::string> text = ReadWholeFile(path);
  if (!text) return std::nullopt;
  try {
    return Json::parse(*text);
  } catch (const Json::exception& fault) {
    Log(path + ": " + fault.what());
  }
  return std::nullopt;
}

bool Exists(const std::string& path) {
  std::error_code ignored;
  return std::filesystem::exists(path, ignored);
}

// Text that is no proper Unicode is kept readable rather than refused.
std::string Write(const Json& json) { return json.dump(1, ' ', false, Json::error_handler_t::replace); }

std::string WithName(const std::string& name, const Json& record) {
  return Write({{"name", name}, {"record", record}});
}

}  // namespace

ProfileStore::ProfileStore(std::string folder, double patience)
    : folder_(Made(std::move(folder))), lock_(folder_ + "/lock", patience) {
  if (lock_.IsHeldElsewhere()) {
    state_ = State::InUse;
    return;
  }
  const std::string list = folder_ + "/profiles.json";
  if (ReadList()) {
    state_ = entries_.empty() ? State::NoProfile : State::Ready;
  } else {
    // A missing list is no damage: with records on disk the state becomes Ready, without them
    // NoProfile. Only a list that was there and couldn't be used gives Damaged, even if no record
    // is found.
    const bool was_there = Exists(list);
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
      // One bad entry rejects the whole list. Entries read so far stay behind, and RebuildList
      // clears them.
      return false;
    }
    const Entry read{entry["name"], entry["file"]};
    if (Find(read.name) || HasFile(read.file)) return false;  // they would overwrite each other's game
    entries_.push_back(read);
  }
  const auto current = list->find("current");
  if (current != list->end() && current->is_string() && Find(*current)) current_ = *current;
  // A current name that is missing or not in the list falls back to the last entry, so a list with
  // entries always has a current one.
  if (current_.empty() && !entries_.empty()) current_ = entries_.back().name;
  return true;
}

// Every record knows its profile's name, so that the list can be made again. Whoever played last goes on.
void ProfileStore::RebuildList() {
  entries_.clear();
  current_.clear();
  auto last_played = std::filesystem::file_time_type::min();
  for (int file = 1; file < 1000; ++file) {
    std::string path = RecordPath(file);
    std::optional<Json> saved = ReadJson(path);
    // The suffix is added to `path` itself, so the time read further down belongs to the file that
    // was really used.
    if (!saved) saved = ReadJson(path += ".old");
    if (!saved || !saved->is_object() || !saved->contains("name") || !(*saved)["name"].is_string()) continue;
    // Two records may hold the same name. The later one gets " 2" until it is unique: "Ann", "Ann
    // 2", "Ann 2 2".
    std::string name = (*saved)["name"];
    if (name.empty()) continue;
    while (Find(name)) name += " 2";
    entries_.push_back({name, file});
    std::error_code ignored;
    const auto played = std::filesystem::last_write_time(path, ignored);
    // On equal times the higher number wins. A time that can't be read counts as the earliest, so
    // such a record is current only until another follows.
    if (played < last_played) continue;
    last_played = played;
    current_ = name;
  }
  if (!entries_.empty()) SaveList();
}

bool ProfileStore::SaveList() {
  Json list{{"profiles", Json::array()}, {"current", current_}};
  for (const Entry& entry : entries_)
    list["profiles"].push_back({{"name", entry.name}, {"file", entry.file}});
  return Replace(folder_ + "/profiles.json", Write(list));
}

bool ProfileStore::Replace(const std::string& path, const std::string& text) {
  if (state_ == State::InUse) return false;
  // The flag is shared by the list, the records and the settings: success with one of them lets
  // the next failure be told again.
  is_blocked_ = !ReplaceFile(path, text, !is_blocked_);  // it is tried again and again, and told once
  return !is_blocked_;
}

std::string ProfileStore::RecordPath(int file) const {
  return folder_ + "/profile-" + std::to_string(file) + ".json";
}

// The pointer leads into entries_, so it must not be used after an entry is added or erased.
const ProfileStore::Entry* ProfileStore::Find(const std::string& name) const {
  const auto found =
      std::find_if(entries_.begin(), entries_.end(), [&](const Entry& entry) { return entry.name == name; });
  return found == entries_.end() ? nullptr : &*found;
}

bool ProfileStore::HasFile(int file) const {
  return std::any_of(entries_.begin(), entries_.end(),
                     [&](const Entry& entry) { return entry.file == file; });
}

std::vector<std::string> ProfileStore::Names() const {
  std::vector<std::string> names;
  for (const Entry& entry : entries_) names.push_back(entry.name);
  return names;
}

bool ProfileStore::Create(const std::string& asked) {
  // Writing and parsing replaces bytes that are no proper Unicode. Without this, the name in
  // memory could differ from the one read at the next start, and Find would miss a duplicate.
  const std::string name = Json::parse(Write(asked));  // as the list will give it back
  if (name.empty() || Find(name)) return false;
  int file = 1;  // one that holds nothing, not even a game that no list names
  while (HasFile(file) || Exists(RecordPath(file)) || Exists(RecordPath(file) + ".old")) ++file;
  entries_.push_back({name, file});
  const std::string before = std::exchange(current_, name);
  if (SaveList()) {
    state_ = State::Ready;
    return true;
  }
  // The new entry is still the last one, so this removes just that and leaves the older ones
  // alone.
  entries_.pop_back();
  current_ = before;
  return false;
}

bool ProfileStore::Delete(const std::string& name) {
  const Entry* const entry = Find(name);
  if (!entry) return false;
  const std::string current = current_;
  // The number is copied because `entry` no longer points at this profile once the vector is
  // changed.
  const int file = entry->file;
  const std::vector<Entry> entries = entries_;
  entries_.erase(entries_.begin() + (entry - entries_.data()));
  if (current_ == name) current_ = entries_.empty() ? "" : entries_.back().name;
  // The list is written before any file is removed. If the game stops in between, a record without
  // an entry is left, not an entry without its record.
  if (!SaveList()) {
    entries_ = entries;
    current_ = current;
    return false;
  }
  if (entries_.empty()) state_ = State::NoProfile;
  // The pattern takes the record and whatever has a suffix, such as "profile-3.json.old", but not
  // "profile-31.json".
  RemoveFiles("profile-" + std::to_string(file) + "\\.json.*");
  RemoveFiles("profiles\\.json\\..*");  // older lists, which still have the name
  return true;
}

void ProfileStore::DeleteAll() {
  if (state_ == State::InUse) return;
  entries_.clear();
  current_.clear();
  state_ = State::NoProfile;
  // The settings don't match and stay, as they belong to the machine and not to a player.
  RemoveFiles("profile(s|-[0-9]+)\\.json.*");  // also games that no list knows
}

void ProfileStore::RemoveFiles(const std::string& pattern) const {
  const std::regex wanted(pattern);
  // Paths are collected first, since removing files during the walk may change what the iterator
  // still finds.
  std::vector<std::filesystem::path> files;
  std::error_code ignored;
  for (const auto& file : std::filesystem::directory_iterator(folder_, ignored)) {
    if (std::regex_match(file.path().filename().string(), wanted)) files.push_back(file.path());
  }
  for (const std::filesystem::path& file : files) std::filesystem::remove(file, ignored);
}

void ProfileStore::MakeCurrent(const std::string& name) {
  if (!Find(name) || current_ == name) return;
  // The switch holds for this run even when the list can't be written.
  current_ = name;
  SaveList();
}

ProfileStore::Loaded ProfileStore::LoadNewest(const std::string& newest,
                                              const std::function<bool(const Json&)>& is_sound) {
  Loaded loaded;
  // A missing file is skipped without a mark. If the newest is unreadable and the older one sound,
  // the older one is returned with both `restored` and `set_aside` true.
  for (const std::string& path : {newest, newest + ".old"}) {
    if (!Exists(path)) continue;
    std::optional<Json> read = ReadJson(path);
    if (read && is_sound(*read)) {
      loaded.record = std::make_unique<Json>(std::move(*read));
      loaded.restored = path != newest;
      return loaded;
    }
    // Only the first file that parses but isn't sound is kept, so the newest has precedence over
    // the older one.
    if (read && !loaded.rest) loaded.rest = std::make_unique<Json>(std::move(*read));
    SetAside(path);
    loaded.set_aside = true;
  }
  return loaded;
}

ProfileStore::Loaded ProfileStore::Load(const std::function<bool(const Json&)>& is_sound) {
  const Entry* const entry = Find(current_);
  if (!entry) return {};
  const auto has_record = [](const Json& saved) {
    return saved.is_object() && saved.contains("record") && saved["record"].is_object();
  };
  Loaded loaded = LoadNewest(RecordPath(entry->file), [&](const Json& saved) {
    // The shape is checked first: indexing a constant object by a key it lacks is undefined.
    return has_record(saved) && is_sound(saved["record"]);
  });
  if (loaded.rest && !has_record(*loaded.rest)) loaded.rest = nullptr;
  for (const auto& file : {loaded.record.get(), loaded.rest.get()}) {
    // The inner record is moved into a new value first, because it is a part of the object that it
    // replaces.
    if (file) *file = Json(std::move((*file)["record"]));
  }
  return loaded;
}

bool ProfileStore::Save(const Json& record) {
  const Entry* const entry = Find(current_);
  if (!entry) {
    Log("there is no profile to save");
    return false;
  }
  std::string text = WithName(entry->name, record);
  const bool is_saved = Replace(RecordPath(entry->file), text);
  // After a failure no text is remembered, so Holds doesn't take the record for saved.
  saved_ = is_saved ? std::move(text) : "";
  return is_saved;
}

// The name is part of the text, so after a switch to another profile an equal record doesn't count
// as saved.
bool ProfileStore::Holds(const Json& record) const { return saved_ == WithName(current_, record); }

Json ProfileStore::LoadSettings() {
  const auto is_sound = [](const Json& settings) { return settings.is_object(); };
  const Loaded loaded = LoadNewest(folder_ + "/settings.json", is_sound);
  // Callers get an empty object when no file is usable, never null.
  return loaded.record ? std::move(*loaded.record) : Json::object();
}

bool ProfileStore::SaveSettings(const Json& settings) {
  return Replace(folder_ + "/settings.json", Write(settings));
}
