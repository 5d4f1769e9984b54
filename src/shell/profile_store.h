#pragma once
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <vector>

using Json = nlohmann::json;

// The profiles on disk: a list of names, one of them current, and a record for each. A record is written to a
// temporary file, flushed and renamed, and the one before stays beside it, so that whatever happens there is
// always a whole one. What can't be read is set aside under another name, never overwritten. Names of
// profiles never become names of files.
class ProfileStore {
 public:
  enum class State { Ready, NoProfile, Damaged };  // Damaged: the list could not be read; it was set aside

  explicit ProfileStore(std::string folder);

  State state() const { return state_; }
  const std::vector<std::string>& Names() const { return names_; }  // the newest last
  const std::string& Current() const { return current_; }

  bool Create(const std::string& name);  // refuses an empty name and one that is taken
  void Delete(const std::string& name);
  void MakeCurrent(const std::string& name);

  struct Loaded {
    std::optional<Json> record;  // nothing: no record could be read
    bool restored = false;       // the newest was broken, and this is the one before
    bool set_aside = false;      // something unreadable was kept under another name
  };
  Loaded Load();
  // Save the current profile's record. False, with a line in the log, when it could not be written.
  bool Save(const Json& record);

  // Settings of the machine's player, shared by all profiles.
  Json LoadSettings();
  bool SaveSettings(const Json& settings);

 private:
  std::string folder_;
  State state_ = State::NoProfile;
  std::vector<std::string> names_;
  std::string current_;
};
