/*
 * Plays parts of the first level as a player would, in the street and a few other rooms, and
 * checks what items, puzzles and presses answer. StartIn brings the game to a room, or to the
 * point where a given event is next, after which the tests drag, press or rub and read the result
 * from progress, the scene or the remark that was said. Two puzzles are also closed halfway and
 * started again, to see that their state is kept.
 */
#include "level1_player.h"
#include "runtime/json.h"

using StreetTest = Level1Player;

// The puff takes off powder, so it is refused before there is any.
TEST_F(StreetTest, ThingsWaitForTheirTurn) {
  StartIn("street1");
  // Tried too early, the drag must leave the close-up shut. The same drag opens it after the four
  // events below.
  DragItem("inv_puff1", "gzz_street1_cashier1");
  Rest();
  EXPECT_FALSE(game().zones.IsInSubRoom());
  for (const char* event : {"get_signalpanel1", "use_signalpanel1", "get_powder1", "use_powder1"})
    Play(event);
  LeaveCloseUp();
  DragItem("inv_puff1", "gzz_street1_cashier1");
  Rest();
  EXPECT_EQ(game().zones.GetCurrentSubRoom(), "zz_cashier1");
}

// The right order is 3, 1, 2. The kept value is the step awaited, counted from 1: a first press on
// 1 leaves it at 1, then 3 and 1 bring it to 3. A wrong press sets it back to 1.
TEST_F(StreetTest, TheKeypadWantsOneOrder) {
  StartIn("street1");
  for (const char* event :
       {"get_signalpanel1", "use_signalpanel1", "get_powder1", "use_powder1", "use_puff1"})
    Play(event);
  const auto press_all = [this](const std::string& buttons) {
    for (const char button : buttons) PressButton({button});
  };
  press_all("1");
  EXPECT_EQ(Kept("win_cashier1"), 1) << "wrong at once";
  press_all("31");
  EXPECT_EQ(Kept("win_cashier1"), 3);
  press_all("3");
  EXPECT_EQ(Kept("win_cashier1"), 1) << "a wrong press puts all lamps out";
  press_all("31");

  // Closing in the middle of the order and starting again must bring back step 3, with two lamps
  // lit and the third dark, so that one press on 2 finishes it.
  app->Close();
  Start();
  Rest();
  EnterCloseUp(game().story.stage.Where("win_cashier1"));
  EXPECT_GT(game().scene["anm_cashier1_lamp_2"]->play.position, 0) << "the lamps come back lit";
  EXPECT_EQ(game().scene["anm_cashier1_lamp_3"]->play.position, 0);
  press_all("2");
  EXPECT_TRUE(game().progress.IsEventDone("win_cashier1"));
  EXPECT_TRUE(game().progress.IsEventDone("get_mechanicalarm1")) << "the arm comes along";
}

TEST_F(StreetTest, TheKeypadCanBeSkipped) {
  StartIn("street1");
  for (const char* event :
       {"get_signalpanel1", "use_signalpanel1", "get_powder1", "use_powder1", "use_puff1"})
    Play(event);
  // Reloading with 0 spares the test the wait until the skip button can be pressed.
  game().interface.button_skip.Reload(0);
  Rest();
  Press("obj_int_button_skip");
  Rest();
  EXPECT_TRUE(game().progress.IsEventDone("win_cashier1"));
  EXPECT_TRUE(FindPoint("obj_int_button_hint")) << "the hint button is back";
}

TEST_F(StreetTest, TheWritingComesOutStrokeByStroke) {
  StartIn("street1", "win_van1");
  EnterCloseUp(game().story.stage.Where("win_van1"));
  const Point home = game().scene["spr_van1_brush"]->position;
  // The strokes add up over separate rubs and a restart: 20 + 33 = 53 is not yet enough, and the
  // 54th completes the writing.
  Rub(20);
  EXPECT_EQ(Kept("win_van1"), 20);
  EXPECT_EQ(game().scene["spr_van1_brush"]->position, home) << "the brush goes back to its place";

  app->Close();
  Start();
  Rest();
  EnterCloseUp(game().story.stage.Where("win_van1"));
  Rub(33, "obj_van1_paper");  // the brush comes to the hand
  EXPECT_EQ(Kept("win_van1"), 53);
  EXPECT_FALSE(game().progress.IsEventDone("win_van1"));
  Rub(1);
  EXPECT_TRUE(game().progress.IsEventDone("win_van1"));
  // Finishing must also take the brush out of the hand, or the pointer would go on dragging it.
  EXPECT_EQ(game().scene.dragged(), nullptr);
}

// Smoke is for all of the ants, not only for those on the counter; a cord for the whole curtain.
TEST_F(StreetTest, WhatAnItemMovesTakesItAnywhere) {
  const struct {
    const char *room, *zone, *event, *dropped_on;
  } cases[] = {{"street1", "cashier1", "use_smoker1", "spr_cashier1_sadnessmask1"},
               {"theaterhall1", "theaterbox1", "use_cord1", "anm_theaterbox1_curtain"},
               {"street1", "van1", "use_mechanicalarm1", "obj_van1_tinplayer"}};
  for (const auto& test : cases) {
    // The folder is emptied so that each case starts a new game and doesn't go on from the one
    // before.
    std::filesystem::remove_all(folder.path());
    StartIn(test.room, test.event, test.zone);
    // The pointer is put on the object named in the case, while the item and its place come from
    // the hint for that event. The item has to take effect although the pointer may be away from
    // that place.
    game().scene.PointerMove(MiddleOf(game(), test.dropped_on));
    const HintRecord step = game().story.stage.Where(test.event);
    EXPECT_TRUE(ApplyObj(game(), step.thing, step.place)) << test.event;
  }
}

TEST_F(StreetTest, WhatIsLetGoBesideItsPlaceIsTold) {
  StartIn("featshall1", "use_powerbutton1", "travelmap1");
  // The middle of the whole close-up is beside the button's own place. The drop counts as handled
  // because a remark is said, and the item stays in the bag.
  game().scene.PointerMove(MiddleOf(game(), "zz_travelmap1"));
  EXPECT_TRUE(DropItem(game(), "inv_powerbutton1"));
  Rest();
  EXPECT_EQ(Said(game()), "bbt_travelmap1_use_powerbutton1");
  EXPECT_EQ(CountInBag(game(), "inv_powerbutton1"), 1);
}

// In a game without remarks nothing is told apart by its silence.
TEST_F(StreetTest, WithoutRemarksEverythingTaps) {
  StartIn("street1", "use_powder1", "cashier1");
  // The mode is changed after the start, when the record is there. The remark for the object is
  // still found, but saying it reports false.
  game().record.kx_global["gamemode"] = 2;
  game().scene.PointerMove(MiddleOf(game(), "spr_cashier1_mechanicalarm1"));
  EXPECT_NE(WhatIsMeant(game()).remark, "");
  EXPECT_FALSE(SayWhatIsHere(game()));
}

// A press on what is shut is answered by what would open it, and is nearest.
TEST_F(StreetTest, WhatIsShutSaysWhatWouldHelp) {
  const struct {
    const char *room, *zone, *event, *pressed, *answer;
    // An offset from the middle of the pressed object, left out where the middle will do. The
    // first case uses it to press the door away from its keyhole.
    Point beside;
  } cases[] = {
      // All of the bureau's door speaks for its keyhole.
      {"attic1", "secretaire1", "use_keyg1", "zz_secretaire1", "bbt_secretaire1_use_keyg1", {-140, -48}},
      {"attic1", "dollhouse1", "use_window1", "spr_dollhouse1_door_1", "bbt_dollhouse1_use_window1"},
      {"street1", "theaterdoors1", "use_joymask1", "obj_theaterdoors1_lock", "bbt_theaterdoors1_lock"},
      {"street1", "cashier1", "use_powder1", "spr_cashier1_mechanicalarm1", "bbt_cashier1_use_powder1"},
      {"museum1", "hallentrance1", "use_code1", "obj_hallentrance1_button_6", "bbt_hallentrance1_use_code1"},
      {"theaterhall1", "theaterbox1", "use_cord1", "anm_theaterbox1_curtain", "bbt_theaterbox1_use_cord1"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.pressed);
    std::filesystem::remove_all(folder.path());
    // The struct names the zone before the event, but StartIn takes the event first.
    StartIn(test.room, test.event, test.zone);
    game().interface.key_tasks.PutAside();  // the attic's first
    Rest();
    EXPECT_EQ(AnswerTo(test.pressed, test.beside), test.answer);
  }
}
