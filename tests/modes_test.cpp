/*
 * Enters the modes levelexp, levelscr and levelrpl and checks what their scenes show, what can be
 * pressed, and that they can be played to the end. A visit is asked for with AskFor and happens
 * during the next Pass, which switches to another game, so nothing taken from the old game may be
 * used after it. Story gives the part of the record that the modes must leave alone; tests compare
 * it before and after a whole play.
 */
#include <fstream>
#include <functional>
#include <regex>

#include "bot/panel/jumps.h"
#include "eye.h"
#include "mode_player.h"
#include "room_player.h"
#include "runtime/data_file.h"
#include "shell/names.h"
#include "shell/secret_record.h"

// The modes after the story: whoever has won visits its scenes again.
class ModesTest : public ModePlayer {
 protected:
  // Chapter and room together, so that a visit which lands in the right room of the wrong chapter
  // is noticed.
  std::string Here() { return game().chapter.name + " " + game().rooms.GetCurrentRoom(); }

  // What nothing of the modes may touch.
  Json Story() {
    // A copy, so that the erasing below doesn't touch the record itself.
    Json story = app->record.kx_global;
    for (const char* own :
         {"currentprogress", "collect", "screensavers", "achievements", "complete_all_progress"}) {
      story.erase(own);
    }
    for (const char* mode : {"exp", "rpl", "scr"}) story["progress"].erase(mode);
    for (const char* type : {"std", "ext"}) {
      // The end is asked for anew each time and erase gives the next event, as erasing may make
      // iterators invalid.
      for (auto event = story["progress"][type].begin(); event != story["progress"][type].end();) {
        // Finds are recorded among the events of the story's own chapters, though a mode brings
        // them. They are left out here.
        const bool is_find = event.key().find("_collect_") != std::string::npos ||
                             event.key().find("_screensaver_") != std::string::npos;
        event = is_find ? story["progress"][type].erase(event) : std::next(event);
      }
    }
    return story;
  }
};

TEST_F(ModesTest, TheExpeditionKnowsWhatEachRoomHides) {
  // Sets, because a picture may be named several times in a room but is one find.
  std::map<std::string, std::set<std::string>> hidden;  // by room
  // The group leaves out the room: <spr_attic1_collect_1_1 becomes get_collect_1_1.
  const std::regex find("<spr_[a-z0-9]+_((?:collect|screensaver)_[0-9]_[0-9])");
  for (const std::string& path : FilesBelow(OSSMERE_ASSETS, ".xml")) {
    std::smatch room;
    // Only files with a room in their path count; the match also tells which room it is.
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
  // 12 things to collect and 24 screensavers. One hidden in two rooms would count twice and show
  // up here.
  EXPECT_EQ(finds, 36u);
}

TEST_F(ModesTest, TheDiaryShowsRoomsAsTheStoryLeftThem) {
  start = "levelexp";
  Start();
  Pass(2);
  std::string seen;  // in the picture of the attic
  const std::function<void(const Object&)> look = [&](const Object& object) {
    // The line break keeps two names from running together into one that isn't there.
    if (!object.picture.empty()) seen += object.picture + "\n";
    for (const Object* const child : object.children) look(*child);
  };
  look(*game().scene.Find("spr_expeditionroom_screen1_room_view"));
  EXPECT_NE(seen.find("boxes1_cap_open"), std::string::npos);
  EXPECT_EQ(seen.find("collect_1_1"), std::string::npos) << "it has to be found, not shown";
}

// The story is over in them: nothing can be taken, used or set going.
TEST_F(ModesTest, RoomsHoldNothingToDoButFinds) {
  start = "levelexp";
  Start();
  Pass(2);
  // A copy, as each visit replaces the game it comes from.
  const Chapter mode = game().chapter;
  for (const char* chapter : {"level1", "level2", "level3", "levelext"}) {
    for (const auto make : FindChapter(chapter)->rooms) {
      // The description is made only to learn the names of the room and its zones; the visit
      // builds the scene itself.
      const story::Room room = make();
      app->AskFor(VisitTo("rm_" + room.name, mode));
      Pass(3);
      ASSERT_EQ(Here(), "levelexp rm_" + room.name);
      EXPECT_FALSE(game().interface.IsLocked());
      std::vector<std::string> places{"rm_" + room.name};
      for (const story::Place& zone : room.zones) {
        // A zone without its gzz_ object in the scene is left out.
        if (game().scene.HasObject("gzz_" + room.name + "_" + zone.name)) places.push_back("zz_" + zone.name);
      }
      for (const std::string& place : places) {
        for (const std::string& object : Pressable(game().scene, place)) {
          // Notes can be read again, and the pieces of a finished board answer nothing any more.
          const bool is_left = !std::regex_search(
              object, std::regex("_collect_|_screensaver_|note|_item_|_color_|^gzz_|_back$"));
          // What the pattern names may still take a press: finds, notes, pieces, the ways into
          // zones and the way back. Anything else with input is left over from the story.
          EXPECT_FALSE(is_left && game().scene[object]->input) << object << " in " << place;
        }
      }
    }
  }
}

// Also when the record no longer knows how the player won it.
TEST_F(ModesTest, WhatWasWonLiesInOrder) {
  start = "levelexp";
  Start();
  Pass(2);
  app->AskFor(VisitTo("rm_office4", game().chapter));
  Pass(3);
  // This tint leaves a picture as it is drawn, so a piece that has any other was coloured when the
  // room was built.
  const Tint bare{1, 1, 1};
  EXPECT_FALSE(game().scene["spr_desktop4_item_1"]->tint == bare);
}

// What a developer skips there is found all the same: nothing else would bring it back.
TEST_F(ModesTest, SkippedFindsAreFound) {
  start = "levelexp";
  Start();
  Pass(2);
  app->AskFor(VisitTo("rm_attic1", game().chapter));
  Pass(3);
  // Without this the test would also pass if the find had been there from the start.
  ASSERT_FALSE(game().story.finds.IsGet("get_collect_1_1"));
  // One step for each of the two finds.
  for (int press = 0; press < 2; ++press) ProgressStep(game());
  for (const char* find : {"get_collect_1_1", "get_screensaver_1_1"}) {
    EXPECT_TRUE(game().story.finds.IsGet(find)) << find;
  }
}

// One can't leave by the ways that the story opened, but they aren't barred again.
TEST_F(ModesTest, WaysStandOpenForTheEye) {
  start = "levelexp";
  Start();
  Pass(2);
  app->AskFor(VisitTo("rm_den4", game().chapter));
  Pass(3);
  const Ref way = game().scene["grm_den4_yard4"];
  EXPECT_EQ(way->opacity, 1);
  // Without a handler a press on it leads nowhere.
  EXPECT_FALSE(way->on.press);
}

// The room cannot be seen behind its way, as others can.
TEST_F(ModesTest, TheWayBackToTheDiaryHasAName) {
  for (const auto& [mode, scene, gate] : {std::tuple{"levelexp", "rm_street1", "grm_street1_back"},
                                          {"levelrpl", "mg_mgfan2", "grm_mgfan2_livingroom2"}}) {
    start = mode;
    Start();
    Pass(2);
    app->AskFor(VisitTo(scene, game().chapter));
    Pass(3);
    game().scene.PointerMove(MiddleOf(game(), gate));
    Pass(1);
    EXPECT_TRUE(game().scene["int_popup"]->visible) << mode;
    EXPECT_EQ(app->strings[game().scene["txt_int_popup"]->text.id], "Back to the diary");
    // Away from the way, which must stay visible when nobody points at it.
    game().scene.PointerMove({512, 300});
    Pass(1);
    EXPECT_EQ(game().scene[gate]->opacity, 1);
  }
}

TEST_F(ModesTest, EveryRoomOfTheExpeditionIsEmptied) {
  start = "levelexp";
  Start();
  const Json before = Story();
  // Up to six hours of game time, or 432000 steps. It ends sooner when the player is done, and is
  // false if something was left.
  EXPECT_TRUE(Play(6 * 3600));
  EXPECT_EQ(app->record.kx_global["collect"].size(), 12u);
  EXPECT_EQ(app->record.kx_global["screensavers"].size(), 24u + 1) << "with the count";
  // The difference is a list of changes; an empty one means that the story's record is the same.
  EXPECT_EQ(Json::diff(before, Story()), Json::array());
}

// In the timed search, both looks of each thing: what it is, and what it passes for.
TEST_F(ModesTest, EverySecretCanBeSeen) {
  constexpr float kLeast = 0.6f;
  start = "levelscr";
  Start();
  for (const std::string& place : kSearchPlaces) {
    game().rooms.GotoRoom(place);
    Pass(3);
    // The dialog would lie over the things that have to be seen.
    game().scene["int_dialog_scr"].Visible(false);
    Eye eye(*app);
    for (const SecretRecord::Spot& spot : SecretRecord::AllSpots()) {
      if (spot.place != place) continue;
      const std::string thing = "spr_" + std::string(GetObjectName(place)) + "_" + spot.thing + "_scr_" +
                                std::to_string(spot.number);
      for (const char* look : {"", "_morph"}) {
        // An empty look is false here, so one of the two pictures is shown and the other hidden,
        // never both.
        game().scene[thing].Opacity(*look ? 0 : 1);
        game().scene[thing + "_morph"].Opacity(*look ? 1 : 0);
        EXPECT_GE(eye.Sees(thing + look), kLeast) << thing << look;
      }
    }
  }
}

TEST_F(ModesTest, EverySearchAndGameIsWonTwice) {
  start = "levelrpl";
  // The second time begins with a record in which everything has been won already.
  for (int time = 1; time <= 2; ++time) {
    Start();
    const Json before = Story();
    EXPECT_TRUE(Play(6 * 3600));
    EXPECT_EQ(Json::diff(before, Story()), Json::array());
    app->Close();
  }
}

// By the way out, and by the window.
TEST_F(ModesTest, WhatIsLeftGoesOnWhereItWas) {
  start = "levelrpl";
  Start();
  Pass(2);
  Press("obj_replayroom_button_hos");
  // Four pages on is the search wanted here, which the check of Here() confirms.
  for (int turns = 0; turns < 4; ++turns) Press("obj_album_next");
  Press("obj_replayroom_button_play");
  ASSERT_EQ(Here(), "levelrpl ho_howater2");
  // Asks the present game each time, as leaving and coming back replaces it.
  const auto found = [this] { return game().progress.EventRecord("win_howater2")["found"].size(); };
  for (std::size_t finds = 1; finds <= 4; ++finds) {
    // The hint is taken from what is still to be found, so each round presses something new.
    const std::string thing = FindHoScene(game())->CreateHint().at(0);
    Press(thing);
    EXPECT_EQ(found(), finds);
    // Odd finds leave by the way out, even ones close the program. Both must end in the replay
    // room with the same search chosen.
    if (finds % 2) {
      Press("grm_howater2_townsquare2");
    } else {
      app->Close();
      Start();
      Pass(2);
    }
    ASSERT_EQ(Here(), "levelrpl rm_replayroom");
    EXPECT_EQ(game().scene["txt_replayroom_name"]->text.id, "pop_howater2");
    Press("obj_replayroom_button_play");
    ASSERT_EQ(Here(), "levelrpl ho_howater2");
    // What was found before leaving must not lie there again.
    EXPECT_FALSE(game().scene.HasObject(thing));
  }
}
