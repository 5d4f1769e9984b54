#pragma once
#include <vector>

#include "shell/chapter.h"
#include "story/room.h"

class Game;

// Chapter 3, "The Last Birthday".
extern const Chapter level3;

story::Room hut3();
story::Room basement3();
story::Room workshop3();
story::Room privateplot3();
story::Room barn3();
story::Room dressingroom3();
std::vector<story::Place> openables3();
std::vector<story::Conversation> calls3();
story::Names walkthrough3();

// --- Puzzles in close-ups.
void AddSunLock(Game& game);  // the chest in the woodpile
void AddRadio(Game& game);
void AddGardenTurtle(Game& game);

// --- searches.cpp: the hidden-object scenes.
void AddSearches3(Game& game);
// --- flora3.cpp: one of them.
void AddFlora(Game& game);

// --- The mini-games, each in a file of its own. A room begins them by name (story/puzzles/mini_game.h).
void AddGames3(Game& game);
