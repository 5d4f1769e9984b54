#include "room_player.h"

class MysteryRoomTest : public RoomPlayer {
 protected:
  MysteryRoomTest() {
    solutions["win_mgmovement1"] = [this] { Dance(); };
    solutions["clk_diary1"] = [this] { ReadPage(); };
  }

  // The pictures are put in order by the skip button; then the prizes are taken.
  void Dance() {
    if (!game().progress.IsEventDone("win_mgmovement1")) {
      game().interface.button_skip.Reload(0);
      Press("obj_int_button_skip");
      Rest();
    }
    Press("spr_mgmovement1_pendant1");
    Rest();
  }

  // A press anywhere puts the page down, and the chapter ends.
  void ReadPage() {
    Press("spr_statue1_note");
    Rest();
    if (game().story.notes.IsOpen()) Press("spr_statue1_note_big");
    Rest();
  }
};

TEST_F(MysteryRoomTest, CanBePlayedInTheOrderOfTheHints) {
  StartIn("mysteryroom1");
  PlayInOrder();
}

// Any order that the story allows gets everything done, and closing the window in the middle loses nothing.
TEST_F(MysteryRoomTest, CanBePlayedInAnyOrder) {
  for (std::uint32_t order = 1; order <= 6; ++order) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    StartIn("mysteryroom1");
    PlayInSomeOrder(order);
    if (HasFailure()) return;
  }
}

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
