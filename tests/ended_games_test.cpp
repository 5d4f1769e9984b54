#include <random>

#include "mode_player.h"
#include "runtime/json.h"

// A power cut comes at any time: in the middle of an animation, of a talk, of a move. What was saved last
// leads on to the end.
class EndedGamesTest : public ModePlayer, public testing::WithParamInterface<const char*> {
 protected:
  // Play until the power fails. False when it was over before.
  bool PlayUntil(double seconds) {
    Developer player(*app);
    for (; !app->has_quit() && seconds > 0; seconds -= 0.05) {
      player.Advance(0.05);
      Pass(0.05);
    }
    return !app->has_quit();
  }
};

TEST_P(EndedGamesTest, ArePlayedOnToTheEnd) {
  start = GetParam();
  begins_in_attic = false;
  std::mt19937 random(seed);
  Start();
  for (int cuts = 0; cuts < 40 && PlayUntil(double(random() % 2000) / 10); ++cuts) {
    app->SaveRecord();
    if (game().chapter.type == "std") start = game().chapter.name;  // the story has gone on
    SCOPED_TRACE(start + " " + game().Place() + " before " + game().port.GetLastTriggerNotDone());
    Start();
    Pass(1);
    ASSERT_EQ(app->notice, "");
  }
  Start();
  EXPECT_TRUE(Play(24 * 3600));
}
INSTANTIATE_TEST_SUITE_P(All, EndedGamesTest,
                         testing::Values("level1", "levelext", "levelscr", "levelexp", "levelrpl"),
                         [](const auto& chapter) { return std::string(chapter.param); });
