/*
 * Checks the pieces laid over the rooms: frames and their sizes, the caption, the popup, dialog
 * videos and the loading screen. The frame tests compute on a bare scene, while most others run a
 * small game's clock in short steps and look at what is shown at that moment. There the exact
 * times matter, because fades, reading time and the skip button's delay decide whether a press or
 * a new text takes effect.
 */
#include "interface/frame_grid.h"
#include "interface/loading_screen.h"
#include "runtime/json.h"
#include "small_game.h"
#include "story/story_video.h"

TEST(FrameGridTest, KeepsItsCorners) {
  const struct {
    const char* what;
    FrameGrid grid;
    std::array<float, 4> columns, rows;
    Rect hit;
  } cases[] = {
      {"raised to its least height",
       {.grid_w = 148, .grid_h = 25, .corner_w = 40, .corner_h = 24, .mid_w = 26, .mid_h = 2},
       {-74, -34, 34, 74},
       {-25, -1, 1, 25},
       {-74, -25, 148, 50}},
      {"an odd width, its own bottom row, off its centre",
       {.grid_w = 149,
        .grid_h = 58,
        .corner_w = 40,
        .corner_h = 29,
        .mid_w = 4,
        .mid_h = 2,
        .corner2_h = 27,
        .start_x = 24},
       {-50, -10, 58, 98},
       {-29, 0, 2, 29},
       {-74.5, -29, 149, 58}},
  };
  // The first frame asks for a height of 25 but gets 50, two corners of 24 and a middle of 2. The
  // second rounds half of 149 down to 74 and shifts the columns by 24, from -74 to -50, while the
  // area for presses keeps the full width and stays centred.
  for (const auto& test : cases) {
    SCOPED_TRACE(test.what);
    Scene scene;
    scene.Make("grd_box", Kind::Grid, "root");
    scene.Make("pnt_box_rgt_top", Kind::Plain, "root");
    FrameGridSet(scene, "box", test.grid);
    for (std::size_t i = 0; i < 16; ++i) {
      // The points go row by row, four to a row.
      EXPECT_EQ(scene["grd_box"]->grid[i], (Point{test.columns[i % 4], test.rows[i / 4]})) << "point " << i;
    }
    EXPECT_EQ(scene["grd_box"]->hit, test.hit);
    EXPECT_EQ(scene["pnt_box_rgt_top"]->position, (Point{test.hit.w / 2, -test.hit.h / 2}));
    EXPECT_EQ(scene.UnknownNames(), std::set<std::string>()) << "a frame needs only the anchors it uses";
  }
}

TEST(FrameGridTest, FollowsItsContent) {
  // The border is added before the bounds apply: 100 + 48 = 148 is raised to 200, 200 + 48 = 248
  // fits, and 400 + 48 = 448 is cut to 300. The fixed height overrides the content's 500.
  const FrameRules rules{.fixed_h = 150, .border_w = 48, .border_h = 100, .min_w = 200, .max_w = 300};
  const struct { float content, width; } cases[] = {{100, 200}, {200, 248}, {400, 300}};
  for (const auto& [content, width] : cases) {
    EXPECT_EQ(GetParamsForGrid(rules, {content, 500}), (Point{width, 150})) << content;
  }
  EXPECT_EQ(GetParamsForGrid({.min_w = 90, .max_w = 60}, {10, 10}).x, 60) << "the upper bound wins";
}

TEST(FrameGridTest, PutsObjectsSideBySide) {
  Scene scene;
  scene.Make("wide", Kind::Plain, "root").Size({100, 10});
  scene.Make("half", Kind::Plain, "root").Size({100, 10}).Scale(0.5f);
  // The scaled width counts: 100 + 50 - 10 = 140, so the row begins at -70. The first centre is
  // -70 + 50 = -20; the second object begins at 20 and has its centre at 45.
  SetObjectsCentered(scene, {"wide", "half"}, -10);
  EXPECT_EQ(scene["wide"]->position->x, -20);
  EXPECT_EQ(scene["half"]->position->x, 45);
}

class CaptionTest : public SmallGameTest {
 protected:
  BlackBarText& caption() { return game().interface.blackbartext; }
  float Opacity() { return game().scene["int_blackbartext"]->opacity; }
  Point Place() { return game().scene["txt_int_blackbartext"]->position; }
};

TEST_F(CaptionTest, GivesWayToTheNewest) {
  Begin();
  caption().Show("first");
  Run(0.4);
  caption().Show("second");
  Run(0.2);
  EXPECT_EQ(Said(game()), "first") << "it fades out before the next comes";
  // Takes the place of "second", which is still waiting and so is never seen.
  caption().Show("third");
  Run(0.15);
  EXPECT_EQ(Said(game()), "third");
  EXPECT_LT(Opacity(), 0.5f);
  Run(0.3);
  EXPECT_EQ(Opacity(), 1);

  caption().Show("fourth");
  caption().Hide();
  Run(1);
  EXPECT_EQ(Opacity(), 0) << "hiding also drops what was to come";
}

TEST_F(CaptionTest, IsPressedAwayEvenWhenLocked) {
  Begin();
  game().Lock(true);
  caption().Show("bbt");
  Run(0.2);
  Press(Place());
  EXPECT_TRUE(caption().IsShown()) << "still fading in";
  Run(0.2);
  Press(Place());
  EXPECT_FALSE(caption().IsShown());
  EXPECT_EQ(calls, Lines{}) << "the lock holds for the room";
  game().Lock(false);
  // No time has run since the caption was pressed away, so it is still fading at this very point,
  // and the press goes through to the room.
  Press(Place());
  EXPECT_EQ(calls.size(), 1u) << "a fading caption is in nobody's way";
}

TEST_F(CaptionTest, StandsClearOfWhatCanBeTakenAndGoesWithThat) {
  Begin();
  // Lies where the caption would otherwise stand, which therefore moves to the top until the key
  // is gone.
  game().scene.Make("spr_one_key", Kind::Plain, "rm_one").Position({512, 620}).Size({60, 60}).OnPress([] {});
  caption().Show("bbt");
  Run(0.4);
  EXPECT_LT(Place().y, 100);
  Press({512, 620});
  EXPECT_FALSE(caption().IsShown());
  game().scene["spr_one_key"].Delete();
  Run(0.4);
  caption().Show("bbt");
  EXPECT_GT(Place().y, 600);
}

class PopupTest : public SmallGameTest {
 protected:
  bool IsShown() { return game().scene["int_popup"]->visible; }
};

TEST_F(PopupTest, StaysOnTheScreenAndClearOfThePointer) {
  Begin();
  // The layout widens evenly on both sides, so x now runs from -171 to 1195.
  game().scene.SetLayoutWidth(1366);
  const struct {
    const char *where, *text;
    Point pointer, label;  // the smallest frame is 106 by 50
  } cases[] = {
      {"above the pointer", "spell", {512, 400}, {512, 355}},
      {"at the right edge", "spell", {1190, 400}, {1142, 355}},
      {"at the left edge", "spell", {-170, 400}, {-118, 355}},
      {"at the head", "spell", {512, 10}, {459, 55}},
      {"in the left corner", "spell", {-165, 10}, {-80, 55}},
      {"wherever the pointer is", "pop_one", {40, 40}, {512, 600}},
  };
  // The label's centre is 45 above the pointer, and half its width, 53, keeps it inside: 1195 - 53
  // = 1142 and -171 + 53 = -118. At the head it goes 45 below and to the left, 512 - 53 = 459; in
  // the corner there is no room for that, so it goes to the right.
  for (const auto& test : cases) {
    game().scene.PointerMove(test.pointer);
    game().interface.popup.PopupShow(test.text);
    Run(0.6);
    EXPECT_EQ(game().scene["int_popup"]->position, test.label) << test.where;
  }
}

TEST_F(PopupTest, WaitsForThePointerAndGoesWhenItWasRead) {
  Begin();
  Popup& popup = game().interface.popup;
  popup.PopupShow("pop_one");
  Run(0.3);
  popup.PopupHide();
  Run(0.6);
  EXPECT_FALSE(IsShown()) << "the pointer only passed by";
  popup.PopupShow("pop_one");
  // Nobody hides it this time: it is still there after 2.2 seconds and gone by 2.7.
  Run(2.2);
  EXPECT_TRUE(IsShown());
  Run(0.5);
  EXPECT_FALSE(IsShown());
}

class VideoTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    for (const char* name : {"vid_one", "vid_two"}) {
      game().scene.MakeStored(name, Kind::Clip).Get()->play.seconds = 4;
    }
  }
  void Play(const std::string& video) {
    PlayDialogVideo(game(), video,
                    [this, video](bool skipped) { Note(video, skipped ? "skipped" : "ended"); });
  }
  void PressSkip() {
    const Object* const button = game().scene.Find("obj_int_dialog_video_skip");
    Press(game().scene.ToLayout(*button, {-5, 0}));
  }
};

TEST_F(VideoTest, EndsOnce) {
  Play("vid_one");
  for (int i = 0; i < 23; ++i) {  // the button takes presses 2.4 seconds after the beginning
    Run(0.1);
    PressSkip();
  }
  // Together with the 2.3 seconds of the loop this makes 4.0, the clip's full length.
  Run(1.7);
  EXPECT_EQ(calls, Lines{"4.0 vid_one ended"}) << "neither skipped nor a press on the room";
  // A late skip must not call back a second time.
  game().interface.dialog_video.SkipClick();
  Run(1);
  EXPECT_EQ(calls.size(), 1u);
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "");
}

TEST_F(VideoTest, IsSkippedOnce) {
  game().Lock(true);
  Play("vid_one");
  // Just past the 2.4 seconds from which the button takes presses. The five seconds further down
  // go beyond the clip's natural end, which must not be reported as well.
  Run(2.5);
  PressSkip();
  PressSkip();
  Run(5);
  EXPECT_EQ(calls, Lines{"2.5 vid_one skipped"});
}

TEST_F(VideoTest, IsFollowedByTheNextAtOnce) {
  // The second video is started from within the callback of the first, so the player must have
  // finished with the old one before calling, or it would clear the new one away.
  PlayDialogVideo(game(), "vid_one", [this](bool) { Play("vid_two"); });
  Run(4.7);
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "vid_two");
  EXPECT_TRUE(game().scene.IsOnScreen(*game().scene.Find("vid_two")));
  EXPECT_EQ(game().scene["int_dialog_video"]->opacity, 1);
  Run(3.5);
  EXPECT_EQ(calls, Lines{"8.0 vid_two ended"});
}

TEST_F(VideoTest, AMissingOneDoesNotHoldUpTheStory) {
  Play("vid_none");
  // The callback comes with the next run of the clock, not from inside Play.
  EXPECT_EQ(calls, Lines{}) << "not before the caller is ready";
  Run(0.1);
  EXPECT_EQ(calls.size(), 1u);
}

TEST_F(GameTest, TheLoadingScreenTurnsSteadily) {
  Start();
  LoadingScreen loading(*app);
  EXPECT_TRUE(loading.scene.IsOnScreen(*loading.scene.Find("spr_int_loading_circle")));
  // Half a second is a quarter turn towards negative angles, so the fourth step is back at 0. The
  // remainder makes whole turns count as none.
  for (const float quarters : {1.0f, 2.0f, 3.0f, 0.0f, 1.0f}) {
    loading.scene.Advance(0.5);
    EXPECT_NEAR(
        std::remainder(loading.scene["spr_int_loading_circle"]->rotation + quarters * M_PI / 2, 2 * M_PI), 0,
        0.01);
  }
}
