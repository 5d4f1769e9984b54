#pragma once
#include <array>

#include "runtime/json.h"
#include "shell/profile_store.h"

// The playbill's eight players, who cross it as shadows, one after another. Each of them has one of the
// sixteen medallions beside the bill.
struct Playbill {
  static constexpr std::array kMedallions{2, 1, 5, 15, 3, 7, 14, 12};
  static constexpr int kPlayers = int(kMedallions.size());

  int current = 1;  // the player on the bill
  bool is_last_known = false;

  // True when that is the player's medallion; then the next one comes.
  bool Press(int medallion) {
    if (IsWon() || medallion != kMedallions[std::size_t(current - 1)]) return false;
    if (current < kPlayers) {
      ++current;
    } else {
      is_last_known = true;
    }
    return true;
  }
  int CountKnown() const { return is_last_known ? kPlayers : current - 1; }
  bool IsWon() const { return is_last_known; }
  bool IsSound() const { return current >= 1 && current <= kPlayers; }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Playbill, current)
