/*
 * Tests the two ways in which the game speaks over a room: the story dialog with its picture, and
 * the small notices that slide in. Both fixtures begin a small game and let its clock run in exact
 * steps. Callbacks and presses on the room are noted in the shared list of calls, stamped with the
 * time, so one comparison shows what happened, when, and whether a press went through to the room.
 */
#include "runtime/json.h"
#include "runtime/log.h"
#include "small_game.h"

class StoryDialogTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    for (const char* name : {"spr_one", "spr_two"}) game().scene.MakeStored(name, Kind::Plain);
  }
  StoryDialog& dialog() { return game().interface.dialog_story; }
  void Show(const std::string& text, const std::string& picture, double skip_delay = 0) {
    // Both callbacks note the picture that was current at this call, so a later line tells which
    // text was answered.
    dialog().Show(
        text, picture, [this, picture] { Note(picture, "continued"); },
        [this, picture] { Note(picture, "skipped"); }, skip_delay);
  }
  void PressSkip() { Press(game().scene.ToLayout(*game().scene.Find("obj_int_dialog_story_skip"), {-5, 0})); }
  std::string Text() { return game().scene["txt_int_dialog_story"]->text.id; }
  bool IsOnScreen(const std::string& name) { return game().scene.IsOnScreen(*game().scene.Find(name)); }
};

TEST_F(StoryDialogTest, ChangesOnlyTheTextUnderTheSamePicture) {
  // The dialog has to take presses even while the rest of the game is locked.
  game().Lock(true);
  Show("first", "spr_one", 1);
  Run(0.5);
  Press({512, 384});
  EXPECT_EQ(calls, Lines{}) << "still fading in";
  Run(0.5);
  EXPECT_EQ(Text(), "first");
  Press({512, 384});

  Show("second", "spr_one", 1);
  Run(0.1);
  EXPECT_EQ(Text(), "first") << "it fades out before the next comes";
  EXPECT_EQ(game().scene["int_dialog_story"]->opacity, 1);
  Run(0.9);
  EXPECT_EQ(Text(), "second");
  // The clock stands at 2.0 here: twice 0.5, then 0.1 and 0.9. The second press finds the text
  // already answered and must add no line.
  PressSkip();
  PressSkip();
  EXPECT_EQ(calls, (Lines{"1.0 spr_one continued", "2.0 spr_one skipped"}))
      << "the button came when the first text asked for it, and skips once";
}

TEST_F(StoryDialogTest, GivesWayToAnotherPictureAndToTheRoom) {
  // The bag's input shows whether the room is usable: off while the dialog is there, on again once
  // it has faded out.
  const Ref bag = game().scene["int_inventory"];
  Show("first", "spr_one");
  Run(1);
  Show("second", "spr_two");
  EXPECT_FALSE(IsOnScreen("spr_one"));
  EXPECT_TRUE(IsOnScreen("spr_two"));
  EXPECT_FALSE(bag->input);
  Run(1);
  game().messages.Send("Application_Key", {{"key", kEscape}});
  EXPECT_EQ(calls, Lines{"2.0 spr_two skipped"});

  dialog().Hide();
  Run(0.5);
  EXPECT_EQ(dialog().picture(), "spr_two") << "until it has faded out";
  Run(0.2);
  EXPECT_EQ(dialog().picture(), "");
  EXPECT_FALSE(IsOnScreen("spr_two"));
  EXPECT_TRUE(bag->input);
  // With the dialog gone, the same spot on the screen belongs to the room again.
  Press({512, 384});
  EXPECT_EQ(calls.back(), "2.7 rm_one pressed");
}

class NoticeTest : public SmallGameTest {
 protected:
  void SetUp() override { Begin(); }
  PanelNotification& panel() { return game().interface.panel_notification; }
  float X() { return game().scene["int_panel_notification_impl_root"]->position->x; }
  // What the notice says that is on the screen.
  std::string Text() {
    // Returns in its first round: the topmost child is the notice shown. Its four-letter prefix is
    // replaced by txt_ to reach its words; without children the text is empty.
    for (const std::string& notice : game().scene.ChildrenOf("int_panel_notification_impl_root")) {
      return game().scene["txt_" + notice.substr(4)]->text.id;
    }
    return "";
  }
};

TEST_F(NoticeTest, FollowOneAnother) {
  game().scene.SetLayoutWidth(1366);
  // The screen is 1366 wide and the layout 1024; half of the difference, 171, lies to the left of
  // the layout.
  EXPECT_EQ(game().scene["int_panel_notification"]->position->x, -171) << "at the screen's edge";
  const char* const texts[] = {"first", "second", "third"};
  for (const char* text : texts) panel().Show({"coin", text, {}});
  // Each round takes 5.2 seconds. At 0.3 the notice is there and cannot be hidden yet, at 4.5 it
  // still rests at 128, and by 5.2 it has made room for the next.
  for (const char* text : texts) {
    Run(0.3);
    EXPECT_EQ(Text(), text);
    panel().Hide();  // too early
    Run(4.2);
    EXPECT_EQ(X(), 128) << text;
    Run(0.7);
  }
  EXPECT_EQ(Text(), "");
}

TEST_F(NoticeTest, GoesWhenItIsPressedOrWithdrawn) {
  Lines log;
  SetLogListener([&log](const std::string& line) { log.push_back(line); });
  for (const char* kind : {"achievement", "coin", "achievement"}) panel().Show({kind, kind, {}});
  Run(1);
  Press(MiddleOf(game(), "btn_int_panel_notification_achievement_goto"));
  SetLogListener({});
  EXPECT_EQ(log, Lines{"Notification Panel Clicked. Notification type: achievement"});
  // The press stayed with the notice and did not reach the room below.
  EXPECT_EQ(calls, Lines{});

  Run(2);  // the next has been there for 0.8 of its 4 seconds
  EXPECT_EQ(Text(), "coin");
  // The third notice takes over the time of the withdrawn one instead of getting 4 seconds of its
  // own: 0.8 and 3.1 make 3.9, when it still rests, and 0.2 later it is on its way out.
  panel().Hide();
  Run(3.1);
  EXPECT_EQ(Text(), "achievement");
  EXPECT_EQ(X(), 128);
  Run(0.2);
  EXPECT_LT(X(), 128) << "it goes when the one before would have gone";
}
