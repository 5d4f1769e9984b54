#pragma once
#include <vector>

#include "runtime/task.h"
#include "shell/chapter.h"
#include "story/room.h"

class Game;

// Chapter 1, "The Town Nobody Remembers".
extern const Chapter level1;

story::Room attic1();
std::vector<story::Place> openables1();

// --- boxes1.cpp: the number lock of the old crate.
void StartBoxes(Game& game);
void BindBoxes(Game& game);

// --- not_yet.cpp: what the story passes over for now.
void GoToMemories(Game& game);
void GoToStreet(Game& game);
void StartDollhouseSearch(Game& game);
void AddNotYet(Game& game);
