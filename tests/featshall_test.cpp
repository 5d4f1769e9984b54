/*
 * Plays the room featshall1 through, once in the order of the hints and six times in shuffled
 * orders, with the travel map solved by its own hints. Apart from any game, it checks on the bare
 * BalloonMap that its advice leads to the goal from each station.
 */
#include "levels/level1/travelmap1.h"
#include "room_player.h"

class FeatsHallTest : public RoomPlayer {
 protected:
  FeatsHallTest() {
    solutions["win_travelmap1"] = [this] {
      while (!game().progress.IsEventDone("win_travelmap1")) {
        Press(game().story.hints.Find("win_travelmap1").clk_obj);
        Rest();
        // A failed assertion only ends the call it stands in, so without this the loop would press
        // on for ever.
        if (HasFatalFailure()) return;
      }
    };
  }
};

TEST_F(FeatsHallTest, CanBePlayedInTheOrderOfTheHints) {
  StartIn("featshall1");
  PlayInOrder();
}

// Any order that the story allows gets everything done, and closing the window in the middle loses nothing.
TEST_F(FeatsHallTest, CanBePlayedInAnyOrder) {
  for (std::uint32_t order = 1; order <= 6; ++order) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    StartIn("featshall1");
    PlayInSomeOrder(order);
    if (HasFailure()) return;
  }
}

TEST(BalloonMapTest, LeadsToTheChestFromEverywhere) {
  for (int start = 1; start <= BalloonMap::kStations; ++start) {
    BalloonMap map{.current = start};
    int flights = 0;
    for (; !map.IsWon() && flights < BalloonMap::kStations; ++flights) {
      const int next = map.NextToGoal();
      EXPECT_TRUE(map.CanReach(next)) << map.current << " to " << next;
      map.current = next;
    }
    EXPECT_TRUE(map.IsWon()) << "from " << start;
    // Only the way from station 1 has a fixed length, nine flights.
    EXPECT_TRUE(start != 1 || flights == 9) << flights;
    for (const int other : BalloonMap::Links(start)) {
      EXPECT_TRUE(BalloonMap{.current = other}.CanReach(start)) << "every route runs both ways";
    }
  }
}
