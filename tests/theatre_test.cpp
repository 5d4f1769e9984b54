#include "room_player.h"
#include "runtime/json.h"

class TheatreTest : public RoomPlayer {
 protected:
  void PlayUntil(const std::string& event) {
    for (const ProgressRow& row : std::vector<ProgressRow>(game().progress_names)) {
      if (row.event == event) return;
      if (CanPlay(row)) Play(row.event);
    }
  }
};

// Who leaves in the middle of her song finds her playing when the box is opened again.
TEST_F(TheatreTest, TheMarionetteWaitsForHerSpectator) {
  StartIn("theaterhall1");
  Play("get_cord1");
  EnterCloseUp(game().story.hints.Find("use_cord1"));
  DragItem("inv_cord1", "obj_theaterbox1_use_cord1");
  Run(5);
  EXPECT_TRUE(game().progress.IsEventDone("use_cord1"));
  EXPECT_FALSE(game().progress.IsEventDone("see_theaterbox1_marionette1"));

  app->Close();
  Start();
  Rest();
  EXPECT_TRUE(game().scene.HasObject("anm_theaterbox1_marionette1"));
  Press("gzz_theaterhall1_theaterbox1");
  Rest();
  EXPECT_TRUE(game().progress.IsEventDone("see_theaterbox1_marionette1"));
  EXPECT_FALSE(game().scene.HasObject("anm_theaterbox1_marionette1"));
}

// One press turns each of its three pages, the next one puts it away.
TEST_F(TheatreTest, TheNoteIsLeafedThrough) {
  StartIn("theaterhall1");
  const std::string note = "spr_stand1_note";
  for (int reading = 1; reading <= 2; ++reading) {
    Press("gzz_theaterhall1_stand1");
    Rest();
    Press(note);
    Rest();
    for (int page = 1; page <= 3; ++page) {
      const auto depth = [&](int number) {
        return game().scene[note + "_big_" + std::to_string(number)]->depth;
      };
      EXPECT_GT(depth(page), depth(page % 3 + 1)) << "page " << page << " lies on top";
      if (reading == 2) break;  // the zone is left with the note open
      Press(note + "_big");
      Rest();
    }
    if (reading == 1) {
      EXPECT_TRUE(game().story.notes.IsOpen());
      Press(note + "_big");
      Rest();
    }
    game().zones.CloseSubRoom();
    Rest();
    EXPECT_FALSE(game().story.notes.IsOpen());
  }
}

// The board takes the bulbs when all four are there, not before.
TEST_F(TheatreTest, TheLightsWantAllTheirBulbs) {
  StartIn("theaterhall1");
  DragItem("inv_lightbulb1", "gzz_theaterhall1_orchestrapit1");
  Rest();
  EXPECT_FALSE(game().zones.IsInSubRoom());
  PlayUntil("use_lightbulb1");
  LeaveCloseUp();
  DragItem("inv_lightbulb1", "gzz_theaterhall1_orchestrapit1");
  Rest();
  EXPECT_EQ(game().zones.GetCurrentSubRoom(), "zz_orchestrapit1");
}

// The notes on the stand can still be read, but it doesn't twinkle for them.
TEST_F(TheatreTest, WhatIsEmptiedCallsNobody) {
  for (const auto& [event, twinkles] : {std::pair{"get_pretzel1_4", true}, {"use_cylinder1", false}}) {
    StartIn("theaterhall1", event);
    EXPECT_EQ(game().scene.HasObject("gfx_theaterhall1_stand1"), twinkles) << event;
    EXPECT_TRUE(game().scene.HasObject("gzz_theaterhall1_stand1"));
    app->Close();
  }
}
