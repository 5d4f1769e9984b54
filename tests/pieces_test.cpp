#include "bot/bot_pointer.h"
#include "game_fixture.h"

class PiecesTest : public GameTest {
 protected:
  void SetUp() override {
    Start();
    Run(90);
  }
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
  EXPECT_EQ(game().record.kx_global["screensavers"]["count"], (Json{1, 0, 0, 0}));
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_secretaire1_screensaver_1_1"))
      << "nor its copy in the room";
  EXPECT_FALSE(game().interface.IsLocked());
  Run(1);
  EXPECT_FALSE(game().scene["int_collectibles"]->visible) << "one plaque at a time";
  Run(5);
  EXPECT_FALSE(game().scene["int_screensavers"]->visible);

  app->record.ProgressReset("std");
  app->Close();
  Start();
  Run(90);
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_collect_1_1"));
  EXPECT_FALSE(game().scene.HasObject("spr_secretaire1_screensaver_1_1"));
}

TEST_F(PiecesTest, OnlyTheCollectorsEditionHidesThem) {
  settings["collectors"] = "0";
  Start();
  Run(90);
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_collect_1_1"));
  EXPECT_FALSE(game().story.pieces.IsGet("get_collect_1_1")) << "nothing was found";
}
