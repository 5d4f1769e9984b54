#include <fstream>
#include <regex>

#include "bot/developer.h"
#include "room_player.h"
#include "runtime/data_file.h"

// The modes after the story: whoever has won visits its scenes again.
class ModesTest : public GameTest {
 protected:
  void SetUp() override { settings["bot.start"] = "1", settings["bot.allow_skip"] = "false"; }

  void Pass(double seconds) {
    for (double left = seconds; left > 0; left -= 0.05) {
      game().scene.Advance(0.05);
      app->SwitchIfAsked();
    }
  }
  void Press(const std::string& object) {
    ASSERT_TRUE(BotPointer(game()).BotTryObjClick(object)) << object;
    Pass(2.5);
  }
  std::string Here() { return game().chapter.name + " " + game().rooms.GetCurrentRoom(); }

  // What nothing of the modes may touch.
  Json Story() {
    Json story = app->record.kx_global;
    for (const char* own : {"currentprogress", "collect", "screensavers", "achievements"}) story.erase(own);
    for (const char* mode : {"exp", "rpl", "scr"}) story["progress"].erase(mode);
    for (const char* type : {"std", "ext"}) {
      for (auto event = story["progress"][type].begin(); event != story["progress"][type].end();) {
        const bool is_find = event.key().find("_collect_") != std::string::npos ||
                             event.key().find("_screensaver_") != std::string::npos;
        event = is_find ? story["progress"][type].erase(event) : std::next(event);
      }
    }
    return story;
  }

  // The automatic player goes through the whole mode.
  void PlayMode() {
    Developer player(*app);
    for (double seconds = 0; !app->has_quit() && seconds < 6 * 3600; seconds += 0.05) {
      game().scene.Advance(0.05);
      player.Advance(0.05);
      app->SwitchIfAsked();
    }
    EXPECT_TRUE(player.Report());
  }
};

TEST_F(ModesTest, TheExpeditionKnowsWhatEachRoomHides) {
  std::map<std::string, std::set<std::string>> hidden;  // by room
  const std::regex find("<spr_[a-z0-9]+_((?:collect|screensaver)_[0-9]_[0-9])");
  for (const std::string& path : FilesBelow(OSSMERE_ASSETS, ".xml")) {
    std::smatch room;
    if (!std::regex_search(path, room, std::regex("rm_[a-z]+[0-9]"))) continue;
    std::ifstream file(path);
    const std::string text(std::istreambuf_iterator<char>(file), {});
    for (std::sregex_iterator at(text.begin(), text.end(), find), end; at != end; ++at)
      hidden[room.str()].insert("get_" + (*at)[1].str());
  }
  start = "levelexp";
  Start();
  Pass(2);
  std::set<std::string> rows;
  for (const std::string& event : game().chapter.records()) rows.insert(event);
  std::size_t finds = 0;
  for (const auto& [room, events] : hidden) {
    finds += events.size();
    for (const std::string& event : events) EXPECT_TRUE(rows.contains(event)) << event << " of " << room;
  }
  EXPECT_EQ(finds, 36u);
}

TEST_F(ModesTest, EveryRoomOfTheExpeditionIsEmptied) {
  start = "levelexp";
  Start();
  const Json before = Story();
  PlayMode();
  EXPECT_EQ(app->record.kx_global["collect"].size(), 12u);
  EXPECT_EQ(app->record.kx_global["screensavers"].size(), 24u + 1) << "with the count";
  EXPECT_EQ(Json::diff(before, Story()), Json::array());
}

TEST_F(ModesTest, EverySearchAndGameIsWonTwice) {
  start = "levelrpl";
  for (int time = 1; time <= 2; ++time) {
    Start();
    const Json before = Story();
    PlayMode();
    EXPECT_EQ(Json::diff(before, Story()), Json::array());
    app->Close();
  }
}

TEST_F(ModesTest, WhatIsLeftGoesOnLater) {
  start = "levelrpl";
  Start();
  Pass(2);
  Press("obj_replayroom_button_hos");
  Press("obj_replayroom_button_play");
  ASSERT_EQ(Here(), "levelrpl ho_homemory1");
  Press("grm_homemory1_attic1");
  EXPECT_EQ(Here(), "levelrpl rm_replayroom");
}
