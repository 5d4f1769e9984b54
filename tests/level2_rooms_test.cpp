#include "level2_player.h"

using Level2RoomsTest = EveryRoomTest<Level2Player>;
TEST_P(Level2RoomsTest, CanBePlayedInTheOrderOfTheHints) { PlayInTheOrderOfTheHints(); }
TEST_P(Level2RoomsTest, CanBePlayedInAnyOrder) { PlayInManyOrders(); }
INSTANTIATE_TEST_SUITE_P(Level2, Level2RoomsTest,
                         testing::Values("livingroom2", "trophyroom2", "townsquare2", "performanceplace2",
                                         "hinterland2", "workshop2"),
                         [](const auto& room) { return std::string(room.param); });
