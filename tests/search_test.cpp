/*
 * Plays the timed search through to its end, breaks it off and resumes it, and checks what the
 * record keeps. The current stage is read from progress events, while found things, times and
 * medals are read through SecretRecord, which works on the app's record. Close() followed by
 * Start() is how the tests come back to a saved search, so whatever they compare afterwards has
 * passed through the record. The last test uses a bare Record without a game.
 */
#include "mode_player.h"
#include "runtime/json.h"
#include "shell/secret_record.h"

// The timed search, played by the pointer.
class SearchTest : public ModePlayer {
 protected:
  SearchTest() {
    start = "levelscr";
    settings["bot.all_objs_touch"] = "0";
  }
  SecretRecord record() { return SecretRecord(app->record); }
  std::string Stage() {
    for (const SearchStage& stage : kSearchStages) {
      // The first stage in list order whose event isn't done counts as current; an empty string
      // means that none is left.
      if (!game().progress.IsEventDone(stage.Event())) return stage.thing;
    }
    return "";
  }
  // All but what belongs to the search.
  Json Story() {
    // This is a copy, so the erasing below leaves the app's record untouched.
    Json story = app->record.kx_global;
    for (const char* own : {"secret", "currentprogress", "achievements", "complete_all_progress"})
      story.erase(own);
    story["progress"].erase("scr");
    return story;
  }
  static std::string Prop(const SecretRecord::Spot& spot) {
    // Cuts off the leading "rm_": place rm_street1, thing lollipop and number 1 give
    // spr_street1_lollipop_scr_1.
    return "spr_" + spot.place.substr(3) + "_" + spot.thing + "_scr_" + std::to_string(spot.number);
  }
};

TEST_F(SearchTest, TwoInARowAreWonAndTheStoryKnowsNothingOfIt) {
  constexpr double kHour = 3600;
  Start();
  const Json before = Story();
  bool has_feast = false;
  Messages::Subscription feast =
      game().messages.Subscribe("Command_Plaque_Shown", [&has_feast](const auto&) { has_feast = true; });
  EXPECT_TRUE(Play(kHour));
  feast = {};
  EXPECT_EQ(Stage(), "");
  EXPECT_TRUE(record().IsEarned("win_scr"));
  EXPECT_TRUE(record().IsEarned("no_hint"));
  EXPECT_TRUE(has_feast) << "there was time to show what was earned";
  const double first = record().BestTime();
  EXPECT_GT(first, 60);
  EXPECT_EQ(record().Time(), first);

  Press("dialog_common_button_left");  // once more
  Pass(2);
  EXPECT_EQ(Stage(), "puppet");
  EXPECT_LT(record().Time(), 2);
  EXPECT_EQ(record().BestTime(), first);
  app->Close();
  Start();
  EXPECT_TRUE(Play(kHour));
  EXPECT_EQ(Stage(), "");
  // A diff is a list of changes, so an empty array means equal; on failure it names the paths that
  // differ.
  EXPECT_EQ(Json::diff(before, Story()), Json::array());
}

TEST_F(SearchTest, EveryPropCanBePressedWhereItShowsItself) {
  for (const char* width : {"1024", "1366"}) {
    settings["width"] = width;
    Start();
    Pass(2);
    Press("obj_int_dialog_scr_button");
    for (const std::string& place : kSearchPlaces) {
      game().rooms.GotoRoom(place);
      Pass(2);
      for (const SecretRecord::Spot& spot : SecretRecord::AllSpots()) {
        if (spot.place != place) continue;
        const std::string prop = Prop(spot);
        // As the game left it, the prop must not be what a press there meets; once its input is
        // on, it must be on top. The old state is put back so that it can't catch presses meant
        // for the next spots.
        const Object* const at = game().scene.PressTarget(MiddleOf(game(), prop));
        EXPECT_TRUE(!at || at->name != prop) << prop << " is disguised";
        const bool was_open = game().scene[prop]->input;
        game().scene[prop].Input(true);
        const Object* const shown = game().scene.PressTarget(MiddleOf(game(), prop));
        EXPECT_EQ(shown ? shown->name : "", prop) << width;
        game().scene[prop].Input(was_open);
      }
    }
  }
}

TEST_F(SearchTest, WhoeverLeavesFindsEverythingAsItWas) {
  Start();
  // Each round resumes what the one before it closed, so one search is broken off at several
  // points.
  for (const double seconds : {20.0, 63.3, 90.1, 140.7}) {
    Play(seconds);
    app->Close();
    const Json secret = app->record.kx_global["secret"], events = app->record.Events("scr");
    const std::string room = game().rooms.logical_room();
    Start();
    Pass(1);
    EXPECT_EQ(game().rooms.GetCurrentRoom(), room);
    EXPECT_EQ(app->record.kx_global["secret"]["location"], secret["location"]);
    EXPECT_NEAR(record().Time(), secret["curr_time"], 1);
    for (const SearchStage& stage : kSearchStages) {
      EXPECT_EQ(app->record.Events("scr")[stage.Event()], events[stage.Event()]);
    }
    for (const SecretRecord::Spot& spot : SecretRecord::AllSpots()) {
      if (spot.thing == "cameo") continue;  // only one of them is ever searched for
      // Exactly one of the two holds: a prop is in the scene or it has been found.
      EXPECT_NE(game().scene.HasObject(Prop(spot)), record().IsFound(spot)) << Prop(spot);
    }
  }
}

TEST_F(SearchTest, AFindCountsFromThePressOnAndTheLastCameoIsElsewhere) {
  Start();
  for (const SecretRecord::Spot& spot : SecretRecord::AllSpots()) {
    // Leaves one lollipop and the cameos, so that the single press below ends the lollipop stage
    // and brings on the cameo.
    const bool is_left =
        spot.thing == "cameo" || (spot.thing == "lollipop" && spot.place == "rm_street1" && spot.number == 1);
    if (!is_left) record().SetFound(spot);
  }
  for (const SearchStage& stage : kSearchStages) {
    if (stage.thing != "lollipop" && stage.thing != "cameo") game().progress.SetEventDone(stage.Event());
  }
  app->Close();
  Start();
  Pass(2);
  Press("obj_int_dialog_scr_button");
  const std::string last = "spr_street1_lollipop_scr_1";
  // Waits until the prop takes input, but gives up after ten seconds so that a failure can't hang
  // the test.
  for (double seconds = 0; !game().scene[last]->input && seconds < 10; seconds += 0.05) Pass(0.05);
  BotPointer(game()).BotMouseClick(MiddleOf(game(), last));
  app->Close();  // it has not flown away yet
  Start();
  Pass(2);
  EXPECT_EQ(Stage(), "cameo");
  const std::vector<SecretRecord::Spot> left = record().Left(kSearchStages.back());
  ASSERT_EQ(left.size(), 1u);
  EXPECT_NE(left[0].place, "rm_street1");
  EXPECT_TRUE(game().scene.HasObject("spr_street1_cameo_scr_1_morph")) << "the others stay what they seem";
}

TEST_F(SearchTest, DevelopersSkipItsStagesAndEarnNothing) {
  Start();
  Pass(2);
  // The bound of 20 ends the loop even if skipping gets stuck. Even rounds skip with the dialog as
  // it stands, odd ones go back from it first.
  for (int stage = 0; stage < 20 && !Stage().empty(); ++stage) {
    const bool is_read = stage % 2 > 0;
    if (is_read && game().scene["int_dialog_scr"]->visible)
      game().modules[game().rooms.GetCurrentRoom()].back();
    Pass(2);
    game().modules[game().rooms.GetCurrentRoom()].skip();
    Pass(2);
  }
  EXPECT_EQ(Stage(), "");
  Pass(3);
  Press("obj_int_curtain_scr");
  EXPECT_TRUE(game().scene["dialog_common"]->visible) << "it ends as one that was played";
  EXPECT_EQ(record().BestTime(), 0);
  EXPECT_FALSE(record().IsEarned("win_scr"));
}

TEST_F(SearchTest, ExplainsItselfOnce) {
  settings["tutorial"] = "1";
  Start();
  Pass(2);
  const auto page = [this] {
    return game().scene["int_tutorial_impl"]->visible ? game().scene["txt_int_tutorial"]->text.id : "";
  };
  const std::string answer = "obj_int_tutorial_buttons_left";
  for (const char* number : {"1", "2", "3"}) {
    EXPECT_EQ(page(), "str_tutorial_page_" + std::string(number) + "_scr");
    EXPECT_FALSE(game().scene["obj_int_tutorial_buttons_mid"]->visible);
    Press(answer);
  }
  EXPECT_EQ(page(), "");
  EXPECT_EQ(record().Time(), 0) << "the watch waits while one reads";
  Press("obj_int_dialog_scr_button");
  Pass(2);
  EXPECT_GT(record().Time(), 1);

  const std::string puppet = "spr_street1_puppet_scr_1";
  for (double seconds = 0; !game().scene[puppet]->input && seconds < 10; seconds += 0.05) Pass(0.05);
  Press(puppet);
  Pass(1);
  EXPECT_EQ(page(), "str_tutorial_page_5_scr");
  const double time = record().Time();
  Pass(3);
  // Exact equality is meant: three seconds with the page open must not move the watch at all.
  EXPECT_EQ(record().Time(), time);
  Press(answer);
  Pass(1);
  EXPECT_GT(record().Time(), time);
}

TEST(SecretRecord, MedalsAreLostWithTimeAndKeptOnceEarned) {
  Record all;
  all.ProfileInit("", "");
  all.kx_global["task_current"] = "task_1_1";
  SecretRecord record(all);
  const struct {
    double time;
    bool six, twelve;
    double best;
  } searches[] = {
      {720, false, false, 720}, {719, false, true, 719}, {800, false, true, 719}, {359, true, true, 359}};
  // 720 seconds is not under twelve minutes, 719 is. The slower 800 takes away neither the medal
  // nor the best time of 719, and 359 then earns both medals. Reset() between the rows starts a
  // new search and keeps what was earned.
  for (const auto& search : searches) {
    record.SetTime(search.time);
    record.Win();
    EXPECT_EQ(record.IsEarned("less_6minutes"), search.six) << search.time;
    EXPECT_EQ(record.IsEarned("less_12minutes"), search.twelve) << search.time;
    EXPECT_EQ(record.BestTime(), search.best);
    record.Reset();
    EXPECT_TRUE(record.IsOpen("less_6minutes"));
  }
  EXPECT_EQ(all.kx_global["task_current"], "task_1_1") << "the story under way is left alone";

  // A record that was tampered with has lists of any length.
  all.kx_global["secret"]["location"]["rm_street_scr"]["compass"] = Json::array({"x"});
  // The list planted above holds one string, yet number 3 has to be marked in it, and three spots
  // must still be left.
  record.SetFound({"rm_street1", "compass", 3});
  EXPECT_EQ(record.Left(kSearchStages[3], "rm_street1").size(), 3u);
}
