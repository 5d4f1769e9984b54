#pragma once
#include <vector>

#include "interface/tutorial.h"
#include "runtime/task.h"
#include "shell/chapter.h"
#include "story/room.h"

class Game;

// Chapter 1, "The Town Nobody Remembers".
extern const Chapter level1;

story::Room attic1();
story::Room street1();
story::Room museum1();
std::vector<story::Place> openables1();
extern const std::vector<TutorialPage> tutorial_pages1;
extern const std::vector<ProgressRow> walkthrough1;

// --- homemory1.cpp: the search for Mother's keepsakes.
void AddMemories(Game& game);

// --- boxes1.cpp: the number lock of the old crate.
void StartBoxes(Game& game);
void BindBoxes(Game& game);

// --- cashier1.cpp: the keypad of the ticket booth.
void StartCashier(Game& game);
Task OpenCashier(Game& game);
void BindCashier(Game& game);

// --- van1.cpp: the hidden writing in the van.
void StartVan(Game& game);
void BindVan(Game& game);

// --- wall1.cpp: the portrait that opens the museum's wall.
void BindWall(Game& game);

// --- not_yet.cpp: what the story passes over for now.
void StartArtists(Game& game);
void StartSuperpuzzle(Game& game);
void AddNotYet(Game& game);
