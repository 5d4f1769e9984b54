#pragma once
#include <string>

#include "runtime/json.h"
#include "shell/profile_store.h"
#include "shell/record.h"

// Give a folder without players one who has the opening behind him: the video, and the search for keepsakes.
inline void BeginInAttic(const std::string& folder) {
  ProfileStore profiles(folder);
  if (!profiles.Current().empty()) return;
  profiles.Create("Player");
  Record record;
  record.ProfileInit("Ossmere", OSSMERE_VERSION);
  for (const char* event : {"beg_level1", "opn_homemory1", "win_homemory1"}) {
    record.Events("std")[event] = {{"done", 1}, {"start", 1}};
  }
  profiles.Save(record.kx_global);
}
