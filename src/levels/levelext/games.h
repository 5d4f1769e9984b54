#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <string>

#include "runtime/json.h"
#include "shell/profile_store.h"
#include "story/puzzles/input_code.h"

// The boards of the bonus chapter's mini-games.

// The lullaby on the piano: a wrong key, and it begins anew.
struct Lullaby : Code {
  Lullaby() : Code{{2, 6, 7, 6, 4, 5, 1, 3, 1, 7, 2, 5, 3, 4}, "item"} {}
};

// Eight targets are wanted, one after the other. Others may be shot as well.
struct ShootingGallery {
  static constexpr std::array kWanted{3, 8, 5, 4, 1, 7, 2, 6};
  static constexpr int kTargets = 20;

  int current = 1;

  static int ValueOf(int target) { return (target - 1) % 5 + (target > kTargets / 2 ? 6 : 1); }
  void Hit(int target) { current += !IsWon() && ValueOf(target) == kWanted[std::size_t(current - 1)]; }
  bool IsWon() const { return current > int(kWanted.size()); }
  bool IsSound() const { return current >= 1 && current <= int(kWanted.size()) + 1; }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(ShootingGallery, current)

// Four rings, each so many eighths of a turn away from where it belongs. Whoever turns one turns another.
struct Orrery {
  static constexpr int kRings = 4, kEighths = 8;
  static constexpr double kEighth = 0.785;

  std::array<int, kRings> turns{6, 1, -6, 3};

  // `way` is 1 or -1.
  void Turn(int ring, int way);
  void Solve() { turns = {}; }
  bool IsWon() const { return turns == std::array<int, kRings>{}; }
  bool IsSound() const;
};
void to_json(Json& record, const Orrery& orrery);  // as `angles`, in radians
void from_json(const Json& record, Orrery& orrery);

// Five chambers, each with three gates. They open when the dial shows the chamber's sign, and the arrow that
// turns with it points at the gate that leads on.
struct Maze {
  static constexpr int kChambers = 5, kSigns = 5, kStart = 2;
  static constexpr std::array kArrows{1, -1, 0, 0, 1};  // by sign: 1 left, 0 straight on, -1 right
  static constexpr std::array kWanted{4, 1, 2, 0, 3};   // by chamber

  int room = 1;
  int sign = kStart;
  bool is_out = false;

  void Turn(int way) { sign = (sign + way + kSigns) % kSigns; }
  int Arrow() const { return kArrows[std::size_t(sign)]; }
  bool IsOpen() const { return sign == kWanted[std::size_t(room - 1)]; }
  // A wrong gate leads back to the first chamber.
  void Go(int gate);
  bool IsWon() const { return is_out; }
  bool IsSound() const { return room >= 1 && room <= kChambers && sign >= 0 && sign < kSigns; }
};
void to_json(Json& record, const Maze& maze);  // as it looks: `gate`, `arrow`, and `symbols` in radians
void from_json(const Json& record, Maze& maze);

class Game;

// --- The mini-games, each in a file of its own. A room begins them by name (story/puzzles/mini_game.h).
void AddKeys(Game& game);
void AddShooting(Game& game);
void AddUniverse(Game& game);
void AddWay(Game& game);
