/*
 * Checks that the player's progress survives resets, odd values and broken files. The first tests
 * work on a Record alone: they fill kx_global, call ProgressReset or Mend, and compare the result
 * with what is expected. The SavingTest ones drive the app through Start, Run and Close, damage
 * profile-1.json or its .old copy in between, and look at what the next Start makes of them. The
 * last test moves the clock itself to see when SaveInTime writes.
 */
#include "shell/record.h"

#include <fstream>

#include "bot/bot_pointer.h"
#include "game_fixture.h"
#include "runtime/files.h"
#include "runtime/json.h"

namespace {

// The whole list is compared, so a field too many fails as well as one too few. The expected names
// stand in alphabetical order, as the table hands them out.
std::vector<std::string> Keys(const Json& table) {
  std::vector<std::string> keys;
  for (const auto& [key, value] : table.items()) keys.push_back(key);
  return keys;
}

}  // namespace

TEST(Record, AFreshOneHoldsWhatTheGameReads) {
  Record record;
  record.ProfileInit("Ossmere", "1");
  EXPECT_EQ(Keys(record.kx_global),
            (std::vector<std::string>{"achievements", "collect", "currentprogress", "gamemode",
                                      "gamemode_custom", "inventory_autohide", "map", "progress", "project",
                                      "screensavers", "secret", "task_array"}));
  for (const std::string& type : kProgressTypes) {
    EXPECT_EQ(Keys(record.Events(type)), std::vector<std::string>{"common"});
    EXPECT_EQ(record.Common(type).contains("diary"), type == "std" || type == "ext");
  }
  EXPECT_EQ(record.Common("std")["chapter"], "level1");
  EXPECT_EQ(record.Common("rpl")["chapter"], "levelrpl");
  EXPECT_EQ(record.kx_global["secret"]["location"]["rm_museum_scr"]["compass"].size(), 4u);
  EXPECT_TRUE(Record::IsSound(record.kx_global));
}

TEST(Record, AResetTakesOneTypesProgressOnly) {
  Record record;
  record.ProfileInit("Ossmere", "1");
  record.Events("ext")["get_a"] = {{"done", 1}};
  record.Events("std")["get_b"] = {{"done", 1}};
  record.Common("ext")["gamewin"] = true;
  record.kx_global["task_current"] = "task_1_1";
  // A copy and not a reference: the reset clears progress of the same type while it still needs
  // the old gamewin from here.
  const Json old = record.Common("ext");
  record.ProgressReset("ext", &old);
  EXPECT_FALSE(record.Events("ext").contains("get_a"));
  EXPECT_TRUE(record.Events("std").contains("get_b"));
  EXPECT_TRUE(record.Common("ext")["gamewin"]) << "what was won stays won";
  EXPECT_FALSE(record.kx_global.contains("task_current"));
}

TEST(Record, AnEarlierVersionsRecordIsCompleted) {
  Record record, whole;
  whole.ProfileInit("", "");
  record.kx_global = Json::parse(R"({"gamemode": 2, "progress": {"std": {"get_a": {"done": 1}}}})");
  ASSERT_TRUE(Record::IsSound(record.kx_global));
  record.Mend();
  whole.kx_global["gamemode"] = 2;
  whole.Events("std")["get_a"] = {{"done", 1}};
  EXPECT_EQ(record.kx_global, whole.kx_global);
}

// Each field that makes no sense begins anew, and nothing else does.
TEST(Record, WhatIsOddCostsNoMoreThanItself) {
  Record record;
  record.ProfileInit("Ossmere", "1");
  record.kx_global["collect"]["get_collect_1_1"] = {{"done", 1}};
  record.kx_global["screensavers"] = {{"count", {1, 2, 0, 0}}, {"win", "of another program"}};
  record.Common("std").update({{"chapter", "level2"}, {"currentroom", "rm_workshop2"}, {"task_current", ""}});
  // With beg_level2 done the mended chapter must be level2, though a fresh record begins at
  // level1: what else is known of the story counts, not the default.
  record.Events("std").update(
      {{"beg_level1", {{"done", 1}}},
       {"beg_level2", {{"done", 1}, {"start", 0}}},
       {"win_homusic1", {{"done", 0}, {"found", Json::array()}}},
       {"see_tutorial", {{"state", {{"pages", {{"tutorial_ho", {{"shown", 1}}}}}}}}}});
  const Json whole = record.kx_global;
  // Each case puts odd at one path of the sound record. Kind and range both count: the gamemode
  // 1e300 is a number but becomes 0, as the word hard does. A field the game can do without is
  // removed, the others get a value.
  const struct {
    const char* field;
    Json odd, mended;  // null: it is gone
  } fields[] = {
      {"/gamemode", "hard", 0},
      {"/gamemode", 1e300, 0},
      {"/gamemode_custom/hint", 1, true},
      {"/gamemode_custom", Json::array(), whole["gamemode_custom"]},
      {"/currentprogress", "st", "std"},
      {"/task_current", 4, nullptr},
      {"/bonusunlock", "yes", nullptr},
      {"/collect/get_collect_1_1", 1, Json::object()},
      {"/collect/get_collect_1_1/done", "yes", nullptr},
      {"/screensavers/count/1", {1}, 0},
      {"/achievements/mg_one_min", 3, {{"done", 0}}},
      {"/secret/location/rm_museum_scr/compass/0", 5, false},
      {"/secret/best_time", nullptr, 0},
      {"/progress/std/common/chapter", 2, "level2"},
      {"/progress/std/common/chapter", "level9", "level2"},
      {"/progress/std/common/chapter", "levelext", "level2"},
      {"/progress/std/common/currentroom", false, nullptr},
      {"/progress/std/common/diary/pages/3", "x", 0},
      {"/progress/std/common/diary/last_page", -1e12, 0},
      {"/progress/std/beg_level2", 1, Json::object()},
      {"/progress/std/beg_level2/done", "yes", nullptr},
      {"/progress/std/see_tutorial/state/pages/tutorial_ho", 1, Json::object()},
      {"/progress/scr", 1, whole["progress"]["scr"]},
      // What a search or a puzzle keeps is its own affair.
      {"/progress/std/win_homusic1/found", 7, 7},
  };
  for (const auto& [field, odd, mended] : fields) {
    SCOPED_TRACE(field + (" " + odd.dump()));
    const Json::json_pointer at(field);
    record.kx_global = whole;
    record.kx_global[at] = odd;
    // Only the lost table of progress makes the record unsound; the other odd values are mended
    // without that alarm.
    EXPECT_EQ(Record::IsSound(record.kx_global), at != Json::json_pointer("/progress/scr"));
    record.Mend();
    Json expected = whole;
    if (mended.is_null()) {
      expected[at.parent_pointer()].erase(at.back());
    } else {
      expected[at] = mended;
    }
    // An empty patch means equal, and on failure it names just the paths that differ.
    EXPECT_EQ(Json::diff(expected, record.kx_global), Json::array());
  }
}

// A broken save is told to the player, who goes on with the game before it; closing the window keeps the last
// steps.
class SavingTest : public GameTest {};

TEST_F(SavingTest, ClosingTheWindowKeepsEverything) {
  Start();
  Run(80);
  game().story.stage.Take("get_postersnippet1");
  Run(0.1);
  app->Close();
  Start();
  EXPECT_TRUE(game().progress.IsEventDone("get_postersnippet1"));
  ASSERT_EQ(game().interface.inventory.objects().size(), 1u);

  app->Close();
  std::ofstream(folder.path() + "/profile-1.json") << "{ half a rec";
  Start();
  Run(2);
  EXPECT_TRUE(game().progress.IsEventDone("get_postersnippet1"));
  EXPECT_EQ(Said(game()), "bbt_record_restored");

  std::filesystem::create_directory(folder.path() + "/profile-1.json.new");  // in the way of every save
  game().rooms.GotoRoom("rm_street1");
  Run(2);
  ASSERT_EQ(game().scene["txt_dialog_system"]->text.id, "str_dialog_system_contentsaveerror");
  BotPointer bot(game());
  bot.BotSendKey(kEscape);
  Run(1);
  game().rooms.GotoRoom("rm_attic1");
  Run(2);
  EXPECT_TRUE(game().interface.window_stack.IsEmpty()) << "one is not asked at every door";
  EXPECT_EQ(Said(game()), "bbt_record_not_saved");

  // With both the save and its copy unreadable there is no game to go back to, so the player
  // begins anew and is told so in a window.
  for (const char* file : {"/profile-1.json", "/profile-1.json.old"}) {
    std::ofstream(folder.path() + file) << "nothing";
  }
  Start();
  Run(2);
  ASSERT_TRUE(game().interface.dialogs.common.IsTop()) << "that can't be told in passing";
  EXPECT_EQ(game().scene["txt_dialog_common"]->text.id, "str_dialog_common_corrupt");
  EXPECT_FALSE(game().progress.IsEventDone("get_postersnippet1"));
}

TEST_F(SavingTest, AStoryThatIsLostCostsNoOther) {
  Start();
  app->record.Events("ext")["get_screwdriver4"] = {{"done", 1}};
  app->record.Events("std")["get_postersnippet1"] = {{"done", 1}};
  Json saved{{"name", app->profiles.Current()}, {"record", app->record.kx_global}};
  app->Close();
  const std::string file = folder.path() + "/profile-1.json";
  std::ofstream(file + ".old") << saved;
  // A story that is no table, like /progress/scr in the cases above, so the record isn't sound and
  // the copy is preferred to mending it.
  saved["record"]["progress"]["std"] = "x";
  std::ofstream(file) << saved;
  Start();
  EXPECT_TRUE(game().progress.IsEventDone("get_postersnippet1")) << "the copy has it";

  app->Close();
  // Now the copy is as bad as the save. std begins anew, and ext is kept from the damaged file.
  for (const std::string& copy : {file, file + ".old"}) std::ofstream(copy) << saved;
  Start();
  EXPECT_FALSE(game().progress.IsEventDone("get_postersnippet1"));
  EXPECT_TRUE(app->record.Find("ext", "get_screwdriver4"));
  // saved still holds the damaged std, so the file is put aside as it was found, not as it was
  // mended.
  EXPECT_EQ(Json::parse(*ReadWholeFile(file + ".broken-2")), saved) << "before anything is written";
}

// Whatever ends the game, no more than two seconds are lost. They are real ones, and not counted here.
TEST_F(SavingTest, WhatIsPlayedIsSavedByItself) {
  Start();
  Run(80);
  double now = 0;
  // The app reads this clock instead of the real one, so two seconds go by without waiting.
  app->real_seconds = [&now] { return now; };
  const std::string file = folder.path() + "/profile-1.json";
  const auto pass = [&](double seconds) {
    now += seconds;
    app->SaveInTime();
  };
  const auto is_saved = [&] { return Json::parse(*ReadWholeFile(file))["record"] == app->record.kx_global; };
  pass(2);
  ASSERT_TRUE(is_saved());

  // Different ways to change the record that must all be noticed. The board is written straight
  // into the table that EventRecord returns, so no setter could report it.
  const std::function<void()> deeds[] = {
      [this] { game().story.stage.Take("get_postersnippet1"); },
      [this] { game().story.stage.SetMark("attic1", "something"); },
      [this] { game().story.finds.Add("spr_attic1_collect_1_1"); },
      [this] {
        game().progress.EventRecord("win_boxes1")["board"] = {2, 1};
      },
      [this] { game().interface.inventory.SetAutohide(true), game().SaveInterface(); },
  };
  // For the first deed the last save was at 2: at 3 only one second has gone by and nothing is
  // written, at 4 it is. The next deed counts from there.
  for (const auto& deed : deeds) {
    deed();
    pass(1);
    EXPECT_FALSE(is_saved()) << "not at every touch";
    pass(1);
    EXPECT_TRUE(is_saved());
  }

  const auto written = std::filesystem::last_write_time(file);
  pass(2);
  EXPECT_EQ(std::filesystem::last_write_time(file), written) << "nothing has happened";

  // A folder stands where the new file would go, so this save fails; the change has to stay due
  // until the next one.
  std::filesystem::create_directory(file + ".new");  // in the way
  game().progress.SetEventDone("get_bar1");
  pass(2);
  std::filesystem::remove(file + ".new");
  pass(2);
  EXPECT_TRUE(is_saved()) << "it is tried again";

  // With freetoplay set a step is saved at once, even though no time has passed since the last
  // save.
  app->config.Set("freetoplay", "1");
  game().progress.SetEventDone("use_bar1");
  pass(0);
  EXPECT_TRUE(is_saved()) << "nobody pays twice for a step";
}
