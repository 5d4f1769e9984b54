#include "levelext_player.h"
#include "runtime/json.h"

// Each room of the bonus chapter, played by real presses and drags.
class LevelExtRoomsTest : public LevelExtPlayer, public testing::WithParamInterface<const char*> {};

TEST_P(LevelExtRoomsTest, CanBePlayedInTheOrderOfTheHints) {
  Enter(GetParam());
  PlayInOrder();
}

// Any order that the story allows gets everything done, and closing the window in the middle loses nothing.
TEST_P(LevelExtRoomsTest, CanBePlayedInAnyOrder) {
  for (std::uint32_t order = 1; order <= 4; ++order) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    Enter(GetParam());
    PlayInSomeOrder(order);
    if (HasFailure()) return;
  }
}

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
