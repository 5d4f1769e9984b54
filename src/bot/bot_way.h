#pragma once
#include <map>
#include <string>
#include <vector>

#include "shell/progress.h"

class Game;

// The map in the automatic player's head: which scenes of a chapter are joined by gates. A gate's name says
// where it leads, so nobody has to draw it.
class BotWay {
 public:
  BotWay(Game& game, const std::vector<ProgressRow>& order);

  // The gate from one scene to another: "grm_street1_theaterhall1".
  static std::string Gate(const std::string& from, const std::string& to);
  // The next scene on the way from `here` to a room, a hidden-object scene, a mini-game or a zoom zone; empty
  // when there is no way.
  std::string Next(const std::string& here, const std::string& destination);
  // The scene was first entered from that other one.
  bool IsParent(const std::string& scene, const std::string& other) const;

 private:
  struct Node {
    std::vector<std::string> children;
    std::string parent;
  };
  bool HasGate(const std::string& from, const std::string& to) const;
  bool IsChild(const std::vector<ProgressRow>& order, const std::string& room,
               const std::string& child) const;
  void AddZone(const std::string& zone);

  Game& game_;
  std::map<std::string, Node> nodes_;
};
