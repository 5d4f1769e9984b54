#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "runtime/files.h"
#include "runtime/json_fwd.h"

// The profiles on disk: a list of names, one of them current, and a record for each. There is always a whole
// record, whatever happens while one is saved: the one before stays beside the newest. What can't be read is
// set aside, never overwritten. Names of profiles never become names of files.
class ProfileStore {
 public:
  // Damaged: the list was unreadable, and was made again. InUse: another game has them open. This one then
  // sees no profiles, and writes nothing.
  enum class State { Ready, NoProfile, Damaged, InUse };

  // A game that was ended just now may take a moment to let go of them: wait up to `patience` seconds.
  explicit ProfileStore(std::string folder, double patience = 0);

  State state() const { return state_; }
  std::vector<std::string> Names() const;  // the newest last
  const std::string& Current() const { return current_; }

  // Both change nothing when the list can't be written.
  bool Create(const std::string& asked);  // refuses an empty name and one that is taken; makes it current
  bool Delete(const std::string& name);
  void DeleteAll();  // whatever was ever kept of anybody
  void MakeCurrent(const std::string& name);

  struct Loaded {
    std::unique_ptr<Json> record;  // nothing: there is none yet, or none is sound
    std::unique_ptr<Json> rest;    // then, what could be read of the newest
    bool restored = false;         // the newest was unreadable, and this is the one before
    bool set_aside = false;        // something unreadable is kept under another name
  };
  // The current profile's record; `is_sound` tells whether a file holds a whole one.
  Loaded Load(const std::function<bool(const Json&)>& is_sound);
  // Save the current profile's record. False, with a line in the log, when it could not be written.
  bool Save(const Json& record);
  bool Holds(const Json& record) const;  // it is what was saved last

  // Nothing more will be written: another game may have them.
  void LetGo() { lock_.LetGo(); }

  // Settings of this machine, shared by all profiles.
  Json LoadSettings();
  bool SaveSettings(const Json& settings);

 private:
  struct Entry {
    std::string name;
    int file;
  };
  // The newest text of a file that can be read, or the one before.
  static Loaded LoadNewest(const std::string& path, const std::function<bool(const Json&)>& is_sound);
  std::string RecordPath(int file) const;
  bool Replace(const std::string& path, const std::string& text);
  const Entry* Find(const std::string& name) const;
  bool HasFile(int file) const;
  bool ReadList();
  void RebuildList();
  bool SaveList();
  void RemoveFiles(const std::string& pattern) const;

  std::string folder_;
  FileLock lock_;
  State state_ = State::NoProfile;
  std::vector<Entry> entries_;
  std::string current_;
  std::string saved_;        // the text of the last record
  bool is_blocked_ = false;  // nothing could be written when it was tried last
};
