#include "levelext_player.h"
#include "runtime/json.h"

using LevelExtRoomsTest = EveryRoomTest<LevelExtPlayer>;
TEST_P(LevelExtRoomsTest, CanBePlayedInTheOrderOfTheHints) { PlayInTheOrderOfTheHints(); }
TEST_P(LevelExtRoomsTest, CanBePlayedInAnyOrder) { PlayInManyOrders(); }
INSTANTIATE_TEST_SUITE_P(LevelExt, LevelExtRoomsTest, EveryRoomOf("levelext"), NameOfRoom);

// Whoever casts the last spell at once needn't press the slips of the task away first.
class LastSpellTest : public LevelExtPlayer {};
TEST_F(LastSpellTest, EndsTheChapterByItself) {
  StartIn("apartment4", "get_symbol4_8");
  Press("spr_apartment4_symbol4_8");
  Run(7);  // it flies into the scale
  ASSERT_TRUE(game().interface.key_tasks.IsOpen());
  DragItem("obj_int_scalepanel_scale_button_4", "obj_apartment4_use_spell4_4");
  Run(6);
  EXPECT_FALSE(game().interface.dialog_video.GetDialogVideoActive().empty());
}

// What was open was kept by other names in earlier versions.
class EarlierGamesTest : public LevelExtPlayer {};
TEST_F(EarlierGamesTest, ComeBackAsTheyWere) {
  StartIn("lane4", "win_vending4ho");
  const Json open{{"done", 1}};
  const auto come_back = [this](const char* scene) {
    game().record.Common("ext")["currentroom"] = scene;
    app->SaveRecord();
    Start();
    Run(2);
  };
  game().progress.EventRecord("opn_lane4").erase("vending4");
  game().progress.EventRecord("opn_lane4")["vending4_3"] = true;
  come_back("rm_lane4");
  EXPECT_FALSE(game().scene.HasObject("obj_vending4_3"));
  EXPECT_TRUE(game().scene.HasObject("obj_vending4_4"));

  game().progress.EventRecord("win_hosecrets4") = {
      {"start", 1}, {"done", 0}, {"found", Json::array()}, {"unmark", {{"obj_5", {{"cuckoo", open}}}}}};
  come_back("ho_hosecrets4");
  EXPECT_FALSE(game().scene.HasObject("obj_hosecrets4_cuckoo"));
  EXPECT_TRUE(game().scene.HasObject("obj_hosecrets4_drag_1"));
}

// A sign takes seconds to land on the scale, and whoever knows that there are two goes for the other
// meanwhile.
class SignsTest : public LevelExtPlayer {};
TEST_F(SignsTest, APressDuringTheFlightIsAnsweredWhenItHasLanded) {
  StartIn("apartment4", "get_symbol4_7");
  Press("spr_apartment4_symbol4_7");
  Run(1);
  BotPointer(game()).BotMouseClick(MiddleOf(game(), "spr_apartment4_symbol4_8"));
  Run(1);
  EXPECT_FALSE(game().progress.IsEventDone("get_symbol4_7"));
  Run(12);
  EXPECT_TRUE(game().progress.IsEventDone("get_symbol4_8"));

  // It was the last thing in its close-up, which goes first.
  std::filesystem::remove_all(folder.path());
  StartIn("house4", "get_symbol4_5", "globe4");
  Reach("inv_fishskeleton4");
  Press("spr_globe4_symbol4_5");
  Run(1);
  BotPointer(game()).BotMouseClick(MiddleOf(game(), "inv_fishskeleton4"));
  Run(8);
  EXPECT_EQ(game().zones.GetCurrentSubRoom(), "");
  EXPECT_EQ(game().interface.deploy_inv.GetCurrentName(), "deploy_inv_fishskeleton4");
}

// Two gems have their settings side by side in one lid, less than a hand's breadth apart.
class SecretsTest : public LevelExtPlayer {};
TEST_F(SecretsTest, AGemFitsItsOwnSettingOnly) {
  StartIn("auditorium4", "win_hosecrets4");
  Json found = Json::array();
  for (int i = 1; i <= 10; ++i) {
    const std::string thing = "obj_" + std::to_string(i);
    found.push_back({{"task", thing}, {"object", "spr_hosecrets4_" + thing}});
  }
  game().progress.EventRecord("win_hosecrets4") = {{"start", 1}, {"done", 0}, {"found", found}};
  game().record.Common("ext")["currentroom"] = "ho_hosecrets4";
  app->SaveRecord();
  Start();
  Run(3);
  game().zones.GotoSubRoom("zz_table");
  Run(1);
  const struct {
    const char *gem, *setting;
    bool fits;
  } drops[] = {{"drag_4", "drag_2", false},
               {"drag_2", "drag_3", false},
               {"drag_3", "drag_2", false},
               {"drag_2", "drag_2", true}};
  for (const auto& drop : drops) {
    const std::string gem = std::string("spr_hosecrets4_") + drop.gem;
    BotPointer player(game());
    player.BotMouseDown(MiddleOf(game(), gem));
    const Point to = MiddleOf(game(), std::string("obj_hosecrets4_") + drop.setting);
    player.BotMouseMove(to);
    Run(0.2);
    player.BotMouseUp(to);
    Run(2);
    EXPECT_EQ(game().scene.HasObject(gem), !drop.fits) << drop.gem << " on " << drop.setting;
  }
}

class PlanetsTest : public LevelExtPlayer {};
TEST_F(PlanetsTest, WantTheWholeComet) {
  StartIn("house4", "get_comet4_4");
  game().rooms.GotoRoom("mg_mguniverse4");
  Run(3);
  DragItem("inv_comet4", "obj_mguniverse4_use_comet4");
  Run(0.5);
  EXPECT_FALSE(game().progress.IsEventDone("use_comet4"));
  EXPECT_EQ(Said(game()), "bbt_pieces_missing");
}

// In a thing of the bag, too, a press is told what is missing there, and a thing that comes too early what is
// done before.
class KiteTest : public LevelExtPlayer {};
TEST_F(KiteTest, SaysWhatIsMissingAndWhatComesFirst) {
  StartIn("office4", "clk_fasteners4");
  Press("inv_brokenkite4");
  Run(2);
  const std::string cushion = "obj_deploy_inv_brokenkite4_use_needle4";
  EXPECT_EQ(AnswerTo(cushion), "bbt_deploy_inv_brokenkite4_use_needle4");
  EXPECT_EQ(WhatComesFirst(game(), cushion), "bbt_deploy_inv_brokenkite4_clk_fasteners4");
}

// A way that is still closed is pressed where it will be.
class DenTest : public LevelExtPlayer {};
TEST_F(DenTest, SaysWhatOpensItsWays) {
  StartIn("den4", "use_shackles4");
  EXPECT_EQ(AnswerTo("gzz_den4_ottoman4"), "bbt_den4_see_den4_cancellation4");
  EXPECT_EQ(AnswerTo("gmg_den4_mgway4"), "bbt_den4_see_den4_change4");
}

// One goes from the film into the corridors, and not by way of the den.
TEST_F(DenTest, IsDarkOnceItHasBeenLeft) {
  StartIn("den4", "dlg_den4_richard4_2");
  for (int press = 0; press < 60 && game().rooms.GetCurrentRoom() == "rm_den4"; ++press) {
    BotPointer(game()).BotMouseClick(kDesignCentre);
    Run(0.5);
    const float light = game().scene["rm_den4"]->tint.r;
    EXPECT_TRUE(light == 0 || !game().progress.IsEventDone("see_den4_change4"));
  }
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "mg_mgway4");
}

// --- The window on Eleanor's desk

TEST(PanesTest, AreWonWithNoTwoAlikeSideBySide) {
  Panes panes{.items = Panes::kSolution};
  EXPECT_TRUE(panes.IsWon());
  panes.items[2] = panes.ColourOf(6);  // they touch at a corner only
  EXPECT_FALSE(panes.IsWon());
  EXPECT_TRUE(panes.TouchesItsLike(3) && panes.TouchesItsLike(6));
  EXPECT_FALSE(panes.TouchesItsLike(7));
  panes = {.items = Panes::kSolution};
  panes.items[6] = 0;
  EXPECT_FALSE(panes.IsWon()) << "one is still bare";
  EXPECT_TRUE(panes.IsSound());
}

// Its dial has three turns. Whoever presses on has opened it, and no more.
class SafeTest : public LevelExtPlayer {};
TEST_F(SafeTest, QuickPressesEndWithTheWin) {
  StartIn("office4", "win_safe4", "safe4");
  const Point dial = MiddleOf(game(), "obj_safe4_mmg");
  for (int press = 0; press < 5; ++press) {
    BotPointer(game()).BotMouseClick(dial);
    Run(0.21);
  }
  Rest();
  EXPECT_TRUE(game().progress.IsEventDone("win_safe4"));
  EXPECT_EQ(game().zones.GetCurrentSubRoom(), "zz_safe4");
}
