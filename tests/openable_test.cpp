/*
 * Tests items in the bag that are worked on in a close-up of their own. The first fixture sets up
 * a state by completing events directly, then opens, drags and closes, and looks at icon, panel
 * and bag. The second plays the steps of several items in varying orders, with interruptions and
 * reloads between them. Both rely on the stored record: closing the game and starting it again
 * must bring back the same picture. Time has to run after an action, since fading and flying items
 * settle only then.
 */
#include "story/openable.h"

#include "room_player.h"
#include "runtime/json.h"

// The old brick of the attic: mallet and chisel open it, and a wind rose comes out.
class OpenableTest : public GameTest {
 protected:
  void SetUp() override { Enter(); }
  // Also used after the game was closed, to come back to it from what was stored.
  void Enter() {
    Start();
    Run(80);  // the opening videos
    Rest();
  }
  DeployInv& panel() { return game().interface.deploy_inv; }
  Scene& scene() { return game().scene; }
  // Takes names without their prefix: bar1 completes get_bar1, as if the item had been found in
  // the room.
  void Have(std::initializer_list<const char*> items) {
    for (const char* item : items) game().complete(std::string("get_") + item);
    Rest();
  }
  bool IsInBag(const std::string& item) { return CountInBag(game(), item) > 0; }
  // Picks up, waits a moment, moves and lets go, as a hand would. The target's place is worked out
  // before the press, so nothing that the drag changes can shift it.
  void Drag(const std::string& item, const std::string& target) {
    const Point to = MiddleOf(game(), target);
    BotPointer player(game());
    player.BotMouseDown(MiddleOf(game(), item));
    Run(0.2);
    player.BotMouseMove(to);
    player.BotMouseUp(to);
    Rest();
  }
};

TEST_F(OpenableTest, TheIconShowsWhatIsInAndWhetherAStepWaits) {
  // Each row gives the state after its event: whether the bar is still in the bag, whether its
  // plus is lit, and which part the icon shows. The plus lights when a part for the next step is
  // at hand: on with the mallet, off once it is used, on again with the chisel.
  const struct {
    const char* event;
    bool stays, lit;
    const char* seen;  // on the icon
  } steps[] = {{"get_bar1", true, false, ""},
               {"get_mallet1", true, true, ""},
               {"use_mallet1", true, false, "mallet1"},
               {"get_chisel1", true, true, "mallet1"},
               {"use_chisel1", true, true, "windrose1"},
               {"get_windrose1", false, false, ""}};
  for (const auto& step : steps) {
    SCOPED_TRACE(step.event);
    game().complete(step.event);
    game().events.CallRoomEventHandlers("inv_bar1");
    Rest();
    // Every state is looked at twice, first as it came about and then as it is loaded, for the two
    // are built in different ways.
    for (const bool reloaded : {false, true}) {
      if (reloaded) {
        app->Close();
        Enter();
      }
      ASSERT_EQ(IsInBag("inv_bar1"), step.stays) << reloaded;
      // With the bar gone from the bag there is no icon left to look at.
      if (!step.stays) continue;
      EXPECT_EQ(scene()["inv_bar1_plus_active"]->opacity, step.lit ? 1 : 0) << reloaded;
      EXPECT_FALSE(scene()["inv_bar1"]->draggable);
      // The icon shows the place of the close-up itself, which is why fitted parts are to be seen
      // on it.
      EXPECT_EQ(scene()["spr_inv_bar1"]->shown->place, "deploy_inv_bar1");
      for (const std::string part : {"mallet1", "chisel1"}) {
        const std::string fitted = "anm_deploy_inv_bar1_use_" + part;
        // An object may be missing or merely invisible; asking for it first keeps the lookup from
        // failing. For the row with windrose1 neither part matches, so both must be out of sight.
        const bool is_seen = scene().HasObject(fitted) && scene()[fitted]->opacity == 1;
        EXPECT_EQ(is_seen, part == step.seen) << part << reloaded;
      }
      const bool is_open = !scene().HasObject("anm_deploy_inv_bar1_windrose1");
      EXPECT_EQ(is_open, std::string(step.seen) == "windrose1") << reloaded;
    }
  }
  EXPECT_TRUE(IsInBag("inv_windrose1"));
}

TEST_F(OpenableTest, APartDroppedOnTheIconOpensAndClosesIt) {
  Have({"bar1", "mallet1", "keyg1"});
  Drag("inv_mallet1", "inv_bar1");
  EXPECT_EQ(panel().GetCurrentName(), "deploy_inv_bar1");
  Drag("inv_keyg1", "gzz_attic1_secretaire1");  // it lies under the close-up
  EXPECT_FALSE(game().zones.IsInSubRoom());
  Drag("inv_keyg1", "obj_deploy_inv_bar1_use_mallet1");
  EXPECT_TRUE(IsInBag("inv_keyg1"));
  // The same gesture that opened the close-up closes it, and the part goes back to the bag unused.
  Drag("inv_mallet1", "inv_bar1");
  EXPECT_EQ(panel().GetCurrentName(), "");
  // A spot of a closed panel must take nothing, though its place can still be worked out.
  Drag("inv_mallet1", "obj_deploy_inv_bar1_use_mallet1");  // where it was on the screen
  EXPECT_TRUE(IsInBag("inv_mallet1"));
  EXPECT_FALSE(game().progress.IsEventDone("use_mallet1"));
}

TEST_F(OpenableTest, APartFitsOnAnIconThatHasNotBeenOpenedSinceTheGameWasLoaded) {
  Have({"portablestove1", "mold1", "stick1"});
  Drag("inv_stick1", "inv_portablestove1");
  // The stick belongs to a later step: before the mold is in, dropping it on the stove does not
  // even open the close-up.
  EXPECT_EQ(panel().GetCurrentName(), "") << "there is nothing to melt things in";
  game().complete("use_mold1");
  Rest();
  // After loading, the close-up has not been shown yet, so the icon must know from the progress
  // alone that the stick fits now.
  app->Close();
  Enter();
  Drag("inv_stick1", "inv_portablestove1");
  EXPECT_EQ(panel().GetCurrentName(), "deploy_inv_portablestove1");
}

TEST_F(OpenableTest, TheCloseUpTakesTheScreenAndGivesItBack) {
  Have({"bar1"});
  game().complete("see_attic1_tutorial");  // the story asks for nothing
  game().zones.GotoSubRoom("zz_secretaire1");
  Rest();
  ShowDeployInv(game(), "inv_bar1");
  Run(0.3);
  EXPECT_EQ(panel().GetCurrentName(), "") << "still fading in";
  EXPECT_TRUE(game().interface.IsLocked());
  Run(0.3);
  EXPECT_EQ(panel().GetCurrentName(), "deploy_inv_bar1");
  // The zone is left for as long as the close-up is open, and Leave below returns to it.
  EXPECT_FALSE(game().interface.IsLocked() || game().zones.IsInSubRoom());

  panel().Leave();
  Rest();
  EXPECT_EQ(game().zones.GetCurrentSubRoom(), "zz_secretaire1") << "back where it was opened";
  ShowDeployInv(game(), "inv_bar1");
  Rest();
  // With true, the lock stays on after the fading. The next showing has to work in spite of that
  // lock and release it when it is open.
  panel().Hide(true);
  Run(0.3);
  EXPECT_EQ(panel().GetCurrentName(), "deploy_inv_bar1") << "still fading out";
  Run(0.3);
  EXPECT_EQ(panel().GetCurrentName(), "");
  EXPECT_TRUE(game().interface.IsLocked()) << "kept for what comes next";

  ShowDeployInv(game(), "inv_bar1");
  Run(0.6);
  EXPECT_FALSE(game().interface.IsLocked());
  // A change of room closes the panel by itself, without Leave or Hide.
  game().rooms.GotoRoom("rm_attic1");
  Rest();
  EXPECT_EQ(panel().GetCurrentName(), "");
  EXPECT_FALSE(scene().IsOnScreen(*scene().Find("deploy_inv_bar1")));
}

TEST_F(OpenableTest, NothingOpensInAPuzzle) {
  Have({"bar1"});
  scene().MakeStored("mg_puzzle", Kind::Plain);
  // The bare lookup adds an empty module under this name, so the puzzle can be entered like a
  // room.
  game().modules["mg_puzzle"];
  game().rooms.GotoRoom("mg_puzzle");
  Rest();
  ShowDeployInv(game(), "inv_bar1");
  Rest();
  EXPECT_EQ(panel().GetCurrentName(), "");
  // Just the beginning is compared, as any of the refusing lines will do.
  EXPECT_TRUE(Said(game()).starts_with("bbt_wrongapply"));
}

// Every openable item of the chapter, worked on in the orders that it allows.
class OpenablesTest : public RoomPlayer {
 protected:
  // The rows stay in the order of the story, copied, so the list does not depend on later changes.
  std::vector<ProgressRow> StepsOf(const std::string& item) {
    std::vector<ProgressRow> steps;
    for (const ProgressRow& row : game().progress_names) {
      if (row.place == item) steps.push_back(row);
    }
    return steps;
  }
};

TEST_F(OpenablesTest, TakeTheirPartsWhereNoOtherIsAwaited) {
  Start();
  Run(3);
  Rest();
  for (const char* event : {"get_bar1", "get_mallet1", "get_chisel1"}) game().complete(event);
  Rest();
  ShowDeployInv(game(), "inv_bar1");
  Rest();
  // Lets an item go at an exact point, which a drop on the middle of an object could not test.
  const auto let_go = [this](const std::string& thing, Point at) {
    game().scene.PointerMove(at);
    DropItem(game(), thing);
    Run(0.5);
  };
  constexpr Point kCrack{-134, 66};
  // Taken now, before the chisel is in and its target has done its work.
  const Point handle = game().scene.ToLayout(*game().scene.Find("obj_deploy_inv_bar1_use_chisel1"));
  // The point lies on the mallet's target, away from its middle. That target refuses the chisel
  // with its own line.
  let_go("inv_chisel1", game().scene.ToLayout(*game().scene.Find("obj_deploy_inv_bar1_use_mallet1"), kCrack));
  EXPECT_EQ(Said(game()), "bbt_deploy_inv_bar1_use_mallet1");
  Play("use_chisel1");
  let_go("inv_mallet1", handle);
  Rest();
  EXPECT_TRUE(game().progress.IsEventDone("use_mallet1")) << "there one strikes";
}

TEST_F(OpenablesTest, YieldWhatIsInThemOnceWhateverComesBetween) {
  const struct {
    const char *item, *found, *result;
  } openables[] = {{"inv_bar1", "get_bar1", "inv_windrose1"},
                   {"inv_smokerbody1", "win_dollhouse1ho", "inv_smoker1"},
                   {"inv_portablestove1", "get_portablestove1", "inv_lollipop1"}};
  for (const auto& openable : openables) {
    // The number seeds the choices, so a failing order can be played again exactly.
    for (std::uint32_t order = 1; order <= 3; ++order) {
      SCOPED_TRACE(openable.item + (" " + std::to_string(order)));
      std::mt19937 random(order);
      // Nothing stored by the order before may be found, or its steps would already be done.
      std::filesystem::remove_all(folder.path());
      Start();
      Run(3);
      Rest();
      game().complete(openable.found);
      for (const ProgressRow& step : StepsOf(openable.item)) {
        for (const std::string& earlier : step.after) {
          // Only what has to be fetched elsewhere is handed over here. Prerequisites of other
          // kinds, such as an earlier use, are left to be played below.
          const bool is_brought = earlier.starts_with("get_") && !game().progress.IsEventDone(earlier);
          if (is_brought) game().complete(earlier);
        }
      }
      // Plays one of the steps that are possible now, then asks again, since each step may open
      // others. It ends when none is possible.
      while (true) {
        std::vector<std::string> open;
        for (const ProgressRow& step : StepsOf(openable.item)) {
          if (CanPlay(step)) open.push_back(step.event);
        }
        if (open.empty()) break;
        const std::string next = open[random() % open.size()];
        // About every third step is cut short by closing the game at once, and must be completed
        // all the same.
        if (random() % 3 == 0) interrupt = Break{.after = 0, .is_closed = true};
        Play(next);
        if (random() % 2 == 0) CompareWithReload(next);
        // A step that failed could stay open and be chosen again without end.
        if (HasFailure()) return;
      }
      Run(3);
      for (const ProgressRow& step : StepsOf(openable.item)) {
        // The loop also ends when it is stuck, so the steps have to be checked one by one.
        EXPECT_TRUE(game().progress.IsEventDone(step.event)) << step.event;
      }
      EXPECT_EQ(CountInBag(game(), openable.result), 1);
      EXPECT_EQ(CountInBag(game(), openable.item), 0) << "nothing is left to do in it";
    }
  }
}
