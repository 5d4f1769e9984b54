/*
 * Plays three story widgets in a small game: a card with date and time, a mirror button and a
 * charm that leads between two rooms. Each test sets up its widget, lets game time pass with Run
 * and presses objects in the scene, then looks at texts, input and whether the interface is
 * locked. The lengths of the runs are part of what is tested, since they place a press before,
 * during or after an animation.
 */
#include <fstream>

#include "small_game.h"
#include "story/widgets/ability_button.h"
#include "story/widgets/datetime_card.h"
#include "story/widgets/mirror_button.h"

// What no chapter has yet, each played once with some content.
class StoryButtonsTest : public SmallGameTest {
 protected:
  void PressOn(const std::string& object) { Press(MiddleOf(game(), object)); }
};

// The date is added to told after the card is done with, so told shows which cards ran to their
// end. The strings are taken by value because the coroutine outlives the call; told is a reference
// and has to live as long as the coroutine.
Task Leap(Game& game, std::string date, std::string time, std::string& told) {
  co_await ShowDatetime(game, date, time);
  told += date;
}

TEST_F(StoryButtonsTest, ACardTellsTheHourUntilItIsPressed) {
  Begin();
  std::string told;
  const auto brightness = [this] { return game().scene["rm_one"]->tint.r; };
  Leap(game(), "evening", "seven", told);
  Run(1.9);
  // This press comes before the card is complete, and it must not close it: the second line is
  // still checked below.
  PressOn("obj_int_datetime");
  Run(0.1);
  EXPECT_EQ(game().scene["txt_int_datetime_date"]->text.id, "str_datetime_evening");
  EXPECT_TRUE(game().interface.IsLocked()) << "the second line is still being typed";
  EXPECT_EQ(brightness(), 0);

  Run(0.5);
  EXPECT_EQ(game().scene["txt_int_datetime_time"]->text.id, "str_datetime_seven");
  EXPECT_FALSE(game().interface.IsLocked());
  PressOn("obj_int_datetime");
  // The press starts the card's leaving, and the waiting coroutine goes on once that is over,
  // within 0.4 seconds.
  EXPECT_EQ(told, "");
  Run(0.4);
  EXPECT_EQ(told, "evening");
  EXPECT_EQ(brightness(), 1);
  EXPECT_FALSE(game().interface.IsLocked());
}

TEST_F(StoryButtonsTest, TheNextCardTakesThePlaceOfTheLast) {
  Begin();
  std::string told;
  Leap(game(), "evening", "seven", told);
  Run(0.8);
  // Three cards are started and one remains. Had the first gone on after being replaced, told
  // would begin with "evening"; the empty one would leave no trace in told either way.
  Leap(game(), "", "", told);
  Leap(game(), "morning", "", told);
  Run(1.5);
  PressOn("obj_int_datetime");
  Run(3);
  EXPECT_EQ(told, "morning");
  EXPECT_FALSE(game().scene.HasObject("int_datetime"));
}

TEST_F(StoryButtonsTest, TheMirrorOpensWhenTheStoryHasComeToIt) {
  // The entry pairs two events with an action: the big mirror opens while get_mirror is done and
  // use_mirror is not.
  const auto mirror = AddMirrorButton(
      game(), {{"get_mirror", "use_mirror", [](MirrorButton& button) { button.ShowBigMirror(); }}});
  Begin();
  mirror->Show();
  mirror->Activate();
  game().progress.SetEventDone("get_mirror");
  PressOn("obj_int_button_mirror");
  Run(1);
  EXPECT_EQ(Said(game()), "bbt_button_mirror_disabled");
  EXPECT_FALSE(mirror->IsBigMirrorShown()) << "it was not enabled yet";

  mirror->Enable();
  PressOn("obj_int_button_mirror");
  // Opening takes between 0.4 and 0.6 seconds, and the interface stays locked until the big mirror
  // is there.
  Run(0.4);
  EXPECT_TRUE(game().interface.IsLocked());
  Run(0.2);
  EXPECT_TRUE(mirror->IsBigMirrorShown());
  EXPECT_FALSE(game().interface.IsLocked());
  EXPECT_FALSE(game().scene["obj_int_button_mirror"]->input);

  PressOn("spr_int_button_mirror_big_close");
  Run(0.6);
  EXPECT_FALSE(mirror->IsBigMirrorShown());
  EXPECT_FALSE(game().interface.IsLocked());

  // With the entry's second event done there is nothing left to open, so a press gives a short
  // stir, during which the button takes no input.
  game().progress.SetEventDone("use_mirror");
  PressOn("obj_int_button_mirror");
  EXPECT_FALSE(game().scene["obj_int_button_mirror"]->input) << "it only stirs";
  Run(1);
  EXPECT_TRUE(game().scene["obj_int_button_mirror"]->input);
  EXPECT_FALSE(mirror->IsBigMirrorShown());
}

TEST_F(StoryButtonsTest, TheCharmLeadsThereAndBack) {
  // One way joins the two rooms and is used in both directions. The first journey marks use_charm
  // as done and plays the longer film; the way back plays the casual one.
  const auto charm = AddAbilityButton(
      game(), {.ways = {{"rm_one", "rm_two"}}, .elsewhere = "rm_one", .first_use = "use_charm"});
  Begin();
  charm->Show();
  charm->Activate();
  PressOn("obj_int_button_ability");
  EXPECT_FALSE(game().interface.IsLocked()) << "it was not enabled yet";

  charm->Enable();
  charm->Activate();
  PressOn("obj_int_button_ability");
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "vid_ability_transfer_past_epic");
  Run(10);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_two");
  EXPECT_TRUE(game().progress.IsEventDone("use_charm"));

  PressOn("obj_int_button_ability");
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "vid_ability_transfer_past_casual");
  Run(7);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_one");
  EXPECT_TRUE(game().scene["rm_one"]->visible);
  EXPECT_FALSE(game().interface.IsLocked());
}
