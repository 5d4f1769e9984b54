/*
 * Drives a small game through changes of room and through close-ups that open above a room, on a
 * clock that Run moves on. Begin leaves rm_one open, with an empty log and the time back at zero.
 * Handlers and heard presses then add lines to calls, made of the time, the scene and what
 * happened, so that order and moment are compared together. Switches and zones take time, so a
 * test has to run the clock before it looks at how they end.
 */
#include "runtime/json.h"
#include "small_game.h"

class RoomsTest : public SmallGameTest {};
class ZonesTest : public SmallGameTest {};

// A switch takes one second and is dark in the middle: the old room closes and the new one gets
// its pre_open at 0.5, and the new one is open at 1.0. The presses at 0.3 and 0.7 fall into it and
// leave no line in calls; the one at 1.1 is heard.
TEST_F(RoomsTest, SwitchesInTheDark) {
  Run(1);
  EXPECT_EQ(calls, (Lines{"0.0 rm_one pre_open", "0.5 rm_one open"}));

  Begin();
  std::string saved_room;
  // The handler loads the stored profile instead of asking the game, so it shows that the new room
  // has been saved before this pre_open runs.
  game().modules["rm_two"].pre_open += [&] {
    saved_room =
        app->profiles.Load(Record::IsSound).record->at("progress").at("std").at("common").at("currentroom");
  };
  game().rooms.GotoRoom("rm_two");
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_one") << "the old scene is there until it is dark";
  Run(0.3);
  Press({500, 300});
  Run(0.4);
  Press({500, 300});
  EXPECT_EQ(game().scene["spr_room_black_screen"]->visible, true);
  Run(0.4);
  EXPECT_EQ(calls,
            (Lines{"0.0 rm_one pre_close", "0.5 rm_one close", "0.5 rm_two pre_open", "1.0 rm_two open"}));
  EXPECT_EQ(saved_room, "rm_two");

  Press({500, 300});
  EXPECT_EQ(calls.back(), "1.1 rm_two pressed");
  EXPECT_FALSE(game().scene["spr_room_black_screen"]->visible);
  EXPECT_FALSE(game().scene.IsOnScreen(*game().scene.Find("rm_one")));
}

TEST_F(RoomsTest, LeavesNoTraceWhenAskedTo) {
  Begin();
  int handled = 0;
  game().events.AddSubscriber(
      "seen", [&] { ++handled; }, "rm_two");
  // The handler is bound to rm_two and so has to wait while the game is in rm_one. The switch with
  // true changes the current room but not logical_room, and does not wake it.
  game().events.AddSubscribersToQueue("seen");
  game().rooms.GotoRoom("rm_two", true);
  Run(0.9);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_two");
  EXPECT_EQ(game().rooms.logical_room(), "rm_one");
  EXPECT_EQ(handled, 0);
  Run(0.2);
  // rm_two is the current room already, but not yet the logical one, so asking again still counts.
  // Both logical_room and the waiting handler follow inside the call, with no Run in between.
  game().rooms.GotoRoom("rm_two");
  EXPECT_EQ(handled, 1) << "the handlers run before it gets dark";
  EXPECT_EQ(game().rooms.logical_room(), "rm_two");
}

TEST_F(RoomsTest, RefusesAMissingScene) {
  Begin();
  game().rooms.GotoRoom("rm_nowhere");
  // This outlasts a whole switch, so one that began late would show as well.
  Run(1.1);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_one");
  EXPECT_EQ(game().rooms.logical_room(), "rm_one");
  EXPECT_EQ(calls, Lines{});
}

TEST_F(RoomsTest, GoesOnAfterASwitchToWhereItWasAskedMeanwhile) {
  Begin();
  // The wish comes at 1.0, as the first switch ends. The second needs a second of its own, up to
  // 2.0, and at 2.1 rm_one can answer a press.
  game().modules["rm_two"].open += [&] { game().rooms.GotoRoom("rm_one"); };
  game().rooms.GotoRoom("rm_two");
  Run(2.1);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_one");
  Press({500, 300});
  EXPECT_EQ(calls.back(), "2.1 rm_one pressed");
}

TEST_F(RoomsTest, AsksForEnergyAtTheFirstVisitOfASearch) {
  app->config.Set("freetoplay", "1");
  app->config.Set("services", "refuse");
  for (const char* name : {"ho_one", "ho_two", "ho_shut"}) {
    game().scene.MakeStored(name, Kind::Plain);
    game().modules[name];
  }
  game().modules["ho_shut"].is_shut_in = true;
  // A search that has been opened before lets the player in although the services refuse, and
  // is_shut_in does the same for ho_shut without an earlier visit. That leaves ho_one to be turned
  // away.
  game().progress.SetEventDone("opn_two");
  Begin();
  const struct {
    const char* scene;
    bool enters;
  } cases[] = {{"ho_one", false}, {"ho_two", true}, {"ho_shut", true}};
  for (const auto& [scene, enters] : cases) {
    game().rooms.GotoRoom(scene);
    Run(1.1);
    EXPECT_EQ(game().rooms.GetCurrentRoom() == scene, enters) << scene;
    EXPECT_EQ(game().rooms.logical_room() == scene, enters) << scene;
  }
}

TEST_F(ZonesTest, OpensAndCloses) {
  Begin();
  // The zone comes out of the place where the pointer is, so the pointer has to be moved before
  // GotoSubRoom. The closing zone goes back to the same point.
  game().scene.PointerMove({100, 600});
  ASSERT_TRUE(game().zones.GotoSubRoom("zz_one"));
  const Ref zone = game().scene["zz_one"];
  Run(0.4);
  EXPECT_NEAR(zone->scale.x, 1.1f, 1e-4);
  EXPECT_TRUE(game().interface.IsLocked());
  EXPECT_TRUE(game().zones.subroom_anim());
  Run(0.1);
  EXPECT_EQ(zone->position, kDesignCentre);
  EXPECT_FALSE(game().interface.IsLocked());
  EXPECT_FALSE(game().scene["rm_one"]->active);
  Run(0.1);

  game().zones.CloseSubRoom();
  // IsInSubRoom changes with the request, while the picture and the lock need the half second from
  // 0.6 to 1.1.
  EXPECT_FALSE(game().zones.IsInSubRoom());
  EXPECT_TRUE(game().interface.IsLocked());
  Run(0.5);
  EXPECT_EQ(zone->position, (Point{100, 600})) << "back where it came from";
  EXPECT_EQ(calls,
            (Lines{"0.0 zz_one pre_open", "0.5 zz_one open", "0.6 zz_one pre_close", "1.1 zz_one close"}));
  EXPECT_FALSE(game().interface.IsLocked());
  Press({500, 300});
  EXPECT_EQ(calls.back(), "1.1 rm_one pressed");
}

// The room can be seen before the close-up has gone: what is pressed there counts, but not the second half of
// a double press.
TEST_F(ZonesTest, WhatIsPressedWhileItGoesIsAnsweredThen) {
  Begin();
  const struct {
    double after;
    Lines heard;
  } cases[] = {{0.1, {}}, {0.35, {"rm_one pressed"}}};
  for (const auto& test : cases) {
    game().zones.GotoSubRoom("zz_one");
    Run(0.6);
    game().zones.CloseSubRoom();
    Run(test.after);
    Press({500, 300});
    game().scene.PointerMove({40, 40});
    // Cleared after the press, so that whatever is found later was held back and answered during
    // the next Run.
    calls.clear();
    Run(0.6);
    Lines heard;
    for (const std::string& call : calls) {
      // The time is cut off up to the first space, because the clock runs on from one case to the
      // next.
      if (call.ends_with("pressed")) heard.push_back(call.substr(call.find(' ') + 1));
    }
    EXPECT_EQ(heard, test.heard) << test.after;
    // The held press was at (500, 300); answering it must not leave the pointer there.
    EXPECT_EQ(game().scene.pointer(), (Point{40, 40}));
  }
}

TEST_F(ZonesTest, RefusesAnotherZoneWhileOneIsThere) {
  Begin();
  game().zones.GotoSubRoom("zz_one");
  EXPECT_FALSE(game().zones.GotoSubRoom("zz_two")) << "opening";
  EXPECT_EQ(game().zones.GetCurrentSubRoom(), "zz_one");
  Run(0.6);
  EXPECT_FALSE(game().zones.GotoSubRoom("zz_two")) << "open";
  game().zones.CloseSubRoom();
  Run(0.2);
  EXPECT_FALSE(game().zones.GotoSubRoom("zz_two")) << "closing";
  // No zone is current any more, yet a new one is refused until the old one has gone: 0.2 and 0.3
  // make up the half second of closing.
  EXPECT_EQ(game().zones.GetCurrentSubRoom(), "");
  Run(0.3);
  EXPECT_TRUE(game().zones.GotoSubRoom("zz_two"));
}

TEST_F(ZonesTest, ClosesAtAPressBesideIt) {
  Begin();
  const struct {
    const char* what;
    Point at;
    bool closes;
  } cases[] = {{"inside", {400, 300}, false},
               {"on the border", {200, 300}, false},
               {"left", {100, 384}, true},
               {"right", {1000, 384}, true},
               {"above", {512, 60}, true},
               {"below", {512, 640}, true},
               {"at the edge of a wide screen", {-160, 20}, true},
               {"the button", {512 + 328 - 22, 384 - 224 + 26}, true}};
  for (const auto& [what, at, closes] : cases) {
    game().zones.GotoSubRoom("zz_one");
    Run(0.6);
    Press(at);
    EXPECT_EQ(game().zones.IsInSubRoom(), !closes) << what;
    // After a press that has closed the zone this is a second request and changes nothing. In the
    // other cases it clears the way for the next round.
    game().zones.CloseSubRoom();
    Run(0.6);
  }
}

// A caller's lock outlives what happens to the zone; the zone's own goes with it.
TEST_F(ZonesTest, GoesWithItsRoom) {
  const struct {
    const char* what;
    double open_for;
    bool caller_locks, stays_locked;
    Lines calls;
  } cases[] = {
      {"open", 0.6, false, false, {"0.0 zz_one pre_open", "0.5 zz_one open", "0.6 zz_one pre_close"}},
      {"open, locked by the caller",
       0.6,
       true,
       true,
       {"0.0 zz_one pre_open", "0.5 zz_one open", "0.6 zz_one pre_close"}},
      {"opening", 0.2, false, false, {"0.0 zz_one pre_open", "0.2 zz_one pre_close"}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.what);
    Begin();
    game().zones.GotoSubRoom("zz_one");
    Run(test.open_for);
    if (test.caller_locks) game().Lock(true);
    game().rooms.GotoRoom("rm_two");
    Lines expected = test.calls;
    // Four characters are the time with its space, such as "0.6 ". Leaving the room closes the
    // zone at that very moment, without the usual half second.
    const std::string now = test.calls.back().substr(0, 4);
    expected.insert(expected.end(), {now + "zz_one close", now + "rm_one pre_close"});
    EXPECT_EQ(calls, expected);
    EXPECT_EQ(game().interface.IsLocked(), test.stays_locked);
    game().Lock(false);
    Run(1.1);
    EXPECT_FALSE(game().scene["int_frame_subroom"]->visible);
    EXPECT_TRUE(game().scene["rm_two"]->input);
    game().rooms.GotoRoom("rm_one");
  }
}

TEST_F(ZonesTest, KeepsTheLockForItsCaller) {
  Begin();
  game().zones.GotoSubRoom("zz_one");
  Run(0.6);
  game().zones.CloseSubRoom(true);
  game().zones.CloseSubRoom();  // someone else wants it closed too
  Run(0.6);
  EXPECT_TRUE(game().interface.IsLocked());
  // The lock that is kept is separate from the input of the room, which comes back all the same.
  EXPECT_TRUE(game().scene["rm_one"]->input);
}
