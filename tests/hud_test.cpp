#include "small_game.h"
#include "story/mini_game.h"

namespace {

// The same step seen from everywhere. "key" lies in a zone of the room, "lamp" in the room itself.
HintRecord InZone() {
  return {.type = "get", .get_obj = "key", .room = "rm_one", .zz = "zz_one", .zz_gate = "gate"};
}
HintRecord InRoom() { return {.type = "click", .clk_obj = "lamp", .room = "rm_one"}; }
HintRecord InItem() {
  return {.type = "use",
          .use_obj = "inv_part",
          .use_place = "hole",
          .room = "int_deploy_inv",
          .zz = "deploy_inv_box",
          .zz_gate = "inv_box"};
}

}  // namespace

TEST(AnswerHintTest, PointsAtTheStepOrAtTheWayThere) {
  const std::string close = "obj_int_frame_subroom_button";
  using Targets = std::vector<std::string>;
  const struct {
    const char* from;
    const char* event;
    HintRecord step;
    HintView view;
    Targets targets;
    const char* other_room;
    bool spends, closes_zone, closes_panel;
  } cases[] = {
      {"the room itself", "clk_lamp", InRoom(), {"rm_one"}, {"lamp"}, "", true, false, false},
      {"a zone over it", "clk_lamp", InRoom(), {"rm_one", "zz_one"}, {close}, "", false, false, false},
      {"the room of the zone", "get_key", InZone(), {"rm_one"}, {"gate"}, "", false, false, false},
      {"the zone", "get_key", InZone(), {"rm_one", "zz_one"}, {"key"}, "", true, false, false},
      {"another zone", "get_key", InZone(), {"rm_one", "zz_two"}, {close}, "", false, false, false},
      {"an openable item",
       "get_key",
       InZone(),
       {"rm_one", "", "deploy_inv_box"},
       {"gate"},
       "",
       false,
       false,
       true},
      {"another room", "get_key", InZone(), {"rm_two", "zz_two"}, {}, "rm_one", false, true, false},
      {"a note",
       "get_key",
       InZone(),
       {"rm_one", "zz_one", "", "note_big"},
       {"note_big"},
       "",
       false,
       false,
       false},
      {"a zone over a way out", "opn_two", InRoom(), {"rm_one", "zz_one"}, {"lamp"}, "", false, true, false},
      {"outside the item", "use_part", InItem(), {"rm_two"}, {"inv_box"}, "", false, false, false},
      {"inside the item",
       "use_part",
       InItem(),
       {"rm_two", "", "deploy_inv_box"},
       {"hole", "inv_part"},
       "",
       true,
       false,
       false},
      {"inside another item",
       "use_part",
       InItem(),
       {"rm_one", "", "deploy_inv_tin"},
       {"inv_box"},
       "",
       false,
       false,
       true},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string("from ") + test.from);
    const HintAnswer answer = AnswerHint(test.event, test.step, test.view);
    EXPECT_EQ(answer.targets, test.targets);
    EXPECT_EQ(answer.other_room, test.other_room);
    EXPECT_EQ(answer.spends, test.spends);
    EXPECT_EQ(answer.closes_zone, test.closes_zone);
    EXPECT_EQ(answer.closes_panel, test.closes_panel);
  }
}

class HintsTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    game().progress_names = {{"get_key"}, {"clk_lamp"}};
    game().scene.Make("key", Kind::Plain, "zz_one").Size({40, 40});
    game().scene.Make("lamp", Kind::Plain, "rm_one").Position({200, 200}).Size({40, 40});
    game().story.stage.hint = {{"get_key", InZone()}, {"clk_lamp", InRoom()}};
    game().record.Events("std")["get_key"] = {{"done", 1}};
  }
  RechargeButton& hint() { return game().interface.button_hint; }
  std::string Message() { return game().interface.dialog.dialog_id(); }
  void PressButton(const std::string& name) {
    Press(game().scene.ToLayout(*game().scene.Find("obj_int_button_" + name)));
  }
  using Targets = std::vector<std::string>;
  const Targets& Shown() { return game().story.hints.effect.targets(); }
};

TEST_F(HintsTest, APressShowsTheNextStepAndRecharges) {
  PressButton("hint");
  EXPECT_EQ(Shown(), Targets{"lamp"});
  EXPECT_FALSE(hint().IsCharged());
  PressButton("hint");
  EXPECT_EQ(Message(), "hnt_not_ready");
  Run(3);
  EXPECT_EQ(Shown(), Targets{});
  EXPECT_FALSE(game().scene.HasObject("obj_hint_lamp"));
  Run(28);
  EXPECT_TRUE(hint().IsCharged());
  EXPECT_EQ(Message(), "") << "it goes when the button is ready";
  EXPECT_EQ(game().record.kx_global["achievements"]["hint_counter"], 1);

  PressButton("hint");
  game().zones.GotoSubRoom("zz_one");
  EXPECT_EQ(Shown(), Targets{}) << "it stays behind";
}

TEST_F(HintsTest, APuzzleOnViewIsAskedFirst) {
  std::string wheel = "wheel_1";
  game().progress_names.push_back({"win_lock"});
  game().story.stage.hint["win_lock"] = InZone();
  game().story.hints.Ask("win_lock", [&]() -> HintRecord {
    if (wheel.empty()) return {};
    return {.type = "click", .clk_obj = wheel};
  });
  EXPECT_EQ(game().story.hints.NextStep(), "clk_lamp");
  game().zones.GotoSubRoom("zz_one");
  EXPECT_EQ(game().story.hints.NextStep(), "win_lock");
  wheel = "wheel_2";
  EXPECT_EQ(game().story.hints.Find("win_lock").clk_obj, "wheel_2");
  wheel = "";
  EXPECT_EQ(game().story.hints.NextStep(), "clk_lamp") << "it wants nothing now";
}

TEST_F(HintsTest, TheWayToAnotherRoomIsShownOnce) {
  game().story.stage.hint["clk_lamp"].room = "rm_two";
  PressButton("hint");
  Run(0.5);
  EXPECT_TRUE(game().interface.dialog_hint.IsOpen());
  EXPECT_TRUE(hint().IsCharged());
  Press(game().scene.ToLayout(*game().scene.Find("obj_int_dialog_hint_teleport")));
  Run(1.5);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_two");
  EXPECT_FALSE(game().interface.dialog_hint.IsOpen());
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
  } cases[] = {{0, false, 1, 30, 15},   {1, false, 1, 60, 15},   {1, true, 1, 5, 60}, {3, false, 1, 45, 15},
               {1, false, 0.5, 30, 15}, {1, false, 0.155, 9, 9}, {1, false, 0, 0, 0}};
  game().record.kx_global["gamemode_custom"]["hint_value"] = 45;
  for (const auto& test : cases) {
    game().record.kx_global["gamemode"] = test.mode;
    app->config.Set("freetoplay", test.is_free ? "1" : "0");
    for (auto& [button, seconds] :
         {std::pair{&hint(), test.hint}, {&game().interface.button_skip, test.skip}}) {
      button->Reload(test.fraction);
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
  game().scene.PauseAllBut("int_window");
  Run(15);
  EXPECT_NEAR(hint().GetTime(), 0.5, 0.01);
  game().scene.Resume();

  game().record.kx_global["gamemode"] = 1;  // twice as long: the share stays
  game().UpdateGameMode();
  EXPECT_NEAR(hint().GetTime(), 0.5, 0.02);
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
  game().interface.button_hint.Reload(0);
  app->Close();
  Start();
  EXPECT_TRUE(game().interface.button_hint.IsCharged());
}

TEST_F(HintsTest, ASkipWinsThePuzzleThatIsOpen) {
  game().modules["zz_one"].skip = [this] { Note("zz_one", "skipped"); };
  game().interface.button_skip.Show();
  Run(0.5);
  calls.clear();
  game().messages.Send("Event_ButtonSkip_Click", {{"skip_ready", true}});
  EXPECT_EQ(calls, Lines{}) << "nothing to skip";
  game().zones.GotoSubRoom("zz_one");
  Run(0.6);
  calls.clear();
  game().messages.Send("Event_ButtonSkip_Click", {{"skip_ready", true}});
  EXPECT_EQ(calls.size(), 1u);
  EXPECT_TRUE(game().progress.EventRecord("win_one").value("skip_clk", false));
  EXPECT_FALSE(game().interface.button_skip.IsCharged());
}

TEST_F(HintsTest, APuzzleTakesTheBagsPlaceAndCanBeBegunAnew) {
  game().progress_names.push_back({"win_one"});
  game().modules["zz_one"].reset = [this] { Note("zz_one", "reset"); };
  game().zones.GotoSubRoom("zz_one");
  Run(0.6);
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

TEST_F(HintsTest, ThePinKeepsTheBagOpen) {
  const auto bag_y = [this] { return game().scene["int_inventory_impl"]->position.y; };
  const float open = bag_y();
  PressButton("lock");
  Run(1);
  EXPECT_TRUE(game().interface.inventory.GetAutohide());
  EXPECT_GT(bag_y(), open);
  game().messages.Send("Event_ButtonLock_Click");  // the pin has gone down with the bag
  Run(12);
  EXPECT_EQ(bag_y(), open);
}

TEST_F(HintsTest, AButtonThatNobodyAnswersIsNotThere) {
  Messages::Subscription answer;
  for (const bool is_answered : {false, true}) {
    if (is_answered) answer = game().messages.Subscribe("Event_ButtonGuide_Click", [](const auto&) {});
    game().interface.hud_buttons.ShowAnswered();
    EXPECT_EQ(game().scene["int_button_guide"]->visible, is_answered);
    EXPECT_EQ(game().scene["int_button_guide"]->input, is_answered);
  }
}

// A conversation sends the widgets away and brings back those that were there.
TEST_F(HintsTest, WidgetsGoAndComeBack) {
  const auto takes_presses = [this](const std::string& button) {
    const std::string name = "obj_int_button_" + button;
    const Object* const target = game().scene.PressTarget(game().scene.ToLayout(*game().scene.Find(name)));
    return target && target->name == name;
  };
  for (const bool on : {false, true}) {
    game().interface.InterfaceSetVisible(on);
    Run(0.2);
    EXPECT_EQ(game().scene["int_button_hint"]->opacity, on ? 1 : 0);
    EXPECT_EQ(takes_presses("hint"), on);
    EXPECT_FALSE(takes_presses("guide")) << "nobody answers it";
  }
}
