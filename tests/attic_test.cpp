#include "room_player.h"

class AtticTest : public RoomPlayer {
 protected:
  void PlayOpening() {
    StartIn("attic1", "see_attic1_abduction1");
    Run(40);  // the video and the look round the room
    Rest();
    ASSERT_TRUE(game().progress.IsEventDone("see_attic1_abduction1"));
  }
};

TEST_F(AtticTest, CanBePlayedInTheOrderOfTheHints) {
  PlayOpening();
  PlayInOrder();
  EXPECT_TRUE(game().progress.IsEventDone("see_attic1_way1"));
}

// Any order that the story allows leads out, and closing the window in the middle of a step loses nothing.
TEST_F(AtticTest, CanBePlayedInAnyOrder) {
  for (std::uint32_t order = 1; order <= 6; ++order) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    PlayOpening();
    PlayInSomeOrder(order);
    if (HasFailure()) return;
  }
}
