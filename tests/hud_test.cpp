/*
 * Tests the help around the HUD by playing a small game: pointing at the next step, recharging the
 * hint and skip buttons, skipping and resetting puzzles, and showing or hiding widgets. A typical
 * test sets which story events are done, moves to some place, presses a button or sends its
 * message, and lets game time pass with Run before it looks at the result. The due step comes from
 * the progress list and the event record, and the hint record stored for that step decides what is
 * highlighted. Recharge times depend on the game mode, so the expected seconds hold only for the
 * mode a test has set.
 */
#include "quiet_platform.h"
#include "runtime/json.h"
#include "small_game.h"
#include "story/puzzles/ho_scene.h"
#include "story/puzzles/mini_game.h"

namespace {

// "key" lies in a zone of the room, "lamp" in the room itself, and "part" belongs into an openable item.
HintRecord InZone() {
  return {.type = "get", .place = "key", .room = "rm_one", .zz = "zz_one", .zz_gate = "gate"};
}
HintRecord InRoom() { return {.type = "click", .place = "lamp", .room = "rm_one"}; }
HintRecord InItem() {
  // A use step names two things, and from inside the open box both are highlighted: first the
  // place "hole", then the thing "inv_part". From anywhere else the gate "inv_box" is the target,
  // as the table in PointsTheWayFromEverywhere shows.
  return {.type = "use",
          .thing = "inv_part",
          .place = "hole",
          .room = "int_deploy_inv",
          .zz = "deploy_inv_box",
          .zz_gate = "inv_box"};
}

// Counts what is paid for.
class Meter : public QuietPlatform {
 public:
  explicit Meter(int& paid) : paid_(paid) {}
  // It consents to every request, so no hint is held back for want of energy. A call with
  // only_check set is a question and leaves the count alone; each other call counts as one
  // payment.
  Energy CheckEnergy(const std::string&, const std::string&, const std::string&, bool only_check) override {
    paid_ += only_check ? 0 : 1;
    return Energy::Consents;
  }

 private:
  int& paid_;
};

}  // namespace

class HintsTest : public SmallGameTest {
 protected:
  // Marks get_key as done, which leaves clk_lamp as the due step. Tests that begin from this state
  // therefore expect "lamp" as the target unless they change the record or the progress list.
  void SetUp() override {
    Begin();
    game().progress_names = {{"get_key"}, {"clk_lamp"}};
    game().scene.Make("key", Kind::Plain, "zz_one").Size({40, 40});
    game().scene.Make("lamp", Kind::Plain, "rm_one").Position({200, 200}).Size({40, 40});
    game().story.stage.PointTo("get_key", InZone());
    game().story.stage.PointTo("clk_lamp", InRoom());
    game().record.Events("std")["get_key"] = {{"done", 1}};
  }
  RechargeButton& hint() { return game().interface.button_hint; }
  std::string Message() { return game().interface.dialog.dialog_id(); }
  // Presses at the place where the button lies in the layout instead of sending its message, so
  // the button has to be there to take the press. The object must exist, because the result of
  // Find is dereferenced unchecked.
  void PressButton(const std::string& name) {
    Press(game().scene.ToLayout(*game().scene.Find("obj_int_button_" + name)));
  }
  using Targets = std::vector<std::string>;
  const Targets& Shown() { return game().story.hints.effect.targets(); }
};

// The hint points at the step, or at the way there, from every kind of place; only the step itself makes the
// button recharge.
TEST_F(HintsTest, PointsTheWayFromEverywhere) {
  Scene& scene = game().scene;
  Interface& interface = game().interface;
  const auto make = [&](const std::string& name, const std::string& place) {
    scene.Make(name, Kind::Plain, place).Size({40, 40});
  };
  for (const char* stored : {"level1_inv_deploy", "deploy_inv_box", "deploy_inv_tin"}) {
    scene.MakeStored(stored, Kind::Plain);
  }
  make("gate", "rm_one");
  make("letter", "rm_one");
  make("letter_big", "rm_one");
  make("hole", "deploy_inv_box");
  for (const char* item : {"inv_part", "inv_box", "inv_tin"}) interface.inventory.AddObject(item);
  game().progress_names = {{"get_key"}, {"clk_lamp"}, {"opn_two"}, {"use_part"}};
  game().story.stage.PointTo("opn_two", InRoom());
  // This step lies in an item, so the way to it can lead over the inventory: the item itself is
  // pointed at until its view is open.
  game().story.stage.PointTo("use_part", InItem());
  int paid = 0;
  app->platform = std::make_unique<Meter>(paid);

  const std::string close = "obj_int_frame_subroom_button", none;
  const auto room = [] {};
  const auto zone = [&](const char* name) { return [&, name] { game().zones.GotoSubRoom(name); }; };
  // These helpers return a function instead of acting, so the table can hold the moves and the
  // loop makes each one only after it has set the due step. The name is captured by value because
  // the returned function outlives the helper's parameter.
  const auto item = [&](const char* name) { return [&, name] { interface.deploy_inv.Show(name); }; };
  const auto other_room = [&] { game().rooms.GotoRoom("rm_two"); };
  // A search of the Pairs kind shows each entry as two objects, and the hint has to point at both:
  // the twin and the same name with "_2".
  AddHoScene(game(), {.name = "hoalexandra1",
                      .exit_room = "rm_one",
                      .entries = {{.name = "use_obj_1"}},
                      .kind = HoPlan::Kind::Pairs});
  game().modules["ho_hoalexandra1"].load();
  const std::string twin = "spr_hoalexandra1_use_obj_1";
  const auto search = [&] { game().rooms.GotoRoom("ho_hoalexandra1"); };
  const auto note = [&] { game().story.notes.NoteScale({"letter"}); };
  const struct {
    const char* from;
    std::function<void()> go;
    std::string next;  // the step that is due
    Targets targets;
    int cost;
    bool recharges;
    std::string still_open;
  } cases[] = {
      {"the room itself", room, "clk_lamp", {"lamp"}, 1, true, none},
      {"a zone over it", zone("zz_one"), "clk_lamp", {close}, 1, false, "zz_one"},
      {"a zone over a way out", zone("zz_one"), "opn_two", {"lamp"}, 1, false, none},
      {"the room of the zone", room, "get_key", {"gate"}, 1, false, none},
      {"the zone", zone("zz_one"), "get_key", {"key"}, 1, true, "zz_one"},
      {"another zone", zone("zz_two"), "get_key", {close}, 1, false, "zz_two"},
      {"an openable item", item("inv_box"), "get_key", {"gate"}, 1, false, none},
      {"outside the item", room, "use_part", {"inv_box"}, 1, false, none},
      {"inside the item", item("inv_box"), "use_part", {"hole", "inv_part"}, 1, true, "deploy_inv_box"},
      {"inside another item", item("inv_tin"), "use_part", {"inv_box"}, 1, false, none},
      {"a note", note, "get_key", {"letter_big"}, 1, false, none},
      {"another room", other_room, "get_key", {}, 1, false, "the way to pop_one"},
      {"a search", search, "get_key", {twin, twin + "_2"}, 1, true, none},
      {"the end", room, none, {}, 0, false, none},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string("from ") + test.from);
    // Every event except the due one is marked done, so the due step is the first that is left. In
    // the last case no row matches, all are done, and the hint has neither a target nor a cost.
    for (const ProgressRow& row : game().progress_names) {
      game().record.Events("std")[row.event] = {{"done", int(row.event != test.next)}, {"start", 0}};
    }
    test.go();
    Run(1.2);
    // A fraction of 0 charges the button at once, so a recharge begun in the previous case can't
    // refuse this hint. The count is cleared after the move, so that only the hint itself is
    // measured.
    hint().Reload(0);
    paid = 0;
    game().messages.Send("Event_ButtonHint_Click", {{"hint_state", true}});
    EXPECT_EQ(Shown(), test.targets);
    EXPECT_EQ(paid, test.cost);
    EXPECT_EQ(hint().IsCharged(), !test.recharges);
    Run(0.6);
    const HintView view = game().story.hints.View();
    const std::string way = "the way to " + scene["txt_int_dialog_hint_room_name"]->text.id;
    // The three parts are joined into one string, which matches only if the expected one is open
    // and the other two are not. A zone left open behind the dialog would fail here too.
    EXPECT_EQ(view.zone + view.panel + (interface.dialog_hint.IsOpen() ? way : ""), test.still_open);

    // Puts everything back for the next case, which expects to begin in rm_one with nothing open.
    // Calling note again while the note is still shown puts it away.
    if (!view.note.empty()) note();
    interface.dialog_hint.DialogHintHide();
    interface.task_panel.Hide();
    interface.deploy_inv.Hide();
    game().zones.CloseSubRoom();
    Run(0.6);
    if (view.scene != "rm_one") game().rooms.GotoRoom("rm_one");
    Run(1.2);
  }
}

TEST_F(HintsTest, APressShowsTheNextStepAndRecharges) {
  PressButton("hint");
  EXPECT_EQ(Shown(), Targets{"lamp"});
  EXPECT_FALSE(hint().IsCharged());
  PressButton("hint");
  EXPECT_EQ(Message(), "") << "a quick double press is one";
  Run(0.5);
  PressButton("hint");
  EXPECT_EQ(Message(), "hnt_not_ready");
  Run(3);
  EXPECT_EQ(Shown(), Targets{});
  EXPECT_FALSE(game().scene.HasObject("obj_hint_lamp"));
  // By now 0.5 + 3 + 28 = 31.5 seconds have passed since the first press, just over the 30 that a
  // full recharge takes here.
  Run(28);
  EXPECT_TRUE(hint().IsCharged());
  EXPECT_EQ(Message(), "") << "it goes when the button is ready";
  // Three presses were made, but only the one that showed a hint counts.
  EXPECT_EQ(game().record.kx_global["achievements"]["hint_counter"], 1);

  PressButton("hint");
  game().zones.GotoSubRoom("zz_one");
  EXPECT_EQ(Shown(), Targets{}) << "it stays behind";
}

TEST_F(HintsTest, APuzzleOnViewIsAskedFirst) {
  std::string wheel = "wheel_1";
  game().progress_names.push_back({"win_lock"});
  game().story.stage.PointTo("win_lock", InZone());
  // The function is asked anew at each lookup and reads wheel by reference, so changing the string
  // is enough to change the answer. An empty record means that the puzzle needs nothing, and the
  // story's own order applies again.
  game().story.hints.Ask("win_lock", [&]() -> HintRecord {
    if (wheel.empty()) return {};
    return {.type = "click", .place = wheel};
  });
  // win_lock comes after clk_lamp in the progress list, so it is next only while its zone is on
  // view.
  EXPECT_EQ(game().story.hints.NextStep(), "clk_lamp");
  game().zones.GotoSubRoom("zz_one");
  EXPECT_EQ(game().story.hints.NextStep(), "win_lock");
  wheel = "wheel_2";
  EXPECT_EQ(game().story.hints.Find("win_lock").place, "wheel_2");
  wheel = "";
  EXPECT_EQ(game().story.hints.NextStep(), "clk_lamp") << "it wants nothing now";
}

TEST_F(HintsTest, TheWayToAnotherRoomIsShownOnce) {
  HintRecord lamp = InRoom();
  lamp.room = "rm_two";
  game().story.stage.PointTo("clk_lamp", lamp);
  PressButton("hint");
  Run(0.5);
  EXPECT_TRUE(game().interface.dialog_hint.IsOpen());
  // Showing the way doesn't use up the charge, since the step itself has not been pointed at.
  EXPECT_TRUE(hint().IsCharged());
  Press(game().scene.ToLayout(*game().scene.Find("obj_int_dialog_hint_teleport")));
  Run(1.5);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_two");
  EXPECT_FALSE(game().interface.dialog_hint.IsOpen());
}

TEST_F(HintsTest, TheWayToAnotherRoomIsShownUntilItIsOfNoUse) {
  const struct {
    const char *leads_to, *goes_to;
    bool stays;
  } cases[] = {{"rm_two", "rm_two", false},
               {"rm_three", "rm_two", true},
               {"rm_two", "ho_heap", false},
               {"rm_two", "zz_one", false}};
  game().scene.MakeStored("ho_heap", Kind::Plain);
  // Naming the key is enough to make an entry for the module, and nothing in it needs to be set.
  game().modules["ho_heap"];
  for (const auto& [leads_to, goes_to, stays] : cases) {
    SCOPED_TRACE(std::string(leads_to) + " by way of " + goes_to);
    game().interface.dialog_hint.DialogHintShow(leads_to);
    Run(0.5);
    if (std::string(goes_to) == "zz_one") {
      game().zones.GotoSubRoom(goes_to);
    } else {
      game().rooms.GotoRoom(goes_to);
    }
    Run(1.5);
    EXPECT_EQ(game().interface.dialog_hint.IsOpen(), stays);
    game().rooms.GotoRoom("rm_one");
    Run(1.5);
  }
}

TEST_F(HintsTest, SomeModesHaveNoHelp) {
  const struct {
    int mode;
    bool allowed, charged;
    const char* reason;
  } cases[] = {{0, false, true, ""},           {0, true, false, "not_ready"}, {1, true, true, ""},
               {2, true, true, "hardcore"},    {2, true, false, "hardcore"},  {3, true, true, ""},
               {3, false, false, "custommode"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.mode);
    game().record.kx_global["gamemode"] = test.mode;
    for (const std::string help : {"hint", "skip"}) {
      const std::string texts = help == "hint" ? "hnt_" : "str_skip_";
      game().record.kx_global["gamemode_custom"][help] = test.allowed;
      const std::string reason = test.reason;
      EXPECT_EQ(MayHelp(game(), help, texts, test.charged), reason.empty());
      EXPECT_EQ(Message(), reason.empty() ? "" : texts + reason);
      // The dialog is hidden and given time to go, so that the next Message() can't return the
      // text of this case.
      Run(0.4);
      game().interface.dialog.DialogHide();
      Run(0.4);
    }
  }
}

TEST_F(HintsTest, RechargingTakesItsTime) {
  const struct {
    int mode;
    bool is_free;
    double fraction, hint, skip;
  } cases[] = {{0, false, 1, 30, 15},   {1, false, 1, 60, 15},   {1, true, 1, 5, 60}, {3, false, 1, 45, 40},
               {1, false, 0.5, 30, 15}, {1, false, 0.155, 9, 9}, {1, false, 0, 0, 0}, {3, true, 1, 45, 40}};
  game().record.kx_global["gamemode_custom"]["hint_value"] = 45;
  game().record.kx_global["gamemode_custom"]["skip_value"] = 40;
  for (const auto& test : cases) {
    game().record.kx_global["gamemode"] = test.mode;
    app->config.Set("freetoplay", test.is_free ? "1" : "0");
    for (auto& [button, seconds] :
         {std::pair{&hint(), test.hint}, {&game().interface.button_skip, test.skip}}) {
      button->Reload(test.fraction);
      // Checks just before and just after the due moment, for example at 29.9 and 30.1 seconds for
      // 30. With 0 seconds there is no wait, and the button must be charged straight after Reload.
      if (seconds > 0) Run(seconds - 0.1);
      EXPECT_EQ(button->IsCharged(), seconds == 0) << test.mode << test.is_free << test.fraction;
      Run(0.2);
      EXPECT_TRUE(button->IsCharged()) << test.mode << test.is_free << test.fraction;
    }
  }
}

TEST_F(HintsTest, RechargingGoesOnUnseenAndStandsStillWithTheGame) {
  hint().Reload(1);
  hint().Hide();
  Run(15);
  EXPECT_NEAR(hint().GetTime(), 0.5, 0.01);
  // Only the named window goes on, so 15 more seconds must leave the share where it was. Hiding
  // the button, in contrast, did not stop it.
  game().scene.PauseAllBut({"int_window"});
  Run(15);
  EXPECT_NEAR(hint().GetTime(), 0.5, 0.01);
  game().scene.Resume();

  game().record.kx_global["gamemode"] = 1;  // twice as long: the share stays
  game().UpdateGameMode();
  EXPECT_NEAR(hint().GetTime(), 0.5, 0.02);
  // Half of the 60 seconds is left, which is 30: after 28 the button is still charging, and after
  // 30 it is ready.
  Run(28);
  EXPECT_FALSE(hint().IsCharged());
  Run(2);
  EXPECT_TRUE(hint().IsCharged());
}

TEST_F(GameTest, ARechargeIsThereAtTheNextStart) {
  Start();
  game().interface.button_hint.Reload(1);
  Run(15);
  app->Close();
  Start();
  EXPECT_NEAR(game().interface.button_hint.GetTime(), 0.5, 0.04);
  // A finished recharge has to be kept as well, or the next start would bring back the half that
  // was saved before.
  game().interface.button_hint.Reload(0);
  app->Close();
  Start();
  EXPECT_TRUE(game().interface.button_hint.IsCharged());
}

TEST_F(GameTest, APuzzleRemembersItsSkip) {
  Start();
  game().rooms.GotoRoom("mg_mgartists1");
  Run(6);  // of the 15 seconds
  const double left = game().interface.button_skip.GetTime();
  EXPECT_GT(left, 0);
  app->Close();
  Start();
  Run(0.5);
  // The half second run since the start is about 0.03 of 15 seconds, which the tolerance covers; a
  // recharge begun afresh would be well outside it.
  EXPECT_NEAR(game().interface.button_skip.GetTime(), left, 0.06);
  game().rooms.GotoRoom("rm_attic1");
  // Ten seconds are two thirds of the whole recharge, so a button that went on charging away from
  // its puzzle would miss the tolerance by far.
  Run(10);
  game().rooms.GotoRoom("mg_mgartists1");
  Run(1.2);
  EXPECT_NEAR(game().interface.button_skip.GetTime(), left, 0.1) << "it waits with its puzzle";
}

TEST_F(HintsTest, ASkipWinsThePuzzleThatIsOpen) {
  game().modules["zz_one"].skip = [this] { Note("zz_one", "skipped"); };
  game().interface.button_skip.Show();
  Run(0.5);
  // Drops what was noted on the way here, so that the list holds only what the message brings
  // about.
  calls.clear();
  game().messages.Send("Event_ButtonSkip_Click", {{"skip_ready", true}});
  EXPECT_EQ(calls, Lines{}) << "nothing to skip";
  game().zones.GotoSubRoom("zz_one");
  Run(0.6);
  calls.clear();
  game().messages.Send("Event_ButtonSkip_Click", {{"skip_ready", true}});
  EXPECT_EQ(calls.size(), 1u);
  // The puzzle in zz_one belongs to the event win_one, and that is where the use of the skip is
  // recorded.
  EXPECT_TRUE(game().progress.EventRecord("win_one").value("skip_clk", false));
  EXPECT_FALSE(game().interface.button_skip.IsCharged());
}

TEST_F(HintsTest, APuzzleTakesTheBagsPlaceAndCanBeBegunAnew) {
  game().progress_names.push_back({"win_one"});
  game().modules["zz_one"].reset = [this] { Note("zz_one", "reset"); };
  game().zones.GotoSubRoom("zz_one");
  Run(0.6);
  // The panel and the bag must never take input together. The second of running lets the change
  // finish before the states are read.
  const auto takes_turns = [this](bool playing) {
    Run(1);
    EXPECT_EQ(game().scene["int_infopanel_impl"]->input, playing);
    EXPECT_EQ(game().scene["int_inventory"]->visible, !playing);
    EXPECT_EQ(game().scene["int_inventory"]->input, !playing);
  };
  takes_turns(false);
  EXPECT_TRUE(MiniGameShow(game(), "one"));
  takes_turns(true);
  calls.clear();
  PressButton("reset");
  EXPECT_EQ(calls.size(), 1u);
  EXPECT_TRUE(MiniGameHide(game(), "one"));
  takes_turns(false);
}

TEST_F(HintsTest, EachPuzzleKeepsItsOwnRecharge) {
  game().progress_names = {{"win_one"}, {"win_two"}};
  RechargeButton& skip = game().interface.button_skip;
  EXPECT_TRUE(MiniGameShow(game(), "one"));
  Run(5.5);
  EXPECT_TRUE(MiniGameHide(game(), "one"));
  EXPECT_TRUE(MiniGameShow(game(), "two"));
  // Longer than the 15 seconds of a full recharge, so the button is ready for the second puzzle
  // while the first one's remainder is kept aside.
  Run(20);
  EXPECT_TRUE(skip.IsCharged());
  EXPECT_TRUE(MiniGameHide(game(), "two"));

  EXPECT_FALSE(MiniGameShow(game(), "one")) << "it was there before";
  Run(8.8);  // nine and a half were left
  EXPECT_FALSE(skip.IsCharged());
  // Together 9.1 seconds, less than the 9.5 that were left, because a remainder is rounded to
  // whole seconds here too.
  Run(0.3);
  EXPECT_TRUE(skip.IsCharged());
  game().progress.SetEventDone("win_one");
  EXPECT_FALSE(MiniGameHide(game(), "one")) << "a puzzle that is won has nothing to keep";
}

TEST_F(HintsTest, ThePinKeepsTheBagOpen) {
  const auto bag_y = [this] { return game().scene["int_inventory_impl"]->position->y; };
  const float open = bag_y();
  PressButton("lock");
  Run(1);
  EXPECT_TRUE(game().interface.inventory.GetAutohide());
  // A larger y is lower on the screen, so the bag has gone down.
  EXPECT_GT(bag_y(), open);
  game().messages.Send("Event_ButtonLock_Click");  // the pin has gone down with the bag
  // One second was enough for the bag to go down before; after twelve it must be exactly where it
  // began, which shows that it no longer hides by itself.
  Run(12);
  EXPECT_EQ(bag_y(), open);
}

// The standard edition has no guide.
class StandardHudTest : public SmallGameTest {
 protected:
  StandardHudTest() : SmallGameTest({{"collectors", "0"}}) {}
  void SetUp() override { Begin(); }
};

TEST_F(StandardHudTest, AButtonThatNobodyAnswersIsNotThere) {
  // Declared outside the loop so that the subscription is held until the checks are done and
  // doesn't end with the branch that makes it. The unanswered case has to come first for the same
  // reason.
  Messages::Subscription answer;
  for (const bool is_answered : {false, true}) {
    if (is_answered) answer = game().messages.Subscribe("Event_ButtonGuide_Click", [](const auto&) {});
    game().interface.hud_buttons.ShowAnswered();
    EXPECT_EQ(game().scene["int_button_guide"]->visible, is_answered);
    EXPECT_EQ(game().scene["int_button_guide"]->input, is_answered);
  }
}

// A conversation sends the widgets away and brings back those that were there.
TEST_F(StandardHudTest, WidgetsGoAndComeBack) {
  game().interface.hud_buttons.ShowAnswered();
  // Asks which object would get a press at the button's place, which also catches a button that is
  // drawn but doesn't react or is covered by another. There may be no such object, hence the check
  // for null.
  const auto takes_presses = [this](const std::string& button) {
    const std::string name = "obj_int_button_" + button;
    const Object* const target = game().scene.PressTarget(game().scene.ToLayout(*game().scene.Find(name)));
    return target && target->name == name;
  };
  // Hides first and then shows, so the second round proves that the hint comes back while the
  // guide, which was not there before, stays away.
  for (const bool on : {false, true}) {
    game().interface.InterfaceSetVisible(on);
    Run(0.2);
    EXPECT_EQ(game().scene["int_button_hint"]->opacity, on ? 1 : 0);
    EXPECT_EQ(takes_presses("hint"), on);
    EXPECT_FALSE(takes_presses("guide")) << "nobody answers it";
  }
}
