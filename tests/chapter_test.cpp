/*
 * Lets the automatic player go through whole chapters in steps of game time. Afterwards it asks
 * whether the end was reached, whether the scene met unknown names and whether a text was shown
 * that has no string. PlayedGame holds that loop, and the fixtures built on it change only the
 * chapter, the screen's width or the bot's settings. The tests further down play nothing through:
 * they check names and needs in the chapters' data, the bot's alternate order and the developer's
 * keys.
 */
#include "bot/bot_order.h"
#include "bot/developer.h"
#include "game_fixture.h"
#include "quiet_audio.h"
#include "runtime/json.h"
#include "shell/names.h"
#include "sounds/sounds.h"
#include "story/puzzles/ho_scene.h"

using Ways = std::map<std::string, std::string>;

// The automatic player plays whole chapters by the pointer, from the first click on. One leads on to the
// next.
class PlayedGame : public GameTest {
 protected:
  // These are laid down before Start(), which the tests call themselves, so that they can still
  // add to them.
  PlayedGame() {
    begins_in_attic = false;
    settings = {{"bot.start", "1"}, {"bot.allow_skip", "false"}, {"tutorial", "1"}};
  }

  bool PlayThrough() {
    Developer developer(*app);
    // The limit ends a run that got stuck: 200,000 frames of 0.05 seconds are 10,000 seconds of
    // game time.
    for (int frames = 0; frames < 200'000 && !app->has_quit(); ++frames) {
      game().scene.Advance(0.05);
      developer.Advance(0.05);
      // Stands at the end of the frame, when scene and bot are done with the present chapter.
      // game() is asked for anew in each round and not kept, as another chapter may have begun.
      app->SwitchIfAsked();
      // Walks through the whole tree of objects, so it is done only in one frame of 20, which is
      // once in a second of game time.
      if (frames % 20 == 0) FindMissingTexts(*game().scene.Find("root"));
    }
    return developer.Report();
  }

  // Nobody ever reads "bbt_attic1_...".
  void FindMissingTexts(const Object& object) {
    // What is hidden hides its children too, so the walk ends here and their texts aren't asked
    // for.
    if (!object.visible || object.opacity == 0) return;
    const std::string& id = object.text.id;
    if (!id.empty() && !app->strings.Has(id)) missing_texts.insert(id);
    for (const Object* const child : object.children) FindMissingTexts(*child);
  }
  std::set<std::string> missing_texts;
};

// The story, the chapter after it and the modes after that, on narrow and on wide screens.
class WholeGameTest : public PlayedGame,
                      public testing::WithParamInterface<std::tuple<const char*, const char*>> {};

TEST_P(WholeGameTest, IsPlayedToItsEnd) {
  start = std::get<0>(GetParam());
  settings["width"] = std::get<1>(GetParam());
  Start();
  EXPECT_TRUE(PlayThrough());
  EXPECT_EQ(game().scene.UnknownNames(), std::set<std::string>());
  EXPECT_EQ(missing_texts, std::set<std::string>());
}

// Five chapters on two widths make ten runs.
INSTANTIATE_TEST_SUITE_P(All, WholeGameTest,
                         testing::Combine(testing::Values("level1", "levelext", "levelscr", "levelexp",
                                                          "levelrpl"),
                                          testing::Values("1024", "1366")));

// Whatever is left in its middle is chosen again.
TEST_F(PlayedGame, TheReplayIsWonByWhoLeavesEveryGameOnce) {
  start = "levelrpl";
  settings["bot.force_quit"] = "1";
  Start();
  EXPECT_TRUE(PlayThrough());
}

// Whatever way the player takes through the bonus chapter, too.
class BonusChapterTest : public PlayedGame, public testing::WithParamInterface<Ways> {};

TEST_P(BonusChapterTest, IsPlayedToItsEnd) {
  start = "levelext";
  // insert() leaves a setting alone that is there already. A way can therefore add settings, but
  // not change those that PlayedGame has made.
  settings.insert(GetParam().begin(), GetParam().end());
  Start();
  EXPECT_TRUE(PlayThrough());
}

INSTANTIATE_TEST_SUITE_P(
    All, BonusChapterTest,
    testing::Values(Ways{{"bot.all_objs_touch", "0"}, {"bot.use_place_clicks", "0"}},
                    Ways{{"bot.get_collect", "true"}, {"bot.get_screensaver", "true"}},
                    Ways{{"bot.use_alternate_progress", "true"}, {"bot.ho_skip", "true"}},
                    Ways{{"bot.tutorial_skip", "false"}, {"bot.no_hint_skip", "false"}}));

class ChapterTest : public PlayedGame, public testing::WithParamInterface<Ways> {};

// It is heard, does not clip, and begins and ends without a click.
static void CheckEffect(SoundMaker& sounds, const std::string& path) {
  SCOPED_TRACE(path);
  if (sounds.Play(AudioOutput::Effects, path, false)) return;  // music
  const Samples samples = sounds.Make(AudioOutput::Effects, path);
  ASSERT_FALSE(samples.empty());
  // Ten seconds, counted in samples of two channels.
  EXPECT_LT(samples.size(), std::size_t(10 * 2 * kSampleRate)) << "it takes too long";
  int peak = 0;
  // Made an int before abs(), as the lowest 16-bit sample, -32,768, has no positive counterpart in
  // 16 bits.
  for (const std::int16_t sample : samples) peak = std::max(peak, std::abs(int(sample)));
  EXPECT_GT(peak, 500);
  // The largest sample is 32,767, so this leaves a good margin above the loudest moment.
  EXPECT_LT(peak, 20'000);
  // A sound that starts or stops far from zero jumps there from silence, and the jump is heard as
  // a click. Both ends must therefore lie close to 0.
  EXPECT_LT(std::abs(samples.front()), 100);
  EXPECT_LT(std::abs(samples.back()), 100);
}

TEST_P(ChapterTest, CanBePlayedToItsEnd) {
  settings.insert(GetParam().begin(), GetParam().end());
  Start();
  auto listening = std::make_unique<EffectsAudio>();
  // Stays good after the move below: only the pointer changes hands, and the object with the set
  // stays where it is in memory.
  const std::set<std::string>& effects = listening->effects;
  // From here the app owns the listening audio, and `other` keeps the former one until the play is
  // over.
  std::unique_ptr<Audio> other = std::exchange(app->audio, std::move(listening));
  EXPECT_TRUE(PlayThrough());
  EXPECT_EQ(game().scene.UnknownNames(), std::set<std::string>());
  EXPECT_EQ(missing_texts, std::set<std::string>());
  EXPECT_FALSE(effects.empty());
  const std::unique_ptr<SoundMaker> sounds = MakeSounds();
  // The set holds each path once, however often it was heard in the play.
  for (const std::string& path : effects) CheckEffect(*sounds, path);
  // Gives the app its own audio back. The listening one now belongs to `other`, so `effects` lives
  // until the test ends.
  app->audio.swap(other);

  // And every chapter can be entered again as it was left.
  for (const char* type : {"std", "ext"}) {
    for (const Chapter* const chapter : ChaptersOf(type)) {
      // This only asks. The chapter changes in the call after it, as it does at the end of a frame
      // in PlayThrough().
      app->AskForChapter(chapter->name);
      app->SwitchIfAsked();
      Run(3);
      EXPECT_EQ(game().scene.UnknownNames(), std::set<std::string>()) << chapter->name;
    }
  }
}

INSTANTIATE_TEST_SUITE_P(
    All, ChapterTest,
    testing::Values(Ways{{"bot.get_collect", "true"}, {"bot.get_screensaver", "true"}},
                    Ways{{"bot.hint_on_step", "true"}, {"bot.map_open", "1"}},
                    Ways{{"bot.all_objs_touch", "0"}, {"bot.use_place_clicks", "0"}},
                    Ways{{"bot.use_alternate_progress", "true"}, {"bot.ho_skip", "true"}},
                    Ways{{"freetoplay", "1"}, {"collectors", "0"}, {"platform", "android"}},
                    Ways{{"bot.force_quit", "1"}}));

// Else the player reads "pop_attic1" where a place should have a name.
TEST_F(GameTest, EveryPlaceAndEveryThingThatIsWantedHasAName) {
  std::set<std::string> missing;
  const auto expect = [&](const std::string& id) {
    if (!app->strings.Has(id)) missing.insert(id);
  };
  for (const char* chapter : {"level1", "level2", "level3", "levelext"}) {
    start = chapter;
    Start();
    for (const auto& [place, module] : game().modules) {
      for (const std::string& name : Pressable(game().scene, place)) {
        const std::string kind = GetObjectPrefix(name);
        // Only these four kinds lead to another place, and only they need a name to show. Other
        // pressable things are passed over.
        const bool is_gate = kind == "grm" || kind == "gho" || kind == "gmg" || kind == "gzz";
        if (is_gate) expect("pop_" + GetObjectName(GetObjectName(name)));
      }
    }
    for (const auto& scene : game().story.ho_scenes) {
      const HoPlan& plan = scene->plan();
      // Where the panel lists words, each entry needs its text. Without such a list only an entry
      // marked `last` does.
      const bool has_list = plan.panel == HoPlan::Panel::Words && plan.kind != HoPlan::Kind::Places;
      for (const HoEntry& entry : plan.entries) {
        if (has_list || entry.last) expect("tsk_" + plan.name + "_" + entry.name);
      }
    }
    for (const auto& room : game().story.stage.rooms()) {
      for (const story::Place& zone : room->zones) {
        for (const story::Search& search : zone.searches) {
          // The texts are numbered from 1, so a count of 3 asks for ids ending in ho_task1,
          // ho_task2 and ho_task3. A search of another kind fails the condition at once and asks
          // for nothing.
          for (int i = 1; search.kind == story::Search::Kind::Words && i <= search.count; ++i) {
            expect("tsk_" + zone.name + "ho_task" + std::to_string(i));
          }
        }
      }
    }
  }
  // Missing ids are gathered over the four chapters and compared once, so a single failure lists
  // them together.
  EXPECT_EQ(missing, std::set<std::string>());
}

// What is done stays done, so that one order which gets through means that all do: unless a way back closes
// before everything behind it has been taken that is needed later.
TEST_F(GameTest, NothingNeededStaysBehindAClosedDoor) {
  Start();
  std::map<std::string, const ProgressRow*> rows;
  // The pointers lead into progress_names of the present chapter and hold only as long as that
  // chapter stays.
  for (const ProgressRow& row : game().progress_names) rows[row.event] = &row;
  // Gathers needs, and the needs of those needs, into one set. It is a std::function because a
  // lambda can't call itself by its own name.
  const std::function<void(const std::string&, std::set<std::string>&)> add_needs =
      [&](const std::string& event, std::set<std::string>& needs) {
        // Without this check, rows[event] would make an entry with a null pointer for an unknown
        // step, and the next line would follow it. ASSERT_TRUE leaves only this lambda, not the
        // test.
        ASSERT_TRUE(rows.contains(event)) << "no step " << event;
        for (const std::string& need : rows[event]->after) {
          // A need that is in the set already is not followed again, which also ends the walk if
          // two steps should need each other.
          if (needs.insert(need).second) add_needs(need, needs);
        }
      };
  int doors = 0;
  for (const auto& room : game().story.stage.rooms()) {
    for (const std::string& closed : room->closed_behind) {
      ++doors;
      const std::string opening = "opn_" + room->name;
      // Begins with the opening and what leads up to it. That much has surely been done when the
      // way back closes. Anything else may have been left behind.
      std::set<std::string> done{opening};
      add_needs(opening, done);
      for (const auto& behind : game().story.stage.rooms()) {
        for (const story::Place& zone : behind->zones) {
          for (const story::Step& step : zone.steps) {  // some things come along with others
            if (!done.contains(step.Event())) continue;
            // Such an item has no step that the needs would lead to, so it is added by hand once
            // the step that brings it is known to be done.
            for (const std::string& item : step.taken_along) done.insert("get_" + item);
          }
        }
      }
      for (const auto& [event, row] : rows) {
        // Steps inside the closed place are not asked about. What counts is whether a step
        // elsewhere needs something from there.
        if (row->place == "rm_" + closed) continue;
        for (const std::string& need : row->after) {
          if (rows[need]->place == "rm_" + closed) {
            EXPECT_TRUE(done.contains(need)) << event << " needs " << need << " from behind " << opening;
          }
        }
      }
    }
  }
  // Without a closed door in the data the loops above would check nothing and still pass.
  EXPECT_GT(doors, 0);
}

TEST(BotOrderTest, PressesAndUsesBeforeItTakes) {
  // opn_two needs the tower, the oil and the lamp, and they come out the other way round: clk,
  // use, get. get_cord has no row of its own and yet appears, just before the win_hall that needs
  // it. get_aside is needed by nobody and is left out, like the extras at the end.
  const std::vector<ProgressRow> walkthrough{
      {"beg_level1", "", {}},
      {"opn_one", "", {}},
      {"get_tower", "", {}},
      {"use_oil", "", {}},
      {"clk_lamp", "", {}},
      {"get_aside", "", {}},
      {"opn_two", "rm_one", {"get_tower", "use_oil", "clk_lamp"}},
      {"win_hall", "rm_two", {"opn_two", "get_cord"}},
      {"get_screensaver_1_1", "", {}},
      {"get_collect_1_1", "", {}},
  };
  std::vector<std::string> order;
  for (const ProgressRow& row : AlternateOrder(walkthrough)) order.push_back(row.event);
  const std::vector<std::string> expected{"clk_lamp", "use_oil",  "get_tower",
                                          "opn_two",  "get_cord", "win_hall"};
  EXPECT_EQ(order, expected) << "and what no room needs stays out";
  EXPECT_TRUE(AlternateOrder({}).empty());
}

TEST(DeveloperTest, KeysBeginChaptersAndWinStories) {
  // `changes` is what PresetRecord should return for the key. The fields after it tell how the
  // record should look afterwards.
  struct Case {
    int key;
    bool in_menu, changes, main_won, bonus_won;
    std::string type;
  };
  // The last two cases change nothing: 'U' outside the menu, and 117 within it.
  for (const Case& want :
       {Case{113, false, true, false, false, "std"}, Case{115, false, true, true, false, "ext"},
        Case{116, false, true, false, true, "scr"}, Case{'U', true, true, true, false, "ext"},
        Case{']', true, true, true, true, "std"}, Case{'U', false, false, false, false, "std"},
        Case{117, true, false, false, false, "std"}}) {
    // A new record for each case, so that no victory or chapter is carried over from the key
    // before.
    Record record;
    record.ProfileInit("", "");
    record.Events("std")["get_key"] = {{"done", 1}, {"start", 1}};
    EXPECT_EQ(PresetRecord(record, want.key, want.in_menu), want.changes) << want.key;
    EXPECT_EQ(record.Common("std")["gamewin"], want.main_won) << want.key;
    EXPECT_EQ(record.Common("ext")["gamewin"], want.bonus_won) << want.key;
    EXPECT_EQ(record.current_type(), want.type) << want.key;
    // These two keys empty the events of "std", and 115 does so although it goes on in "ext". With
    // the others the old get_key has to stay.
    const bool begins_main = want.key == 113 || want.key == 115;
    EXPECT_EQ(record.Events("std").contains("get_key"), !begins_main) << want.key;
    EXPECT_TRUE(Record::IsSound(record.kx_global)) << want.key;
  }
}
