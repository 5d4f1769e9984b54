#include "level1_player.h"
#include "runtime/json.h"

using Level1RoomsTest = EveryRoomTest<Level1Player>;
TEST_P(Level1RoomsTest, CanBePlayedInTheOrderOfTheHints) { PlayInTheOrderOfTheHints(); }
TEST_P(Level1RoomsTest, CanBePlayedInAnyOrder) { PlayInManyOrders(); }
INSTANTIATE_TEST_SUITE_P(Level1, Level1RoomsTest,
                         testing::Values("attic1", "street1", "theaterhall1", "museum1", "featshall1",
                                         "mysteryroom1"),
                         [](const auto& room) { return std::string(room.param); });
