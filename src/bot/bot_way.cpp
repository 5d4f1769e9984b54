/*
 * Works out from the names of gate objects which scenes are joined, and finds the next step
 * between two of them. The constructor joins rooms first and then the scenes that are left, with
 * the walkthrough settling which of two rooms is the parent. Zoom zones are joined when a search
 * first mentions them. The search itself runs backward, from the destination to where the player
 * stands.
 */
#include "bot/bot_way.h"

#include <algorithm>
#include <set>

#include "shell/game.h"
#include "shell/names.h"

BotWay::BotWay(Game& game, const std::vector<ProgressRow>& order) : game_(game) {
  const std::vector<std::string>& scenes = game.room_names;
  for (const std::string& room : scenes) {
    if (GetObjectPrefix(room) != "rm") continue;
    nodes_[room];
    for (const std::string& other : scenes) {
      if (other == room) continue;
      // Two rooms may have gates both ways, so a gate alone can't tell parent from child; the
      // walkthrough's order does.
      if (HasGate(room, other) && IsChild(order, room, other)) {
        nodes_[room].children.push_back(other);
        nodes_[other].parent = room;
      }
      if (HasGate(other, room) && IsChild(order, other, room)) nodes_[room].parent = other;
    }
  }
  for (const std::string& scene : scenes) {
    // Scenes that the first pass has joined are left as they are.
    if (GetObjectPrefix(scene) == "rm" || nodes_.contains(scene)) continue;
    for (const std::string& other : scenes) {
      if (other == scene || !HasGate(other, scene)) continue;
      nodes_[other].children.push_back(scene);
      nodes_[scene].parent = other;
    }
  }
}

std::string BotWay::Gate(const std::string& from, const std::string& to) {
  return "g" + GetObjectPrefix(to) + "_" + GetObjectName(from) + "_" + GetObjectName(to);
}

bool BotWay::HasGate(const std::string& from, const std::string& to) const {
  return game_.scene.HasObject(Gate(from, to));
}

// The walkthrough knows from where a scene is first entered.
bool BotWay::IsChild(const std::vector<ProgressRow>& order, const std::string& room,
                     const std::string& child) const {
  // For rm_a and rm_b, a row "opn_a" at rm_b says that a was entered from b, and "opn_b" at rm_a
  // the reverse. Whichever row comes first decides; with neither, the gate is enough.
  const std::string room_opens = "opn_" + GetObjectName(room), child_opens = "opn_" + GetObjectName(child);
  for (const ProgressRow& row : order) {
    if (row.event == room_opens && row.place == child) return false;
    if (row.event == child_opens && row.place == room) return true;
  }
  return true;
}

void BotWay::AddZone(const std::string& zone) {
  if (GetObjectPrefix(zone) != "zz" || nodes_.contains(zone)) return;
  for (const std::string& room : game_.room_names) {
    if (GetObjectPrefix(room) != "rm" || !HasGate(room, zone)) continue;
    nodes_[zone].parent = room;
    std::vector<std::string>& children = nodes_[room].children;
    // In front, so that the search looks into the zone before the room's other children.
    children.insert(children.begin(), zone);
    return;
  }
}

// Search from the destination: the first scene that touches `here` is the next one on the way.
std::string BotWay::Next(const std::string& here, const std::string& destination) {
  AddZone(here);
  AddZone(destination);
  std::set<std::string> seen;
  std::vector<std::string> open{destination};
  // Depth first, with `open` as a stack; `seen` stops it from circling between parent and child.
  // If A leads to B and B to C, Next(A, C) looks at C, which doesn't touch A, then at B, which
  // does, and returns B.
  while (!open.empty()) {
    const std::string scene = open.back();
    open.pop_back();
    const auto node = nodes_.find(scene);
    if (node == nodes_.end() || !seen.insert(scene).second) continue;
    std::vector<std::string> next = node->second.children;
    if (!node->second.parent.empty()) next.push_back(node->second.parent);
    if (std::find(next.begin(), next.end(), here) != next.end()) return scene;
    open.insert(open.end(), next.rbegin(), next.rend());  // children before the parent, in their order
  }
  return "";
}

bool BotWay::IsParent(const std::string& scene, const std::string& other) const {
  // A scene without a parent has an empty one, so an empty `other` must be turned away or it would
  // match.
  const auto node = nodes_.find(scene);
  return node != nodes_.end() && !other.empty() && node->second.parent == other;
}
