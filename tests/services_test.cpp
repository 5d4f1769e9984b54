/*
 * Tests the helpers a room's story is built from: remarks, notes that open large, dropping things,
 * zones that close when finished, curves and gates. They run in the small game of two rooms and
 * two zones, in which Make() places objects by name; some helpers find their targets through such
 * names, as a gate finds its zone. Game time moves in Run(), so the seconds between steps place a
 * check before, during or after a movement. Lines in `calls` tell which presses reached a room or
 * zone.
 */
#include <set>

#include "runtime/json.h"
#include "small_game.h"
#include "story/drops.h"
#include "story/gates.h"
#include "story/movements.h"
#include "story/notes.h"
#include "story/remarks.h"
#include "story/zone_work.h"

class ServicesTest : public SmallGameTest {
 protected:
  void SetUp() override { Begin(); }
  Scene& scene() { return game().scene; }

  // An object that can be pressed or dropped on.
  Ref Make(const std::string& name, const std::string& parent, Point place) {
    return scene().Make(name, Kind::Plain, parent).Position(place).Size({60, 60});
  }
  // The remark on show once everything has faded.
  std::string Remark() {
    Run(1);
    return Said(game());
  }
};

using RemarksTest = ServicesTest;

TEST_F(RemarksTest, VariantsTakeTurns) {
  for (const char* expected : {"bbt_door_1", "bbt_door_2", "bbt_door_3", "bbt_door_1"}) {
    ShowBbt(game(), "bbt_door", 3);
    EXPECT_EQ(Remark(), expected);
  }
  // A stored 9 is beyond the three variants and has to lead back to the first. The record's "scr"
  // adds the ending "_sc" to the name.
  game().record.kx_global["bbt"]["bbt_door"] = 9;  // from a game that had more of them
  game().record.kx_global["currentprogress"] = "scr";
  ShowBbt(game(), "bbt_door", 3);
  EXPECT_EQ(Remark(), "bbt_door_1_sc");
}

TEST_F(RemarksTest, ADrawnVariantNeverComesTwiceInARow) {
  const std::function<void()> draws[] = {[this] { ShowBbt(game(), "bbt_door", 3, true); },
                                         [this] { WrongApply(game()); }};
  for (const auto& draw : draws) {
    std::set<std::string> seen;
    std::string last;
    for (int i = 0; i < 30; ++i) {
      draw();
      const std::string now = Remark();
      ASSERT_NE(now, last);
      seen.insert(last = now);
    }
    // Each new draw has two variants to choose from. If both are equally likely, one of the three
    // stays away for all 30 draws about once in 2^28 runs, so this doesn't fail by chance.
    EXPECT_EQ(seen.size(), 3u);
  }
}

class NotesTest : public ServicesTest {
 protected:
  void SetUp() override {
    Begin();
    for (const std::string place : {"rm_one", "zz_one"}) {
      const std::string letter = "spr_" + place + "_letter";
      Make(letter, place, {100, 50}).OnPress([this, letter] {
        notes().NoteScale({letter}, {.text = "bbt_letter"});
      });
      // The large picture starts unseen and out of reach, the state ExpectShut() asks for again
      // after closing.
      Make(letter + "_big", place, {}).Opacity(0).Input(false);
    }
  }
  Notes& notes() { return game().story.notes; }
  void ExpectShut(const std::string& letter) {
    EXPECT_FALSE(notes().IsOpen());
    EXPECT_EQ(scene()[letter]->opacity, 1);
    EXPECT_TRUE(scene()[letter]->input);
    EXPECT_EQ(scene()[letter + "_big"]->opacity, 0);
    EXPECT_FALSE(scene()[letter + "_big"]->input);
    EXPECT_FALSE(game().interface.IsLocked());
  }
};

TEST_F(NotesTest, TheRemarkLeavesItsWordsReadable) {
  Make("txt_letter", "spr_rm_one_letter_big", {0, 240}).Size({300, 40});  // where remarks usually stand
  Press({100, 50});
  Run(1);
  const Rect remark = game().interface.blackbartext.Area();
  EXPECT_GT(remark.w, 0);
  // The words stand 240 below the centre and are 40 high, so they begin at 220. An overlap height
  // of zero or less means that the remark clears them.
  EXPECT_LE(Overlap(remark, {kDesignCentre.x - 150, kDesignCentre.y + 220, 300, 40}).h, 0);
}

TEST_F(NotesTest, APressAnywherePutsItBack) {
  Press({100, 50});
  Run(0.2);
  // At 0.2 seconds the note is still on its way: not open yet, but the interface is locked. At
  // 0.35 it rests and the lock is gone.
  EXPECT_FALSE(notes().IsOpen());
  EXPECT_TRUE(game().interface.IsLocked());
  Run(0.15);
  EXPECT_EQ(notes().big_pic(), "spr_rm_one_letter_big");
  EXPECT_EQ(scene()[notes().big_pic()]->position, kDesignCentre);
  EXPECT_EQ(scene()[notes().big_pic()]->scale, (Point{1, 1}));
  EXPECT_FALSE(game().interface.IsLocked());
  EXPECT_EQ(Remark(), "bbt_letter");

  Press({900, 100});
  Run(0.35);
  ExpectShut("spr_rm_one_letter");
  EXPECT_EQ(calls, Lines{}) << "the room got none of these presses";
}

TEST_F(NotesTest, APlaceThatClosesTakesItAlong) {
  for (const double open_for : {0.1, 0.5}) {  // on its way, and at rest
    game().zones.GotoSubRoom("zz_one");
    Run(0.6);
    Press(kDesignCentre + Point{100, 50});
    Run(open_for);
    // The two times lie on either side of the end of the movement, so 0.1 expects a note not yet
    // open and 0.5 an open one. Both must end shut.
    EXPECT_EQ(notes().IsOpen(), open_for > 0.3);
    game().zones.CloseSubRoom();
    Run(0.6);
    ExpectShut("spr_zz_one_letter");
  }
  Press({100, 50});
  Run(0.1);
  game().rooms.GotoRoom("rm_two");
  Run(1.2);
  ExpectShut("spr_rm_one_letter");
}

TEST_F(NotesTest, APressBesideTheFramePutsItDownAndNoMore) {
  game().zones.GotoSubRoom("zz_one");
  Run(0.6);
  Press(kDesignCentre + Point{100, 50});
  Run(0.4);
  ASSERT_TRUE(notes().IsOpen());
  // The zone covers x 212 to 812 and y 184 to 584, so this point is outside it. The first press
  // there closes the note, the second the zone.
  Press({60, 60});
  Run(0.6);
  ExpectShut("spr_zz_one_letter");
  EXPECT_TRUE(game().zones.IsInSubRoom());
  Press({60, 60});
  Run(0.6);
  EXPECT_FALSE(game().zones.IsInSubRoom());
}

TEST_F(NotesTest, AThingFromTheBagPutsItDownAtOnce) {
  game().interface.inventory.AddObject("inv_key");
  Run(0.4);
  Press({100, 50});
  Run(0.4);
  ASSERT_TRUE(notes().IsOpen());
  scene().PointerMove(MiddleOf(game(), "inv_key"));
  // There is no Run() after the press, so the note must be back in place without a movement.
  scene().PointerPress();
  ExpectShut("spr_rm_one_letter");
}

TEST_F(NotesTest, OneThatTheStoryTookAwayIsNotOpen) {
  Press({100, 50});
  Run(0.4);
  scene()["spr_rm_one_letter_big"].Delete();
  EXPECT_FALSE(notes().IsOpen());
}

TEST_F(ServicesTest, ADropCountsWhereThePlayerIs) {
  Make("inv_key", Interface::int_top, {});
  // Gate and place share one spot on the screen, the centre: one in the room, the other in the
  // zone. The same pointer position therefore means the gate while the zone is shut and the place
  // once it is open.
  Make("gzz_one_one", "rm_one", {512, 384});
  Make("obj_one_use_key", "zz_one", {});
  Make("spr_letter", "rm_one", {900, 100});
  Make("spr_letter_big", "rm_one", {});
  game().story.stage.PointTo("use_key", {.type = "use",
                                         .thing = "inv_key",
                                         .place = "obj_one_use_key",
                                         .room = "rm_one",
                                         .zz = "zz_one",
                                         .zz_gate = "gzz_one_one"});
  const auto expect = [&](const char* when, bool gate, bool place) {
    EXPECT_EQ(ApplyObj(game(), "inv_key", "gzz_one_one"), gate) << when;
    EXPECT_EQ(ApplyObj(game(), "inv_key", "obj_one_use_key"), place) << when;
  };
  scene().PointerMove({100, 700});
  expect("the pointer is elsewhere", false, false);
  scene().PointerMove({530, 400});
  expect("it is over the gate", true, false);
  scene()["gzz_one_one"].Input(false);
  expect("the gate is out of reach", false, false);
  scene()["gzz_one_one"].Input(true);

  game().story.notes.NoteScale({"spr_letter"});
  Run(0.4);
  expect("a note is open", false, false);
  game().story.notes.NoteScaleEnd({"spr_letter"}, true);

  game().zones.GotoSubRoom("zz_one");
  // In between, neither the gate nor the place takes a drop: the zone is still growing at 0.45
  // seconds and open at 0.65.
  Run(0.45);
  expect("the zone still grows", false, false);
  Run(0.2);
  expect("the zone is open", false, true);
}

TEST_F(ServicesTest, ADropIsMeantForTheNearestPlaceThatWantsIt) {
  Make("inv_key", Interface::int_top, {});
  const struct {
    const char *place, *item;
    Point at;
  } places[] = {{"obj_one_use_key", "inv_key", {200, 300}},
                {"obj_one_use_key_again", "inv_key", {300, 300}},
                {"obj_one_use_map", "inv_map", {400, 300}}};
  for (const auto& place : places) {
    Make(place.place, "rm_one", place.at);
    scene()[place.place].OnPress([] {});
    game().story.stage.PointTo(place.place,
                               {.type = "use", .thing = place.item, .place = place.place, .room = "rm_one"});
    if (place.item == std::string("inv_map")) continue;
    game().modules["rm_one"].use["key"].push_back([this, name = std::string(place.place)] {
      const bool is_there = ApplyObj(game(), "inv_key", name);
      if (is_there) Note(name, "takes it");
      return is_there;
    });
  }
  // DropItem() also answers true when it refuses with a remark. The midpoint between the first two
  // places is 250, so 249 and 251 go to different ones. At 345 the key's place is 45 away and the
  // map's 55; at 385 the map's is nearest, and the key is refused instead of passed on to a place
  // farther off.
  const struct {
    Point at;
    const char* taken_by;
    bool is_refused;
  } drops[] = {{{200, 300}, "obj_one_use_key", false},
               {{140, 240}, "obj_one_use_key", false},  // a hand's breadth beside it
               {{249, 300}, "obj_one_use_key", false},
               {{251, 300}, "obj_one_use_key_again", false},
               {{345, 300}, "obj_one_use_key_again", false},
               {{385, 300}, "", true},  // that waits for the map
               {{700, 600}, "", false}};
  for (const auto& drop : drops) {
    calls.clear();
    game().interface.blackbartext.Hide();
    Run(0.4);
    scene().PointerMove(drop.at);
    EXPECT_EQ(DropItem(game(), "inv_key"), *drop.taken_by || drop.is_refused) << drop.at.x;
    // Cuts off the time and a blank, as in "0.4 ". That is four characters while the clock is
    // below ten seconds; seven drops of 0.4 seconds stay far under that.
    const std::string taken_by = calls.empty() ? "" : calls[0].substr(4);  // behind the time
    EXPECT_EQ(taken_by, *drop.taken_by ? drop.taken_by + std::string(" takes it") : "") << drop.at.x;
    EXPECT_EQ(game().interface.blackbartext.IsShown(), drop.is_refused) << drop.at.x;
  }
}

TEST_F(ServicesTest, AnItemIsOfferedUntilItIsTaken) {
  int asked = 0;
  const auto answer = [&asked](bool takes) { return [&asked, takes] { return ++asked, takes; }; };
  game().modules["rm_one"].use["key"] = {answer(false), answer(true), answer(true)};
  game().modules["rm_two"].use["map"] = {answer(true)};
  EXPECT_TRUE(DropItem(game(), "inv_key"));
  EXPECT_EQ(asked, 2);
  EXPECT_FALSE(DropItem(game(), "inv_map")) << "that belongs in another room";
  game().Lock(true);
  EXPECT_FALSE(DropItem(game(), "inv_key")) << "something else is being done";
  EXPECT_EQ(asked, 2);
}

TEST_F(ServicesTest, AZoneClosesWhenItsWorkIsDone) {
  Json& events = game().record.Events("std");
  events["get_key"] = {{"done", 0}};
  game().modules["rm_one"].room_events["zz_one"] = {"get_key", "get_without_record"};
  for (const char* gate : {"gzz_one_one", "gzz_one_two"}) Make(gate, "rm_one", {});
  game().zones.GotoSubRoom("zz_one");
  Run(0.6);

  CheckZz(game(), "rm_one", "zz_one");
  EXPECT_TRUE(scene().HasObject("gzz_one_one"));
  // get_without_record has no entry among the events, and must not hold the zone open once get_key
  // is done.
  events["get_key"]["done"] = 1;
  CheckZz(game(), "rm_one", "zz_two");
  EXPECT_TRUE(scene().HasObject("gzz_one_two")) << "a zone without a list is never finished";
  EXPECT_TRUE(game().zones.IsInSubRoom());
  CheckZz(game(), "rm_one", "zz_one");
  EXPECT_FALSE(scene().HasObject("gzz_one_one"));
  EXPECT_FALSE(game().zones.IsInSubRoom());
  calls.clear();
  const Point button = MiddleOf(game(), "obj_int_frame_subroom_button");
  Run(0.4);
  Press({100, 100});
  Run(0.4);
  // The button's place and {300, 500}, a point the zone covered, are still held back from the
  // room, while {100, 100} outside it adds a line at once.
  for (const Point at : {button, Point{300, 500}}) Press(at);
  EXPECT_EQ(calls.size(), 1u) << "that was meant for the zone";
  Press({100, 100});
  EXPECT_EQ(calls.size(), 2u);

  Run(0.3);
  Press(button);
  EXPECT_EQ(calls.size(), 3u) << "presses away from the work prolong nothing";

  game().interface.ClosesByItself("grd_int_frame_subroom", "obj_int_frame_subroom_button");
  // Four presses 0.4 seconds apart cover 1.6 seconds, longer than the 1.1 after which a press got
  // through above: here the presses hold the guard up. A pause of 0.6 ends it.
  for (int press = 1; press <= 4; ++press) {
    Run(0.4);
    Press(button);
    EXPECT_EQ(calls.size(), 3u) << "whoever worked there is still at it";
  }
  Run(0.6);
  Press(button);
  EXPECT_EQ(calls.size(), 4u);
  game().zones.GotoSubRoom("zz_two");
  CheckZz(game(), "rm_one", "zz_one");
  EXPECT_TRUE(game().zones.IsInSubRoom()) << "another one";
}

// One press of the back key is for the zone that has just closed, unless the player has opened another one.
TEST_F(ServicesTest, TheBackKeyMayBeLateForAZone) {
  const auto back = [this] { game().messages.Send("Application_Key", {{"key", kEscape}}); };
  // An empty list counts as finished at once, unlike a zone that has no list.
  game().modules["rm_one"].room_events["zz_one"] = {};
  Make("gzz_one_two", "rm_one", {100, 100});
  BindGate(game(), "gzz_one_two");
  const auto see_zone_close = [this] {
    game().zones.GotoSubRoom("zz_one");
    Run(0.6);
    CheckZz(game(), "rm_one", "zz_one");
    Run(0.6);
  };
  see_zone_close();
  Press({100, 100});
  Run(0.6);
  ASSERT_EQ(game().zones.GetCurrentSubRoom(), "zz_two");
  back();
  EXPECT_FALSE(game().zones.IsInSubRoom());
  Run(0.6);

  see_zone_close();
  // The key comes 1.4 seconds after the zone closed and does nothing; the next one, 0.2 later,
  // opens the options.
  Run(0.8);
  back();
  EXPECT_TRUE(game().interface.window_stack.IsEmpty());
  Run(0.2);
  back();
  EXPECT_TRUE(game().interface.dialogs.options.IsShown());
}

TEST_F(ServicesTest, ACurveEndsOnlyWhereAStepDoes) {
  // The points are evenly spaced, so x is 100 times the curve's parameter. Steps of 0.25 land on 1
  // and end at 100; steps of 0.3 reach 0.9, the next would be 1.2, and the spell stays at 90.
  const struct {
    double step;
    float end;
  } cases[] = {{0.25, 100}, {0.3, 90}};
  for (const auto& test : cases) {
    Make("spr_spell", "rm_one", {});
    int ended = 0;
    CubicInterpolation(game(), "spr_spell", 0, test.step,
                       {Point{0, 0}, Point{100 / 3.f, 0}, Point{200 / 3.f, 0}, Point{100, 0}},
                       [&ended] { ++ended; });
    Run(1);
    EXPECT_NEAR(scene()["spr_spell"]->position->x, test.end, 0.01);
    EXPECT_EQ(ended, 1);
  }
}

class GatesTest : public ServicesTest {
 protected:
  void SetUp() override {
    Begin();
    Make("gzz_one_two", "rm_one", {200, 300});
    Make("gzz_one_two_focus", "gzz_one_two", {}).Opacity(0);
    BindGate(game(), "gzz_one_two");
    Make("grm_one_two", "rm_one", {500, 640});
    Make("grm_one_two_focus", "grm_one_two", {}).Opacity(0);
    BindGate(game(), "grm_one_two");
  }
  bool IsNamed() { return scene()["int_popup"]->visible && scene()["int_popup"]->opacity > 0; }
};

TEST_F(GatesTest, LeadWhereTheirNamesSay) {
  Press({200, 300});
  Run(0.6);
  EXPECT_EQ(game().zones.GetCurrentSubRoom(), "zz_two");
  game().zones.CloseSubRoom();
  Run(0.6);
  Press({500, 640});
  Run(1.2);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_two");
}

TEST_F(GatesTest, GlowAndTellTheirNames) {
  scene().PointerMove({200, 300});
  EXPECT_EQ(scene().cursor(), CURSOR_LOUPE);
  // After 0.3 seconds the glow is complete but no name has come; leaving now must cancel the name
  // too.
  Run(0.3);
  EXPECT_EQ(scene()["gzz_one_two_focus"]->opacity, 1);
  EXPECT_FALSE(IsNamed());
  scene().PointerMove({10, 10});
  Run(0.5);
  EXPECT_FALSE(IsNamed()) << "the pointer was only passing";
  EXPECT_EQ(scene()["gzz_one_two_focus"]->opacity, 0);

  scene().PointerMove({500, 640});
  EXPECT_EQ(scene().cursor(), CURSOR_DOWN) << "the way back";
  Run(0.6);
  EXPECT_TRUE(IsNamed());
  EXPECT_EQ(scene()["txt_int_popup"]->text.id, "pop_two");
  EXPECT_EQ(scene()["int_popup"]->position, (Point{512, 645 - 25 - 55}))
      << "a short name still has its frame";
  scene().PointerMove({200, 300});  // the next one is read as long as the first
  // Counted from the move to the second gate: the name is up after 2.2 seconds and gone after 2.7.
  Run(2.2);
  EXPECT_TRUE(IsNamed());
  Run(0.5);
  EXPECT_FALSE(IsNamed());
}
