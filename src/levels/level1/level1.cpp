/*
 * Gathers the chapter's rooms, tables and set-up functions in one constant for the shell to use.
 */
#include "levels/level1/level1.h"

#include "shell/game.h"

static void ReportWayOut(Game& game) {
  // Added to the other close handlers, not put in their place. It keeps a reference to the game.
  game.modules["rm_attic1"].close += [&game] { game.port.ReportStep("start_second_location", 46); };
}

const Chapter level1{
    .name = "level1",
    .type = "std",
    .start_room = "rm_attic1",
    .number = '1',
    .rooms = {attic1, street1, theaterhall1, museum1, featshall1, mysteryroom1},
    .openables = openables1,
    .walkthrough = walkthrough1,
    .milestones = milestones1,
    .scenes = {AddMemories, AddSearches, AddBoxes, AddCashier, AddVan, AddArtists, AddKeypad, AddTown,
               AddTravelMap, AddMovement, BindWall, BindStatue, AddEnd, ReportWayOut},
};
