#include "level3_player.h"
#include "runtime/json.h"

using Level3RoomsTest = EveryRoomTest<Level3Player>;
TEST_P(Level3RoomsTest, CanBePlayedInTheOrderOfTheHints) { PlayInTheOrderOfTheHints(); }
TEST_P(Level3RoomsTest, CanBePlayedInAnyOrder) { PlayInManyOrders(); }
INSTANTIATE_TEST_SUITE_P(Level3, Level3RoomsTest, EveryRoomOf("level3"), NameOfRoom);

using Level3Test = Level3Player;

// Mother is heard wherever the player is, and once at each threshold.
TEST_F(Level3Test, TheCameoCallsAndGives) {
  StartIn("hut3");
  const auto glows = [this] { return game().scene["anm_int_button_skull_active"]->opacity > 0; };
  EXPECT_TRUE(glows());
  Press("gzz_hut3_booth3");
  Rest();
  Press("obj_int_button_skull");
  Rest();
  EXPECT_FALSE(game().zones.IsInSubRoom());
  EXPECT_TRUE(game().progress.IsEventDone("dlg_level3_inv_mother3_1"));
  EXPECT_TRUE(FindPoint("inv_pawprint3"));
  EXPECT_FALSE(glows());

  app->Close();
  Start();
  Rest();
  EXPECT_FALSE(glows()) << "she doesn't say it twice";
  EXPECT_TRUE(FindPoint("obj_int_button_skull")) << "but the cameo is there";
}

// The sun keeps its place between visits, and can't leave its sky.
TEST_F(Level3Test, TheSunIsSentByItsRays) {
  StartIn("hut3", "use_sunkey3");
  Play("use_sunkey3");
  const auto enter = [this] { EnterCloseUp(game().story.stage.Where("win_firewood3")); };
  const auto sun = [this] { return game().scene["spr_firewood3_sun"]->position; };
  enter();
  for (int i = 0; i < 4; ++i) PressRay("1");
  EXPECT_EQ(sun(), (Point{-25, -110})) << "the sky ends there";

  app->Close();
  Start();
  Rest();
  enter();
  EXPECT_EQ(sun(), (Point{-25, -110}));
  Press("obj_int_button_reset");
  Rest();
  EXPECT_EQ(sun(), (Point{-25, -40}));
  for (const char* ray : {"6", "4", "3"}) PressRay(ray);
  EXPECT_TRUE(game().progress.IsEventDone("win_firewood3"));
}

// The right thing for a place that can't be reached yet, and the other dent of the bowl that wants it.
TEST_F(Level3Test, NothingIsRefusedInSilence) {
  const auto drop = [this](const std::string& item, const std::string& place) {
    game().scene.PointerMove(MiddleOf(game(), place));
    const Action let_go = game().scene.Find(item)->on.drop;  // it may be used up
    let_go();
    Run(0.5);
    return game().interface.blackbartext.IsShown() ? Said(game()) : "";
  };
  StartIn("hut3", "use_mat3");
  EXPECT_EQ(drop("inv_crown3", "gzz_hut3_firewood3"), "bbt_hut3_use_mat3");
  StartIn("basement3", "use_spell3");
  EnterCloseUp(game().story.stage.Where("use_artifact3"));
  EXPECT_EQ(drop("inv_artifact3", "obj_magicbowl3_use_livingwater3"), "");
  EXPECT_EQ(game().story.stage.under_way(), "use_artifact3") << "it is one bowl";
}

// The other page of the book, the far end of the basin, and the horse himself.
TEST_F(Level3Test, WhatPlainlyWantsAThingTakesIt) {
  const struct {
    const char *room, *event, *item, *dropped_on;
  } cases[] = {{"basement3", "use_leaf3", "inv_leaf3", "obj_lectern3_page"},
               {"basement3", "use_cup3", "inv_cup3", "obj_waterbreaker3_basin"},
               {"barn3", "use_hay3", "inv_hay3", "anm_stable3_horse_static_1"}};
  for (const auto& test : cases) {
    std::filesystem::remove_all(folder.path());
    StartIn(test.room, test.event);
    EnterCloseUp(game().story.stage.Where(test.event));
    game().scene.PointerMove(MiddleOf(game(), test.dropped_on));
    const Dropped dropped = WhereItGoes(game(), test.item);
    EXPECT_TRUE(dropped.taken_by && dropped.taken_by->event == test.event) << test.event;
  }
}

// An open item takes a part wherever it is let go, but not on the place of another part, fitted or not.
TEST_F(Level3Test, PartsOfAnItemKeepToTheirPlaces) {
  const std::string cane = "obj_deploy_inv_magiccane3_use_", book = "obj_deploy_inv_closedspellbook3_use_";
  const struct {
    std::string event, dropped_on;
    bool is_taken;
  } cases[] = {{"use_talentstone3", cane + "talentstone3", true},
               {"use_talentstone3", "deploy_inv_magiccane3", true},
               {"use_talentstone3", "anm_deploy_inv_magiccane3_use_goodstone3", true},
               {"use_goodstone3", cane + "talentstone3", false},
               {"use_rubydrop3", "anm_deploy_inv_closedspellbook3_use_sapphireeye3", true},
               {"use_sapphireeye3", book + "rubydrop3", false},
               {"use_sapphireeye3", book + "sapphireeye3", true}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.event + " on " + test.dropped_on);
    std::filesystem::remove_all(folder.path());
    StartIn("basement3", test.event);
    const HintRecord step = game().story.stage.Where(test.event);
    EnterCloseUp(step);
    game().scene.PointerMove(MiddleOf(game(), test.dropped_on));
    DropItem(game(), step.thing);
    EXPECT_EQ(game().story.stage.under_way() == test.event, test.is_taken);
  }
}

// A thing that is let go on another's place, or on none, isn't used, and Anna speaks of where it belongs; or
// of what she sees there, where two are alike.
TEST_F(Level3Test, WhatMissesItsPlaceHearsWhereItBelongs) {
  const struct {
    const char *before, *event, *dropped_on, *answer;
  } cases[] = {{"use_brokenheart3", "use_wreath3", "obj_labyrinth3_use_brokenheart3",
                "labyrinth3_use_brokenheart3_wreath3"},
               {"use_tray3", "use_tray3", "obj_hatch3_lamp", "hatch3_use_tray3"},
               {"use_goodstone3", "use_goodstone3", "obj_deploy_inv_magiccane3_use_talentstone3",
                "deploy_inv_magiccane3_use_talentstone3"},
               {"use_silverturtle3", "use_silverturtle3", "obj_gardenturtle3_use_goldenturtle3",
                "gardenturtle3_use_goldenturtle3"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.event);
    std::filesystem::remove_all(folder.path());
    StartIn(test.event == std::string("use_tray3") ? "hut3" : "privateplot3", test.before);
    const HintRecord step = game().story.stage.Where(test.event);
    EnterCloseUp(step);
    game().scene.PointerMove(MiddleOf(game(), test.dropped_on));
    DropItem(game(), step.thing);
    EXPECT_EQ(game().story.stage.under_way(), "");
    EXPECT_EQ(Said(game()), std::string("bbt_") + test.answer);
  }
}

// What comes too early is told what is still missing, in words about itself.
TEST_F(Level3Test, AThingThatComesTooEarlyIsSpokenOf) {
  const struct {
    const char *room, *event, *place, *item, *answer;
  } cases[] = {{"hut3", "use_spray3", "hatch3_use_tray3", "tray3", "hatch3_use_spray3_tray3"},
               {"basement3", "use_crane3", "waterbreaker3_use_cup3", "cup3", "waterbreaker3_use_crane3_cup3"},
               {"workshop3", "use_firesphere3_1", "oven3_use_carcass3_2", "carcass3",
                "oven3_use_firesphere3_1_carcass3"},
               {"hut3", "use_barrette3", "deploy_inv_ponytail3_use_magnet3", "magnet3",
                "deploy_inv_ponytail3_use_barrette3_magnet3"},
               {"hut3", "use_boards3", "deploy_inv_ladderframe3_use_step3", "step3",
                "deploy_inv_ladderframe3_use_boards3_step3"},
               {"hut3", "use_chandelierdetail3", "deploy_inv_chandelierbase3_use_candle3", "candle3",
                "deploy_inv_chandelierbase3_use_chandelierdetail3_candle3"}};
  for (const auto& test : cases) {
    std::filesystem::remove_all(folder.path());
    StartIn(test.room, test.event);
    EXPECT_EQ(WhatComesFirst(game(), std::string("obj_") + test.place, std::string("inv_") + test.item),
              std::string("bbt_") + test.answer);
  }
}

// The story's last film leads into the credits; whoever closes the window during it sees it again.
TEST_F(Level3Test, TheStoryEndsInTheCredits) {
  StartIn("privateplot3", "win_mgchanges3");
  game().progress.SetEventDone("win_mgchanges3");
  app->Close();
  for (int visit = 1; visit <= 2; ++visit) {
    Start();
    Run(5);
    EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "vid_privateplot3_outro3");
    if (visit == 1) app->Close();
  }
  const Object& caption = *game().scene.Find("txt_int_dialog_video_subtitle");
  Run(62);
  EXPECT_EQ(app->strings.Format(caption.text.id, caption.text.params), '"' + app->profiles.Current() + ".\"");
  EXPECT_EQ(caption.opacity, 1);
  Run(20);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_credits");
  EXPECT_TRUE(game().record.kx_global["complete_all_progress"].contains("main_game"));
}

// What was half done in the garden is there again, and what is in order stays so.
TEST_F(Level3Test, TheStoneTurtlesWalkHome) {
  const auto place = [this](int turtle) {
    return game().scene["obj_gardenturtle3_item_" + std::to_string(turtle)]->position;
  };
  StartIn("privateplot3", "use_goldenturtle3");
  Play("use_goldenturtle3");
  PressUntil("win_gardenturtle3", "spr_gardenturtle3_item_", {"4", "1"});
  EXPECT_EQ(place(4), (Point{1, -27}));
  EXPECT_EQ(place(1), (Point{77, 114})) << "there is no way from here to there";
  app->Close();
  Start();
  Rest();
  EXPECT_EQ(place(4), (Point{1, -27}));
  EnterCloseUp(game().story.stage.Where("win_gardenturtle3"));
  PressUntil("win_gardenturtle3", "spr_gardenturtle3_item_", {"3", "1", "2", "4", "3", "1", "2", "3"});
  EXPECT_TRUE(game().progress.IsEventDone("win_gardenturtle3"));
  Press("spr_gardenturtle3_item_1");
  Rest();
  EXPECT_EQ(place(1), (Point{-174, 72}));
}

// Whoever presses what is shut, or a part of what wants something, is told what would help.
TEST_F(Level3Test, WhatIsInTheWaySaysWhy) {
  StartIn("hut3", "use_mat3");
  EXPECT_EQ(AnswerTo("gzz_hut3_hatch3"), "bbt_hut3_use_mat3") << "there is no way to it yet";

  StartIn("hut3", "use_spray3", "hatch3");
  EXPECT_EQ(AnswerTo("anm_hatch3_door_open"), "bbt_hatch3_cover");

  StartIn("basement3", "use_cup3", "magicbowl3");
  DragItem("inv_cup3", "obj_magicbowl3_use_elixir3");
  EXPECT_EQ(Said(game()), "bbt_magicbowl3_use_elixir3_cup3") << "it is empty, not wrong";

  StartIn("basement3", "use_carcass3_1");
  EXPECT_EQ(AnswerTo("anm_basement3_door_open"), "bbt_basement3_door");
  EXPECT_EQ(AnswerTo("obj_basement3_use_carcass3_1"), "bbt_basement3_use_carcass3_1");
}

// There is no way back from the garden, which needs the statue.
TEST_F(Level3Test, TheBrokenStatueIsNeverLeftInTheCellar) {
  class NoStatue : public QuietPlatform {
    Energy CheckEnergy(const std::string&, const std::string& action, const std::string&, bool) override {
      return action == "get_brokenstatue3" ? Energy::Refuses : Energy::Consents;
    }
    bool PortRequest(const std::string&, const std::string&, const std::string&) override { return false; }
  };
  StartIn("basement3", "get_purplepennant3");
  game().progress.EventRecord("get_brokenstatue3")["done"] = 0;
  app->Close();
  Start();
  Rest();
  app->platform = std::make_unique<NoStatue>();
  Play("get_purplepennant3");
  EXPECT_TRUE(game().progress.IsEventDone("get_brokenstatue3"));

  StartIn("privateplot3");
  game().progress.EventRecord("get_brokenstatue3") = {{"done", 0}, {"start", 0}, {"stays", true}};
  app->Close();
  Start();
  Rest();
  EXPECT_TRUE(FindPoint("inv_brokenstatue3")) << "left behind in an older game";
}
