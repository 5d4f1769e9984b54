#pragma once
#include <map>
#include <string>

// The platform's configuration values, with the defaults of this build; `--set KEY=VALUE` changes them.
//
//   platform         linux (pc, ios, android and mac can be played)
//   collectors       1: every extra is present
//   freetoplay       1: actions cost energy
//   developer        1: developer build
//   performance      0: full effects
//   inventory_size   visible slots of the inventory bar
class Config {
 public:
  void Set(const std::string& key, const std::string& value) { values_[key] = value; }
  std::string Text(const std::string& key, const std::string& otherwise = "") const;
  double Number(const std::string& key, double otherwise = 0) const;
  bool Is(const std::string& key) const { return Number(key) != 0; }

 private:
  std::map<std::string, std::string> values_{
      {"platform", "linux"}, {"language", "en"},   {"collectors", "1"},     {"freetoplay", "0"},
      {"developer", "0"},    {"performance", "0"}, {"inventory_size", "8"},
  };
};
