#pragma once
#include <cstddef>
#include <string>

class Game;

// Jumps along a chapter's walkthrough, by the numbers of its rows. A step brings along what it leads to by
// itself, as the gift of a conversation.

// The first row that is not done; the last one when all are.
std::size_t ProgressFind(Game& game);
// Do the next step.
void ProgressStep(Game& game);
// Do every step from one row to another that isn't done yet.
void ProgressExecute(Game& game, std::size_t first, std::size_t last);
// Do a step alone; what the collector finds is his for all games.
void ProgressExecuteOne(Game& game, std::size_t row);
// The moment after that step again: what came later never was, and the chapter is built anew.
void ProgressGoBack(Game& game, std::size_t row);
