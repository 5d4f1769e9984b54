#pragma once
#include <vector>

#include "shell/chapter.h"
#include "story/room.h"

class Game;
struct Net;

// Chapter 1, "The Town Nobody Remembers".
extern const Chapter level1;

story::Room attic1();
story::Room street1();
story::Room theaterhall1();
story::Room museum1();
story::Room featshall1();
story::Room mysteryroom1();
std::vector<story::Place> openables1();
story::Names walkthrough1();
story::Names milestones1();

// --- homemory1.cpp: the search for Mother's keepsakes.
void AddMemories(Game& game);

// --- searches.cpp: the other hidden-object scenes.
void AddSearches(Game& game);

// --- The mini-games, each in a file of its own. A room begins them by name (story/puzzles/mini_game.h).
void AddBoxes(Game& game);      // the number lock of the old crate
void AddCashier(Game& game);    // the keypad of the ticket booth
void AddVan(Game& game);        // the hidden writing in the van
void AddArtists(Game& game);    // the playbill without names
void AddKeypad(Game& game);     // the museum's lock to the next hall
void AddTown(Game& game);       // the carved road to the secret door
void AddTravelMap(Game& game);  // the balloon on its map
void AddMovement(Game& game);   // the dance in the viewer

// The ways on that road, and on that map.
extern const Net town1, travelmap1;

// --- wall1.cpp: the portrait that opens the museum's wall.
void BindWall(Game& game);
void StartWall(Game& game);

// --- mysteryroom1.cpp
void BindStatue(Game& game);

// --- end1.cpp: the way into chapter 2.
void EndChapter1(Game& game);
void AddEnd(Game& game);
