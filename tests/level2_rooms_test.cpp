#include "level2_player.h"

// Each room of chapter 2, played by real presses and drags.
class Level2RoomsTest : public Level2Player, public testing::WithParamInterface<const char*> {};

TEST_P(Level2RoomsTest, CanBePlayedInTheOrderOfTheHints) {
  Enter(GetParam());
  PlayInOrder();
}

// Any order that the story allows gets everything done, and closing the window in the middle loses nothing.
TEST_P(Level2RoomsTest, CanBePlayedInAnyOrder) {
  for (std::uint32_t order = 1; order <= 6; ++order) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    Enter(GetParam());
    PlayInSomeOrder(order);
    if (HasFailure()) return;
  }
}

INSTANTIATE_TEST_SUITE_P(Level2, Level2RoomsTest,
                         testing::Values("livingroom2", "trophyroom2", "townsquare2", "performanceplace2",
                                         "hinterland2", "workshop2"),
                         [](const auto& room) { return std::string(room.param); });
