#include "runtime/json.h"
#include "small_game.h"
#include "story/widgets/loupe.h"

class LoupeTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    Scene& scene = game().scene;
    Json& events = game().record.Events("std");
    events["opn_one"]["done"] = 1;
    float x = 200;
    for (const std::string place : {"trace1", "trace2", "trace3"}) {
      scene.Make("obj_one_use_" + place, Kind::Plain, "rm_one").Position({x, 300});
      scene.Make("spr_one_" + place, Kind::Plain, "rm_one").Opacity(0);
      events["use_" + place]["done"] = 0;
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
  game().scene.PointerMove({210, 290});
  EXPECT_EQ(Left(), "2");
  game().scene.PointerMove({205, 295});
  EXPECT_EQ(Left(), "2") << "found once";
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
  EXPECT_EQ(Place()["found"], 2);
  EXPECT_EQ(Place()["last_found_event"], "use_trace3");
}
