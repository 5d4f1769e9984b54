/*
 * Drives the inventory bar of a running small game through the scene's pointer, the game's
 * messages and direct calls on the bag, then reads the result back from the scene. Nothing moves
 * unless Run() lets time pass, so an expectation right after a call checks what happens at once,
 * and one after Run() checks where things come to rest. Items are named "inv_" plus one letter,
 * which lets a string such as "abc" stand both for what is added and for what is in view.
 */
#include "interface/inventory.h"

#include "runtime/json.h"
#include "small_game.h"

class InventoryTest : public SmallGameTest {
 protected:
  void SetUp() override { Begin(); }
  Inventory& bag() { return game().interface.inventory; }
  Scene& scene() { return game().scene; }

  void Add(const std::string& items) {
    // Each letter becomes one AddObject call in the same moment; the wait comes once, after the
    // last of them.
    for (const char item : items) bag().AddObject(std::string("inv_") + item);
    Run(0.4);
  }
  std::string Visible() {
    std::string all;
    for (const Inventory::Entry& entry : bag().objects()) {
      // Cutting off the four characters of "inv_" turns "inv_a" into "hub_int_inventory_a". A
      // scale of exactly 1 counts as seen, so a hub that is still growing or shrinking is left
      // out.
      const bool seen = scene()["hub_int_inventory_" + entry.name.substr(4)]->scale.x == 1;
      // The bag's own answer must agree with the scene for every entry, so each call of Visible()
      // is a check in itself and belongs after the bar has settled.
      EXPECT_EQ(seen, bag().IsVisible(entry.name)) << entry.name;
      if (seen) all += entry.name.substr(4);
    }
    return all;
  }
  // Something in the room that can be picked up.
  std::string MakeThing(const std::string& name) {
    scene().Make(name, Kind::Plain, "rm_one").Position({300, 300}).Size({50, 50});
    return name;
  }
  Point PlaceOf(const std::string& name) { return scene().ToLayout(*scene().Find(name)); }
  void Drag(const std::string& item, Point to) {
    scene().PointerMove(PlaceOf(item));
    scene().PointerPress();
    Run(0.15);
    // The move and the release happen in one moment, so the item is dropped at the target without
    // any time to catch up with the pointer.
    scene().PointerMove(to);
    scene().PointerRelease();
  }
};

TEST_F(InventoryTest, TheWindowFollowsWhatComesAndGoes) {
  Add("abcdefgh");
  EXPECT_EQ(Visible(), "abcdefgh");
  // Eight items fit. With ten in the bag the window has to move on by two, from a-h to c-j.
  Add("ij");
  EXPECT_EQ(Visible(), "cdefghij") << "a new item is in view";
  Add("a");
  EXPECT_EQ(Visible(), "abcdefgh") << "so is another copy of an old one";
  EXPECT_EQ(bag().objects()[0].count, 2);
  Press(PlaceOf("obj_int_inventory_btn_right"));
  Run(0.4);
  EXPECT_EQ(Visible(), "bcdefghi");
  struct Removal {
    const char* item;
    const char* left;
  };
  // The steps build on each other. Without d the window bcdefghi is filled up from the left with
  // a, although j waits on the right. The unknown x and the unseen j change nothing in view, and
  // one deletion removes a although its count was 2.
  for (const Removal step :
       {Removal{"inv_d", "abcefghi"}, {"inv_x", "abcefghi"}, {"inv_j", "abcefghi"}, {"inv_a", "bcefghi"}}) {
    bag().DeleteObject(step.item);
    Run(0.4);
    EXPECT_EQ(Visible(), step.left) << "without " << step.item;
  }
}

TEST_F(InventoryTest, AHintFollowsAThingIntoView) {
  Add("abcdefghij");
  bag().ShowObject("inv_a");
  // With ten items a is out of view, and the hint starts before the bar has had time to slide. It
  // has to end up where the item comes to rest, not where it was at the start.
  game().story.hints.effect.Show("inv_a");
  Run(1);
  EXPECT_EQ(PlaceOf("obj_hint_inv_a"), PlaceOf("inv_a"));
}

TEST_F(InventoryTest, ThingsFlyInAndTellWhenTheyHaveLanded) {
  int landed = 0;
  bag().AddObject("inv_a", MakeThing("spr_one_a"), "", [&] { ++landed; });
  bag().AddObject("inv_a", MakeThing("spr_one_b"));
  // Flights are counted one by one, so two things for the same item make two.
  EXPECT_EQ(bag().count_flying(), 2);
  Run(0.5);
  EXPECT_EQ(landed, 0);
  // The item already shows in the bar while its callback is still waiting for the landing.
  EXPECT_EQ(Visible(), "a");
  Run(1);
  EXPECT_EQ(bag().count_flying(), 0);
  EXPECT_FALSE(scene().HasObject("spr_one_a") || scene().HasObject("spr_one_b"));
  EXPECT_TRUE(scene().ChildrenOf("int_top").empty()) << "nothing is left hanging in the air";
  EXPECT_EQ(scene()["sub_int_inventory_a"]->scale.x, 1);
}

TEST_F(InventoryTest, ADroppedItemIsTakenOrFliesBack) {
  int offered = 0;
  bool takes = false;
  // The handler is filed under the room and the item's name without "inv_". Its result tells
  // whether the item was taken, and a handler that takes it also deletes it from the bag.
  game().modules["rm_one"].use["a"].push_back([&] {
    ++offered;
    if (takes) bag().DeleteObject("inv_a");
    return takes;
  });
  Add("ab");
  const Point home = PlaceOf("inv_a");

  Drag("inv_a", {500, 300});
  EXPECT_EQ(offered, 1);
  Run(0.5);
  EXPECT_EQ(PlaceOf("inv_a"), home);
  EXPECT_EQ(bag().count_flying(), 0);

  scene().PointerMove(home);  // let go before it has reached the pointer
  scene().PointerPress();
  scene().PointerMove({500, 300});
  scene().PointerRelease();
  EXPECT_EQ(offered, 2);
  Run(0.5);
  EXPECT_EQ(PlaceOf("inv_a"), home) << "it must not stick to the pointer";

  Press(home);  // a click picks it up, the next one lets go
  Run(0.2);
  scene().PointerMove({500, 300});
  EXPECT_EQ(PlaceOf("inv_a"), Point(500, 300));
  Press({500, 300});
  EXPECT_EQ(offered, 3);
  Run(0.5);
  EXPECT_EQ(PlaceOf("inv_a"), home);

  takes = true;
  Drag("inv_a", {500, 300});
  Run(0.5);
  EXPECT_EQ(bag().objects().size(), 1u);
  EXPECT_EQ(bag().count_flying(), 0);
  // The scene object outlives its entry in the bag: Find() must still return it here, only off the
  // screen.
  EXPECT_FALSE(scene().IsOnScreen(*scene().Find("inv_a")));
}

TEST_F(InventoryTest, HidesItselfWhenNothingNeedsIt) {
  // 700 is the height at which the open bar rests. The comparison is exact, so a bar in the middle
  // of a slide counts as closed.
  const auto is_open = [this] { return scene()["int_inventory_impl"]->position->y == 700; };
  bag().SetAutohide(true);
  bag().Hide();
  Run(1);
  EXPECT_FALSE(is_open());
  Add("a");
  Run(0.5);
  EXPECT_FALSE(is_open()) << "nothing flew in";
  bag().AddObject("inv_b", MakeThing("spr_one_b"));
  Run(0.6);
  EXPECT_TRUE(is_open());
  Run(2);
  EXPECT_FALSE(is_open());
  bag().Show(true);
  Run(1);
  bag().Show(true);
  Run(5);
  EXPECT_TRUE(is_open()) << "opening an open bar keeps it open";
  bag().AddObject("inv_c");
  Run(1);
  EXPECT_TRUE(is_open()) << "what comes without a flight doesn't close it";
  Press({512, 670});
  Run(1);
  EXPECT_FALSE(is_open()) << "a press on the panel turns it over";
  // The closed bar still leaves a strip to press, 40 above the position of its panel. The second
  // press arrives while the bar is sliding up and must not send it down again.
  Press(PlaceOf("int_inventory_impl") + Point{0, -40});
  Press({512, 760});  // one too many: it is opening
  Run(1);
  EXPECT_TRUE(is_open());
  Run(10);
  EXPECT_FALSE(is_open()) << "forgotten, it closes";
}

TEST_F(InventoryTest, ForcedOpenInTheMiddleOfASlideItStillTakesPresses) {
  bag().SetAutohide(true);
  bag().Hide();
  Run(0.3);
  // After 0.3 seconds the bar is still on its way down, so the slide has to be turned round, and
  // the panel must take presses again once it is up.
  bag().SetAutohide(false, true);
  Run(1);
  EXPECT_EQ(scene()["int_inventory_impl"]->position->y, 700);
  EXPECT_EQ(scene().PressTarget({512, 670}), scene().Find("spr_int_inventory"));
}

TEST_F(InventoryTest, AnItemKeepsWhatWasBoundToItInTheBar) {
  int presses = 0;
  Add("a");
  // The handler is bound to the scene object, not to the bag's entry. One press must call it
  // exactly once after the item has gone and come back: neither lost nor doubled.
  scene()["inv_a"].OnPress([&] { ++presses; });
  bag().DeleteObject("inv_a");
  Add("a");
  Press(PlaceOf("inv_a"));
  EXPECT_EQ(presses, 1);
}

// Time stands still under a window: what was in the hand would hang over it.
TEST_F(InventoryTest, WhatIsCarriedIsBackBeforeAWindowOpens) {
  Add("a");
  const Point home = PlaceOf("inv_a");
  for (const char* opened : {"Event_ButtonMenu_Click", "Event_ButtonGuide_Click"}) {
    for (const bool has_let_go : {false, true}) {  // a button does so as it is pressed
      SCOPED_TRACE(opened + std::string(has_let_go ? ", let go" : ""));
      Press(home);
      Run(0.2);
      scene().PointerMove({500, 300});
      ASSERT_EQ(scene().dragged(), scene().Find("inv_a"));
      if (has_let_go) scene().LetGo();
      game().messages.Send(opened);
      // No time passes between the message and these checks, so the item has to be put back at
      // once instead of flying home.
      EXPECT_EQ(scene().dragged(), nullptr);
      EXPECT_EQ(PlaceOf("inv_a"), home);
      EXPECT_EQ(bag().count_flying(), 0);
      game().messages.Send("Application_Key", {{"key", 27}});
      Run(1);
    }
  }
}

// Whatever the player and the game do at once, the bar comes to rest with everything in its place.
TEST_F(InventoryTest, StaysWholeInTheMiddleOfEverything) {
  // The fixed seed gives the same steps on every run, so a failure can be repeated.
  std::mt19937 random(11);
  int things = 0;
  for (int step = 0; step < 4000; ++step) {
    // Twelve different items against the eight that fit make the bar scroll as well.
    const std::string item = std::string("inv_") + char('a' + random() % 12);
    switch (random() % 8) {
      // The counter is halved, so 2 and 3 both give 1. With the same prefix that is the same thing
      // again, with the other one only the short name is shared.
      case 0:
        // Some share a short name, and some are handed over twice.
        bag().AddObject(item,
                        MakeThing((random() % 2 ? "spr_one_" : "anm_one_") + std::to_string(++things / 2)));
        break;
      case 1:
        bag().AddObject(item);
        break;
      case 2:
        bag().DeleteObject(item);
        break;
      case 3:
        bag().ShowObject(item);
        break;
      case 4:
        scene().PointerMove({float(150 + random() % 720), float(100 + random() % 668)});
        break;
      case 5:
        scene().PointerPress();
        break;
      case 6:
        scene().PointerRelease();
        break;
      default:
        Run(double(random() % 5) / 10);
    }
  }
  scene().PointerRelease();
  // An item picked up by a click stays in the hand after a release, and only another press lets go
  // of it.
  if (scene().dragged()) scene().PointerPress();
  Run(20);
  EXPECT_EQ(bag().count_flying(), 0);
  EXPECT_TRUE(scene().ChildrenOf("int_top").empty());
  EXPECT_EQ(scene().ChildrenOf("obj_int_inventory").size(), bag().objects().size());
  for (const Inventory::Entry& entry : bag().objects()) {
    bag().ShowObject(entry.name);
    Run(0.5);
    EXPECT_TRUE(bag().IsVisible(entry.name));
    EXPECT_EQ(scene().PressTarget(PlaceOf(entry.name)), scene().Find(entry.name))
        << entry.name << " is out of reach";
  }
}

// Whoever carries a thing and presses a button means the button.
TEST_F(InventoryTest, ACloseUpsButtonClosesItWhateverIsInTheHand) {
  Add("a");
  const Point home = PlaceOf("inv_a");
  game().zones.GotoSubRoom("zz_one");
  Run(1);
  Press(home);  // picked up by a click
  Run(0.2);
  scene().PointerMove({500, 300});
  ASSERT_EQ(scene().dragged(), scene().Find("inv_a"));
  Press(PlaceOf("obj_int_frame_subroom_button"));
  EXPECT_FALSE(scene().dragged());
  Run(1);
  EXPECT_FALSE(game().zones.IsInSubRoom());
  EXPECT_EQ(PlaceOf("inv_a"), home);
}
