#pragma once
#include <optional>
#include <string>
#include <vector>

#include "port/platform.h"

// What a phone tells the player while he is away.
struct Notification {
  std::string type;    // "energy_restore", "free_energy", "absence_game_3" and their like
  double seconds = 0;  // from now

  bool operator==(const Notification&) const = default;
};

// All that is due from now on: energy is full again, a gift of it waits, the game was not played for days.
// Gifts and reminders come at seven in the evening. Without `energy` nothing costs any.
std::vector<Notification> PlanNotifications(const std::optional<Platform::Balance>& energy,
                                            double second_of_day);
