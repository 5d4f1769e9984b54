/*
 * Gathers the chapter's rooms, openables, walkthrough and scene functions in one constant; the
 * start room is named by its `rm_` name.
 */
#include "levels/levelext/levelext.h"

#include "levels/levelext/games.h"

const Chapter levelext{
    .name = "levelext",
    .type = "ext",
    .start_room = "rm_facade4",
    .number = '4',
    .rooms = {facade4, auditorium4, office4, lane4, storage4, den4, yard4, house4, apartment4},
    .openables = openables4,
    .walkthrough = walkthrough4,
    .scenes = {AddSearches4, AddKeys, AddShooting, AddUniverse, AddWay, AddSafe4, AddWindow4, AddOttoman},
};
