/*
 * Checks the order of keys of a lock, first in Code alone and then in the museum, where hints and
 * lamps show how far it has come. Other tests carry a portrait to its place and take an apple.
 * Level1Player starts the story just before a given event and offers the presses.
 */
#include "level1_player.h"
#include "runtime/json.h"
#include "story/puzzles/input_code.h"

using MuseumTest = Level1Player;

TEST(CodeTest, WantsOneOrder) {
  struct Case {
    std::vector<int> order, pressed;
    // The place in the order of the next key, counted from 1; one more than the length when it is
    // won.
    int due;
  };
  // A wrong key goes back to 1 and is itself lost: after 4, 6, 4 the next due is 1, and only
  // another 4 makes it 2.
  for (const Case& want : std::vector<Case>{{{4, 6, 7, 11, 1}, {4, 6, 7, 11, 1}, 6},
                                            {{4, 6, 7, 11, 1}, {4, 6, 7, 11}, 5},
                                            {{4, 6, 7, 11, 1}, {4, 6, 4}, 1},  // not the first of a new try
                                            {{4, 6, 7, 11, 1}, {4, 6, 4, 4}, 2},
                                            {{4, 6, 7, 11, 1}, {4, 4}, 1},
                                            {{4, 6, 7, 11, 1}, {2}, 1},
                                            {{2, 2, 1}, {2, 2, 1}, 4}}) {  // the same button twice
    Code code{want.order};
    for (const int button : want.pressed) code.Press(button);
    EXPECT_EQ(code.value, want.due) << testing::PrintToString(want.pressed);
    // Five keys are done when 6 is due.
    EXPECT_EQ(code.IsWon(), want.due > int(want.order.size()));
  }
}

TEST_F(MuseumTest, TheLockIsFoundAsItWasLeft) {
  StartIn("museum1", "win_hallentrance1");
  EnterCloseUp(game().story.stage.Where("win_hallentrance1"));
  const auto next = [this] { return game().story.hints.Find("win_hallentrance1").place; };
  EXPECT_EQ(next(), "obj_hallentrance1_button_4");
  PressKey(4);
  PressKey(6);
  EXPECT_EQ(next(), "obj_hallentrance1_button_7");

  app->Close();
  Start();
  Rest();
  EnterCloseUp(game().story.stage.Where("win_hallentrance1"));
  // The two right keys were recorded, so the third is still the next one.
  EXPECT_EQ(next(), "obj_hallentrance1_button_7");
  EXPECT_GT(game().scene["anm_hallentrance1_lamp_2"]->play.position, 0) << "the lamps come back lit";
  // Here 7 was due, so even the first key of the order counts as wrong.
  PressKey(4);
  EXPECT_EQ(next(), "obj_hallentrance1_button_4");
  EXPECT_EQ(game().scene["anm_hallentrance1_lamp_1"]->play.position, 0) << "a wrong key puts them out";
}

TEST_F(MuseumTest, TheLockKeepsUpWithQuickFingers) {
  StartIn("museum1", "win_hallentrance1");
  EnterCloseUp(game().story.stage.Where("win_hallentrance1"));
  for (const int key : {4, 6, 7, 11, 1}) {
    Press("obj_hallentrance1_button_" + std::to_string(key));
    // Too short for a rest between keys: the five follow within a second, and none may be lost.
    Run(0.15);
  }
  Rest();
  EXPECT_TRUE(game().progress.IsEventDone("win_hallentrance1"));
}

// It stays where it is let go, but never under a button, and only its own place takes it.
TEST_F(MuseumTest, ThePortraitIsCarriedAlongTheWall) {
  StartIn("museum1", "win_wall1");
  for (const Point to : {Point{900, 330}, Point{500, 760}, Point{-100, 20}}) {
    CarryPortrait(to);
    EXPECT_FALSE(game().progress.IsEventDone("win_wall1"));
    // It can still be grasped after being let go, even where it was carried beyond the left edge.
    EXPECT_TRUE(FindPoint("anm_museum1_use_portrait1")) << to.x << " " << to.y;
  }
  CarryPortrait({690, 250});
  EXPECT_TRUE(game().progress.IsEventDone("win_wall1"));
  EXPECT_TRUE(FindPoint("gzz_museum1_secretdoor1"));
}

TEST_F(MuseumTest, TheTeacupComesWithTheApple) {
  StartIn("museum1", "get_preciousapple1");
  Play("get_preciousapple1");
  // Only the apple was asked for; the cup must have come along.
  EXPECT_TRUE(game().progress.IsEventDone("get_cup1_1"));
}
