#include "level1_player.h"

using MysteryRoomTest = Level1Player;

TEST_F(MysteryRoomTest, TheChapterEndsOnlyOnceThePageIsRead) {
  StartIn("mysteryroom1", "clk_diary1");
  const HintRecord page = game().story.hints.Find("clk_diary1");
  EnterCloseUp(page);
  LeaveCloseUp();
  Run(20);
  EXPECT_FALSE(game().progress.IsEventDone("clk_diary1"));

  // The zone's own button ends it too, and so does skipping the video.
  EnterCloseUp(page);
  Press(page.clk_obj);
  Rest();
  Press("obj_int_frame_subroom_button");
  Run(3);
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "vid_mysteryroom1_outro1");
  EXPECT_FALSE(game().progress.IsEventDone("clk_diary1"))
      << "a game that is closed now goes on with the page";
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
  EXPECT_EQ(game().record.Common("std")["currentroom"], "rm_livingroom2");
}
