#pragma once
#include <algorithm>
#include <array>
#include <cstddef>
#include <vector>

#include "runtime/json.h"
#include "shell/profile_store.h"

// The boards of chapter 3's mini-games.

// The last duel. Lars asks; every right answer lights a candle of the cake, every wrong one puts one out.
struct Duel3 {
  static constexpr int kCandles = 5;
  int health = 0;

  void Answer(bool is_right) { health = is_right ? health + 1 : std::max(health - 1, 0); }
  bool IsWon() const { return health >= kCandles; }
  bool IsSound() const { return health >= 0 && health <= kCandles; }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Duel3, health)

// Alice's spell book answers four signs, one after the other.
struct SpellBook {
  static constexpr std::array kAnswers{6, 11, 21, 31};
  static constexpr int kEntries = 32, kPages = 4;

  int item = 1;  // the sign that is shown; one more when all are answered
  int page = 1;

  bool Press(int entry) {
    const bool is_right = !IsWon() && entry == kAnswers[std::size_t(item - 1)];
    item += is_right;
    return is_right;
  }
  bool IsWon() const { return item > int(kAnswers.size()); }
  bool IsSound() const {
    return item >= 1 && item <= int(kAnswers.size()) + 1 && page >= 1 && page <= kPages;
  }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SpellBook, item, page)

// The hedge labyrinth. Twelve arrows are laid down first; then somebody walks by them. He goes on in the
// direction of an arrow until he comes to a place where one can stop.
struct Labyrinth {
  static constexpr int kRows = 7, kColumns = 12, kArrows = 12;
  enum class Ground { Hedge = -1, Path = 0, Place = 1 };
  enum Arrow { Up = 1, Right, Down, Left };
  struct Cell {
    int row = 1, column = 1;
    bool operator==(const Cell&) const = default;
  };
  // A step on the way, and the arrow (from 1) that it follows. It is the last one if it leads into a hedge.
  struct Step {
    Cell to;
    int arrow = 1;
    bool is_open = true;
  };
  using Fog = std::array<std::array<bool, kColumns>, kRows>;
  static constexpr Cell kGoal{4, 10};

  std::vector<int> items;  // the arrows that lie there
  Fog overs = FirstFog();  // what nobody has seen yet
  bool is_out = false;

  static Ground At(const Cell& cell);
  static Fog FirstFog();
  static bool HasFog(const Cell& cell);  // the goal and the beginning are always seen

  void Lay(int arrow) { items.push_back(arrow); }
  std::vector<Step> Way() const;
  std::vector<Cell> LookRound(const Cell& from);  // what comes into sight there
  void End(const std::vector<Step>& way);         // out, or back to the beginning

  bool IsWon() const { return is_out; }
  bool IsSound() const;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Labyrinth, items, overs, is_out)

class Game;

// --- The mini-games, each in a file of its own. A room begins them by name (story/puzzles/mini_game.h).
void AddDuel(Game& game);
void AddSpellBook(Game& game);
void AddLabyrinth(Game& game);
