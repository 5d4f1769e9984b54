/*
 * Presses hidden finds in the attic and other rooms, and checks what is recorded, what vanishes
 * and how the plaque behaves that comes in for each. FindsTest starts a game in the attic and
 * presses by name. Closing and starting again on the same folder shows what outlives a game. The
 * last test uses RoomPlayer instead, to begin in the middle of other chapters.
 */
#include "room_player.h"

class FindsTest : public GameTest {
 protected:
  void SetUp() override {
    Start();
    Run(90);
  }
  void Press(const std::string& object) {
    BotPointer(game()).BotTryObjClick(object);
    // Long enough for the plaque to be up, which the checks right after a press count on.
    Run(1.2);
  }
};

TEST_F(FindsTest, WhatIsFoundStaysFoundInEveryGame) {
  Press("spr_attic1_collect_1_1");
  EXPECT_TRUE(game().story.finds.IsGet("get_collect_1_1"));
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

  // Only the story is reset here, so the finds have to come back from what is kept beside it.
  app->record.ProgressReset("std");
  app->Close();
  Start();
  Run(90);
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_collect_1_1"));
  EXPECT_FALSE(game().scene.HasObject("spr_secretaire1_screensaver_1_1"));
}

// Whoever closes the window while a find still glitters has it all the same.
TEST_F(FindsTest, AFindIsKeptFromThePressOn) {
  // Not by Press, which would let 1.2 seconds pass: the window has to close after 0.3, in the
  // middle of the effect.
  BotPointer(game()).BotTryObjClick("spr_attic1_collect_1_1");
  Run(0.3);
  app->Close();
  Start();
  Run(90);
  EXPECT_TRUE(game().story.finds.IsGet("get_collect_1_1"));
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_collect_1_1"));
}

// Once there is a gallery, the plaque leads there, out of an open zone too, and the back key leads home.
TEST_F(FindsTest, ThePlaqueLeadsToItsGallery) {
  // A bare room under the gallery's name is enough for the plaque's button to have somewhere to
  // go.
  game().scene.MakeStored("rm_screensavers", Kind::Plain);
  game().modules["rm_screensavers"];
  Press("gzz_attic1_secretaire1");
  Press("spr_secretaire1_screensaver_1_1");
  Run(1);
  Press("obj_int_screensavers_button");
  Run(3);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_screensavers");
  EXPECT_EQ(game().record.kx_global["achievements"]["previous_room"], "rm_attic1");
  EXPECT_FALSE(game().interface.IsLocked());
  EXPECT_FALSE(game().scene["int_screensavers"]->visible);
  game().messages.Send("Application_Key", {{"key", kEscape}});
  Run(2);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_attic1");
}

TEST_F(FindsTest, OnlyTheCollectorsEditionHidesThem) {
  // Settings are read by Start, and SetUp has started one game already, so another is needed.
  settings["collectors"] = "0";
  Start();
  Run(90);
  EXPECT_FALSE(game().scene.HasObject("spr_attic1_collect_1_1"));
  EXPECT_FALSE(game().story.finds.IsGet("get_collect_1_1")) << "nothing was found";
}

// The notice comes in beside what the player is busy with: its button would lead him away.
TEST_F(RoomPlayer, ANoticeHidesNothingToPress) {
  const struct {
    const char *chapter, *room, *next, *zone, *find;
  } finds[] = {{"level1", "mysteryroom1", "get_gasbottle1", "picture1", "screensaver_1_6"},
               {"levelext", "office4", "win_desktop4", "desktop4", "screensaver_4_2"},
               {"levelext", "house4", "get_symbol4_3", "totem4", "screensaver_4_6"}};
  for (const auto& find : finds) {
    start = find.chapter;
    StartIn(find.room, find.next, find.zone);
    const std::string place = std::string("zz_") + find.zone;
    // A thing counts only if a press on its middle would hit that very thing. Whatever the notice
    // covered would drop out of the set.
    const auto in_reach = [&] {
      std::set<std::string> things;
      for (const std::string& name : Pressable(game().scene, place)) {
        const Object* const target = game().scene.PressTarget(MiddleOf(game(), name));
        if (target && target->name == name) things.insert(name);
      }
      return things;
    };
    std::set<std::string> before = in_reach();
    const std::string piece = std::string("spr_") + find.zone + "_" + find.find;
    // The find goes away with its press, so it is taken out of the set beforehand. Erasing must
    // remove exactly one name, which also proves that the find could be reached.
    ASSERT_EQ(before.erase(piece), 1u) << piece;
    Press(piece);
    Run(2.5);
    ASSERT_TRUE(game().story.finds.HasPlaque());
    EXPECT_EQ(in_reach(), before) << place;
    const Object& notice = *game().scene.Find("spr_int_screensavers_back");
    // The hit area is brought into layout coordinates first, so that it can be compared with the
    // reach of the scale.
    const Rect seen =
        Moved(game().scene.HitArea(notice), [&](Point at) { return game().scene.ToLayout(notice, at); });
    EXPECT_EQ(Overlap(seen, game().interface.scale_panel.Reach()).h, 0) << "the spell scale may slide in";
  }
  // This is still the plaque of the last round, in levelext.
  Press("obj_int_screensavers_button");
  Run(3);
  ASSERT_EQ(game().rooms.GetCurrentRoom(), "rm_screensavers");
  EXPECT_EQ(game().scene["int_scalepanel"]->opacity, 0) << "there it would hide an arrow";
}
