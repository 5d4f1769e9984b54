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

// --- The lid of the well. The other mini-games are in games.h.
void AddWell2(Game& game);

// --- performanceplace2.cpp: the crow, who comes at every visit.
void AddCrow2(Game& game);
