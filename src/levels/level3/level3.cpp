/*
 * Describes chapter 3 in one constant: where it starts, and the functions that supply its rooms,
 * calls, walkthrough and puzzles.
 */
#include "levels/level3/level3.h"

#include "levels/level3/games.h"

const Chapter level3{
    .name = "level3",
    .type = "std",
    .start_room = "rm_hut3",
    .number = '3',
    .rooms = {hut3, basement3, workshop3, privateplot3, barn3, dressingroom3},
    .openables = openables3,
    .calls = calls3,
    .walkthrough = walkthrough3,
    .scenes = {AddSearches3, AddDuel, AddSpellBook, AddLabyrinth, AddSunLock, AddRadio, AddGardenTurtle},
};
