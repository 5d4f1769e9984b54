/*
 * Feeds the achievements with counts, timed scenes and mini-games, and compares what the record
 * then holds as done. Done lets 8 seconds pass before it looks, which also moves on a watch that
 * is running. Its names come in the order of kAchievements, not in the order of earning.
 */
#include "story/achievements.h"

#include "runtime/json.h"
#include "shell/achievement_list.h"
#include "shell/names.h"
#include "small_game.h"

class AchievementsTest : public SmallGameTest {
 protected:
  void SetUp() override { Begin(); }
  Achievements& earned() { return game().story.achievements; }
  // What is done, once everything has been shown.
  Lines Done() {
    Run(8);
    Lines names;
    for (const Achievement& achievement : kAchievements) {
      if (game().record.kx_global["achievements"][achievement.name]["done"] == 1)
        names.push_back(achievement.name);
    }
    return names;
  }
};

TEST_F(AchievementsTest, ACounterEarnsAtItsNumber) {
  // One short of the number: the twelfth count, below, is the one that earns.
  for (int i = 0; i < 11; ++i) earned().CountGetCollect();
  EXPECT_EQ(Done(), Lines{});
  earned().CountGetCollect();
  Run(0.1);
  EXPECT_TRUE(game().scene["int_achievements"]->visible);
  EXPECT_EQ(game().scene["txt_int_achievements_name"]->text.id, "str_achievements_name_get_collect");
  EXPECT_EQ(Done(), Lines{"get_collect"});
  EXPECT_FALSE(game().scene["int_achievements"]->visible);
}

TEST_F(AchievementsTest, FindsAndScenesAreTimed) {
  earned().PassingHoStart("one");
  Run(20);
  earned().PassingHoStop("one");  // away for a while: that time doesn't count
  Run(300);
  earned().PassingHoStart("one");
  for (const double pause : {0.5, 1.0, 1.2}) {
    Run(pause);
    earned().PassingHoCheck("one");
  }
  EXPECT_EQ(Done(), Lines{}) << "counted from when the scene was entered";
  for (int i = 0; i < 3; ++i) earned().PassingHoCheck("one");
  EXPECT_EQ(Done(), Lines{"ho_three_obj_three"});
  // The watch stands at 20 + 2.7 + 8 + 8 = 38.7 seconds, within the minute; the 300 seconds away
  // would have broken it.
  earned().PassingHoWin("one");
  EXPECT_EQ(Done(), (Lines{"ho_not_hint_1", "ho_three_obj_three", "ho_one_min"}));
}

TEST_F(AchievementsTest, TheWatchIsKeptWhenTheWindowCloses) {
  const std::string place = GetObjectName(game().rooms.GetCurrentRoom());
  earned().PassingMgStart(place);
  Run(20);
  // The mini-game is neither won nor stopped, so saving has to write down a watch that still runs.
  game().SaveInterface();
  EXPECT_NEAR(game().progress.EventRecord("win_" + place).value("time_passing", 0.0), 20, 0.1);
}

TEST_F(AchievementsTest, ASkippedMiniGameEarnsNothing) {
  earned().PassingMgStart("one");
  game().progress.EventRecord("win_one")["skip_clk"] = true;
  earned().PassingMgWin("one");
  EXPECT_EQ(Done(), Lines{});
  earned().PassingMgStart("two");
  earned().PassingMgWin("two");
  EXPECT_EQ(Done(), (Lines{"not_skip_mg_5", "mg_one_min"}));
}

TEST_F(AchievementsTest, EachPlaqueCanBeRead) {
  const auto shown = [this] { return game().scene["txt_int_achievements_name"]->text.id; };
  for (const char* name : {"ho_not_hint_1", "ho_one_min"}) earned().GiveAchiev(name);
  // Both were given at once, yet after 3.5 seconds the first is still shown; the second follows
  // within the next 2.
  Run(3.5);
  EXPECT_EQ(shown(), "str_achievements_name_ho_not_hint_1");
  Run(2);
  EXPECT_EQ(shown(), "str_achievements_name_ho_one_min");
}
