/*
 * Plays searches made of plain named pictures and checks what lies in the zone, the hints, the
 * prize and the record. Begin takes a declared search into an empty folder and calls Start, which
 * builds app and game anew. Init, carried in chapter_, then fills the room and makes the search
 * from declared_. Start can be called again at any time to go on from the saved record. Presses go
 * through the bot's pointer, and After works out beforehand what Lying should report afterwards.
 */
#include "story/puzzles/mini_search.h"

#include <random>

#include "bot/bot_pointer.h"
#include "game_fixture.h"
#include "runtime/json.h"

using story::Search;
using story::search;

// A room with nothing but a zone, and in it a search that begins when the door is open.
class MiniSearchTest : public testing::Test {
 protected:
  using Things = std::set<std::string>;

  // Start the program, as it was left.
  void Start() {
    // Taken down from the top: the search was made on the game and the game on the app. The record
    // is saved in between, while the app still exists, so that the new one finds it in the same
    // folder.
    search_.reset();
    game_.reset();
    if (app_) app_->SaveRecord();
    app_.reset();
    Options options = Headless(folder_->path());
    options.start = "";
    app_ = std::make_unique<App>(options);
    game_ = std::make_unique<Game>(*app_, chapter_);
    Run(2);
    // A half that waits for its other is not kept over a new start, so the expectation forgets it
    // too.
    held_.clear();
  }
  void Begin(Search declared) {
    declared_ = std::move(declared);
    game_.reset();
    // With no app left, Start saves nothing, so the record of the search before does not get into
    // the new folder.
    app_.reset();
    folder_ = std::make_unique<TemporaryFolder>();
    Start();
    game().complete("use_door");
  }
  Game& game() { return *game_; }
  void Run(double seconds) {
    // Small steps let the scene play as it would frame by frame: Run(2) makes about 40 of them.
    for (double left = seconds; left > 0; left -= 0.05) game().scene.Advance(0.05);
  }
  void EnterZone() {
    game().zones.GotoSubRoom("zz_one");
    Run(2);
  }
  void Press(const std::string& object) {
    // The object must exist, as the result of Find is used unchecked.
    BotPointer(game()).BotMouseClick(game().scene.ToLayout(*game().scene.Find(object)));
  }

  Things Lying() {
    Things things;
    for (const std::string& name : game().scene.ChildrenOf("zz_one")) {
      if (name.starts_with("spr_one_obj")) things.insert(name);
    }
    return things;
  }
  // What must lie there after a press, and for pairs which half waits for the other.
  Things After(const std::string& pressed) {
    // Call this once for a press and before it: it starts from what lies there now, and for pairs
    // it also changes held_.
    Things things = Lying();
    if (declared_.kind != Search::Kind::Pairs) {
      // The set is sorted by name, which is the order of the numbers as long as they have one
      // digit.
      const auto rank = std::distance(things.begin(), things.find(pressed));
      // Of silhouettes only the first four that are left can be taken. With six lying there, obj5
      // has rank 4 and stays; once obj1 is gone it has rank 3 and goes.
      if (declared_.kind != Search::Kind::Silhouettes || rank < 4) things.erase(pressed);
      return things;
    }
    // Whatever is pressed second ends the waiting, be it the right half, a wrong one or the same
    // one again.
    const std::string held = std::exchange(held_, "");
    if (held.empty()) held_ = pressed;
    // Halves match when their names differ only in the last character: obj1_1 and obj1_2 both
    // leave obj1_. With nothing held, size() - 1 wraps round to the largest number, substr gives
    // an empty string, and that matches no name.
    if (held != pressed && held.substr(0, held.size() - 1) == pressed.substr(0, pressed.size() - 1)) {
      things.erase(held);
      things.erase(pressed);
    }
    return things;
  }
  int PrizesInBag() { return CountInBag(game(), "inv_keyg1"); }
  bool IsWon() { return game().progress.IsEventDone("win_oneho"); }

 private:
  void Init(Game& made) {
    made.scene.MakeStored("rm_one", Kind::Plain).Size(kDesignSize);
    made.scene.MakeStored("zz_one", Kind::Plain).Size({620, 400});
    made.scene.MakeStored("spr_one_ho_win", Kind::Plain).Size({100, 100});
    const bool is_pairs = declared_.kind == Search::Kind::Pairs;
    for (int i = 1; i <= declared_.count; ++i) {
      for (int half = 1; half <= (is_pairs ? 2 : 1); ++half) {
        const std::string name =
            "spr_one_obj" + std::to_string(i) + (is_pairs ? "_" + std::to_string(half) : "");
        made.scene.Make(name, Kind::Plain, "zz_one")
            .Size({50, 50})
            .Position({float(i) * 80 - 300, float(half) * 90 - 90});
      }
    }
    made.modules["rm_one"];
    made.scene.Make("anm_one_teeth", Kind::Clip, "zz_one").Opacity(0);
    // The win names use_door, which Begin completes right after the start.
    made.progress_names = {
        {"use_door", "rm_one", {}}, {"clk_lid", "rm_one", {}}, {"win_oneho", "rm_one", {"use_door"}}};
    // This is the place a hint shows while a thing is locked by clk_lid.
    made.story.stage.PointTo("clk_lid", {.type = "click", .place = "obj_one_lid", .room = "rm_one"});
    // Made last, when the things it works with are in the scene.
    search_ = std::make_unique<MiniSearch>(made, "rm_one", "one", declared_);
  }

  // Members are destroyed from the last to the first, so the folder outlives the app, and the app
  // the game.
  std::unique_ptr<TemporaryFolder> folder_;
  std::unique_ptr<App> app_;
  Search declared_;
  // Init reads declared_ when the scene is built, so Begin has to set it before Start.
  Chapter chapter_{.name = "level1", .type = "std", .start_room = "rm_one", .scenes = {[this](Game& made) {
                                                                              Init(made);
                                                                            }}};
  std::unique_ptr<MiniSearch> search_;
  std::unique_ptr<Game> game_;
  // The first half of a pair as the test expects it to wait, empty when there is none.
  std::string held_;
};

TEST_F(MiniSearchTest, EveryKindLeadsToItsPrizeWhateverComesBetween) {
  const std::pair<const char*, Search> kinds[] = {{"silhouettes", search().silhouettes(6)},
                                                  {"words", search().words(6)},
                                                  {"counted", search().counted(5)},
                                                  {"pairs", search().pairs(4)}};
  for (const auto& [name, kind] : kinds) {
    for (unsigned seed = 1; seed <= 4; ++seed) {
      SCOPED_TRACE(name + (" " + std::to_string(seed)));
      // The generator gives the same numbers for a seed everywhere, so the kind and seed in the
      // trace are enough to repeat a failure.
      std::mt19937 random(seed);
      Begin(Search(kind).starts_after("use_door").prize("keyg1"));
      EnterZone();
      for (int presses = 0; presses < 300 && !IsWon(); ++presses) {
        const Things before = Lying();
        const HintRecord hint = game().story.hints.Find("win_oneho");
        // The hint has to name something that still lies there, also after a new start or a wrong
        // press.
        ASSERT_TRUE(before.contains(hint.place));
        const std::string pressed = *std::next(before.begin(), long(random() % before.size()));
        const Things after = After(pressed);
        Press(pressed);
        // One press in five is cut off after 0.3 seconds, and a fifth of the others are followed
        // by a new start as well: about 36 in 100 altogether.
        const bool is_cut_off = random() % 5 == 0;
        Run(is_cut_off ? 0.3 : 2.5);
        if (!is_cut_off) {
          ASSERT_EQ(Lying(), after) << pressed;
          if (random() % 5 > 0) continue;
        }
        Start();
        const bool is_last = after.empty();  // it counts when it has arrived, the others at once
        ASSERT_EQ(Lying(), is_cut_off && is_last ? before : after) << pressed << " and a new start";
        if (!IsWon()) EnterZone();
      }
      ASSERT_TRUE(IsWon());
      // It is open only if no new start came after the last press. The prize then still has to
      // reach the bag, by a new start for even seeds and by the button for odd ones.
      if (game().interface.dialog_ho.IsOpen()) {
        EXPECT_EQ(PrizesInBag(), 0);
        if (seed % 2 == 0) {
          Start();
        } else {
          Press("obj_int_dialog_ho_button");
          Press("obj_int_dialog_ho_button");
        }
      }
      Run(5);
      // Exactly one: neither lost nor given again by the new start.
      EXPECT_EQ(PrizesInBag(), 1);
      EXPECT_FALSE(game().interface.IsLocked());
      EXPECT_EQ(game().scene.UnknownNames(), std::set<std::string>());
    }
  }
}

// Nobody gets past the prize: whatever is pressed takes it, also what lies below.
TEST_F(MiniSearchTest, ThePrizeIsTakenByAnyPress) {
  for (const Point at : {Point{1000, 30}, Point{512, 340}, Point{512, 740}, Point{-150, 700}}) {
    Begin(search().counted(1).starts_after("use_door").prize("keyg1"));
    EnterZone();
    Press("spr_one_obj1");
    Run(3);
    ASSERT_TRUE(game().interface.dialog_ho.IsOpen());
    BotPointer(game()).BotMouseClick(at);
    Run(3);
    EXPECT_EQ(PrizesInBag(), 1) << at.x << "," << at.y;
    EXPECT_FALSE(game().interface.dialog_ho.IsOpen());
    // The press must not have closed the zone as well.
    EXPECT_TRUE(game().zones.IsInSubRoom());
  }
}

TEST_F(MiniSearchTest, OneThatHasBegunStaysTheNextStep) {
  Begin(search().counted(3).starts_after("use_door").prize("keyg1"));
  // Put in front of the search, so that by order alone it would be the next step.
  game().progress_names.insert(game().progress_names.begin(), {"get_other", "rm_room", {}});
  game().progress.EventRecord("get_other");
  game().story.stage.PointTo("get_other", {.type = "get", .place = "spr_other", .room = "rm_room"});
  EXPECT_EQ(game().story.hints.NextStep(), "get_other");
  // Entering is enough to begin the search; nothing has to be found.
  EnterZone();
  game().zones.CloseSubRoom();
  Run(2);
  EXPECT_EQ(game().story.hints.NextStep(), "win_oneho");
}

TEST_F(MiniSearchTest, ARecordWithNothingLeftBeginsAnew) {
  Begin(search().words(2).starts_after("use_door").prize("keyg1"));
  // Both words are recorded as found, but the win is not. It is written before Start, which saves
  // it and reads it again.
  game().progress.EventRecord("win_oneho")["task"] = {0, 0};
  Start();
  EnterZone();
  for (const char* thing : {"spr_one_obj1", "spr_one_obj2"}) {
    Press(thing);
    Run(2.5);
  }
  EXPECT_TRUE(IsWon());
}

TEST_F(MiniSearchTest, ThingsCanBeLockedAndShareALine) {
  Begin(search().words(4).locked(1, "clk_lid").shares(4, 2).starts_after("use_door").prize("keyg1"));
  EnterZone();
  // Looks the text up at each call, so it still works after Start has replaced the game.
  const auto left = [this] { return game().scene["txt_one_task2"]->text.params[1]; };
  // Things 2 and 4 share the second line, so it begins with two left, and there is no fourth line.
  EXPECT_EQ(left(), "2");
  EXPECT_FALSE(game().scene.HasObject("txt_one_task4"));
  EXPECT_EQ(game().story.hints.Find("win_oneho").place, "obj_one_lid") << "what unlocks it";
  Press("spr_one_obj1");
  Run(2.5);
  // Thing 1 is still locked, so the press takes nothing.
  EXPECT_EQ(Lying().size(), 4u);
  Press("spr_one_obj4");
  Run(2.5);
  EXPECT_EQ(left(), "1");
  Start();
  EnterZone();
  EXPECT_EQ(left(), "1");
  game().complete("clk_lid");
  EXPECT_EQ(game().story.hints.Find("win_oneho").place, "spr_one_obj1");
  for (const char* thing : {"spr_one_obj1", "spr_one_obj2", "spr_one_obj3"}) {
    Press(thing);
    Run(2.5);
  }
  EXPECT_TRUE(IsWon());
}

TEST_F(MiniSearchTest, ThingsCanAppearAndHalvesStandAlone) {
  // After can't be used here, as it expects what is found to vanish.
  Begin(search().pairs(2).single(1).fades_in().plays_behind("teeth").starts_after("use_door").prize("keyg1"));
  EnterZone();
  Press("spr_one_obj1_1");
  Run(2.5);
  // One half is enough for pair 1, which counts as found without spr_one_obj1_2.
  EXPECT_EQ(game().interface.task_panel_mini_ho.Entry(0), "txt_oneho_task");
  EXPECT_EQ(game().scene["txt_oneho_task"]->text.params[0], "1");
  Start();
  EnterZone();
  EXPECT_EQ(Lying().size(), 4u) << "what was found stays";
  EXPECT_FALSE(game().scene["spr_one_obj1_1"]->input);
  // The second half first: the order within a pair doesn't matter.
  Press("spr_one_obj2_2");
  Run(1);
  Press("spr_one_obj2_1");
  Run(2);
  EXPECT_TRUE(IsWon());
  EXPECT_EQ(game().scene["anm_one_teeth"]->opacity, 1);
}
