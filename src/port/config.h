#pragma once
#include <map>
#include <set>
#include <string>

// The platform's configuration values, with the defaults of this build; `--set KEY=VALUE` changes them.
//
//   platform         linux (pc, ios, android and mac can be played)
//   device_model     of a phone: "iPhone X" has a notch in its screen
//   collectors       1: every extra is present
//   freetoplay       1: actions cost energy
//   developer        1: developer build; players' builds know no other value than 0
//   ask_name         1: a first player is asked for a name, 0: is called Player;
//                    else only headless runs don't ask
//   width, height    of the window (1366, 768), or of the screen for a headless game (1024, 768)
//   inventory_size   visible slots of the inventory bar
//   hint_seconds_casual, hint_seconds_adv, skip_seconds_casual, skip_seconds_adv
//                    how long these buttons recharge (60); casual games wait half of it
//   tutorial         0: no page of the tutorial ever shows
//   services         refuse, fail: how the platform's services answer (see port/platform.cpp)
//   page_support, page_store, page_playmenu, page_save50, page_endgame
//                    web pages of the game; without them it says so, or shows nothing
//   server.host, content.contentHost
//                    what an online game plays with
//   log_reports      0: what the services are told is not written to the debug log
//
// Every one of the player's settings can be given as well (see settings.h).
class Config {
 public:
  void Set(const std::string& key, const std::string& value) {
    if (key != "developer" || OSSMERE_DEVELOPER) values_[key] = value;
  }
  std::string Text(const std::string& key, const std::string& otherwise = "") const;
  double Number(const std::string& key, double otherwise = 0) const;
  bool Is(const std::string& key) const { return Number(key) != 0; }
  bool WasAskedFor(const std::string& key) const { return asked_.contains(key); }

 private:
  mutable std::set<std::string> asked_;
  std::map<std::string, std::string> values_{
      {"platform", "linux"},
      {"language", "en"},
      {"collectors", "1"},
      {"freetoplay", "0"},
      {"developer", OSSMERE_DEVELOPER ? "1" : "0"},
      {"inventory_size", "8"},
      {"tutorial", "1"},
      {"log_reports", "1"},
  };
};
