#pragma once
#include <functional>
#include <map>
#include <string>

#include "port/config.h"
#include "runtime/audio.h"
#include "shell/profile_store.h"

// What the player has set for this machine, whoever plays on it:
//
//   sfx, env, mus, voc   how loud effects, ambience, music and voices are, from 0 to 1
//   gamma                how bright the picture is, from 0.5 to 1.5
//   fullscreen           the game fills the screen
//   widescreen           a wide screen shows more of the rooms
//   cursor               the system's own pointers instead of painted ones
//   perfmode             fewer effects, for slow machines
//   consent              somebody has agreed that the game keeps names and games
//   notifications        somebody was asked whether the game may call him back
//
// A configuration value of the same name wins over what was saved, for this run.
class Settings {
 public:
  Settings(ProfileStore& store, Audio& audio, const Config& config);

  double Get(const std::string& name) const { return values_.at(name); }
  bool Is(const std::string& name) const { return Get(name) != 0; }
  // False, and nothing has changed, when the machine refuses.
  bool Set(const std::string& name, double value);
  void Save() const;

  // Puts a setting into force that concerns the screen. Whoever has a window hangs this in.
  using Screen = std::function<bool(const std::string& name, double value)>;
  void SetScreen(Screen screen);
  // The setting that the screen refused then; empty for none. It is off now.
  const std::string& refused() const { return refused_; }

 private:
  bool Apply(const std::string& name, double value);

  ProfileStore& store_;
  Audio& audio_;
  Screen screen_;
  std::map<std::string, double> values_, saved_;
  std::string refused_;
};
