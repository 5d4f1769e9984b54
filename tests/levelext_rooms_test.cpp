#include "levelext_player.h"
#include "runtime/json.h"

using LevelExtRoomsTest = EveryRoomTest<LevelExtPlayer>;
TEST_P(LevelExtRoomsTest, CanBePlayedInTheOrderOfTheHints) { PlayInTheOrderOfTheHints(); }
TEST_P(LevelExtRoomsTest, CanBePlayedInAnyOrder) { PlayInManyOrders(); }
INSTANTIATE_TEST_SUITE_P(LevelExt, LevelExtRoomsTest,
                         testing::Values("facade4", "auditorium4", "office4", "lane4", "storage4", "den4",
                                         "yard4", "house4", "apartment4"),
                         [](const auto& room) { return std::string(room.param); });

// --- The window on Eleanor's desk

TEST(PanesTest, AreWonWithNoTwoAlikeSideBySide) {
  Panes panes{.items = Panes::kSolution};
  EXPECT_TRUE(panes.IsWon());
  panes.items[2] = panes.ColourOf(6);  // they touch at a corner only
  EXPECT_FALSE(panes.IsWon());
  panes = {.items = Panes::kSolution};
  panes.items[6] = 0;
  EXPECT_FALSE(panes.IsWon()) << "one is still bare";
  EXPECT_TRUE(panes.IsSound());
}
