#pragma once
#include <memory>
#include <string>
#include <vector>

#include "runtime/json_fwd.h"

class Game;

// The game's modes, as they are saved.
enum class GameMode { Casual, Advanced, Hardcore, Custom };

inline const std::vector<std::string> kProgressTypes{"std", "ext", "scr", "rpl", "exp"};

// `kx_global`, everything that is kept of one player's game. Scenes are never saved: they are rebuilt from
// the event records in here. Its keys are the save format.
class Record {
  std::unique_ptr<Json> saved_;

 public:
  Record();
  ~Record();

  Json& kx_global;

  // Replace it by a fresh record.
  void ProfileInit(const std::string& project_name, const std::string& version);
  // Begin one type's progress anew. `old_common` hands over whether it was ever won.
  void ProgressReset(const std::string& type, const Json* old_common = nullptr);

  // From now on the player is in this chapter.
  void TakeUp(const std::string& type, const std::string& chapter);

  GameMode GetGameMode() const;
  // A switch of the custom mode; every switch counts as on in the other modes.
  bool IsCustomOn(const std::string& name) const;
  // Does the mode give the player this help? Hardcore gives none.
  bool HasHelp(const std::string& name) const {
    return GetGameMode() != GameMode::Hardcore && IsCustomOn(name);
  }

  std::string current_type() const;       // `currentprogress`
  Json& Common(const std::string& type);  // `common` of a progress type
  Json& Events(const std::string& type);  // the event records of a progress type
  const Json* Find(const std::string& type, const std::string& event) const;  // null when it has no record
  bool has_news = false;  // something was done since somebody last looked

  // Does it hold the player's stories? Whatever else is odd costs no more than itself: see Mend().
  static bool IsSound(const Json& record);
  // Make a loaded record whole. What it lacks, since an earlier version saved it, begins as in a fresh one,
  // and so does what is not of the kind that the game reads there. Scenes check what they keep in their
  // events themselves.
  void Mend();
};

// Leading and trailing blanks of a profile's name.
std::string ProfileNameTrim(const std::string& name);
