/*
 * Plays the rooms of chapter 1 one by one, solving puzzles through Level1Player.
 */
#include "level1_player.h"
#include "runtime/json.h"

using Level1RoomsTest = EveryRoomTest<Level1Player>;
TEST_P(Level1RoomsTest, CanBePlayedInTheOrderOfTheHints) { PlayInTheOrderOfTheHints(); }
TEST_P(Level1RoomsTest, CanBePlayedInAnyOrder) { PlayInManyOrders(); }
// Without this, neither test above gets a room to run in.
INSTANTIATE_TEST_SUITE_P(Level1, Level1RoomsTest, EveryRoomOf("level1"), NameOfRoom);
