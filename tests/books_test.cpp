/*
 * Checks the strategy guide and the diary in the running game. The fixture sends a key or a press
 * and then lets time run, so that a window has finished opening or turning before a test looks at
 * it. The guide's text is also held against the progress rows of four chapters, without a single
 * press. What must outlast a session is checked by closing the app and starting it again, since
 * the guide's page and the diary's pages are kept in the record.
 */
#include "interface/guide_text.h"
#include "room_player.h"
#include "story/diary.h"

namespace {

class BooksTest : public RoomPlayer {
 protected:
  void PressKey(int key) { game().messages.Send("Application_Key", {{"key", key}}); }
  std::string Counter() { return game().scene["txt_int_strategy_guide_count"]->text.params[0]; }
  // Holds -1 while the contents are shown. On a page that was turned to, the counter shows one
  // more than this number.
  int SavedPage() { return game().record.kx_global["strategy_guide_page"]; }
  void OpenGuide() {
    game().messages.Send("Event_ButtonGuide_Click");
    Run(0.6);
  }
  void TurnBy(const std::string& button) {
    Press(button);
    Run(0.6);
  }

  // Somebody who has been there, as a game of before the diary had it.
  void VisitBefore(const std::vector<std::string>& events) {
    // Written straight into the record and not through complete(), so the diary can't notice the
    // events as they happen. Only the start after Close() can find them.
    for (const std::string& event : events) game().record.Events("std")[event] = {{"done", 1}, {"start", 0}};
    app->Close();
    Start();
    Run(3);
    Rest();
  }
};

}  // namespace

static bool HasBelow(const Scene& scene, const std::string& object, const std::string& end) {
  const std::vector<std::string> parts = scene.ChildrenOf(object);
  // Goes down through the children, depth first. Only the end of a name is compared, so it doesn't
  // matter what a shown part carries before the piece's own name. The object asked about is not
  // compared itself.
  return std::any_of(parts.begin(), parts.end(), [&](const std::string& part) {
    return part.ends_with(end) || HasBelow(scene, part, end);
  });
}

// Its pieces are laid out by its game, which leaves the player's own alone.
TEST_F(BooksTest, PuzzlesAreShownAsTheyBegin) {
  Start();
  // A copy, not a reference: the comparison at the end would otherwise hold the record against
  // itself.
  const Json before = game().record.kx_global;
  const std::string room = game().rooms.GetCurrentRoom();
  for (const auto& [puzzle, piece] : {std::pair{"level3/mg_mglabyrinth3", "spr_mglabyrinth3_cell_1_1"},
                                      {"level3/ho_hoflora3", "spr_hoflora3_use_obj_1_2"}}) {
    SCOPED_TRACE(puzzle);
    // Cuts the folder off: "level3/mg_mglabyrinth3" becomes "mg_mglabyrinth3". The view wants
    // both, the path and the bare name.
    const std::string name = std::string(puzzle).substr(std::string(puzzle).find('/') + 1);
    game().scene.Make("picture", Kind::Plain, "root");
    ASSERT_TRUE(ShowView(*app, game().scene, "picture", {puzzle, {name}}, {300, 200}));
    EXPECT_TRUE(HasBelow(game().scene, "picture", piece));
  }
  EXPECT_EQ(game().record.kx_global, before);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), room);
}

// Nothing is told before it can be done, and nothing is left out.
TEST_F(BooksTest, TheGuideLeadsThroughEveryChapter) {
  const GuideText guide = ReadGuide(OSSMERE_ASSETS "/interface/strategy_guide/guide_en.xml");
  begins_in_attic = false;
  for (const std::string chapter : {"level1", "level2", "level3", "levelext"}) {
    start = chapter;
    Start();
    std::set<std::string> done;
    // A row that needs nothing can be done from the outset, as all_of is true for an empty list.
    const auto can_be_done = [&done](const ProgressRow& row) {
      return std::all_of(row.after.begin(), row.after.end(),
                         [&](const auto& event) { return done.contains(event); });
    };
    const auto story_goes_on = [&] {
      // One pass is enough because of that order: an event inserted here already counts for the
      // rows further down.
      for (const ProgressRow& row : game().progress_names) {  // each stands after what it needs
        const std::string kind = row.event.substr(0, 4);
        const bool comes_by_itself = kind == "beg_" || kind == "opn_" || kind == "see_" || kind == "dlg_";
        const bool is_luggage = row.place.empty() && row.after.empty();
        if ((comes_by_itself || is_luggage) && can_be_done(row)) done.insert(row.event);
      }
    };
    for (std::size_t page = 0; page < guide.pages.size(); ++page) {
      if (guide.pages[page].of != chapter) continue;
      // Pages are counted from 0 in this loop, but Places() counts them from 1.
      EXPECT_FALSE(guide.Places(int(page) + 1).empty()) << "page " << page + 1 << " has no picture";
      for (const std::string& step : guide.pages[page].steps) {
        // Has to come before each step is judged. The step before may have set free a dialogue or
        // an opening which the guide doesn't mention but this step needs.
        story_goes_on();
        const auto& rows = game().progress_names;
        const auto row =
            std::find_if(rows.begin(), rows.end(), [&](const auto& one) { return one.event == step; });
        ASSERT_NE(row, rows.end()) << "page " << page + 1 << ": there is no " << step;
        EXPECT_TRUE(can_be_done(*row)) << "page " << page + 1 << ": " << step << " comes too early";
        done.insert(step);
      }
    }
    // Once more for what follows the last step, or it would be told as left out.
    story_goes_on();
    for (const ProgressRow& row : game().progress_names) {
      // The guide may pass over these extras, as they are asked of nobody.
      const bool is_extra = row.event.starts_with("get_collect") || row.event.starts_with("get_screensaver");
      EXPECT_TRUE(is_extra || done.contains(row.event)) << "the guide leaves out " << row.event;
    }
  }
}

TEST_F(BooksTest, TheGuideOpensWhereItWasClosed) {
  Start();
  Run(3);
  Rest();
  OpenGuide();
  EXPECT_EQ(Counter(), "1") << "a new player begins with the contents";
  EXPECT_EQ(SavedPage(), -1);
  // The pages form a ring with the contents between last and first: one turn back from the
  // contents leads to the last page, one turn forward leads to the contents again.
  TurnBy("btn_int_strategy_guide_button_prev");
  const int last = SavedPage();
  EXPECT_GT(last, 50);
  TurnBy("btn_int_strategy_guide_button_next");
  EXPECT_EQ(SavedPage(), -1) << "the last page is followed by the contents";
  TurnBy("obj_int_strategy_guide_toc_chapter_2");
  TurnBy("btn_int_strategy_guide_button_next");
  const int page = SavedPage();
  EXPECT_EQ(Counter(), std::to_string(page + 1));

  // The scene's clock is noted while the guide is open. Run() is called several times before it is
  // compared, and none of that time may reach the scene.
  const double time = game().scene.now();
  Press("obj_int_strategy_guide_page_" + std::to_string(page) + "_left_image_1");
  Run(0.6);
  EXPECT_TRUE(game().interface.window_stack.IsShown("wnd_view"));
  BotPointer(game()).BotMouseClick({20, 740});
  Run(0.6);
  EXPECT_FALSE(game().scene["wnd_view"]->parent) << "a press takes the picture away, and time shows it go";
  EXPECT_TRUE(game().scene["int_strategy_guide"]->parent);
  // Closing this second window must not set the scene going again, because the guide below it is
  // still open.
  game().interface.pause.Show();  // a look at another window
  game().interface.pause.Hide();
  Run(1);
  EXPECT_FALSE(game().scene["obj_int_pause_pause"]->visible);
  EXPECT_EQ(game().scene.now(), time) << "nobody loses a duel by reading";
  PressKey(kEscape);
  Run(0.6);
  EXPECT_GT(game().scene.now(), time);
  EXPECT_FALSE(game().scene["int_strategy_guide"]->parent);
  EXPECT_TRUE(game().interface.window_stack.IsEmpty()) << "the options stay away";

  app->Close();
  Start();
  Run(3);
  OpenGuide();
  EXPECT_EQ(SavedPage(), page);

  // Either setting alone is enough to take the guide's button away.
  for (const auto& [edition, value] : {std::pair{"freetoplay", "1"}, {"collectors", "0"}}) {
    app->Close();
    settings = {{edition, value}};
    Start();
    Run(3);
    EXPECT_FALSE(game().scene["int_button_guide"]->visible) << edition;
  }
}

TEST_F(BooksTest, ThePagesOfTheDiaryTurnUpAlongTheWay) {
  Start();
  Run(3);
  Rest();
  EXPECT_TRUE(FoundPages(game()).empty());
  game().complete("opn_street1");
  // Done twice on purpose: an event that comes again must not add its page again.
  game().complete("opn_street1");
  EXPECT_EQ(FoundPages(game()), std::vector{1});
  game().complete("opn_museum1");
  EXPECT_EQ(FoundPages(game()), (std::vector{1, 3}));

  start = "level2";
  // Three missed events bring four pages. They are put behind the two found earlier, so the list
  // keeps the order of finding and not of page numbers.
  VisitBefore({"opn_theaterhall1", "opn_featshall1", "clk_diary1"});
  EXPECT_EQ(FoundPages(game()), (std::vector{1, 3, 2, 4, 17, 5}))
      << "what was missed comes with the next visit";
  EXPECT_EQ(game().record.Common("std")["diary"]["current"], 3);

  // Of these three entries only the 2 is kept. The word and the 99 are passed over, and the rest
  // of the list is still read.
  game().record.Common("std")["diary"]["pages"] = {2, "torn", 99};
  EXPECT_EQ(FoundPages(game()), std::vector{2}) << "a damaged record still opens";
}

TEST_F(BooksTest, TheDiaryIsReadFromTheMap) {
  Start();
  Run(3);
  Rest();
  Press("obj_int_button_map");
  Run(1);
  EXPECT_FALSE(game().scene["btn_map_button_diary"]->visible) << "there is nothing to read yet";
  PressKey(kEscape);
  Run(1);
  // The museum comes last, and its page 3 is therefore the newest, though the theatre hall belongs
  // to a later chapter.
  for (const char* event : {"opn_street1", "opn_theaterhall1", "opn_museum1"}) game().complete(event);
  Rest();
  Press("obj_int_button_map");
  Run(1);
  Press("btn_map_button_diary");
  Run(2);
  ASSERT_EQ(game().rooms.GetCurrentRoom(), "rm_diary");
  const auto is_open = [this](int page) {
    const Object* const found = game().scene.Find("obj_diary_page_" + std::to_string(page));
    return game().scene.IsOnScreen(*found);
  };
  EXPECT_TRUE(is_open(3)) << "it opens at the newest page";
  EXPECT_FALSE(game().scene["btn_diary_right"]->input);
  Press("btn_diary_left");
  // While the leaf is turning the button offers no point to press, so a hasty second press can't
  // turn twice.
  EXPECT_FALSE(FindPoint("btn_diary_left")) << "it turns already";
  Run(1);
  // Pages 1 and 2 are seen together. One turn back from 3 thus reaches the beginning, and the left
  // button stops taking input.
  EXPECT_TRUE(is_open(1) && is_open(2) && !is_open(3));
  EXPECT_FALSE(game().scene["btn_diary_left"]->input);
  PressKey(kEscape);
  Run(2);
  // Escape gives back the room from which the map was opened, with the map still open over it.
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_attic1");
  EXPECT_TRUE(game().interface.map.IsMapOpen());
}
