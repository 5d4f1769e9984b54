/*
 * Tests two widgets that search a room: a loupe that finds marked places under its lens, and an
 * object that changes its look until it is caught. Each fixture builds the objects and event
 * records by hand in SetUp before it adds the widget, and the tests then move the pointer, press
 * and let time pass. Progress is read back from the scene's texts and from the game's record, so
 * both what the player sees and what is kept are checked.
 */
#include "runtime/json.h"
#include "small_game.h"
#include "story/widgets/loupe.h"
#include "story/widgets/morphing.h"

class LoupeTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    Scene& scene = game().scene;
    Json& events = game().record.Events("std");
    events["opn_one"]["done"] = 1;
    // The three places stand at x = 200, 400 and 600, all at y = 300, and the pointer positions in
    // the test rely on that.
    float x = 200;
    for (const std::string place : {"trace1", "trace2", "trace3"}) {
      scene.Make("obj_one_use_" + place, Kind::Plain, "rm_one").Position({x, 300});
      scene.Make("spr_one_" + place, Kind::Plain, "rm_one").Opacity(0);
      events["use_" + place]["done"] = 0;
      // The end of each place's event is noted in calls, which shows in what order the finds were
      // told. The loupe's own closing step adds "then" to the same list.
      game().events.AddSubscriber("use_" + place + "_end", [this, place] { calls.push_back(place); });
      x += 200;
    }
    scene.MakeStored("spr_one_taskpanel", Kind::Plain);
    scene.Make("txt_one_taskpanel", Kind::Text, "spr_one_taskpanel");
    AddLoupe(game(), {.item = "loupe4", .places = {"trace1", "trace2", "trace3"}, .then = [this] {
                        calls.push_back("then");
                      }});
    game().interface.inventory.AddObject("inv_loupe4");
    Run(1);
  }
  void TakeOut() {
    Press(MiddleOf(game(), "inv_loupe4"));
    Run(1);
  }
  std::string Left() { return game().scene["txt_one_taskpanel"]->text.params[0]; }
  bool IsOut() { return game().scene["obj_int_loupe"]->visible; }
  const Json& Place() { return game().progress.EventRecord("opn_one"); }
};

TEST_F(LoupeTest, FindsWhatComesUnderItsLens) {
  TakeOut();
  EXPECT_EQ(Left(), "3");
  // Ten units off the middle of the first place in both directions: the lens needn't be exactly on
  // it.
  game().scene.PointerMove({210, 290});
  EXPECT_EQ(Left(), "2");
  game().scene.PointerMove({205, 295});
  EXPECT_EQ(Left(), "2") << "found once";
  // Nothing stands at this point, so the press lets go of the loupe and it returns to the bag.
  Press({300, 500});
  Run(1);
  EXPECT_FALSE(IsOut());
  EXPECT_EQ(game().scene["inv_loupe4"]->opacity, 1);
  EXPECT_EQ(game().scene["spr_one_trace1"]->opacity, 1);
  EXPECT_EQ(calls, Lines{"trace1"}) << "the press that lets go is not meant for the room";

  TakeOut();
  EXPECT_EQ(Left(), "2") << "it goes on where it was";
  game().scene.PointerMove({400, 300});
  game().scene.PointerMove({600, 300});
  EXPECT_EQ(Left(), "0");
  Run(0.5);
  EXPECT_FALSE(IsOut()) << "it goes by itself";
  Press({300, 500});
  Run(1);
  EXPECT_EQ(calls, (Lines{"trace1", "trace2", "trace3", "then"}));
  EXPECT_FALSE(game().interface.IsLocked());
  EXPECT_TRUE(game().progress.IsEventDone("use_trace2"));
  EXPECT_FALSE(game().progress.IsEventDone("use_trace3")) << "that is for what follows";
  // Three places were found but the count kept is 2: the last find is not marked done or counted
  // here, its event is named in last_found_event instead.
  EXPECT_EQ(Place()["found"], 2);
  EXPECT_EQ(Place()["last_found_event"], "use_trace3");
}

class MorphingTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    Scene& scene = game().scene;
    scene.Make("obj_one_morphobject", Kind::Plain, "rm_one").Position({500, 300});
    // The two looks lie on one another under the same parent, and a change fades one out while the
    // other fades in.
    for (const char* look : {"spr_one_morphobject_1_2_beg", "spr_one_morphobject_1_2_end"}) {
      scene.Make(look, Kind::Plain, "obj_one_morphobject").Size({60, 60});
    }
    game().record.Events("std")["get_morphobject_1_2"]["done"] = 0;
    AddMorphing(game(), {"one", "two"});
  }
  float Opacity(const char* look) {
    return game().scene["spr_one_morphobject_1_2_" + std::string(look)]->opacity;
  }
  Json& Caught() { return game().record.kx_global["morphings"]; }
  // The figure in the window of a wheel.
  std::string Figure(const std::string& side) {
    // A wheel has two texts. Once it has moved down, the second one is in the window, otherwise
    // the first.
    const bool has_turned = game().scene["obj_int_morphing_" + side]->position->y > 0;
    return game().scene["txt_int_morphing_" + side + (has_turned ? "_second" : "_first")]->text.words;
  }
};

TEST_F(MorphingTest, ChangesUntilItIsCaught) {
  const float before = Opacity("beg");
  // The moment of a change isn't fixed, so this waits up to 160 steps of 0.1, or 16 seconds, until
  // it begins; the 0.7 seconds after that let it finish.
  for (int i = 0; i < 160 && Opacity("beg") == before; ++i) Run(0.1);
  Run(0.7);
  EXPECT_EQ(Opacity("beg"), 1 - before);
  EXPECT_EQ(Opacity("end"), before);

  // Going from 9 to 10 makes both wheels turn. The record changes with the press, while the wheels
  // still show "09" after 1.9 seconds and "10" after 2.7.
  Caught()["count"] = 9;
  Press({500, 300});
  Press({500, 300});
  EXPECT_EQ(Caught()["count"], 10) << "counted at once, and once";
  EXPECT_EQ(Caught()["get_morphobject_1_2"]["done"], 1);
  Run(1.9);
  EXPECT_EQ(Figure("left") + Figure("right"), "09");
  Run(0.8);
  EXPECT_EQ(Figure("left") + Figure("right"), "10");
  EXPECT_FALSE(game().scene.HasObject("obj_one_morphobject"));
  EXPECT_FALSE(game().interface.IsLocked());
  Run(2.7);
  EXPECT_EQ(game().scene["obj_int_morphing"]->position->x, 200) << "time to read begins with the new count";
  Run(1);
  EXPECT_FALSE(game().scene["int_morphing"]->visible);
}

// No count is set beforehand here, so this covers the catch that starts the record, and the
// leading zero on the left wheel.
TEST_F(MorphingTest, CountsFromTheFirst) {
  Press({500, 300});
  Run(3);
  EXPECT_EQ(Caught()["count"], 1);
  EXPECT_EQ(Figure("left") + Figure("right"), "01");
}
