/*
 * Plays the last room of the first chapter and checks how it hands over to the next. The tests
 * enter the room, some at a given event, act through presses or direct calls, let time run, and
 * then look at the progress, the stored record, the sounds or the spoken line. The waiting
 * matters, since changes of room, videos and lines need time before their results can be seen.
 */
#include "level1_player.h"
#include "runtime/json.h"

using MysteryRoomTest = Level1Player;

TEST_F(MysteryRoomTest, TheChapterEndsOnlyOnceThePageIsRead) {
  StartIn("mysteryroom1", "clk_diary1");
  const HintRecord page = game().story.hints.Find("clk_diary1");
  EnterCloseUp(page);
  LeaveCloseUp();
  // Merely closing the page must not count as having read it, however long one waits.
  Run(20);
  EXPECT_FALSE(game().progress.IsEventDone("clk_diary1"));

  // The zone's own button ends it too, and so does skipping the video.
  EnterCloseUp(page);
  // Each call opens the options and closes them again before it looks at the button, so no dialog
  // is left over the presses that follow.
  const auto offers_credits = [this] {
    game().interface.dialogs.options.Show("game");
    game().interface.dialogs.options.Close();
    return game().scene["dialog_options_button_credits"]->visible;
  };
  EXPECT_TRUE(offers_credits());
  Press(page.place);
  Rest();
  EXPECT_FALSE(offers_credits()) << "the way there would end the chapter";
  Rest();
  Press("obj_int_frame_subroom_button");
  Run(3);
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "vid_mysteryroom1_outro1");
  EXPECT_FALSE(game().progress.IsEventDone("clk_diary1"))
      << "a game that is closed now goes on with the page";
  // The event is done when the video is over, not when it starts; skipping has to take the same
  // way as watching to the end.
  game().interface.dialog_video.SkipClick();
  Run(1);
  EXPECT_TRUE(game().progress.IsEventDone("clk_diary1"));
  const Json& common = game().record.Common("std");
  EXPECT_EQ(common["chapter"], "level2");
  EXPECT_EQ(common["currentroom"], "rm_livingroom2");
}

TEST_F(MysteryRoomTest, TheLastRoomLeadsIntoTheNextChapter) {
  StartIn("mysteryroom1");
  game().rooms.GotoRoom("rm_demo", true);
  Run(3);
  EXPECT_EQ(game().record.Common("std")["chapter"], "level2");
  EXPECT_EQ(game().record.Common("std")["currentroom"], "") << "it begins in its own first room";
}

TEST_F(MysteryRoomTest, TheLakeIsHeardUnderTheRoomAndNowhereElse) {
  const auto hears_water = [this] {
    const std::vector<std::string> sounds = game().story.sound.GetAudio("env");
    // Counted rather than just searched for, so that a sound started twice would show as 2.
    return std::count(sounds.begin(), sounds.end(), "audio/level1/env/aud_rm_mysteryroom1_water_env");
  };
  StartIn("mysteryroom1");
  Rest();
  EXPECT_EQ(hears_water(), 1);
  game().rooms.GotoRoom("rm_museum1");
  Run(3);
  EXPECT_EQ(hears_water(), 0);
}

TEST_F(MysteryRoomTest, TheLanternShellStaysInTheBagAndWantsAFlame) {
  StartIn("mysteryroom1", "use_pendant1");
  Rest();
  Press("inv_lanternshell1");
  Rest();
  ASSERT_EQ(game().interface.deploy_inv.GetCurrentName(), "deploy_inv_lanternshell1");
  Press("obj_deploy_inv_lanternshell1_use_matches2");
  Run(1.5);
  EXPECT_EQ(Said(game()), "bbt_deploy_inv_lanternshell2_use_matches2");
  // The refused flame must not use the shell up.
  EXPECT_TRUE(game().interface.inventory.IsVisible("inv_lanternshell1"));
}
