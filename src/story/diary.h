#pragma once
#include <vector>

class Game;

// Mother's diary. Its pages turn up as the story goes on; the record keeps them in the order in which they
// were found.

constexpr int kDiaryPages = 17;

// Let the pages come: those of places where the player has been already, and the others with his visits.
void AddDiaryPages(Game& game);
// The numbers of the pages that were found. Empty where the story has no diary.
std::vector<int> FoundPages(const Game& game);
