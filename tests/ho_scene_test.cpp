/*
 * Plays the searches by doing what CreateHint names, with mistakes, pauses and restarts drawn from
 * a seeded random number, and then looks at the saved record, the bag and the scene. KeepsakesTest
 * carries things to a basket, SearchesTest goes through the other searches of all four chapters,
 * and HoSceneTest writes tiny scenes of toys to disk and runs them in a game of its own. The last
 * test needs no game and asks the rules directly what takes input.
 */
#include "story/puzzles/ho_scene.h"

#include <fstream>

#include "bot/visit.h"
#include "eye.h"
#include "quiet_audio.h"
#include "room_player.h"
#include "runtime/data_file.h"
#include "runtime/drawing.h"
#include "runtime/json.h"
#include "runtime/rasters.h"

namespace {

// --- Mother's keepsakes, the first search of the game.

class KeepsakesTest : public RoomPlayer {
 protected:
  // The keepsakes come before the attic, so the game has to begin at its very start.
  void SetUp() override {
    begins_in_attic = false;
    Begin();
  }
  // Wipes the profile and waits until the story reaches the search by itself, for at most sixty
  // seconds of game time.
  void Begin() {
    std::filesystem::remove_all(folder.path());
    Start();
    for (int i = 0; i < 60 && game().rooms.GetCurrentRoom() != "ho_homemory1"; ++i) Run(1);
    Rest();
    ASSERT_EQ(game().rooms.GetCurrentRoom(), "ho_homemory1");
  }
  // Keeps the folder, unlike Begin, so the new game goes on from what the old one saved.
  void Reload() {
    app->Close();
    Start();
    Rest();
  }
  // The reference leads into the record of the running game. Start replaces that game, so ask
  // again after a Reload, or take a copy before it.
  Json& Saved() { return game().record.Events("std")["win_homemory1"]; }
  bool IsWon() { return Saved()["done"] == 1; }

  void Click(Point at) { BotPointer(game()).BotMouseClick(at); }
  // Carry a thing, by dragging it or by two presses.
  void Carry(const std::string& thing, Point to, bool drags) {
    BotPointer player(game());
    // The rose is in the hand as soon as its letter is put down. Pressing it again would let go of
    // it, so here one press on the target is all.
    if (const Object* const held = game().scene.dragged(); held && held->name == thing) {
      return player.BotMouseClick(to);  // it came into the hand by itself
    }
    const std::optional<Point> from = FindPoint(thing);
    ASSERT_TRUE(from) << thing << " can't be taken";
    if (drags) {
      player.BotMouseDown(*from);
    } else {
      player.BotMouseClick(*from);
    }
    // The game gets a few frames between taking the thing and moving it.
    Run(0.2);
    player.BotMouseMove(to);
    if (drags) {
      player.BotMouseUp(to);
    } else {
      player.BotMouseClick(to);
    }
  }
  Point Basket() { return game().scene["obj_homemory1_use_objects"]->position; }

  // Do what the hint points at: press one thing, or carry one to the other.
  void FollowHoHint(std::mt19937& random) {
    // One name means a press. With more, the first is the thing to carry, and the basket is always
    // where it goes.
    const std::vector<std::string> hint = FindHoScene(game())->CreateHint();
    ASSERT_FALSE(hint.empty()) << "no hint, with " << Saved()["found"].size() << " found";
    const std::string thing = hint[0];
    if (hint.size() == 1) {
      Press(thing);
    } else {
      // In one case out of four the thing is dropped beside the basket first. Rest lets it get
      // home before it is taken again.
      if (random() % 4 == 0) {  // beside the basket first: that costs nothing
        Carry(thing, {300, 20}, random() % 2 == 0);
        Rest();
      }
      Carry(thing, Basket(), random() % 2 == 0);
    }
  }
};

// Five seeds give five mixtures of misses, pauses and restarts. The first uses the game that SetUp
// began, the others begin afresh with their own seed.
TEST_F(KeepsakesTest, CanBeFoundInAnyOrderWhateverComesBetween) {
  for (std::uint32_t order = 1; order <= 5; ++order) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::mt19937 random(order);
    seed = order;
    if (order > 1) Begin();
    // The limit ends a search that gets nowhere, and the assertion below then reports it.
    for (int presses = 0; presses < 120 && !IsWon(); ++presses) {
      FollowHoHint(random);
      if (HasFatalFailure()) return;
      // Half of the time nothing is waited for, so that the restart below can also come while a
      // thing is still under way.
      if (random() % 2 == 0) Rest();
      if (random() % 5 == 0) {
        // From 0 to 0.9 seconds, to close the window at different moments of a flight.
        Run(double(random() % 10) / 10);
        // A copy, because Reload destroys the record that Saved refers to.
        const Json before = Saved();
        Reload();
        EXPECT_EQ(Saved()["found"], before["found"]);
      }
      Rest();
      // Each saved row names the object that was found, and a restart must not put it back into
      // the scene.
      for (const Json& row : Saved()["found"]) {
        EXPECT_FALSE(game().scene.HasObject(row["object"].get<std::string>())) << "it was found already";
      }
    }
    ASSERT_TRUE(IsWon());
    EXPECT_EQ(Saved()["found"].size(), 13u);
    EXPECT_EQ(Saved()["found"].back()["task"], "obj_13") << "the doll comes last";
    Run(3);
    EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_attic1");
    // The story needs time to play on in the attic until the abduction has been seen.
    Run(60);
    Rest();
    EXPECT_TRUE(game().progress.IsEventDone("see_attic1_abduction1")) << "the story goes on";
    EXPECT_TRUE(game().scene["int_inventory"]->visible);
    EXPECT_FALSE(game().scene.HasObject("gho_attic1_homemory1"));
  }
}

// The story has the room as soon as it is there.
// Escape puts it back, and a button is pressed the first time.
TEST_F(KeepsakesTest, GoBackWhenSomethingElseIsMeant) {
  Start();
  Rest();
  const std::string teddy = "spr_homemory1_obj_1";
  const Point home = MiddleOf(game(), teddy);
  // Takes the teddy by one press and moves it away without letting go. Both ways of giving up
  // start from there.
  const auto take = [&] {
    BotPointer(game()).BotMouseClick(*FindPoint(teddy));
    ASSERT_TRUE(game().scene.dragged());
    BotPointer(game()).BotMouseMove({300, 20});
  };
  take();
  game().messages.Send("Application_Key", {{"key", kEscape}});
  Rest();
  EXPECT_FALSE(game().scene.dragged());
  // Exactly the old place, not one close to it: a later press has to find it there.
  EXPECT_EQ(MiddleOf(game(), teddy), home);
  take();
  // The teddy is still in the hand here, and the same press has to open the menu all the same.
  BotPointer(game()).BotMouseClick(MiddleOf(game(), "obj_int_button_menu"));
  EXPECT_TRUE(game().interface.dialogs.options.IsShown());
}

TEST_F(KeepsakesTest, LeaveNoLockBehind) {
  // It starts as true, so the test also fails if the attic is never opened.
  bool is_locked = true;
  // Looks at the lock at the moment when the attic is about to open, since a lock that is lifted
  // later would go unnoticed at the end.
  game().modules["rm_attic1"].pre_open += [&] { is_locked = game().interface.IsLocked(); };
  game().messages.Send("Event_DialogHo_Show");
  Run(1);
  EXPECT_FALSE(is_locked);
}

TEST_F(KeepsakesTest, CanBeSeenWhenTheyAreWanted) {
  constexpr float kLeast = 0.6f;
  Eye eye(*app);
  std::mt19937 random(1);
  for (int presses = 0; presses < 60 && !IsWon(); ++presses) {
    // With an empty hint, at throws and the test fails, instead of reading past the end.
    const std::string thing = FindHoScene(game())->CreateHint().at(0);
    // Only names with spr_ are looked at. Places such as obj_homemory1_obj_2_unlock are pressed
    // without this check.
    EXPECT_TRUE(!thing.starts_with("spr_") || eye.Sees(thing) >= kLeast) << thing;
    FollowHoHint(random);
    if (HasFatalFailure()) return;
    Rest();
    Run(1);
  }
  EXPECT_TRUE(IsWon());
}

// The rose comes with its letter, the ring lies in a casket that covers the rest.
TEST_F(KeepsakesTest, TwoThingsLieBehindOthers) {
  const auto colour = [this](int line) {
    return game().scene["txt_int_taskpanel_task_" + std::to_string(line)]->text.colour;
  };
  EXPECT_FALSE(FindPoint("spr_homemory1_obj_2"));
  EXPECT_NE(colour(2), colour(1));
  Press("obj_homemory1_obj_2_unlock");
  Rest();
  EXPECT_EQ(colour(2), colour(1));
  Click({40, 40});  // anywhere: the letter is put down, and the rose is in the hand
  Run(0.5);
  ASSERT_TRUE(game().scene.dragged());
  EXPECT_EQ(game().scene.dragged()->name, "spr_homemory1_obj_2");
  // One press is enough, because the rose is in the hand already.
  Click(Basket());
  Rest();
  ASSERT_EQ(Saved()["found"].size(), 1u);
  // The letter is put away once by a press anywhere and once by the hint button. Only the second
  // may leave a hint on the screen.
  for (const bool by_hint : {false, true}) {
    Press("anm_homemory1_obj_2_over");  // it can be read again
    Rest();
    EXPECT_TRUE(game().story.notes.IsOpen());
    // Charges the button at once, otherwise the press on it might give no hint.
    game().interface.button_hint.Reload(0);
    by_hint ? Press("obj_int_button_hint") : Click({40, 40});
    Run(0.5);
    EXPECT_FALSE(game().story.notes.IsOpen());
    EXPECT_EQ(game().story.hints.effect.targets().empty(), !by_hint) << "and something else is pointed at";
    Run(6);
    Rest();
  }

  Press("obj_homemory1_obj_9_unlock");
  Rest();
  // The open casket lies over the teddy, which can be pressed again only when the ring is gone.
  EXPECT_FALSE(FindPoint("spr_homemory1_obj_1"));
  EXPECT_TRUE(FindPoint("spr_homemory1_obj_9"));
  Press("spr_homemory1_note2");
  Rest();
  Click({40, 40});
  Rest();
  EXPECT_EQ(Saved()["found"].size(), 2u) << "with the letter, the ring goes in by itself";
  EXPECT_TRUE(FindPoint("spr_homemory1_obj_1"));
}

TEST_F(KeepsakesTest, TheLetterIsNotReadOverTheDoll) {
  std::mt19937 random(1);
  // Stops at twelve of the thirteen things, when just the doll is left.
  for (int presses = 0; presses < 60 && Saved()["found"].size() < 12; ++presses) {
    FollowHoHint(random);
    if (HasFatalFailure()) return;
    Rest();
  }
  // Looked at in the running game and again after a restart, because the scene is then built from
  // the record instead of changed step by step.
  for (const bool is_loaded : {false, true}) {
    if (is_loaded) Reload();
    EXPECT_TRUE(FindPoint("spr_homemory1_obj_13")) << is_loaded;
    EXPECT_FALSE(FindPoint("anm_homemory1_obj_2_over")) << is_loaded;
  }
}

TEST_F(KeepsakesTest, WhoeverMissesTheBasketIsToldOfItTwice) {
  for (int misses = 1; misses <= 3; ++misses) {
    // The second miss is a drag, the first and third are two presses, so both ways count towards
    // the same limit.
    Carry("spr_homemory1_obj_11", {300, 20}, misses % 2 == 0);
    Rest();
    // On the first two misses the remark must be the last one made, on the third it must not be.
    EXPECT_EQ(Said(game()) == "bbt_homemory1_basket", misses <= 2) << misses;
  }
  // The ribbons are an object of their own, which has to leave together with the shoes.
  Carry("spr_homemory1_obj_6", Basket(), true);
  Rest();
  EXPECT_FALSE(game().scene.HasObject("spr_homemory1_obj_6_ribbons")) << "they go with the shoes";
}

// --- All others, as players find them.

class SearchesTest : public RoomPlayer {
 protected:
  // Goes straight into the search without the story before it. The folder is kept, so whatever was
  // saved there still counts.
  void Enter(const std::string& scene) {
    Start();
    game().rooms.GotoRoom("ho_" + scene);
    Run(3);
    Rest();
    ASSERT_EQ(game().rooms.GetCurrentRoom(), "ho_" + scene);
  }
  bool IsWon(const std::string& scene) { return game().progress.IsEventDone("win_" + scene); }

  // Do what the hint points at, now and then with a mistake before it.
  void FollowHoHint(std::mt19937& random) {
    const std::vector<std::string> hint = FindHoScene(game())->CreateHint();
    // In a close-up an empty hint means that the way on is out of it. Anywhere else it would be a
    // dead end, hence the assertion.
    if (hint.empty()) {  // nothing more to do in this close-up
      ASSERT_TRUE(game().zones.IsInSubRoom());
      return Press("obj_int_frame_subroom_button");
    }
    game().interface.item_panel.ShowObject(hint[0]);
    Run(0.5);
    const bool errs = random() % 4 == 0;
    if (hint.size() == 1) return Press(hint[0]);
    if (game().scene[hint[0]]->draggable) {
      if (errs) {
        BotPointer player(game());  // anywhere else: it flies back
        player.BotMouseDown(*FindPoint(hint[0]));
        Run(0.2);
        // Always the side away from the target: for a target at x 300 the thing is dropped at
        // 1000, for one at 700 at 20. So the mistake can't hit by chance.
        const Point away{game().scene[hint[1]]->position->x < 512 ? 1000.0f : 20.0f, 90};
        player.BotMouseMove(away);
        player.BotMouseUp(away);
        Rest();
      }
      return DragItem(hint[0], hint[1]);
    }
    const auto press = [this](const std::string& thing) {
      if (FindPoint(thing)) Press(thing);  // the last press may have taken it
    };
    if (errs) {
      press(hint[0]);
      // The hint is asked for again, since the first press may have changed what it names.
      press(FindHoScene(game())->CreateHint().back());
    }
    // For a hint of A and B this presses A, A, B or B, A, B. Either way both get pressed,
    // whichever comes first, and what is gone by then is passed over.
    press(hint[random() % 2]);
    press(hint[0]);
    press(hint[1]);
  }
};

TEST_F(SearchesTest, EveryKindLeadsToItsRewardWhateverComesBetween) {
  struct Search {
    const char* chapter;
    // Copies, because the plans belong to a game that is destroyed by the next Start.
    std::string scene, reward;
    std::size_t finds = 0;
  };
  std::vector<Search> searches;
  for (const char* chapter : {"level1", "level2", "level3", "levelext"}) {
    start = chapter;
    Start();
    for (const auto& scene : game().story.ho_scenes) {
      const HoPlan& plan = scene->plan();
      if (plan.reward.empty()) continue;  // Mother's keepsakes
      Search& search = searches.emplace_back(Search{chapter, plan.name, plan.reward});
      // An entry can stand for several objects: one with a count of 2 adds two finds, as the
      // record has a row for each.
      for (const HoEntry& entry : plan.entries) search.finds += std::size_t(entry.count);
    }
  }
  for (const auto& search : searches) {
    // The two rounds also differ in how the reward is handed over, further below.
    for (std::uint32_t order = 1; order <= 2; ++order) {
      SCOPED_TRACE(search.scene + " " + std::to_string(order));
      std::mt19937 random(order);
      seed = order;
      start = search.chapter;
      // The prepared start in the attic belongs to the first chapter only.
      begins_in_attic = start == "level1";
      std::filesystem::remove_all(folder.path());
      Enter(search.scene);
      for (int steps = 0; steps < 150 && !IsWon(search.scene); ++steps) {
        FollowHoHint(random);
        if (HasFatalFailure()) return;
        // The game is started again without Enter, so it has to come back into the search by
        // itself. The random number is drawn before the other condition is looked at, so the
        // sequence doesn't depend on it.
        if (random() % 5 == 0 && !IsWon(search.scene)) {  // the window is closed in the middle of it
          Run(double(random() % 20) / 10);
          app->Close();
          Start();
        }
        Rest();
        // The lantern hangs where the pointer was.
        const bool has_lantern = search.scene == "hooverview2";
        // A letter that is being read or a thing in the hand is not expected to be the same after
        // a restart, so such moments are not compared.
        const bool is_at_rest =
            !has_lantern && !game().story.notes.IsOpen() && !game().scene.dragged() && !IsWon(search.scene);
        if (random() % 4 == 0 && is_at_rest) {
          CompareWithReload(std::to_string(steps));
        }
        if (HasFailure()) return;
      }
      ASSERT_TRUE(IsWon(search.scene));
      const std::string won = "win_" + search.scene;
      // Beside each instrument, its case is told.
      const std::size_t cases = search.scene == "homusic1" ? 8 : 0;
      EXPECT_EQ(game().progress.EventRecord(won)["found"].size(), search.finds + cases);
      // A saved game only hands over what the story of its chapter leads to.
      const bool is_led_to = std::any_of(game().progress_names.begin(), game().progress_names.end(),
                                         [&](const ProgressRow& row) { return row.event == won; });
      // The second round takes the reward by the button, the first closes the window and must get
      // it from the saved game. A search outside the story of its chapter is always ended by the
      // button, if the window for it is open.
      if ((order % 2 == 0 || !is_led_to) && game().interface.dialog_ho.IsOpen()) {
        EXPECT_EQ(CountInBag(game(), search.reward), 0);
        Press("obj_int_dialog_ho_button");
      } else {
        app->Close();
        Start();
      }
      Run(5);
      Rest();
      // One and not two, whichever way was taken.
      EXPECT_EQ(CountInBag(game(), search.reward), 1);
      EXPECT_EQ(game().scene.UnknownNames(), std::set<std::string>());
    }
  }
}

// Nothing would be left to do in it, for ever.
TEST_F(SearchesTest, AreBegunAnewWhenAllIsFoundButNothingWon) {
  Enter("hoalexandra1");
  Json& record = game().progress.EventRecord("win_hoalexandra1");
  // Writes all six pairs as found, twelve rows such as use_obj_3 with
  // spr_hoalexandra1_use_obj_3_2, but never marks the search as won.
  for (int pair = 1; pair <= 6; ++pair) {
    const std::string name = "use_obj_" + std::to_string(pair);
    for (const char* half : {"", "_2"}) {
      record["found"].push_back({{"task", name}, {"object", "spr_hoalexandra1_" + name + half}});
    }
  }
  app->Close();
  Start();
  Rest();
  // The record is asked for anew, because the reference from above went with the old game.
  EXPECT_EQ(game().progress.EventRecord("win_hoalexandra1")["found"].size(), 0u);
  EXPECT_FALSE(FindHoScene(game())->CreateHint().empty());
}

// While a thing waits for its twin, the hint can only mean that one.
TEST_F(SearchesTest, TheHintPointsAtWhatIsLeftToDo) {
  using Targets = std::vector<std::string>;
  Enter("hoalexandra1");
  const auto hint = [this] {
    Run(0.5);
    // Takes the last hint away and charges the button, so that the targets read below come from
    // this press.
    game().story.hints.effect.DeleteHintFx();
    game().interface.button_hint.Reload(0);
    Press("obj_int_button_hint");
    // The press must have used up the charge, which shows that a hint was really given.
    EXPECT_FALSE(game().interface.button_hint.IsCharged());
    return game().story.hints.effect.targets();
  };
  const Targets pair = hint();
  ASSERT_EQ(pair.size(), 2u);
  EXPECT_EQ(pair[0] + "_2", pair[1]);
  // One half is pressed and waits. It can't be pressed again, but other pairs stay within reach.
  Press("spr_hoalexandra1_use_obj_4");
  EXPECT_EQ(hint(), Targets{"spr_hoalexandra1_use_obj_4_2"});
  EXPECT_FALSE(FindPoint("spr_hoalexandra1_use_obj_4")) << "it still waits";
  EXPECT_TRUE(FindPoint("spr_hoalexandra1_use_obj_1"));

  Enter("homusic1");
  // Everything but instrument 5 is gathered, with 4_1 standing for both halves of the fourth.
  for (const char* i : {"1", "2", "3", "4_1", "6", "7", "8"}) Press(std::string("spr_homusic1_obj_") + i);
  Rest();
  // Asked ten times, since a single right answer could be chance.
  for (int presses = 0; presses < 10; ++presses) {
    EXPECT_EQ(hint(), Targets{"spr_homusic1_obj_5"}) << "the cases refuse whatever is laid into them";
  }

  start = "levelext";
  Enter("hosecrets4");
  // The close-up is opened before the search needs it. The hint must lead out of it instead of
  // staying silent.
  game().zones.GotoSubRoom("zz_table");
  Run(1);
  EXPECT_FALSE(hint().empty()) << "nothing is asked for in here yet";
  EXPECT_FALSE(game().zones.IsInSubRoom());
}

// What must be a pair is the only pair.
TEST_F(SearchesTest, NothingElseLiesThereTwice) {
  // The drawing is read from the file itself, without a game, so things that are only painted are
  // seen too.
  const DataFile file(OSSMERE_ASSETS "/levels/level1/ho_hoalexandra1/hoalexandra1.xml");
  const pugi::xml_node scene = file.root().child("ho_hoalexandra1");
  const Things things(OSSMERE_ASSETS "/things.tsv");
  std::set<std::string> seen;
  for (const char* layer : {"obj_hoalexandra1_heap", "obj_hoalexandra1_front"}) {
    for (const Shape& shape : ReadDrawing(file, scene.child(layer), nullptr, things.kinds()).shapes) {
      const bool is_thing = shape.sort == Shape::Sort::Thing && shape.tone != Tone::Far;  // there it is dark
      // What is no thing, or lies far back, passes without being remembered. For the rest, insert
      // tells whether the name is new.
      const bool is_new = !is_thing || seen.insert(shape.name).second;
      EXPECT_TRUE(is_new) << shape.name;
    }
  }
  // Guards against a drawing that was read as empty, which would pass the loop without a single
  // check.
  EXPECT_GT(seen.size(), 100u);
}

// Whoever is quick needn't wait until a pair has flown off.
TEST_F(SearchesTest, PairsCanBeFoundInOneBreath) {
  Enter("hoalexandra1");
  // The order mixes which half comes first, as with 4_2 before 4. The last press completes the
  // fourth pair.
  for (const char* thing : {"1", "1_2", "4_2", "4", "6", "6_2", "2", "2_2"}) {
    Press(std::string("spr_hoalexandra1_use_obj_") + thing);
    Run(0.05);
    const bool is_quick = game().record.kx_global["achievements"]["ho_three_obj_three"]["done"] == 1;
    // Wanted only after the eighth press. If halves were counted singly, it would come earlier.
    EXPECT_EQ(is_quick, thing == std::string("2_2")) << "a pair is one find";
  }
  EXPECT_EQ(game().progress.EventRecord("win_hoalexandra1")["found"].size(), 8u);
}

// A case that stands under another can't be reached, and each takes its own instrument only.
TEST_F(SearchesTest, InstrumentsGoIntoTheirOwnOpenCases) {
  Enter("homusic1");
  // An instrument that has gone into its case is no longer in the scene, while a refused one still
  // is.
  const auto is_placed = [this](const char* item) { return !game().scene.HasObject(item); };
  Press("spr_homusic1_obj_4_2");  // its other half joins it
  Rest();
  EXPECT_FALSE(game().scene.HasObject("spr_homusic1_obj_4_1"));
  DragItem("itm_homusic1_obj_4", "obj_homusic1_use_obj_4");
  Rest();
  EXPECT_FALSE(is_placed("itm_homusic1_obj_4")) << "not before all are found";
  EXPECT_EQ(Said(game()), "bbt_homusic1_early");
  // Only now are all eight gathered, the fourth having been joined from its halves above.
  for (const char* i : {"1", "2", "3", "5", "6", "7", "8"}) {
    Press(std::string("spr_homusic1_obj_") + i);
    Rest();
  }
  // These cases are still covered by others, so a press can't reach them.
  for (const char* i : {"2", "3", "6", "8"}) {
    EXPECT_FALSE(FindPoint(std::string("obj_homusic1_use_obj_") + i));
  }
  // The right case, but closed: the instrument is refused until a press has opened it. After that
  // the fifth is still refused, because it belongs elsewhere.
  DragItem("itm_homusic1_obj_1", "obj_homusic1_use_obj_1");
  Rest();
  EXPECT_FALSE(is_placed("itm_homusic1_obj_1")) << "it is closed";
  Press("obj_homusic1_use_obj_1");
  DragItem("itm_homusic1_obj_5", "obj_homusic1_use_obj_1");
  Rest();
  EXPECT_FALSE(is_placed("itm_homusic1_obj_5"));
  DragItem("itm_homusic1_obj_1", "obj_homusic1_use_obj_1");
  DragItem("itm_homusic1_obj_4", "obj_homusic1_use_obj_4");
  Rest();
  EXPECT_TRUE(is_placed("itm_homusic1_obj_1") && is_placed("itm_homusic1_obj_4"));
  // With cases 1 and 4 filled, the sixth has come within reach.
  EXPECT_TRUE(FindPoint("obj_homusic1_use_obj_6"));
}

// A quick player's presses count while others are still flying, and do not take away what is said then.
TEST_F(SearchesTest, InstrumentsCanBeGatheredInOneBreath) {
  // The fixture turns the tutorial off by default, and settings are applied after that.
  settings["tutorial"] = "1";
  Enter("homusic1");
  Press("obj_int_tutorial_buttons_left");
  Rest();
  for (const char* i : {"2", "1", "3", "5", "6", "7", "4_1", "8"}) {
    // No Rest in between, so the next instrument is pressed while the one before is still on its
    // way.
    Press(std::string("spr_homusic1_obj_") + i);
    Run(0.1);
  }
  const auto is_told = [this] {
    return game().interface.tutorial.IsOpen() &&
           game().scene["txt_int_tutorial"]->text.id == "str_tutorial_ho3";
  };
  // Waits in small steps and stops as soon as the tutorial is up, since the next press has to come
  // while it is still new.
  for (double waited = 0; waited < 5 && !is_told(); waited += 0.1) Run(0.1);
  ASSERT_TRUE(is_told());
  Run(0.4);
  Press("obj_homusic1_use_obj_1");
  EXPECT_TRUE(is_told()) << "it has only just come up";
  Rest();
  // After a Rest the same tutorial gives way, and the drag that sends it off must still lay the
  // instrument into its case.
  DragItem("itm_homusic1_obj_1", "obj_homusic1_use_obj_1");
  EXPECT_FALSE(is_told());
  EXPECT_FALSE(game().scene.HasObject("itm_homusic1_obj_1"));
}

// Where no remarks are made, a press on what waits for something sounds like one on any shelf at least.
TEST_F(SearchesTest, NothingWaitsInSilence) {
  std::size_t places = 0;
  for (const auto& [chapter, searches] : std::map<std::string, std::vector<std::string>>{
           {"level1", {"homusic1"}},
           {"level2", {"hohistory2"}},
           {"level3", {"hohidden3", "homuse3"}},
           {"levelext", {"hobasement4", "hosecrets4", "hostorage4"}}}) {
    start = chapter;
    for (const std::string& search : searches) {
      // Each Enter builds a new app, so the mode and the listening audio have to be set again
      // after it.
      Enter(search);
      game().record.kx_global["gamemode"] = int(GameMode::Hardcore);
      app->audio = std::make_unique<EffectsAudio>();
      // The cast holds because this audio was put in just above. The reference is good until the
      // next Enter.
      std::set<std::string>& heard = static_cast<EffectsAudio&>(*app->audio).effects;
      for (const std::string& place : FindHoScene(game())->Places()) {
        if (!FindPoint(place)) continue;
        // Emptied before each press, so a sound from an earlier place can't stand in for this one.
        heard.clear();
        Press(place);
        EXPECT_FALSE(heard.empty()) << place;
        Rest();
        ++places;
      }
    }
  }
  // Places that can't be reached are skipped, so the count makes sure that enough of them were
  // tried.
  EXPECT_GE(places, 20u);
}

// Whatever a player is sent to can be seen there and then, in every search that the game has.
TEST_F(SearchesTest, WhatIsWantedCanBeSeen) {
  constexpr float kLeast = 0.6f;
  for (const char* chapter : {"level1", "level2", "level3", "levelext"}) {
    start = chapter;
    begins_in_attic = start == "level1";
    std::filesystem::remove_all(folder.path());
    Start();
    // The names are copied, because Enter starts a new game and the list of searches goes with the
    // old one.
    std::vector<std::string> searches;
    for (const auto& search : game().story.ho_scenes) searches.push_back(search->scene());
    for (const std::string& search : searches) {
      if (search == "ho_homemory1") continue;  // its things are carried, not pressed
      // Enter puts ho_ in front itself, so it is cut off here: ho_homusic1 becomes homusic1.
      Enter(search.substr(3));
      Eye eye(*app);
      std::mt19937 random(1);
      for (int steps = 0; steps < 150 && !IsWon(search.substr(3)); ++steps) {
        for (const std::string& thing : FindHoScene(game())->CreateHint()) {
          // A hint may also name places to press, or things that are covered for now. Neither is
          // judged.
          if (!thing.starts_with("spr_") || !FindPoint(thing)) continue;
          BotPointer(game()).BotMouseMove(*FindPoint(thing));  // a lantern follows
          Run(0.1);
          EXPECT_GE(eye.Sees(thing), kLeast) << thing;
        }
        FollowHoHint(random);
        if (HasFatalFailure()) return;
        Rest();
        Run(1);  // what was opened is out of the way
      }
    }
  }
}

// What is wanted lies there once: no thing of the heap looks like it.
TEST_F(SearchesTest, NothingInTheHeapLooksWanted) {
  for (const char* chapter : {"level1", "level2", "level3", "levelext"}) {
    start = chapter;
    begins_in_attic = start == "level1";
    std::filesystem::remove_all(folder.path());
    Start();
    const Scene& scene = game().scene;
    // Two names look alike if they share emoji and drawing. A name without a known thing stands
    // for itself, so it can match nothing but the same name.
    const auto look_of = [this](const std::string& name) {
      const Thing* const thing = app->pictures.FindThing(name);
      return thing ? std::pair{thing->emoji, thing->drawing} : std::pair{name, decltype(thing->drawing)()};
    };
    for (const auto& search : game().story.ho_scenes) {
      const std::string name = search->scene().substr(3), heap = "obj_" + name + "_heap";
      // Some searches have no heap, and there is nothing to compare in them.
      if (!scene.HasObject(heap)) continue;
      std::set<std::pair<std::string, std::shared_ptr<const Drawing>>> wanted;
      for (const std::string& thing : scene.ChildrenOf("obj_" + name + "_objects")) {
        // Other children of this layer are not looked for, and may look like something in the
        // heap.
        if (thing.find("obj_") != std::string::npos) wanted.insert(look_of(thing));
      }
      for (const std::string& layer : {heap, "obj_" + name + "_front"}) {
        for (const Shape& shape : app->pictures.FindDrawing(scene.Find(layer)->picture)->shapes) {
          if (shape.sort != Shape::Sort::Thing) continue;
          EXPECT_FALSE(wanted.contains(look_of(shape.name))) << shape.name << " in " << layer;
        }
      }
    }
  }
}

// The same in the small searches of close-ups, with all that opens them done.
TEST_F(SearchesTest, WhatIsWantedInCloseUpsCanBeSeen) {
  constexpr float kLeast = 0.6f;
  int things = 0;
  for (const char* chapter : {"level1", "level2", "level3", "levelext"}) {
    // The visit of the last chapter would otherwise still be set when the next one starts.
    settings.clear();
    start = chapter;
    begins_in_attic = start == "level1";
    std::filesystem::remove_all(folder.path());
    Start();
    // A copy, since each Start in the loop destroys the game that owns the list.
    const std::vector<ProgressRow> way = game().progress_names;
    for (const ProgressRow& row : way) {
      if (!row.event.starts_with("win_") || !row.event.ends_with("ho")) continue;
      // Cuts win_ in front and ho at the end, six letters in all: win_table1ho would give table1.
      const std::string zone = row.event.substr(4, row.event.size() - 6);
      // These tell Visit which room and close-up to show, and before which step.
      settings = {{"visit.scene", row.place}, {"visit.before", row.event}, {"visit.zone", "zz_" + zone}};
      Start();
      Visit(*app);
      Eye eye(*app);
      for (const std::string& thing : Pressable(game().scene, "zz_" + zone)) {
        if (!thing.starts_with("spr_" + zone + "_obj") || !FindPoint(thing)) continue;
        ++things;
        EXPECT_GE(eye.Sees(thing), kLeast) << thing;
      }
    }
  }
  // Without this, a loop that found no close-ups or nothing pressable in them would pass.
  EXPECT_GE(things, 40);
}

// --- Scenes as they come, without ways of their own: small ones, made of toys.

class HoSceneTest : public testing::Test {
 protected:
  // A search of a ball, and of two blocks that share a line.
  HoSceneTest() {
    // Links all assets except the levels into a temporary folder, so the toys can have a level of
    // their own beside the real pictures and texts.
    for (const auto& entry : std::filesystem::directory_iterator(OSSMERE_ASSETS)) {
      if (entry.path().filename() != "levels") {
        std::filesystem::create_symlink(entry.path(),
                                        assets_.path() + "/" + entry.path().filename().string());
      }
    }
    // An entry with a count of 2 has its objects numbered, block_1 and block_2, while a single one
    // goes without a number.
    Play({{.name = "ball"}, {.name = "block", .count = 2}}, R"(
      <ho_toys>
        <spr_toys_ball at="200 200" emoji="⚽" size="60"/>
        <spr_toys_block_1 at="400 200" emoji="🧱" size="60"/>
        <spr_toys_block_2 at="600 200" emoji="🧱" size="60"/>
      </ho_toys>)");
  }
  // Begin another one: its entries, and what lies in it.
  void Play(const std::vector<HoEntry>& entries, const std::string& objects,
            HoPlan::Panel panel = HoPlan::Panel::Words) {
    const std::string scene = assets_.path() + "/levels/level1/ho_toys";
    std::filesystem::create_directories(scene);
    // The stream is a temporary, so the file is complete and closed when this statement ends,
    // before any game reads it. It also replaces the scene of an earlier Play.
    std::ofstream(scene + "/toys.xml") << "<scene>" << objects << R"(
      <spr_toys_win emoji="🗝" size="120"/>
      <obj_toys_panel><obj_toys_tasks/><txt_toys_task text="toys"/></obj_toys_panel>
    </scene>)";
    plan_ = {"toys", "rm_nursery", "inv_keyg1", entries, HoPlan::Kind::List, panel};
    // The scene is built from plan_ each time a game is made, so Restart needs nothing but the
    // chapter.
    chapter_ = {.name = "level1",
                .type = "std",
                .start_room = "ho_toys",
                .scenes = {[this](Game& made) {
                  made.scene.MakeStored("rm_nursery", Kind::Plain);
                  made.modules["rm_nursery"];
                  AddHoScene(made, plan_);
                  made.progress_names = {{"opn_toys", "", {}}, {"win_toys", "", {}}};
                }}};
    // What was found among the toys before must not count for the new ones. The first call, from
    // the constructor, has no game to reset yet.
    if (game_) game_->record.ProgressReset("std");
    Restart();
  }
  void Restart() {
    // The order matters: the game is built upon the app and has to go first, then the record is
    // saved, and only then may the app go.
    game_.reset();
    if (app_) app_->SaveRecord();
    app_.reset();
    Options options = Headless(profiles_.path());
    // The app starts no chapter of its own, because the game is made below from the toys.
    options.start = "";
    options.assets = assets_.path();
    app_ = std::make_unique<App>(options);
    game_ = std::make_unique<Game>(*app_, chapter_);
    Run(2);
  }
  void Run(double seconds) {
    // Taking off 0.05 again and again leaves a tiny rest by rounding, which would otherwise add
    // one more frame.
    for (double left = seconds; left > 1e-6; left -= 0.05) game_->scene.Advance(std::min(left, 0.05));
  }
  // No time passes here, so a test decides itself what happens between two presses.
  void Press(Point at) { BotPointer(*game_).BotMouseClick(at); }
  void PressOn(const std::string& object) { Press(MiddleOf(*game_, object)); }
  void Drag(const std::string& object, Point to) {
    BotPointer player(*game_);
    player.BotMouseDown(MiddleOf(*game_, object));
    Run(0.2);
    player.BotMouseMove(to);
    player.BotMouseUp(to);
  }
  std::size_t CountFound() {
    // Counted from the record that gets saved, so a find counts here even while its object is
    // still flying.
    return SearchRecord(plan_, game_->progress.EventRecord("win_toys")).FoundObjects().size();
  }
  std::vector<std::string> Hint() { return game_->story.ho_scenes.front()->CreateHint(); }
  int CountKeys() { return CountInBag(*game_, "inv_keyg1"); }

  // The game is declared after the app, so it is destroyed before it.
  std::unique_ptr<App> app_;
  std::unique_ptr<Game> game_;

 private:
  TemporaryFolder assets_, profiles_;
  Chapter chapter_;
  HoPlan plan_;
};

// Whatever the player does with it, the reward is there once.
TEST_F(HoSceneTest, HandsItsRewardOverOnce) {
  // What the player does right after the last find. Without Run(2) he leaves before the reward
  // lies in the middle of the screen, with it he can take it or leave it there.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"taken",
       [this] {
         Run(2), Press({512, 384});
       }},
      {"pressed twice",
       [this] {
         Run(2), Press({512, 384}), Press({512, 384});
       }},
      {"left lying", [this] { Run(2), game_->rooms.GotoRoom("rm_nursery"); }},
      {"left at the last find", [this] { game_->rooms.GotoRoom("rm_nursery"); }},
      {"closed at the last find", [this] { Restart(); }},
      {"closed before it was taken", [this] { Run(2), Restart(); }},
  };
  for (const auto& [what, leave] : ways) {
    SCOPED_TRACE(what);
    Press({900, 500});  // beside everything
    Press({200, 200});
    Press({400, 200});
    // The first block is pressed a second time, which must not count as the other one.
    Press({400, 200});
    Run(0.3);
    EXPECT_EQ(game_->scene["txt_int_taskpanel_task_2"]->text.params[1], "2") << "counted when it arrives";
    Run(2);
    EXPECT_EQ(game_->scene["txt_int_taskpanel_task_2"]->text.id, "str_int_taskpanel_pattern");
    // No key as long as one block is left.
    EXPECT_EQ(CountKeys(), 0);
    Press({600, 200});
    leave();
    Run(4);
    EXPECT_EQ(game_->rooms.GetCurrentRoom(), "rm_nursery");
    EXPECT_FALSE(game_->interface.IsLocked());
    EXPECT_EQ(CountKeys(), 1);
    // Loading once more must neither hand the key over again nor lose it.
    Restart();
    EXPECT_EQ(CountKeys(), 1);

    // The next way begins with the same untouched search.
    game_->record.ProgressReset("std");
    Restart();
  }
}

// A car under a lid, a clown that waits for his crank, a leaf pressed on a note, a top in a box: the hint
// leads to each of them, also for somebody who comes back after every step.
TEST_F(HoSceneTest, WhatCoversThingsCanBeOpened) {
  for (const bool comes_back : {false, true}) {
    SCOPED_TRACE(comes_back);
    Play({{.name = "car", .locks = {{"lid"}}},
          {.name = "clown", .locks = {{"crank"}}},
          {.name = "leaf", .note = "note1"},
          {.name = "top", .zone = "box"},
          {.name = "ball"}},
         R"(
      <ho_toys>
        <spr_toys_ball at="100 100" emoji="⚽" size="60"/>
        <spr_toys_car at="200 200" emoji="🚗" size="60" opacity="0"/>
        <obj_toys_lid at="200 200" hit="-40 -40 80 80"/>
        <anm_toys_lid at="200 200" emoji="🎩" size="80" motion="lift" input="no"/>
        <spr_toys_clown at="400 200" emoji="🤡" size="60" opacity="0"/>
        <obj_toys_crank at="400 260" hit="-30 -30 60 60"/>
        <spr_toys_crank at="700 500" emoji="🔩" size="60"/>
        <anm_toys_crank at="400 260" emoji="🔩" size="60" motion="settle" opacity="0" input="no"/>
        <spr_toys_note1 at="600 200" emoji="📜" size="60"/>
        <gzz_toys_box at="800 200" hit="-40 -40 80 80"/>
        <spr_toys_note1_big size="300 300" emoji="📜" opacity="0" input="no">
          <spr_toys_leaf at="0 60" emoji="🍁" size="60"/>
        </spr_toys_note1_big>
      </ho_toys>
      <zz_box size="500 400"><spr_toys_top at="0 0" emoji="🪀" size="60"/></zz_box>)");
    // Car and leaf both wait for something and share a colour. The ball can be taken at once and
    // has another.
    EXPECT_EQ(game_->scene["txt_int_taskpanel_task_1"]->text.colour,
              game_->scene["txt_int_taskpanel_task_3"]->text.colour);
    EXPECT_NE(game_->scene["txt_int_taskpanel_task_1"]->text.colour,
              game_->scene["txt_int_taskpanel_task_5"]->text.colour);
    // The clown can't be found before the crank is in its place.
    Press({400, 200});
    EXPECT_EQ(CountFound(), 0u);
    Drag("spr_toys_crank", {300, 600});  // dropped anywhere, it flies home
    Run(1);
    EXPECT_EQ(game_->scene["spr_toys_crank"]->position, (Point{700, 500}));

    for (int steps = 0; steps < 25 && !game_->progress.IsEventDone("win_toys"); ++steps) {
      const std::vector<std::string> hint = Hint();
      if (hint.empty()) {  // all is done in the box
        game_->zones.CloseSubRoom();
      } else if (hint.size() == 2) {
        Drag(hint[0], MiddleOf(*game_, hint[1]));
      } else {
        PressOn(hint[0]);
      }
      Run(2);
      // Restarts after each step until the search is won, so each opened lock has to come from the
      // record.
      if (comes_back && !game_->progress.IsEventDone("win_toys")) Restart();
      // An open close-up is not kept over a restart, and the hint would name its door for ever. So
      // it is opened and emptied in one go.
      if (comes_back && !hint.empty() && hint[0].starts_with("gzz"))
        PressOn("gzz_toys_box"), Run(1), PressOn("spr_toys_top");
      // The same holds for the note: it has to be opened and its leaf taken before the next
      // restart.
      if (comes_back && !hint.empty() && hint[0] == "spr_toys_note1")
        PressOn(hint[0]), Run(1), PressOn("spr_toys_leaf");
      Run(2);
    }
    EXPECT_EQ(CountFound(), 5u);
    EXPECT_EQ(game_->scene.UnknownNames(), std::set<std::string>());
  }
}

// The strip shows the next six things, and only they can be found. Nobody has to wait while it moves.
TEST_F(HoSceneTest, AStripAsksForSixAtATime) {
  std::vector<HoEntry> entries;
  std::string things = "<ho_toys>";
  for (int i = 1; i <= 9; ++i) {
    const std::string name = "obj_" + std::to_string(i);
    entries.push_back({.name = name});
    things += "<spr_toys_" + name + " at=\"" + std::to_string(i * 90) + " 200\" emoji=\"🎲\" size=\"60\"/>";
  }
  Play(entries, things + "</ho_toys>", HoPlan::Panel::Silhouettes);
  // The strip begins with 1 to 6, so the seventh isn't asked for yet.
  PressOn("spr_toys_obj_7");
  EXPECT_EQ(CountFound(), 0u);
  // Finding 3 brings in 7, and finding 7 brings in 8. The 9 is pressed too early and refused, then
  // 8 counts, which makes three.
  for (const char* thing : {"spr_toys_obj_3", "spr_toys_obj_7", "spr_toys_obj_9", "spr_toys_obj_8"})
    PressOn(thing);
  EXPECT_EQ(CountFound(), 3u) << "the last one came in after the second";
  const auto slots = [this] {
    std::vector<float> places;
    for (int i = 1; i <= 9; ++i) {
      const Ref slot = game_->scene["obj_toys_task_obj_" + std::to_string(i)];
      // Only what is fully visible counts. Things that fade, or aren't in the strip yet, are left
      // out.
      if (slot->opacity == 1) places.push_back(slot->position->x);
    }
    return places;
  };
  Run(3);
  const std::vector<float> closed_up = slots();
  // Six slots, 95 apart and centred on 0, for 1, 2, 4, 5, 6 and 9.
  EXPECT_EQ(closed_up, (std::vector<float>{-237.5, -142.5, -47.5, 47.5, 142.5, 237.5}));
  Restart();
  EXPECT_EQ(slots(), closed_up);

  PressOn("spr_toys_obj_4");
  Run(0.3);
  PressOn("spr_toys_obj_5");
  Run(0.4);
  // The 4 is fading, so its slot at -47.5 drops out. The 5 was found later and is still fully
  // visible at 47.5, and the others haven't moved.
  EXPECT_EQ(slots(), (std::vector<float>{-237.5, -142.5, 47.5, 142.5, 237.5}))
      << "nothing slides across what fades";
  Restart();

  PressOn("spr_toys_obj_1");
  Run(1.2);  // they are on their way
  PressOn("spr_toys_obj_2");
  Run(0.7);
  // A slot lies a whole number of 95 from the first: 47.5 gives 285 and leaves 0, while a stop at
  // 50 would leave 2.5.
  EXPECT_EQ(std::fmod(slots().back() + 237.5F, 95.0F), 0) << "none stops between two slots";
}

TEST_F(HoSceneTest, ANumberStandsForTheList) {
  Play({{.name = "ball"}, {.name = "block"}, {.name = "obj_win", .last = true}}, R"(
      <ho_toys>
        <spr_toys_ball at="200 200" emoji="⚽" size="60"/>
        <spr_toys_block at="400 200" emoji="🧱" size="60"/>
        <spr_toys_obj_win at="600 200" emoji="🎁" size="60"/>
      </ho_toys>)",
       HoPlan::Panel::Counted);
  const auto text = [this] { return game_->scene["txt_toys_task"]->text; };
  // It is marked as last, so this press counts for nothing while the other two are left.
  PressOn("spr_toys_obj_win");
  PressOn("spr_toys_ball");
  // The parameters are strings, so 1 and 1 are joined to 11 and not added.
  EXPECT_EQ(text().params[0] + text().params[1], "11") << "one found, one left";
  PressOn("spr_toys_block");
  Run(3);
  // With only the last thing left, the number gives way to the name of its task.
  EXPECT_EQ(text().id, "tsk_toys_obj_win");
  PressOn("spr_toys_obj_win");
  EXPECT_EQ(CountFound(), 3u);
}

TEST(SearchRecord, KnowsWhatTakesInput) {
  const HoPlan plan{"x",
                    "",
                    "",
                    {{.name = "a", .count = 2},
                     {.name = "b", .locks = {{"lid"}}, .zone = "box"},
                     {.name = "c", .last = true}}};
  SearchRecord record(plan);
  // Find and Unlock take the entries of the plan itself.
  const HoEntry &a = plan.entries[0], &b = plan.entries[1];
  using Names = std::set<std::string>;
  const std::string a1 = "spr_x_a_1", a2 = "spr_x_a_2", b1 = "spr_x_b", c = "spr_x_c", lid = "obj_x_lid";
  // In the room, with no close-up and no note open, just the two a can be pressed: b lies in the
  // box, and c has to wait for the rest.
  EXPECT_EQ(TakesInput(plan, record, {}), (Names{a1, a2}));
  record.Find(a, a1);
  EXPECT_EQ(TakesInput(plan, record, {}), Names{a2});
  // In the box the lid comes first. The thing beneath takes input only when the lid is unlocked.
  EXPECT_EQ(TakesInput(plan, record, {.zone = "box"}), (Names{lid, "spr_x_lid"}));
  record.Unlock(b, "lid");
  EXPECT_EQ(TakesInput(plan, record, {.zone = "box"}), Names{b1});
  // None of the entries lies in a note, so nothing takes input while one is open.
  EXPECT_EQ(TakesInput(plan, record, {.note = "note"}), Names{});
  record.Find(b, b1);
  record.Find(a, a2);
  // With both a and the b found, the last one is free.
  EXPECT_EQ(TakesInput(plan, record, {}), Names{c});
}

}  // namespace
