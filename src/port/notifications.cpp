/*
 * Turns the energy balance and the time of day into a list of messages, each with its delay in
 * seconds from now. Nothing is sent or kept here.
 */
#include "port/notifications.h"

#include <cmath>

namespace {

constexpr double kHour = 3600, kDay = 24 * kHour, kEvening = 19 * kHour;

// From a time of day to the next evening; none when it is that very second.
double ToEvening(double second_of_day) {
  // The caller may add hours that run past midnight, so whole days are dropped.
  const double second = std::fmod(second_of_day, kDay);
  return second <= kEvening ? kEvening - second : kEvening + kDay - second;
}

}  // namespace

std::vector<Notification> PlanNotifications(const std::optional<Platform::Balance>& energy,
                                            double second_of_day) {
  std::vector<Notification> list;
  if (energy && energy->points < energy->most) {
    // The first missing point takes `next_seconds`, the others a full turn: at 47 of 50, with 120
    // of 300 seconds left, 2 * 300 + 120 = 720.
    const double full =
        std::ceil((energy->most - energy->points - 1) * energy->point_seconds + energy->next_seconds);
    for (const int hours : {0, 4, 8}) {
      const std::string later = hours == 0 ? "" : "_" + std::to_string(hours) + "hours";
      if (full > 0) list.push_back({"energy_restore" + later, full + hours * kHour});
    }
  }
  if (energy) {
    // At 16:00 with four hours to go, the gift is there at 20:00, so the message waits 23 hours
    // more.
    const double gift = energy->gift_seconds + ToEvening(second_of_day + energy->gift_seconds);
    if (gift > 0) list.push_back({"free_energy", gift});
  }
  for (const int days : {3, 6, 9, 30, 60, 90}) {
    list.push_back(
        {"absence_game_" + std::to_string(days), std::ceil(days * kDay + ToEvening(second_of_day))});
  }
  return list;
}
