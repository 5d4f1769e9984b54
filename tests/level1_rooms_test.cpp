#include "level1_player.h"
#include "runtime/json.h"

// Each room of chapter 1, played by real presses and drags.
class Level1RoomsTest : public Level1Player, public testing::WithParamInterface<const char*> {};

TEST_P(Level1RoomsTest, CanBePlayedInTheOrderOfTheHints) {
  Enter(GetParam());
  PlayInOrder();
}

// Any order that the story allows gets everything done, and closing the window in the middle loses nothing.
TEST_P(Level1RoomsTest, CanBePlayedInAnyOrder) {
  for (std::uint32_t order = 1; order <= 6; ++order) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    Enter(GetParam());
    PlayInSomeOrder(order);
    if (HasFailure()) return;
  }
}

INSTANTIATE_TEST_SUITE_P(Level1, Level1RoomsTest,
                         testing::Values("attic1", "street1", "theaterhall1", "museum1", "featshall1",
                                         "mysteryroom1"),
                         [](const auto& room) { return std::string(room.param); });
