/*
 * Tests the hidden pieces that a player collects, and that they belong to the player rather than
 * to one game. Each test waits for the opening to pass, presses a piece and checks the scene, the
 * plaque and the stored record. Several then close and start again to see that a find is still
 * known and its object gone.
 */
#include "bot/bot_pointer.h"
#include "game_fixture.h"
#include "runtime/json.h"

class PiecesTest : public GameTest {
 protected:
  void SetUp() override {
    Start();
    Run(90);
  }
  // Waits long enough for a find to settle; a test that needs the moment before uses the pointer
  // itself.
  void Press(const std::string& object) {
    BotPointer(game()).BotTryObjClick(object);
    Run(1.2);
  }
};

TEST_F(PiecesTest, WhatIsFoundStaysFoundInEveryGame) {
  Press("spr_attic1_collect_1_1");
  EXPECT_TRUE(game().story.pieces.IsGet("get_collect_1_1"));
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_collect_1_1"));
  EXPECT_TRUE(game().scene["int_collectibles"]->visible);

  Press("gzz_attic1_secretaire1");
  Press("spr_secretaire1_screensaver_1_1");
  EXPECT_EQ(game().record.kx_global["screensavers"]["get_screensaver_1_1"]["idx"], 1);
  // One counter for each group of finds: the one numbered 1_1 goes to the first.
  EXPECT_EQ(game().record.kx_global["screensavers"]["count"], (Json{1, 0, 0, 0}));
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_secretaire1_screensaver_1_1"))
      << "nor its copy in the room";
  EXPECT_FALSE(game().interface.IsLocked());
  Run(1);
  EXPECT_FALSE(game().scene["int_collectibles"]->visible) << "one plaque at a time";
  Run(5);
  EXPECT_FALSE(game().scene["int_screensavers"]->visible);

  // Wipes the progress of the game, not the finds. It is done before closing, so that the next
  // start begins anew.
  app->record.ProgressReset("std");
  app->Close();
  Start();
  Run(90);
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_collect_1_1"));
  EXPECT_FALSE(game().scene.HasObject("spr_secretaire1_screensaver_1_1"));
}

// Whoever closes the window while a find still glitters has it all the same.
TEST_F(PiecesTest, AFindIsKeptFromThePressOn) {
  BotPointer(game()).BotTryObjClick("spr_attic1_collect_1_1");
  // Much shorter than the wait in Press, so the find must already be stored while it is still on
  // its way.
  Run(0.3);
  app->Close();
  Start();
  Run(90);
  EXPECT_TRUE(game().story.pieces.IsGet("get_collect_1_1"));
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_collect_1_1"));
}

// Once there is a gallery, the plaque leads there, out of an open zone too, and the back key leads home.
TEST_F(PiecesTest, ThePlaqueLeadsToItsGallery) {
  // An empty room and module stand in for the gallery, enough to be entered.
  game().scene.MakeStored("rm_screensavers", Kind::Plain);
  game().modules["rm_screensavers"];
  Press("gzz_attic1_secretaire1");
  Press("spr_secretaire1_screensaver_1_1");
  Run(1);
  Press("obj_int_screensavers_button");
  Run(3);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_screensavers");
  // The room left is remembered here; the back key needs it to return.
  EXPECT_EQ(game().record.kx_global["achievements"]["previous_room"], "rm_attic1");
  EXPECT_FALSE(game().interface.IsLocked());
  EXPECT_FALSE(game().scene["int_screensavers"]->visible);
  game().messages.Send("Application_Key", {{"key", kEscape}});
  Run(2);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_attic1");
}

TEST_F(PiecesTest, OnlyTheCollectorsEditionHidesThem) {
  // The setup has already started one game, so the setting takes effect with another start.
  settings["collectors"] = "0";
  Start();
  Run(90);
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_collect_1_1"));
  // A piece that was found is missing from the room as well, so the missing object alone would
  // prove nothing.
  EXPECT_FALSE(game().story.pieces.IsGet("get_collect_1_1")) << "nothing was found";
}
