/*
 * Cuts a running game off, starts it again from what was saved and checks that it goes on from
 * there. The first test does so at random moments and then plays on until the game is over; the
 * others look at what was on the screen at the cut. The round is the same in each: let the game
 * run, save it, call Start and let it run again.
 */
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
    // The player acts before each step of 0.05 seconds passes. With no seconds left nothing is
    // played, and the answer only tells whether the game is still on.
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
  // A cut comes after 0 to 199.9 seconds: a draw of 1234 gives 123.4.
  for (int cuts = 0; cuts < 40 && PlayUntil(double(random() % 2000) / 10); ++cuts) {
    app->SaveRecord();
    if (game().chapter.type == "std") start = game().chapter.name;  // the story has gone on
    // Put together before Start, so that a failure names the place of the cut and not where the
    // new game stands.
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

// What the player hasn't seen to its end is shown again.
class CutOffTest : public GameTest {};

TEST_F(CutOffTest, AFilmAndANewTaskComeAgain) {
  start = "level3";
  Start();
  // Marks what comes ahead of the film as done; the break leaves the film itself as the next
  // event.
  for (const ProgressRow& row : game().progress_names) {
    if (row.event == "see_basement3_glowing3") break;
    game().progress.SetEventDone(row.event);
  }
  game().record.Common("std")["currentroom"] = "rm_basement3";
  const auto begin_again = [this] {
    app->SaveRecord();
    Start();
    Run(4);
  };
  const auto film = [this] { return game().interface.dialog_video.GetDialogVideoActive(); };
  const auto slip = [this] {
    return game().interface.key_tasks.IsOpen() ? game().scene["txt_int_dialog_task_header"]->text.id : "";
  };
  begin_again();
  EXPECT_EQ(film(), "vid_basement3_glowing3");
  begin_again();
  EXPECT_EQ(film(), "vid_basement3_glowing3");

  for (int seconds = 0; seconds < 200 && slip().empty(); ++seconds) Run(1);
  ASSERT_FALSE(slip().empty());
  // By now the film has run to its end, so only the slip may return, and it does so at every cut
  // until it is closed.
  for (int cuts = 0; cuts < 2; ++cuts) {
    begin_again();
    EXPECT_EQ(film(), "");
    EXPECT_EQ(slip(), "str_dialog_task_header_new_task");
  }
  game().interface.key_tasks.Hide();
  Run(2);
  begin_again();
  EXPECT_EQ(slip(), "") << "it has been read";
}

TEST_F(CutOffTest, AChargedSkipStaysCharged) {
  Start();
  Run(2);
  game().rooms.GotoRoom("mg_mgartists1");
  Run(2);
  const auto begin_again = [this](double after) {
    app->real_seconds = [] { return 1e9; };
    app->SaveInTime();
    Start();
    Run(after);
  };
  EXPECT_FALSE(game().interface.button_skip.IsCharged());
  // Makes the next save fall just 0.2 seconds after a start, while the button is still uncharged.
  begin_again(0.2);
  begin_again(2);
  EXPECT_FALSE(game().interface.button_skip.IsCharged()) << "not by ending the game as it appears";
  Run(30);
  begin_again(2);
  EXPECT_TRUE(game().interface.button_skip.IsCharged());
}
