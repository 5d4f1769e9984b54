#pragma once
#include <vector>

#include "shell/chapter.h"
#include "story/room.h"

class Game;

// Chapter 2, "The Day That Never Ends".
extern const Chapter level2;

story::Room livingroom2();
story::Room trophyroom2();
story::Room townsquare2();
story::Room performanceplace2();
story::Room hinterland2();
story::Room workshop2();
std::vector<story::Place> openables2();
story::Names walkthrough2();

// --- searches.cpp: the hidden-object scenes.
void AddSearches2(Game& game);

// --- The mini-games, each in a file of its own. A room begins them by name (story/puzzles/mini_game.h).
void AddGames2(Game& game);
void AddWell2(Game& game);

void AddCrow2(Game& game);
