/*
 * Plays a small game and checks what its port layer asks of the platform, reports, shows and does
 * with touches and keys. PortTest listens to the log and keeps the report lines; Told hands them
 * over and empties the list, so each check sees only what came since the last. Services are
 * steered by configuration values, or replaced by StrictPlatform where the exact questions matter.
 * Most tests move time with Run, because fades, waits and late answers need it to pass.
 */
#include "quiet_platform.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "runtime/web_page.h"
#include "shell/achievement_list.h"
#include "small_game.h"
#include "story/gates.h"

class PortTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    app->config.Set("log_reports", "1");
    SetLogListener([this](const std::string& line) {
      // The prefix is 8 characters long, so what is kept begins at the report's own name.
      if (line.starts_with("report: ")) told.push_back(line.substr(8));
    });
  }
  // The listener holds the fixture's this, so it has to be taken off before the fixture is gone.
  void TearDown() override { SetLogListener({}); }
  Lines Told() { return std::exchange(told, {}); }
  Lines told;
};

// Refuses everything and writes down what it was asked.
class StrictPlatform : public QuietPlatform {
 public:
  // The lines belong to the test, which can read them after the platform has been handed to the
  // app.
  explicit StrictPlatform(std::vector<std::string>& lines) : lines_(lines) {}
  Energy CheckEnergy(const std::string& cost_class, const std::string& action, const std::string& progress,
                     bool) override {
    lines_.push_back(cost_class + " " + action + " " + progress);
    return Energy::Refuses;
  }
  int EnergyTutorialSteps() const override { return steps; }
  bool PortRequest(const std::string& kind, const std::string& action,
                   const std::string& parameter) override {
    lines_.push_back(kind + " " + action + " " + parameter);
    return true;
  }

  // How many tutorial steps it claims to have; the gate asks for the tutorial with this number
  // plus one.
  int steps = 1;

 private:
  std::vector<std::string>& lines_;
};

TEST_F(PortTest, TheEnergyGateKnowsWhatIsAsked) {
  Lines lines;
  auto made = std::make_unique<StrictPlatform>(lines);
  // Taken before the move: the object stays where it is when its owner changes, so the reference
  // remains good.
  StrictPlatform& platform = *made;
  app->platform = std::move(made);
  // get_key is done, so use_key is the first step still open, and that is the one named in each
  // question.
  game().record.Events("std")["get_key"] = {{"done", 1}};
  game().progress_names = {{"get_key"}, {"use_key"}};
  game().port.panels["tutorial"] = [](const auto&, const auto&) {};

  // The word before the underscore is the cost class, as "use" in use_key. Hints, skips and
  // searches name no object, so the room stands in for the action.
  const struct {
    const char *action, *asked;
  } cases[] = {{"use_key", "use use_key"}, {"get", "get get"},      {"reset_mg", "reset reset_mg"},
               {"hint", "hint rm_one"},    {"skip", "skip rm_one"}, {"openho", "openho rm_one"}};
  for (const auto& test : cases) {
    lines.clear();
    EXPECT_FALSE(game().port.CheckEnergy(test.action));
    EXPECT_EQ(lines, (Lines{std::string(test.asked) + " location:rm_one, step:use_key", "tutorial show 2"}));
  }
  lines.clear();
  // With no progress names there is no open step, and the question says not_progress.
  game().progress_names.clear();
  game().port.CheckEnergy("get", true);
  EXPECT_EQ(lines, Lines{"get get location:rm_one, step:not_progress"})
      << "only a check asks for no tutorial";
  // 2 steps give 3 here, as 1 gave 2 above.
  platform.steps = 2;
  game().port.CheckEnergy("get");
  EXPECT_EQ(lines.back(), "tutorial show 3");
}

// Only a clear no of a build where energy costs anything stops the play.
TEST_F(PortTest, ServicesCanRefuseFailAndBeLate) {
  // The energy check has to answer at once: in the row with "refuse" and 3 seconds it lets the
  // player go on, while the store's no arrives later. With "fail" the store never answers, and
  // energy is granted.
  const struct {
    const char *freetoplay, *services, *seconds;
    bool has_energy;
    const char *at_once, *later;  // what a purchase is told
  } cases[] = {{"0", "", "0", true, "yes", "yes"},   {"0", "refuse", "0", true, "no", "no"},
               {"1", "", "0", true, "yes", "yes"},   {"1", "refuse", "0", false, "no", "no"},
               {"1", "refuse", "3", true, "", "no"}, {"1", "", "3", true, "", "yes"},
               {"1", "fail", "0", true, "", ""}};
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string(test.freetoplay) + " " + test.services + " " + test.seconds);
    app->config.Set("freetoplay", test.freetoplay);
    app->config.Set("services", test.services);
    app->config.Set("services_seconds", test.seconds);
    // Where freetoplay is 0, even a service that refuses does not stop the action, though the
    // store still says no.
    EXPECT_EQ(game().port.CheckEnergy("get_key"), test.has_energy);
    std::string answer;
    game().interface.dialogs.options.Show("game");  // the game stands still, the store does not
    app->platform->Ask("store", "lot_1", [&answer](bool yes) { answer = yes ? "yes" : "no"; });
    EXPECT_EQ(answer, test.at_once);
    // Longer than the 3 seconds of the slowest rows, so a late answer must have come by now.
    Run(3.5);
    EXPECT_EQ(answer, test.later);
    game().interface.dialogs.options.Close();
    Run(1);
  }
  app->config.Set("services", "refuse");
  app->config.Set("services_seconds", "0");
  // The setting for a single service wins over the general one, which still says refuse.
  app->config.Set("services_energy", "grant");
  EXPECT_TRUE(game().port.CheckEnergy("get_key")) << "one service on its own";
}

TEST_F(PortTest, ShowsThePanelsThatTheBuildHas) {
  Lines shown;
  for (const std::string kind : {"loading", "shop"}) {
    // The kind is captured by value because the loop variable is gone when the panel is called.
    game().port.panels[kind] = [&shown, kind](const std::string& action, const std::string& with) {
      shown.push_back(kind + " " + action + " " + with);
    };
  }
  const auto ask = [&] {
    shown.clear();
    // No parameter is given, so the panel gets an empty one; hence the space at the end of the
    // expected line.
    game().port.Request("loading", "hide");
    game().port.Request("shop", "show", "tutorial");
    EXPECT_FALSE(game().port.Request("nothing", "show"));
    return shown;
  };
  EXPECT_EQ(ask(), Lines{"loading hide "}) << "nothing is sold here";
  app->config.Set("freetoplay", "1");
  EXPECT_EQ(ask(), (Lines{"loading hide ", "shop show tutorial"}));
  // Refusing panels silences the loading screen as well as the shop.
  app->config.Set("services_panels", "refuse");
  EXPECT_EQ(ask(), Lines{});
}

// What is no web address is never handed on, whatever the configuration says.
TEST_F(PortTest, PagesOpenWhereTheGameHasThem) {
  const struct {
    const char *address, *links;
    bool opens;
  } cases[] = {{"", "", false},
               {"https://example.org/help", "", true},
               {"https://example.org/help", "refuse", false},
               {"file:///etc/passwd", "", false}};
  for (const auto& test : cases) {
    // The page's name is the end of its setting: OpenPage("support") looks at page_support.
    app->config.Set("page_support", test.address);
    app->config.Set("services_links", test.links);
    EXPECT_EQ(game().port.OpenPage("support"), test.opens) << test.address << " " << test.links;
  }
}

TEST_F(PortTest, SomeMomentsCountOnPhonesOnly) {
  // Played twice on the same game: get_key is already done the second time, yet the phone build
  // reports it, so the report hangs on the call and not on the change.
  const auto play = [this] {
    game().progress.SetEventDone("get_key");
    game().port.Report("Tutorial", {{"step_id", "tutor_intro_skip"}});
    game().port.Report("Tutorial", {{"step_id", "loader_play"}});
    return Told();
  };
  const Lines everywhere{R"(Tutorial {"step_id":"loader_play"})"};
  EXPECT_EQ(play(), everywhere);
  app->config.Set("platform", "ios");
  // The item's name is the event without its get_ prefix, and the lines keep the order in which
  // things happened.
  EXPECT_EQ(play(), (Lines{R"(GetItem {"name":"key"})", R"(Tutorial {"step_id":"tutor_intro_skip"})",
                           everywhere.front()}));
}

TEST_F(PortTest, TellsHowFarThePlayerHasCome) {
  // The share is counted over the milestones of all three chapters, so finishing level1 is not yet
  // 100 %.
  std::size_t all = 0;
  for (const char* chapter : {"level1", "level2", "level3"}) all += StoryMilestones(chapter).size();
  const std::vector<std::string> steps = StoryMilestones("level1");
  EXPECT_EQ(steps.size(), 93u);
  EXPECT_EQ(steps[33], "opn_theaterhall1");
  const auto share = [&](const std::string& event) {
    // Places count from 1: steps[33] is the 34th milestone, so its share is 100 * 34 / all, with
    // two decimals.
    const auto step = std::find(steps.begin(), steps.end(), event) - steps.begin() + 1;
    char line[80];
    std::snprintf(line, sizeof line, R"(GameProgressMain {"game_progress_main":"%.2f %%"})",
                  100 * double(step) / double(all));
    return std::string(line);
  };
  // The last two are no milestones and must leave no line. Opening a location adds a placement
  // line after its share.
  for (const char* event : {"opn_attic1", "use_keyg1", "use_pendant1", "get_keyg1", "use_nothing"}) {
    game().progress.SetEventDone(event);
  }
  EXPECT_EQ(Told(), (Lines{share("opn_attic1"), "placement unlock_new_location attic1", share("use_keyg1"),
                           share("use_pendant1")}));

  app->config.Set("platform", "android");
  // The mark for a skipped mini game is used up by the first win: win_van1 says yes and win_wall1,
  // right after it, no.
  game().port.skip_mg = true;
  for (const char* event : {"win_van1", "win_wall1"}) game().progress.SetEventDone(event);
  const Lines lines = Told();
  // Looks for single lines, since other reports may stand between them.
  const auto was_told = [&lines](const std::string& line) {
    return std::find(lines.begin(), lines.end(), line) != lines.end();
  };
  EXPECT_TRUE(was_told(R"(CompleteMiniGame {"name":"one|win_van1","skip":"yes"})"));
  EXPECT_TRUE(was_told(R"(CompleteMiniGame {"name":"one|win_wall1","skip":"no"})"));
}

TEST_F(PortTest, TellsOnceThatAllIsSeen) {
  Json& record = game().record.kx_global;
  EXPECT_FALSE(game().port.IsAllProgressDone("main_game"));
  // Achievements alone are not enough: asked without a name, the answer is still no and nothing is
  // reported. Only the question about bonus_game brings the yes and the one report.
  for (const Achievement& achievement : kAchievements) record["achievements"][achievement.name]["done"] = 1;
  EXPECT_FALSE(game().port.IsAllProgressDone());
  EXPECT_EQ(Told(), Lines{});
  EXPECT_TRUE(game().port.IsAllProgressDone("bonus_game"));
  EXPECT_EQ(Told(), Lines{"EndContent {}"});
  EXPECT_TRUE(game().port.IsAllProgressDone("bonus_game"));
  EXPECT_EQ(Told(), Lines{});
  // Whatever was noted in the record must leave it in a form that passes the check used on
  // loading.
  EXPECT_TRUE(Record::IsSound(record));
}

TEST_F(PortTest, TheTapBlockerHoldsPressesBack) {
  game().scene.SetLayoutWidth(kWidestLayout);
  // At the widest layout the screen is 1366 wide around a design of 1024, so it begins at -171 and
  // ends at 1195. The presses at -170 and 1194 are just inside either edge, where a blocker of the
  // design's size would let them through.
  game().scene["rm_one"].Hit(Rect{-171, 0, 1366, 768});
  int ran = 0;
  game().port.TapDownTimer(0.5, [&ran] { ++ran; });
  for (const float x : {-170.f, 512.f, 1194.f}) Press({x, 300});
  EXPECT_EQ(calls, Lines{});
  // A little longer than the blocker's 0.5 seconds; its callback has run once and the next press
  // gets through.
  Run(0.55);
  EXPECT_EQ(ran, 1);
  Press({-170, 300});
  EXPECT_EQ(calls.size(), 1u);
}

// What was opened last closes first; where nothing is open, the options come.
TEST_F(PortTest, TheBackKeyClosesOneThingAtATime) {
  Interface& interface = game().interface;
  bool is_skipped = false;
  // Each press is followed by a second of play, so that what it closes is closed before the next
  // one.
  const auto press = [this] {
    game().messages.Send("Application_Key", {{"key", kEscape}});
    Run(1);
  };
  game().zones.GotoSubRoom("zz_one");
  Run(1);
  interface.dialog.DialogShow("hnt_not_ready");
  game().scene.MakeStored("vid_one", Kind::Clip);
  interface.dialog_video.Show(
      "vid_one", [&] { is_skipped = true; }, 0);
  Run(1);
  // The lock and a timer of 60 seconds make the game busy. A film can be skipped even so, but the
  // dialog under it has to stay.
  game().Lock(true);
  game().scene.After(60, [] {});
  press();
  EXPECT_TRUE(is_skipped) << "also while something is under way";
  interface.dialog_video.Hide();
  Run(1);
  press();
  EXPECT_FALSE(interface.dialog.dialog_id().empty()) << "nothing else is torn from under it";
  // The timer is still running here, only the lock is gone, and the key works again: first the
  // dialog closes, then the sub room.
  game().Lock(false);
  press();
  EXPECT_TRUE(interface.dialog.dialog_id().empty());
  EXPECT_TRUE(game().zones.IsInSubRoom());
  press();
  EXPECT_FALSE(game().zones.IsInSubRoom());
  // With nothing left to close, the key opens the options, and the next press closes them.
  for (const bool is_open : {true, false}) {
    press();
    EXPECT_EQ(interface.dialogs.options.IsShown(), is_open);
  }
}

// Exits that can be taken blink, each time the room is entered; no room has to say so.
TEST_F(PortTest, OpenExitsBlink) {
  Scene& scene = game().scene;
  scene.Make("obj_two_gates", Kind::Plain, "rm_two");
  // Both grm gates lie on the same spot. The second takes no input at first, so a press there goes
  // through the first.
  for (const char* gate : {"grm_two_one", "grm_two_three", "gzz_two_one"}) {
    scene.Make(gate, Kind::Plain, "obj_two_gates").Position({400, 300}).Size({60, 60});
    scene.Make(std::string(gate) + "_focus", Kind::Plain, gate).Opacity(0);
    BindGate(game(), gate);
  }
  scene["gzz_two_one"].X(600);
  scene["grm_two_three"].Input(false);
  // Watches for 100 * 0.05 = 5 seconds and lists each gate once, in the order in which its focus
  // first gets brighter than 0.9.
  const auto blinking = [&] {
    Lines lit;
    for (int i = 0; i < 100; ++i) {
      Run(0.05);
      for (const char* gate : {"grm_two_one", "grm_two_three", "gzz_two_one"}) {
        const bool is_known = std::find(lit.begin(), lit.end(), gate) != lit.end();
        if (!is_known && scene[std::string(gate) + "_focus"]->opacity > 0.9f) lit.push_back(gate);
      }
    }
    return lit;
  };
  game().rooms.GotoRoom("rm_two");
  Run(1);
  EXPECT_EQ(blinking(), Lines{"grm_two_one"});
  // The gate to the sub room does not blink, so it keeps its loupe cursor.
  scene.PointerMove({600, 300});
  EXPECT_EQ(scene.cursor(), CURSOR_LOUPE);
  scene.PointerMove({400, 300});
  EXPECT_EQ(scene.cursor(), CURSOR_DEFAULT) << "what blinks needs no arrow";
  Press({400, 300});
  Run(2);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_one");
  game().rooms.GotoRoom("rm_two");
  Run(2);
  // The choice is made on entering: the closed gate goes on blinking beside the one lit by hand
  // until the room is entered again, and then only the open one does.
  scene["grm_two_one"].Input(false);
  scene["grm_two_three"].Input(true);
  game().port.exit_lights.GrmEventLightOn("grm_two_three_focus");
  EXPECT_EQ(blinking().size(), 2u) << "one has opened";
  game().rooms.GotoRoom("rm_one");
  Run(2);
  game().rooms.GotoRoom("rm_two");
  Run(1);
  EXPECT_EQ(blinking(), Lines{"grm_two_three"});
}

// In a search two fingers bring the picture nearer; it stays between them and fills the screen.
TEST_F(PortTest, FingersZoomSearchesOnly) {
  game().scene.MakeStored("ho_homemory1", Kind::Plain);
  game().modules["ho_homemory1"];
  // A reference to the living object, so its scale and position show each pinch at once.
  const Object& level = *game().scene.Find(Rooms::level);
  const auto pinch = [&](float x, float y, float factor) {
    game().messages.Send("Application_Pinch", {{"x", x}, {"y", y}, {"factor", factor}});
    return level.scale.x;
  };
  // Outside a search the gesture changes nothing.
  EXPECT_EQ(pinch(300, 200, 2), 1);
  game().rooms.GotoRoom("ho_homemory1");
  Run(2);
  EXPECT_EQ(pinch(300, 200, 2), 2);
  // The point between the fingers stays put: 300 - 2 * 300 = -300 and 200 - 2 * 200 = -200.
  EXPECT_EQ(level.position, (Point{-300, -200}));
  // 2 * 0.75 = 1.5. Keeping the fingers' point would move the picture to 1024 - 1324 * 0.75 = 31
  // and bare its left edge, so the position is held at 0.
  EXPECT_EQ(pinch(1024, 768, 0.75f), 1.5f);
  EXPECT_EQ(level.position, Point{}) << "no further: there is nothing beside the picture";
  // Scales stay between 1 and 2.5: 1.5 * 9 ends at 2.5, and 2.5 * 0.1 at 1, where only position 0
  // fills the screen.
  EXPECT_EQ(pinch(1024, 768, 9), 2.5f);
  EXPECT_EQ(pinch(500, 300, 0.1f), 1);
  EXPECT_EQ(level.position, Point{});
  // Zoomed in again on purpose: leaving the room has to put the scale back.
  pinch(300, 200, 2);
  game().rooms.GotoRoom("rm_one");
  Run(2);
  EXPECT_EQ(level.scale.x, 1);
}

TEST(NotificationsTest, ComeWhenTheyAreDue) {
  constexpr double kHour = 3600, kDay = 24 * kHour;
  // Maps each type to its time, with the clock given as an hour of the day. A missing type reads
  // as 0 and is added by the reading, so the size has to be checked before any lookup.
  const auto due = [](const Platform::Balance& energy, double hour) {
    std::map<std::string, double> times;
    for (const Notification& next : PlanNotifications(energy, hour * kHour)) times[next.type] = next.seconds;
    return times;
  };
  auto list = due({49, 50, 600, 300, 0}, 20);
  EXPECT_EQ(list["energy_restore"], 300);
  EXPECT_EQ(list["energy_restore_8hours"], 300 + 8 * kHour);
  // 20:00 plus 23 hours is 19:00 the next day. The absence of 3 days is moved to 19:00 in the same
  // way.
  EXPECT_EQ(list["free_energy"], 23 * kHour) << "a gift that waits already is told in the evening";
  EXPECT_EQ(list["absence_game_3"], 3 * kDay + 23 * kHour);
  // Three points are missing: 300 seconds for the next and 2 * 600 for the others make 1500.
  EXPECT_EQ(due({47, 50, 600, 300, 0}, 20)["energy_restore"], 1500);

  list = due({50, 50, 600, 300, 0}, 19);
  EXPECT_EQ(list.size(), 6u) << "full, and the gift is there: only the absence is left";
  EXPECT_EQ(list["absence_game_90"], 90 * kDay);
  // The gift is ready at 18:00 and told at 19:00, 3 hours from now. In the next case it is ready
  // at 21:30, too late for that evening, so it is told a day later.
  EXPECT_EQ(due({50, 50, 600, 300, 2 * kHour}, 16)["free_energy"], 3 * kHour);
  EXPECT_EQ(due({50, 50, 600, 300, 2.5 * kHour}, 19)["free_energy"], 24 * kHour);
  EXPECT_EQ(PlanNotifications({}, 0).size(), 6u);
}

TEST(WebPageTest, OnlyTheWebIsOpened) {
  // The scheme may be in capitals, but a host must follow it and may not begin with a dash.
  // Spaces, quotes, backquotes and line breaks spoil the whole address, even where its beginning
  // is good.
  const struct {
    const char* address;
    bool is_web;
  } cases[] = {{"https://example.org/help?page=2&x=%20y#top", true},
               {"http://example.org", true},
               {"https://", false},
               {"file:///etc/passwd", false},
               {"javascript:alert(1)", false},
               {"--help", false},
               {"https://-x", false},
               {"https://example.org/ $(reboot)", false},
               {"https://example.org/`reboot`", false},
               {"https://example.org/\"; reboot", false},
               {"https://example.org/\n", false},
               {"HTTPS://EXAMPLE.ORG", true},
               {"", false}};
  for (const auto& [address, is_web] : cases) EXPECT_EQ(IsWebAddress(address), is_web) << address;
}
