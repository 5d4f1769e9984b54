/*
 * Checks how clues are taken, read and put together, in a small game. A clue comes in by Take(),
 * as in play, or by Restore(), as from a saved game. Its paper is read in a window of its own, and
 * once all five are there the answer can be given in the plan's room. The solving is heard as the
 * event use_allclue_1, which the fixture notes among `calls`.
 */
#include "story/widgets/clues.h"

#include "runtime/json.h"
#include "small_game.h"

class CluesTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    // Five things make five clues. The room is the one where the answer is accepted.
    const CluePlan plan{.things = {"badge1", "glasses1", "keyg1", "code1", "clue1"}, .room = "rm_two"};
    clues_ = std::make_unique<Clues>(game(), plan);
    game().events.AddSubscriber("use_allclue_1", [this] { Note("clues", "solved"); });
  }
  void Take(int clue, bool has_close_up = false, bool closes_zone = false) {
    // The number has to be part of the name, as nothing else tells the widget which clue is meant.
    const std::string name = "spr_one_clue1_" + std::to_string(clue);
    game().scene.Make(name, Kind::Plain, "rm_one").Position({300, 300}).Size({40, 40});
    // The close-up bears the same name with "_big" behind it. It begins unseen, in the middle of a
    // screen of 1024 by 768.
    if (has_close_up) game().scene.Make(name + "_big", Kind::Plain, "rm_one").Position({512, 384}).Opacity(0);
    clues_->Take(name, closes_zone);
    // Long enough for the whole flight of a clue. Whatever was locked for it must be free again by
    // then.
    Run(5);
    EXPECT_FALSE(game().interface.IsLocked());
  }
  void PressOn(const std::string& name) { Press(MiddleOf(game(), name)); }
  bool IsIn() { return game().scene["obj_int_clue"]->visible; }
  bool IsPaperOpen() { return game().scene["obj_int_clue_paper"]->visible; }
  std::string Paper() { return game().scene["txt_int_clue_paper_title"]->text.id; }

  std::unique_ptr<Clues> clues_;
};

TEST_F(CluesTest, AreFoundReadAndPutTogether) {
  Take(1);
  EXPECT_FALSE(IsIn()) << "it only came to take the clue";
  EXPECT_FALSE(game().scene.HasObject("spr_one_clue1_1"));
  Take(2, true);
  EXPECT_TRUE(IsIn()) << "a clue that was looked at can be read at once";

  // Clue 3 has not been taken yet, so the press brings a remark and no paper.
  PressOn("obj_int_clue_hub_object_3");
  Run(1);
  EXPECT_EQ(Said(game()), "bbt_clue_not_available");
  PressOn("obj_int_clue_hub_object_1");
  Run(0.5);
  EXPECT_EQ(Paper(), "str_int_clue_object_1_1");
  PressOn("obj_int_clue_hub_object_2");
  Run(1);
  EXPECT_EQ(Paper(), "str_int_clue_object_1_2") << "the other paper makes way";
  // The same press as before now closes the paper, since it is the one that lies open.
  PressOn("obj_int_clue_hub_object_2");
  Run(1);
  EXPECT_FALSE(IsPaperOpen());

  PressOn("obj_int_button_clue");
  Run(1);
  EXPECT_FALSE(IsIn());
  game().zones.GotoSubRoom("zz_one");
  Run(1);
  // Taken inside a close-up, a clue leaves the player there, unless Take() is told to close the
  // zone as with the fourth.
  Take(3);
  EXPECT_TRUE(game().zones.IsInSubRoom());
  Take(4, false, true);
  EXPECT_FALSE(game().zones.IsInSubRoom());
  calls.clear();
  Take(5);
  EXPECT_TRUE(IsIn()) << "all are there: the answer is offered";
  // In rm_one the answer is refused with a remark, and no event may be sent. The same press in
  // rm_two solves it, once.
  PressOn("obj_int_clue_button_getout");
  Run(1);
  EXPECT_EQ(Said(game()), "bbt_clue_not_getout");
  EXPECT_EQ(calls, Lines{});

  game().rooms.GotoRoom("rm_two");
  Run(3);
  calls.clear();
  PressOn("obj_int_clue_button_getout");
  Run(2);
  ASSERT_EQ(calls.size(), 1u);
  EXPECT_TRUE(calls[0].ends_with("clues solved")) << calls[0];
  EXPECT_FALSE(IsIn());
  EXPECT_FALSE(game().scene["obj_int_button_clue"]->input);
}

TEST_F(CluesTest, APaperIsPutAwayWhenItWasRead) {
  clues_->Restore(4);
  clues_->Show();
  Run(1);
  PressOn("obj_int_clue_hub_object_4");
  // It has no text here, so its id is typed.
  const double typed = 0.03 * std::string("str_int_clue_object_definition_1_4").size();
  // The id has 34 characters, which take 1.02 seconds at 0.03 each. The paper is still open after
  // 0.3 + 1.02 + 4.8 = 6.12 seconds and must be gone 0.8 seconds later.
  Run(0.3 + typed + 4.8);
  EXPECT_TRUE(IsPaperOpen());
  Run(0.8);
  EXPECT_FALSE(IsPaperOpen());
}

TEST_F(CluesTest, AMemoryIsPlayedOverThePaper) {
  // The clip gets its length by hand. One second after the press it still plays, and four seconds
  // later it has ended.
  game().scene.MakeStored("vid_flashback_2", Kind::Clip).Get()->play.seconds = 4;
  clues_->Restore(2);
  clues_->Show();
  Run(1);
  PressOn("obj_int_clue_hub_object_2");
  Run(1);
  PressOn("obj_int_clue_hub_object_2_button_play");
  Run(1);
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "vid_flashback_2");
  EXPECT_FALSE(IsPaperOpen());
  Run(4);
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "");
  EXPECT_FALSE(game().interface.IsLocked());
}

TEST_F(CluesTest, AreRestoredWithTheirAnswer) {
  // Unlike Take(), restoring opens no window, even when the last clue comes back.
  for (int clue = 1; clue <= 5; ++clue) clues_->Restore(clue);
  EXPECT_FALSE(IsIn());
  clues_->Show();
  Run(1);
  EXPECT_TRUE(game().scene["obj_int_clue_button_getout"]->input);
  // With nothing left to count, the number makes way for the button.
  EXPECT_EQ(game().scene["txt_int_clue_count"]->opacity, 0);
}
