#pragma once
#include <string>
#include <vector>

// An achievement: earned when its counter reaches a number, or directly where it has no counter.
struct Achievement {
  std::string name, counter;
  int needed;
};

// All of them, in the order in which they are shown.
extern const std::vector<Achievement> kAchievements;
