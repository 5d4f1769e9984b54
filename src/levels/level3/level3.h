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

// --- Puzzles in close-ups. The mini-games with screens of their own are in games.h.
void AddSunLock(Game& game);  // the chest in the woodpile
void AddRadio(Game& game);    // the one in the workshop
void AddGardenTurtle(Game& game);

// --- searches.cpp: the hidden-object scenes.
void AddSearches3(Game& game);
// --- flora3.cpp: one of them.
void AddFlora(Game& game);
