#include "level2_player.h"

using Level2RoomsTest = EveryRoomTest<Level2Player>;
TEST_P(Level2RoomsTest, CanBePlayedInTheOrderOfTheHints) { PlayInTheOrderOfTheHints(); }
TEST_P(Level2RoomsTest, CanBePlayedInAnyOrder) { PlayInManyOrders(); }
INSTANTIATE_TEST_SUITE_P(Level2, Level2RoomsTest, EveryRoomOf("level2"), NameOfRoom);

// What would come along with a use comes also without energy, but for a few things, which stay to be taken.
class TiredTest : public Level2Player {};
TEST_F(TiredTest, SomeThingsStayWhereTheyLie) {
  class NoPickUps : public QuietPlatform {
    Energy CheckEnergy(const std::string& kind, const std::string&, const std::string&, bool) override {
      return kind == "get" ? Energy::Refuses : Energy::Consents;
    }
    bool PortRequest(const std::string&, const std::string&, const std::string&) override { return false; }
  };
  const struct {
    const char *room, *item, *use;
    bool comes;
  } cases[] = {{"townsquare2", "get_berries2", "use_ticket2", false},
               {"performanceplace2", "get_magnet2", "use_cracker2", false},
               {"trophyroom2", "get_brokencrossbow2", "use_bookkey2", true}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.item);
    std::filesystem::remove_all(folder.path());
    StartIn(test.room, test.use);
    game().progress.EventRecord(test.item)["done"] = 0;
    app->Close();
    Start();
    Run(3);
    Rest();
    app->platform = std::make_unique<NoPickUps>();
    Play(test.use);
    EXPECT_EQ(game().progress.IsEventDone(test.item), test.comes);
    app->platform = std::make_unique<QuietPlatform>();
    if (!test.comes) Play(test.item);
  }
}

// The kiosk takes what is dropped beside it, but not what is held out to the girl there.
using SquareTest = Level2Player;
TEST_F(SquareTest, WhoeverStandsThereIsMeant) {
  StartIn("townsquare2", "use_cream2");
  const char* const kiosk = "gzz_townsquare2_ticketholder2";
  game().scene.PointerMove({225, 400});
  EXPECT_TRUE(ApplyObj(game(), "inv_cream2", kiosk));
  game().scene.PointerMove({225, 500});
  EXPECT_FALSE(ApplyObj(game(), "inv_cream2", kiosk));
}

// Some things everybody tries, and not only where something is wanted.
using TrialTest = Level2Player;
TEST_F(TrialTest, IsAnsweredWhereNothingIsWantedToo) {
  const struct {
    const char *room, *event, *item, *place, *answer;
  } cases[] = {{"livingroom2", "use_timependant2", "inv_horn2", "obj_livingroom2_use_timependant2",
                "bbt_livingroom2_use_timependant2_horn2"},
               {"townsquare2", "use_pointer2", "inv_pointer2", "obj_townsquare2_clock",
                "bbt_townsquare2_clock_pointer2"},
               {"townsquare2", "use_pointer2", "inv_horn2", "obj_townsquare2_clock", ""}};
  for (const auto& test : cases) {
    std::filesystem::remove_all(folder.path());
    StartIn(test.room, test.event);
    game().scene.SetLayoutWidth(kWidestLayout);
    game().interface.blackbartext.HideAtOnce();
    game().scene["txt_int_blackbartext"].TextId("");
    game().scene.PointerMove(MiddleOf(game(), test.place));
    EXPECT_EQ(DropItem(game(), test.item), *test.answer != 0);
    Run(1);
    EXPECT_EQ(Said(game()), test.answer);
  }
}

// The hand that holds an arrow down stays on it, although nothing can be pressed while the gems move.
using WellTest = Level2Player;
TEST_F(WellTest, AnArrowHeldDownKeepsTurning) {
  StartIn("hinterland2", "win_well2", "well2");
  Press("spr_well2_centre_left");
  Run(1);
  const auto top_gem = [this] { return game().scene["spr_well2_gem_4"]->picture; };
  std::set<std::string> seen;
  BotPointer hand(game());
  hand.BotMouseDown(game().scene.ToLayout(*game().scene.Find("spr_well2_left_up")));
  for (int look = 0; look < 30; ++look) {
    Run(0.2);
    seen.insert(top_gem());
  }
  EXPECT_EQ(seen.size(), 3u) << "every colour came by";
  hand.BotMouseUp(game().scene.pointer());
  Rest();
  const std::string last = top_gem();
  Run(1);
  EXPECT_EQ(top_gem(), last);
}

using TeaTest = Level2Player;

// Nothing can be taken through closed doors.
TEST_F(TeaTest, WhatLiesBehindDoorsWaitsForThem) {
  const std::string piece = "spr_teacorner2_screensaver_2_1";
  StartIn("livingroom2", "use_spoontile2", "teacorner2");
  EXPECT_FALSE(game().scene[piece]->input);
  Play("use_spoontile2");
  Play("use_teapottile2");
  EXPECT_TRUE(game().scene[piece]->input);
}

// The cups change places by two presses, and also by a drag.
TEST_F(TeaTest, ACupDraggedToAnotherTakesItsPlace) {
  StartIn("livingroom2", "win_teacorner2", "teacorner2");
  const auto cup = [this](int number) {
    return game().scene.ToLayout(*game().scene.Find("spr_teacorner2_item_" + std::to_string(number)));
  };
  const Point from = cup(3), to = cup(4);
  BotPointer hand(game());
  hand.BotMouseDown(from);
  hand.BotMouseMove((from + to) * 0.5f);
  Run(0.2);
  hand.BotMouseUp(to);
  Run(4);
  EXPECT_EQ(cup(3), to);
  EXPECT_EQ(cup(4), from);
}
