/*
 * Defines the chapter's constant record. Rooms, openables, walkthrough and scenes are given as
 * functions, without a call, so the table builds none itself.
 */
#include "levels/level2/level2.h"

#include "levels/level2/games.h"

const Chapter level2{
    .name = "level2",
    .type = "std",
    .start_room = "rm_livingroom2",
    .number = '2',
    .rooms = {livingroom2, trophyroom2, townsquare2, performanceplace2, hinterland2, workshop2},
    .openables = openables2,
    .walkthrough = walkthrough2,
    .scenes = {AddSearches2, AddCarousel, AddFans, AddFight, AddTeaCorner, AddArmory, AddWell2, AddCrow2},
};
