#pragma once
#include <array>

#include "runtime/json.h"
#include "shell/profile_store.h"
#include "story/puzzles/slots.h"

// The boards of chapter 2's mini-games.

// The riders of the carousel, and the fans of one family.
extern const SlotRules riders2, fans2;

// A duel of memory: ten cards lie face down on a ring, which turns after every exchange of blows.
struct Duel2 {
  static constexpr int kCards = 10;
  static constexpr std::array kPartners{8, 6, 5, 9, 3, 2, 10, 1, 4, 7};

  std::array<int, kCards> pos{1, 2, 3, 4, 5, 6, 7, 8, 9, 10};  // the place of each card, clockwise
  std::array<bool, kCards> value{};                            // it has been matched, and stays face up
  int current = 0;                                             // the card that is up alone

  // Two cards that are up: a pair stays, others turn back.
  bool Match(int card);
  void Turn();  // every card moves on by two places
  int CountPairs() const;
  bool IsWon() const { return CountPairs() == kCards / 2; }
  bool IsSound() const;
};
// Older saved games don't know which card is up alone.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Duel2, pos, value, current)

class Game;

// --- The mini-games, each in a file of its own. A room begins them by name (story/puzzles/mini_game.h).
void AddCarousel(Game& game);
void AddFans(Game& game);
void AddFight(Game& game);
void AddTeaCorner(Game& game);  // in a close-up, as the next one
void AddArmory(Game& game);
