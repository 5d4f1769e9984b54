#include "levels/level2/level2.h"

const Chapter level2{
    .name = "level2",
    .type = "std",
    .start_room = "rm_livingroom2",
    .rooms = {livingroom2, trophyroom2, townsquare2, performanceplace2, hinterland2, workshop2},
    .openables = openables2,
    .walkthrough = walkthrough2,
    .scenes = {AddSearches2, AddGames2, AddWell2, AddCrow2},
};
