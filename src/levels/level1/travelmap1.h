#pragma once
#include <algorithm>
#include <array>
#include <vector>

#include "shell/profile_store.h"

// The map of the travelling machine: thirteen stations, and a balloon that flies from one to the next. The
// chest stands at the eleventh.
struct BalloonMap {
  static constexpr int kStations = 13, kGoal = 11;

  int current = 1;

  // The stations that can be reached from one.
  static const std::vector<int>& Links(int station) {
    static const std::vector<std::vector<int>> links{{3},  {3, 5},   {1, 2, 4},  {3, 6}, {2, 7},
                                                     {4},  {5, 8},   {7, 9, 10}, {8},    {8, 12},
                                                     {13}, {10, 13}, {12, 11}};
    return links[std::size_t(station - 1)];
  }
  bool CanReach(int station) const {
    const std::vector<int>& links = Links(current);
    return std::find(links.begin(), links.end(), station) != links.end();
  }
  // The first station on the way to the chest.
  int NextToGoal() const;

  bool IsWon() const { return current == kGoal; }
  bool IsSound() const { return current >= 1 && current <= kStations; }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(BalloonMap, current)
