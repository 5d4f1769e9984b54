/*
 * Plays through running out of energy: a refused CheckEnergy opens the lesson, the lesson leads to
 * the shop, and the shop adds points through the platform. The tests press the middle of objects
 * in the scene and let the game run for a moment before they look at the windows. Balance,
 * purchases and tutorial steps are read from the platform, so they carry over from one step of a
 * test to the next.
 */
#include "quiet_platform.h"
#include "small_game.h"

// Free-to-play: what somebody sees who has run out of energy, and how he comes by more.
class EnergyTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    app->config.Set("freetoplay", "1");
  }
  // Asks with true before each spending and stops at the first no. The refused call that opens the
  // lesson is therefore left to the tests.
  void SpendAll() {
    while (game().port.CheckEnergy("skip_all", true)) game().port.CheckEnergy("skip_all");
  }
  int Points() { return app->platform->EnergyBalance()->points; }
  // Aims at a place, not at the object itself, so whatever lies on top there may take the press.
  // The 0.7 seconds give windows time to come and go before the next check.
  void PressOn(const std::string& object) {
    Press(MiddleOf(game(), object));
    Run(0.7);
  }
  void Back() {
    game().messages.Send("Application_Key", {{"key", kEscape}});
    Run(0.7);
  }
  // False when nothing takes a press at the object's middle, and also when something else does,
  // such as a window lying over it.
  bool CanPress(const std::string& object) {
    const Object* const target = game().scene.PressTarget(MiddleOf(game(), object));
    return target && target->name == object;
  }
  Dialogs& dialogs() { return game().interface.dialogs; }
  bool IsPanelShown() { return game().interface.energy_panel.IsShown(); }
};

TEST_F(EnergyTest, WhoIsTiredIsShownToTheShopAndGoesOn) {
  SpendAll();
  EXPECT_FALSE(game().port.CheckEnergy("use_key"));
  Run(0.7);
  ASSERT_TRUE(dialogs().lesson.IsTop());
  ASSERT_TRUE(IsPanelShown());

  PressOn("int_energy_panel");  // over the window, and over its shade
  ASSERT_TRUE(dialogs().shop.IsTop());
  EXPECT_FALSE(dialogs().lesson.IsShown());
  EXPECT_FALSE(CanPress("dialog_shop_button_lot2")) << "the lesson is about the present";
  EXPECT_FALSE(CanPress("dialog_shop_button_center"));
  PressOn("dialog_shop_button_lot1");
  // The balance was down to 0, so the free lot makes it 300; the second lot then adds 210, which
  // makes 510.
  EXPECT_EQ(Points(), 300);
  EXPECT_EQ(game().scene["txt_energy_panel"]->text.words, "300");
  EXPECT_FALSE(CanPress("dialog_shop_button_lot1")) << "the next cup takes its time";

  PressOn("dialog_shop_button_lot2");
  EXPECT_EQ(Points(), 510);
  PressOn("dialog_shop_button_center");
  EXPECT_TRUE(game().interface.window_stack.IsEmpty());
  EXPECT_FALSE(IsPanelShown());
  EXPECT_TRUE(game().port.CheckEnergy("use_key"));

  // The same way into the shop as before, but the present has been taken, so the other lots are
  // open at once.
  SpendAll();
  EXPECT_FALSE(game().port.CheckEnergy("skip_all"));
  Run(0.7);
  PressOn("dialog_lesson_button_right");
  EXPECT_TRUE(CanPress("dialog_shop_button_lot2")) << "no present, no lesson";
}

// However a lesson ends, everything can be pressed again.
TEST_F(EnergyTest, LessonsGiveBackWhatTheyTook) {
  for (const bool by_key : {false, true}) {
    SpendAll();
    game().port.CheckEnergy("skip_all");
    Run(0.7);
    by_key ? Back() : PressOn("dialog_lesson_button_left");
    EXPECT_TRUE(game().interface.window_stack.IsEmpty());
    EXPECT_FALSE(IsPanelShown());

    game().port.CheckEnergy("skip_all");
    Run(0.7);
    PressOn("dialog_lesson_button_right");
    // Either way ends only the lesson within the shop. The shop itself stays on top until the Back
    // further down closes it.
    by_key ? Back() : PressOn("spr_dialog_shop_lesson_close");
    EXPECT_TRUE(dialogs().shop.IsTop());
    for (const char* button : {"lot1", "lot2", "center"}) {
      EXPECT_TRUE(CanPress("dialog_shop_button_" + std::string(button))) << button;
    }
    EXPECT_EQ(app->platform->EnergyTutorialSteps(), 0) << "the present waits until it is taken";
    EXPECT_EQ(game().scene["txt_dialog_shop_lot1_count"]->text.words, "+300");
    Back();
    EXPECT_TRUE(game().interface.window_stack.IsEmpty());
  }
  // The rounds above left the shop by Back, so the reminder about the free cup has not been used
  // up yet. The first press on the middle button brings it instead of closing the shop; the second
  // press closes it.
  game().port.Request("shop", "show");
  Run(0.7);
  PressOn("dialog_shop_button_center");
  EXPECT_FALSE(CanPress("dialog_shop_button_lot2")) << "who leaves a free cup behind is told of it, once";
  Back();
  PressOn("dialog_shop_button_center");
  EXPECT_FALSE(dialogs().shop.IsShown());
}

TEST_F(EnergyTest, TheStoreMayRefuseOrNeverAnswer) {
  std::string told;
  // Takes the place of the game's own handler for dialogs, so that their names are only noted
  // down.
  game().port.panels["dialog"] = [&told](const std::string&, const std::string& name) { told += name + " "; };
  // The cases share one shop and build on each other: purchases are running totals, and "like" is
  // asked for at the second purchase but not at the third. Changing their order changes what is
  // expected.
  const struct {
    const char *manner, *offline, *told;
    int purchases;
  } cases[] = {{"refuse", "0", "", 0}, {"fail", "0", "serverexit ", 0}, {"grant", "1", "netexit ", 0},
               {"grant", "0", "", 1},  {"grant", "0", "like ", 2},      {"grant", "0", "", 3}};
  game().port.Request("shop", "show");
  Run(0.7);
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string(test.manner) + " " + test.offline + " " + test.told);
    app->config.Set("services_store", test.manner);
    app->config.Set("offline", test.offline);
    told.clear();
    PressOn("dialog_shop_button_lot2");
    // Only a store that fails keeps the shop locked after the press; within the next 10 seconds it
    // gives up and the button works again. The std::string makes this compare the words and not
    // two pointers.
    EXPECT_EQ(CanPress("dialog_shop_button_center"), test.manner != std::string("fail"));
    Run(10);
    EXPECT_TRUE(CanPress("dialog_shop_button_center"));
    EXPECT_EQ(told, test.told);
    EXPECT_EQ(app->platform->Purchases(), test.purchases);
  }
}

// Uses Press directly, as the wait in PressOn would put 0.7 seconds between the two presses
// instead of 0.1.
TEST_F(EnergyTest, AQuickDoublePressBuysOnce) {
  game().port.Request("shop", "show");
  Run(0.7);
  const Point button = MiddleOf(game(), "dialog_shop_button_lot2");
  Press(button);
  Run(0.1);
  Press(button);
  EXPECT_EQ(app->platform->Purchases(), 1);
}

// A store that has only some of the lots.
class SmallStore : public QuietPlatform {
 public:
  std::vector<Lot> Lots() const override { return lots; }
  std::vector<Lot> lots;
};

// The free lot comes first, then lot_5, then the others by number, in whatever order the store
// names them. Of six lots the last, lot_4, finds no slot; with two lots the other three slots stay
// hidden.
TEST_F(EnergyTest, TheShelfHasFiveSlots) {
  const struct {
    std::vector<std::string> offered, shown;
  } cases[] = {
      {{"free", "lot_1", "lot_2", "lot_3", "lot_4", "lot_5"}, {"free", "lot_5", "lot_1", "lot_2", "lot_3"}},
      {{"lot_4", "free", "lot_3", "lot_2", "lot_5"}, {"free", "lot_5", "lot_2", "lot_3", "lot_4"}},
      {{"lot_2", "free"}, {"free", "lot_2"}}};
  for (const auto& test : cases) {
    auto store = std::make_unique<SmallStore>();
    for (const std::string& name : test.offered) store->lots.push_back({name, 1, "1"});
    app->platform = std::move(store);
    dialogs().shop.Show();
    std::vector<std::string> shown;
    for (int slot = 1; slot <= 5; ++slot) {
      const std::string object = "dialog_shop_lot" + std::to_string(slot);
      const std::string picture = game().scene["spr_" + object]->picture;
      // The name of the lot is what follows "spr_shop_", which is 9 characters long:
      // "spr_shop_lot_5" gives "lot_5".
      if (game().scene[object]->visible) shown.push_back(picture.substr(picture.find("spr_shop_") + 9));
    }
    EXPECT_EQ(shown, test.shown);
    dialogs().shop.Close();
    Run(1);
  }
}
