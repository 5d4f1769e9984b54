/*
 * Checks the scene by itself, without a game around it. Objects are made by name in a tree below
 * "root", Advance moves the time, and the pointer calls stand for the player. Handlers write
 * letters or words into a log or count, so the tests can compare what happened and in which order.
 * The last test runs coroutines on the same clock and shows that they end with the scene that
 * holds them.
 */
#include "runtime/scene.h"

#include <gtest/gtest.h>

#include <string>

namespace {

// Whoever owns tasks needs only this.
struct Owner {
  Scene& scene;
  Tasks& tasks() { return scene.tasks(); }
};

// With 20 by 20 at (0, 0), a pointer at (1, 1) or (5, 5) is on the square and one at (90, 0) is
// not.
void AddSquare(Scene& scene, const std::string& name, Point at, const std::string& parent = "root") {
  scene.Make(name, Kind::Plain, parent).Position(at).Size({20, 20});
}

}  // namespace

// Whatever the length of a frame, ends come in the order of their time, ties in the order of their start,
// tracks before timers; a timer that sets itself again keeps its rhythm.
TEST(Scene, LongFramesGiveTheResultOfShortOnes) {
  const auto play = [](double frame) {
    Scene scene;
    std::string log;
    AddSquare(scene, "a", {});
    scene.SetTimer("tie", 0.5, [&] { log += "T"; });
    scene.Animate("a", Property::Opacity, {{0, {}, 0}, {0.5, {}, 1}}, [&] {
      log += "O";
      // Started inside the trigger at 0.5, this track must count from there and end at 0.75, even
      // when a single frame covers the whole second.
      scene.Animate("a", Property::X, {{0, {}, 0}, {0.25, {}, 8}}, [&] { log += "X"; });
    });
    scene.Animate("a", Property::Scale, {{0, {}, 0}, {0.5, {}, 1}}, [&] { log += "S"; });
    // The function refers to itself by reference, so it has to live as long as the timers that
    // call it, here until play returns.
    std::function<void()> beat = [&] {
      log += ".";
      scene.SetTimer("beat", 0.2, beat);
    };
    scene.SetTimer("beat", 0.2, beat);
    const std::vector<Key> round{{0, {}, 0}, {0.35, {}, 7}};
    scene.Animate(
        "a", Property::Y, round, [&] { log += "L"; }, true);
    // The small margin keeps rounding in the sum of the frames from adding one frame too many.
    for (double time = 0; time < 1 - 1e-9; time += frame) scene.Advance(frame);
    return log;
  };
  // The beat falls at 0.2, 0.4, 0.6, 0.8 and 1.0, and the looping L at 0.35 and 0.7. At 0.5 the
  // tracks O and S come before the timer T, although T was set first. X ends at 0.75, between the
  // second L and the beat at 0.8.
  EXPECT_EQ(play(0.01), ".L.OST.LX..");
  EXPECT_EQ(play(0.25), play(0.01));
  EXPECT_EQ(play(1), play(0.01));
}

TEST(Scene, ANewTrackReplacesTheOldAndItsTrigger) {
  Scene scene;
  std::string log;
  AddSquare(scene, "a", {});
  const auto note = [&log](const char* what) { return [&log, what] { log += what; }; };
  scene.Animate("a", Property::Position, {{0, {}, Point{0, 0}}, {1, {}, Point{10, 10}}}, note("old"));
  scene.Animate("a", Property::Rotation, {{0, {}, 0}, {1, {}, 2}}, note("turn"));
  // X is part of Position, so this track replaces the first one completely: y stays at 0 instead
  // of reaching 5, and "old" is never written.
  scene.Animate("a", Property::X, {{0, {}, 0}, {0.5, {}, 4}, {0.5, {}, 40}, {1, {}, 40}}, note("x"));
  scene.Advance(0.5);
  EXPECT_EQ(scene["a"]->position, (Point{40, 0})) << "two keys at one time are a jump";
  scene.StopTrack("a", Property::Rotation);
  scene.Advance(1);
  EXPECT_EQ(log, "x");
}

// What is moved has left the place where it was to be.
TEST(Scene, AThingCanBePlacedLater) {
  Scene scene;
  AddSquare(scene, "a", {});
  int asked = 0;
  const auto place = Position(Late<Point>([&asked] { return ++asked, Point{3, 4}; }));
  // Assigning the place does not ask for it; the first read does.
  scene["a"].Get()->position = place;
  EXPECT_EQ(asked, 0);
  EXPECT_EQ(scene["a"]->position, (Point{3, 4}));
  EXPECT_EQ(scene["a"].X(500)->position, (Point{500, 4}));
  scene["a"].Get()->position = place;
  scene.Animate("a", Property::Y, {{0, {}, 4}, {1, {}, 10}});
  scene.Advance(1);
  EXPECT_EQ(scene["a"]->position, (Point{3, 10}));
  // The place was assigned twice and still asked for once, so its copies share the answer.
  EXPECT_EQ(asked, 1);

  scene["a"].Get()->position = Position(Late<Point>([] { return std::shared_ptr<const Point>(); }));
  EXPECT_EQ(scene["a"]->position, Point{}) << "nobody knows one";
}

TEST(Scene, WhatIsInactiveStandsStill) {
  Scene scene;
  int fired = 0;
  AddSquare(scene, "room", {});
  AddSquare(scene, "a", {}, "room");
  scene.Animate("a", Property::X, {{0, {}, 0}, {1, {}, 10}}, [&] { ++fired; });
  // The last argument ties the timer to "a". When the room is inactive, the timer stops with the
  // track, and both have half a second left after the 5 seconds.
  scene.SetTimer(
      "t", 1, [&] { ++fired; }, "a");
  scene.Advance(0.5);
  scene["room"].Active(false);
  scene.Advance(5);
  EXPECT_FLOAT_EQ(scene["a"]->position->x, 5);
  EXPECT_DOUBLE_EQ(scene.TimerLeft("t"), 0.5);
  scene["room"].Active(true);
  scene.Advance(0.5);
  EXPECT_EQ(fired, 2);
}

TEST(Scene, ThingsWithoutLengthEndInTheNextFrame) {
  Scene scene;
  int rounds = 0;
  std::function<void()> again = [&] {
    ++rounds;
    // A wait of no length that is set during a frame has to end in the next one. If it ended in
    // the same frame, this function would keep Advance from ever returning.
    scene.After(0, again);
  };
  again();
  EXPECT_EQ(rounds, 1);
  scene.Advance(1);
  scene.Advance(1);
  EXPECT_EQ(rounds, 3);

  bool ended = false;
  scene.PointerMove({300, 200});
  EXPECT_EQ(scene.PointerIn("missing"), (Point{300, 200}));
  EXPECT_EQ(scene.PlaceIn("missing", "missing"), Point());
  scene.Play("missing", [&] { ended = true; });
  EXPECT_TRUE(ended) << "a missing clip ends at once";
}

TEST(Scene, PressesReachTheTopObjectThatWantsThem) {
  Scene scene;
  std::string log;
  const auto press_all = [&] {
    log.clear();
    scene.PointerMove({5, 5});
    scene.PointerPress();
    scene.PointerRelease();
    return log;
  };
  // All four lie on the same spot, and the ones made later are on top, so the press has to pass
  // "blank" and "deaf" to reach "high".
  for (const char* name : {"low", "high", "deaf", "blank"}) AddSquare(scene, name, {0, 0});
  for (const char* name : {"low", "high", "deaf"}) scene[name].OnPress([&log, name] { log += name; });
  scene["deaf"].Input(false);
  EXPECT_EQ(press_all(), "high") << "a press falls through the deaf one and the one without a handler";
  scene["low"].Depth(3);
  EXPECT_EQ(press_all(), "low");
  scene["low"].Opacity(0).Visible(false);
  EXPECT_EQ(press_all(), "low") << "what is not drawn can still be pressed";
  scene["low"].Scale(0);
  EXPECT_EQ(press_all(), "high") << "nothing lies inside an object of no size";
  scene.Make("window", Kind::Plain, "root").Clip(Rect{50, 50, 10, 10});
  // The press at (5, 5) is outside the window's clip from (50, 50), though still inside the square
  // itself.
  scene["high"].Attach("window");
  scene["low"].Delete();
  EXPECT_EQ(press_all(), "") << "what is cut off is not pressed";
}

// A lid has an open side that comes when it has been lifted, and a shut one that is gone by then.
TEST(Scene, WhatIsSeenIsWhatIsThereNow) {
  Scene scene;
  scene.Make("lid", Kind::Clip, "root").Get()->play.seconds = 1;
  scene.Make("shut", Kind::Clip, "lid").Get()->play.motion = "0: ; 1: clear 0";
  // Made last, "open" lies above "shut", but it is fully clear at first, so the look goes through
  // it. After one second the two have changed roles.
  scene.Make("open", Kind::Clip, "lid").Get()->play.motion = "0: clear 0; 1: clear 1";
  const auto seen = [&scene] {
    const Object* const top = scene.SeenAt({}, "lid", [](const Object&) { return true; });
    return top ? top->name : "";
  };
  EXPECT_EQ(seen(), "shut");
  scene.Play("lid");
  scene.Advance(1);
  EXPECT_EQ(seen(), "open");
}

// The pointer must never stay "inside" something that has gone from under it.
TEST(Scene, TheHoveredObjectGetsItsLeave) {
  struct Case {
    const char* how;
    std::function<void(Scene&)> vanish;
  };
  for (const Case& how : {Case{"deleted", [](Scene& scene) { scene["a"].Delete(); }},
                          Case{"deaf", [](Scene& scene) { scene["a"].Input(false); }},
                          Case{"covered",
                               [](Scene& scene) {
                                 AddSquare(scene, "lid", {});
                                 scene["lid"].OnPress([] {});
                               }},
                          Case{"gone with its parent", [](Scene& scene) { scene["group"].Detach(); }}}) {
    Scene scene;
    int inside = 0;
    AddSquare(scene, "group", {});
    AddSquare(scene, "a", {}, "group");
    scene["a"].OnHover([&] { ++inside; }, [&] { --inside; });
    scene.PointerMove({1, 1});
    EXPECT_EQ(inside, 1);
    how.vanish(scene);
    // No pointer call follows the change; the next frame alone has to notice it. The count would
    // show -1 if the leave came twice.
    scene.Advance(0.01);
    EXPECT_EQ(inside, 0) << how.how;
  }
}

TEST(Scene, DragsAreHeldOrCarried) {
  Scene scene;
  std::string log;
  AddSquare(scene, "item", {0, 0});
  scene["item"].Draggable(true);
  scene.Find("item")->on.drag_start = [&] { log += "up "; };
  scene.Find("item")->on.drop = [&] { log += "drop "; };

  scene.PointerMove({0, 0});
  scene.PointerPress();
  scene.PointerMove({90, 0});
  scene.PointerRelease();
  EXPECT_EQ(log, "up drop ") << "held: the release drops it";

  // Without a move between press and release this is a click, so the item stays with the pointer
  // after the button is up.
  scene.PointerMove({0, 0});
  scene.PointerPress();
  scene.PointerRelease();
  scene.PointerMove({90, 0});
  EXPECT_EQ(log, "up drop up ") << "a click picks it up";
  scene.PointerPress();
  EXPECT_EQ(log, "up drop up ") << "whoever presses it again to drag it goes on carrying it";
  scene.PointerRelease();
  EXPECT_EQ(log, "up drop up drop ") << "to where that press is let go";

  // The moves and the release that follow must cope with an object that is gone, and the scene
  // must not keep it as the dragged one.
  scene.Find("item")->on.drag_start = [&] { scene["item"].Delete(); };
  scene.PointerMove({0, 0});
  scene.PointerPress();
  scene.PointerMove({90, 0});
  scene.PointerRelease();
  EXPECT_EQ(scene.dragged(), nullptr) << "an object may delete itself as it is lifted";
}

TEST(Scene, PlacesCarryOverBetweenParents) {
  Scene scene;
  AddSquare(scene, "big", {100, 50});
  scene["big"].Scale(2).Rotation(float(M_PI) / 2);
  AddSquare(scene, "a", {30, 10});
  const Point before = scene.ToLayout(*scene.Find("a"));
  scene["a"].AttachKeepingPlace("big");
  const Point after = scene.ToLayout(*scene.Find("a"));
  EXPECT_NEAR(after.x, before.x, 0.01);
  EXPECT_NEAR(after.y, before.y, 0.01);
  // The new parent doubles everything below it, so the scale has to become 1 / 2 for the square to
  // look as large as before.
  EXPECT_FLOAT_EQ(scene["a"]->scale.x, 0.5f);
  scene["a"].Position({3, 4}).Attach("root");
  EXPECT_EQ(scene["a"]->position, (Point{3, 4})) << "plain attaching keeps the local place";
  scene["big"].Attach("a");
  scene["a"].Attach("big");
  EXPECT_EQ(scene["a"]->parent->name, "root") << "an object can't hang below itself";
}

// Gone for the game at once, and for the eye a moment later; whatever comes in between.
TEST(Scene, WhatFadesAwayHasLeftItsName) {
  Scene scene;
  AddSquare(scene, "shelf", {});
  AddSquare(scene, "box", {}, "shelf");
  AddSquare(scene, "lid", {}, "box");
  scene["box"].OnPress([] {});
  // The name is free at once, so what is still drawn can only be found through the children of the
  // shelf.
  const auto is_seen = [&scene] { return !scene.Find("shelf")->children.empty(); };
  scene["box"].FadeAway(0.5);
  for (const char* name : {"box", "lid"}) EXPECT_FALSE(scene.HasObject(name)) << name;
  EXPECT_EQ(scene.PressTarget({}), nullptr);
  // Takes the free name while the old box is still fading. The end of the fade must remove the old
  // object and not look it up by name.
  AddSquare(scene, "box", {});
  // The 0.5 is not the whole time: the picture is still there after 0.9 seconds and gone after
  // 1.1.
  scene.Advance(0.9);
  EXPECT_TRUE(is_seen());
  scene.Advance(0.2);
  EXPECT_FALSE(is_seen());
  EXPECT_TRUE(scene.HasObject("box")) << "another one of that name";

  AddSquare(scene, "lamp", {}, "shelf");
  scene["lamp"].FadeAway(0.5);
  // The parent goes during the fade, so its end comes when there is nothing left to remove.
  scene["shelf"].Delete();
  scene.Advance(2);
  EXPECT_EQ(scene.CountObjects(), 2u) << "the root and the box";
}

TEST(Scene, UnknownNamesAreRemembered) {
  Scene scene;
  AddSquare(scene, "a", {});
  scene["a"].Delete();
  scene["a"].Opacity(0);
  scene["mistyped"].Opacity(0).Attach("root").Delete();
  // "a" was known once, so using it after its deletion is not reported. Calls on "mistyped" can be
  // chained without effect, and the set holds the name once.
  EXPECT_EQ(scene.UnknownNames(), (std::set<std::string>{"mistyped"}));
}

namespace {

Task Inner(Owner& owner, std::string& log) {
  co_await owner.scene.Wait(1);
  log += "inner ";
}
Task Outer(Owner& owner, std::string& log) {
  log += "start ";
  co_await Inner(owner, log);
  // Turns a call with a trigger into something to wait for: the rest of the coroutine is handed
  // over as then. A missing clip calls it before Play returns, so the coroutine must be able to go
  // on from inside the call.
  co_await Scene::Awaiter{[&owner](Action then) { owner.scene.Play("missing", std::move(then)); }};
  log += "end";
}

}  // namespace

TEST(Task, RunsOnByItselfAndDiesWithItsOwner) {
  // Declared outside the block, because the coroutines hold it by reference and it is read after
  // the scene has gone.
  std::string log;
  {
    Scene scene;
    Owner owner{scene};
    // The result is dropped, as the scene's tasks keep the coroutine. It runs up to its first wait
    // within this call, so "start " is there before any frame.
    Outer(owner, log);
    EXPECT_EQ(log, "start ");
    scene.Advance(2);
    EXPECT_EQ(log, "start inner end");
    EXPECT_EQ(scene.tasks().Count(), 0u);
    Outer(owner, log);
  }
  // The second run was still waiting when the scene went, so it wrote its start and nothing after
  // it.
  EXPECT_EQ(log, "start inner endstart ");
}
