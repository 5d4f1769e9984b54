#include "runtime/motion.h"

#include <gtest/gtest.h>

// A part of a story video goes from step to step, keeps what a step doesn't name, and stays where it ends.
TEST(Motion, PartsOfAFilmAreDirectedBySeconds) {
  const std::string motion = "0: clear 0; 2: ; 4: clear 1 x 40; 4: y -10; 6: turn 90 size 2";
  ASSERT_TRUE(IsDirected(motion));
  EXPECT_FALSE(IsDirected("drift"));

  struct {
    double seconds;
    float x, y, turn, size, clear;
  } const moments[] = {
      {0, 0, 0, 0, 1, 0},    {2, 0, 0, 0, 1, 0},        {3, 20, 0, 0, 1, 0.5f},
      {4, 40, -10, 0, 1, 1}, {5, 40, -10, 45, 1.5f, 1}, {60, 40, -10, 90, 2, 1},
  };
  for (const auto& moment : moments) {
    SCOPED_TRACE(moment.seconds);
    const Pose pose = DirectedPose(motion, moment.seconds);
    EXPECT_NEAR(pose.offset.x, moment.x, 0.01);
    EXPECT_NEAR(pose.offset.y, moment.y, 0.01);
    EXPECT_NEAR(pose.rotation * 180 / M_PI, moment.turn, 0.01);
    EXPECT_NEAR(pose.scale.x, moment.size, 0.01);
    EXPECT_NEAR(pose.opacity, moment.clear, 0.01);
  }
}
