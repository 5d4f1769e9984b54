/*
 * Follows NextToGoal from each station and expects permitted flights up to the goal, nine of them
 * from station 1.
 */
#include <gtest/gtest.h>

#include "levels/level1/travelmap1.h"

TEST(BalloonMapTest, LeadsToTheChestFromEverywhere) {
  for (int start = 1; start <= BalloonMap::kStations; ++start) {
    BalloonMap map{.current = start};
    int flights = 0;
    // The bound ends a route that runs in circles, which then fails as not won.
    for (; !map.IsWon() && flights < BalloonMap::kStations; ++flights) {
      const int next = map.NextToGoal();
      EXPECT_TRUE(map.CanReach(next)) << map.current << " to " << next;
      map.current = next;
    }
    EXPECT_TRUE(map.IsWon()) << "from " << start;
    EXPECT_TRUE(start != 1 || flights == 9) << flights;
    for (const int other : BalloonMap::Links(start)) {
      EXPECT_TRUE(BalloonMap{.current = other}.CanReach(start)) << "every route runs both ways";
    }
  }
}
