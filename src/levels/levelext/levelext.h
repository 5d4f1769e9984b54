#pragma once
#include <vector>

#include "shell/chapter.h"
#include "story/room.h"

class Game;

// The bonus chapter, "The Third Cup".
extern const Chapter levelext;

story::Room facade4();
story::Room auditorium4();
story::Room office4();
story::Room lane4();
story::Room storage4();
story::Room den4();
story::Room yard4();
story::Room house4();
story::Room apartment4();
std::vector<story::Place> openables4();
story::Names walkthrough4();

// --- The puzzles on the desk and in the wall of the office.
void AddWindow4(Game& game);
void AddSafe4(Game& game);

// --- searches.cpp: the hidden-object scenes.
void AddSearches4(Game& game);
// --- secrets4.cpp: one of them.
void AddSecrets(Game& game);

// --- The mini-games, each in a file of its own. A room begins them by name (story/puzzles/mini_game.h).
void AddGames4(Game& game);
// --- ottoman4.cpp: the dials of Richard's ottoman.
void AddOttoman(Game& game);
