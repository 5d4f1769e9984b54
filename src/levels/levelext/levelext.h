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

// --- Puzzles in close-ups. The mini-games with screens of their own are in games.h.
void AddWindow4(Game& game);  // the window on the desk of the office
void AddSafe4(Game& game);    // the safe in its wall
void AddOttoman(Game& game);  // the dials of Richard's ottoman

// --- searches.cpp: the hidden-object scenes.
void AddSearches4(Game& game);
// --- secrets4.cpp: one of them.
void AddSecrets(Game& game);
