/*
 * Tests the mini-games of level1 twice: first as bare boards, without any scene, and then as
 * played in their rooms. The boards are searched or solved by the helpers at the top, which shows
 * that they can be won, and are written to JSON and read back. The played part uses fixed winning
 * presses, or the solution worked out on the board, and interrupts them by leaving, closing,
 * resetting or skipping.
 */
#include <set>

#include "levels/level1/level1.h"
#include "levels/level1/mgartists1.h"
#include "levels/level1/mgmovement1.h"
#include "mini_game_player.h"
#include "room_player.h"
#include "runtime/json.h"
#include "story/puzzles/walk_game.h"

namespace {

using Presses = std::vector<int>;

// --- The boards alone

// The fewest moves that win, found by trying everything. 0: nothing does.
template <class Board, class Move>
int ShortestWin(const Board& start, int choices, const Move& move) {
  // Goes breadth first: `reached` holds the boards after equally many moves, so the first win
  // found is a shortest one. Boards are told apart by their JSON, and one seen before is not
  // followed again, which brings the search to an end. Unsound boards, such as a coach that has
  // used up its moves, are dropped.
  std::set<std::string> seen;
  std::vector<Board> reached{start};
  for (int moves = 1; !reached.empty(); ++moves) {
    std::vector<Board> next;
    for (const Board& board : reached) {
      for (int choice = 1; choice <= choices; ++choice) {
        Board after = board;
        move(after, choice);
        if (after.IsWon()) return moves;
        if (after.IsSound() && seen.insert(Json(after).dump()).second) next.push_back(after);
      }
    }
    reached = std::move(next);
  }
  return 0;
}

// A picture of the dance is put somewhere; or, without one, the page is turned.
struct DanceMove {
  // Slot 0 is the box; 1 and 2 are the places on the page.
  int picture = 0, slot = 0;
};

void Do(Dance& dance, const DanceMove& move) {
  if (move.picture == 0) {
    dance.Flip(1);
  } else {
    EXPECT_TRUE(dance.Put(move.picture, move.slot));
  }
}

// Whatever is in the box goes where it belongs.
std::vector<DanceMove> WayThroughDance() {
  std::vector<DanceMove> way;
  // Each move is played on a board of its own as soon as it is added, so the next one is chosen
  // from the result. The limit of 100 ends a way that leads nowhere.
  for (Dance dance; !dance.IsWon() && way.size() < 100; Do(dance, way.back())) {
    const Dance::Page& shown = dance.items[std::size_t(dance.page - 1)];
    const auto wrong = std::find_if(shown.begin(), shown.end(),
                                    [&](int picture) { return picture != 0 && !dance.IsRight(picture); });
    // Picture 6 belongs on page (6 + 1) / 2 = 3, in slot (6 - 1) % 2 + 1 = 2. Putting it there
    // sends what lay in the slot to the box, and that is the next one to be carried home.
    if (dance.box != 0 && dance.page == (dance.box + 1) / 2) {
      way.push_back({dance.box, (dance.box - 1) % 2 + 1});
    } else if (dance.box == 0 && wrong != shown.end()) {
      way.push_back({*wrong, 0});
    } else {
      way.push_back({});
    }
  }
  return way;
}

TEST(BoardTest, CanBeWonFromTheStart) {
  EXPECT_EQ(ShortestWin(Playbill(), 16, [](Playbill& bill, int button) { bill.Press(button); }), 8);
  // The shortest way takes exactly as many moves as the spring allows, so a change to the roads or
  // the limit that costs one move makes the game impossible to win.
  EXPECT_EQ(ShortestWin(Walk(town1), 32, [](Walk& walk, int place) { walk.Go(place); }), town1.limit);
  EXPECT_EQ(ShortestWin(Walk(travelmap1), 13, [](Walk& walk, int place) { walk.Go(place); }), 9);

  Dance dance;
  for (const DanceMove& move : WayThroughDance()) Do(dance, move);
  EXPECT_TRUE(dance.IsWon());
}

TEST(BoardTest, ThePlaybillWantsEachPlayersMedallion) {
  // A wrong medallion changes nothing. In 2, 2, 1, 1, 16 only the first 2 and the first 1 are
  // right, which leaves the third player current and two known. After the eighth the current
  // player stays 8.
  const struct {
    Presses presses;
    int current, known;
  } cases[] = {{{}, 1, 0},
               {{1}, 1, 0},
               {{2}, 2, 1},
               {{2, 2, 1, 1, 16}, 3, 2},
               {{2, 1, 5, 15, 3, 7, 14}, 8, 7},
               {{2, 1, 5, 15, 3, 7, 14, 12, 2}, 8, 8}};
  for (const auto& [presses, current, known] : cases) {
    Playbill bill;
    for (const int button : presses) bill.Press(button);
    EXPECT_EQ(bill.current, current) << testing::PrintToString(presses);
    EXPECT_EQ(bill.CountKnown(), known) << testing::PrintToString(presses);
  }
}

TEST(BoardTest, TheCoachKeepsToTheRoads) {
  // The coach starts at place 1. A press on a place without a road from here, or on the place
  // itself, is not counted: 3, 9, 22, 22 makes three moves. The last row uses up the limit without
  // a win.
  const struct {
    Presses places;
    int current, count;
    std::vector<bool> visited;
    bool is_lost;
  } cases[] = {{{9}, 1, 0, {false, false, false}, false},
               {{3, 9, 22, 22}, 22, 3, {true, false, false}, false},
               {{6, 15, 6}, 15, 2, {false, false, false}, false},  // one way only
               {{7, 18, 27, 16, 27}, 16, 4, {false, false, false}, false},
               {{2, 1, 2, 1, 2, 1, 2, 1, 2, 1, 2, 1, 2}, 2, 13, {false, false, false}, true}};
  for (const auto& [places, current, count, visited, is_lost] : cases) {
    Walk walk(town1);
    for (const int place : places) walk.Go(place);
    EXPECT_EQ(walk.current, current) << testing::PrintToString(places);
    EXPECT_EQ(walk.count, count) << testing::PrintToString(places);
    EXPECT_EQ(walk.visited, visited) << testing::PrintToString(places);
    EXPECT_EQ(walk.IsLost(), is_lost) << testing::PrintToString(places);
  }
}

TEST(BoardTest, ThePicturesChangePlacesWithinSight) {
  Dance dance;
  EXPECT_FALSE(dance.Put(5, 1)) << "on another page";
  EXPECT_TRUE(dance.Put(6, 0));
  EXPECT_EQ(dance.items[0], (Dance::Page{8, 0}));
  dance.Flip(-1);
  EXPECT_EQ(dance.page, 4);
  EXPECT_TRUE(dance.Put(6, 1));
  EXPECT_EQ(dance.items[3], (Dance::Page{6, 4}));
  EXPECT_EQ(dance.box, 3) << "what lay there is in the box";
  dance.Flip(1);
  EXPECT_EQ(dance.page, 1);
  EXPECT_TRUE(dance.Put(3, 2)) << "into the empty slot";
  // Both are on the same page now, so they change places: {8, 3} becomes {3, 8} and the box is not
  // needed.
  EXPECT_TRUE(dance.Put(3, 1));
  EXPECT_EQ(dance.items[0], (Dance::Page{3, 8}));
  EXPECT_TRUE(dance.IsSound());
}

// A record that somebody has changed, or that an older game wrote, begins anew.
TEST(BoardTest, ComesBackFromItsRecord) {
  Dance dance;
  dance.Put(6, 0);
  dance.Flip(1);
  Walk walk(town1);
  walk.Go(3);
  const auto dance_from = [](const char* text) { return Json(ReadBoard<Dance>(Json::parse(text))); };
  const auto walk_from = [](const char* text) { return Json(ReadBoard(Json::parse(text), Walk(town1))); };
  EXPECT_EQ(dance_from(Json(dance).dump().c_str()), Json(dance));
  EXPECT_EQ(walk_from(Json(walk).dump().c_str()), Json(walk));
  // Something missing, a page that is a word, a page beyond the four, and picture 8 twice while 6
  // is nowhere. One fault is enough for the whole record to be given up.
  for (const char* broken : {"{}", R"({"page":"two","items":[],"box":0})",
                             R"({"page":9,"items":[[8,6],[5,2],[1,7],[3,4]],"box":0})",
                             R"({"page":1,"items":[[8,8],[5,2],[1,7],[3,4]],"box":0})"}) {
    EXPECT_EQ(dance_from(broken), Json(Dance())) << broken;
  }
  // Place 33 where there are 32, a count that has already reached the limit, and one visit noted
  // where three are needed.
  for (const char* broken : {R"({"current":33,"count":0,"visited":[false,false,false]})",
                             R"({"current":2,"count":13,"visited":[false,false,false]})",
                             R"({"current":2,"count":1,"visited":[false]})"}) {
    EXPECT_EQ(walk_from(broken), Json(Walk(town1))) << broken;
  }
}

// --- The mini-games as they are played

struct Played {
  std::string name, room, buttons;
  Presses way;
};
const Played kGames[] = {
    {"mgartists1", "street1", "obj_mgartists1_button_", {2, 1, 5, 15, 3, 7, 14, 12}},
    {"mgsuperpuzzle1", "museum1", "obj_mgsuperpuzzle1_item_", {3, 9, 22, 9, 3, 5, 12, 25, 12, 5, 7, 17, 28}}};

class MiniGamesTest : public RoomPlayer {
 protected:
  void Enter(const Played& played) {
    // One test plays several games, and the record of the one before must not be found by the
    // next.
    std::filesystem::remove_all(folder.path());
    StartIn(played.room, "opn_" + played.name);
    Go("mg_" + played.name);
  }
  void Go(const std::string& scene) {
    game().rooms.GotoRoom(scene);
    Rest();
    ASSERT_EQ(game().rooms.GetCurrentRoom(), scene);
  }
  void PressAll(const Played& played, std::size_t from, std::size_t to) {
    // A failed assertion in Press ends only that call, so the loop asks for itself whether to go
    // on.
    for (std::size_t i = from; i < to && !HasFatalFailure(); ++i) {
      Press(played.buttons + std::to_string(played.way[i]));
      Rest();
    }
  }
  void ExpectWon(const Played& played) {
    EXPECT_TRUE(game().progress.IsEventDone("win_" + played.name));
    EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_" + played.room);
    EXPECT_TRUE(FindPoint("obj_int_button_hint")) << "the hint button is back";
    EXPECT_TRUE(game().scene["int_inventory"]->visible) << "so is the bag";
  }
};

TEST_F(MiniGamesTest, ComeBackAsTheyWereLeft) {
  for (const Played& played : kGames) {
    SCOPED_TRACE(played.name);
    Enter(played);
    // The way is cut twice: after three presses by going out to the room and back, and after five
    // by closing the app. The remaining presses win only if the board kept its state both times.
    PressAll(played, 0, 3);
    Press("grm_" + played.name + "_" + played.room);
    Rest();
    Go("mg_" + played.name);
    PressAll(played, 3, 5);
    app->Close();
    Start();
    Rest();
    ASSERT_EQ(game().rooms.GetCurrentRoom(), "mg_" + played.name);
    PressAll(played, 5, played.way.size());
    ExpectWon(played);
    EXPECT_EQ(game().scene.UnknownNames(), std::set<std::string>());
    if (HasFailure()) return;
  }
}

TEST_F(MiniGamesTest, CanBeBegunAnewAndSkipped) {
  for (const Played& played : kGames) {
    SCOPED_TRACE(played.name);
    Enter(played);
    PressAll(played, 0, 3);
    Press("obj_int_button_reset");
    Rest();
    // Begins from the first press again, which fits only a board that was really reset.
    PressAll(played, 0, 4);
    // Fills the skip button at once, so that the test need not wait for it.
    game().interface.button_skip.Reload(0);
    Press("obj_int_button_skip");
    Rest();
    ExpectWon(played);
    if (HasFailure()) return;
  }
}

TEST_F(MiniGamesTest, TheCoachBeginsAnewWhenItsSpringHasRunDown) {
  Enter(kGames[1]);
  // Goes to and fro between 2 and 1, the same thirteen moves that lose on the bare board.
  for (int i = 0; i < 13; ++i) {
    Press("obj_mgsuperpuzzle1_item_" + std::to_string(i % 2 ? 1 : 2));
    Rest();
  }
  EXPECT_EQ(game().progress.EventRecord("win_mgsuperpuzzle1")["count"], 0);
  PressAll(kGames[1], 0, kGames[1].way.size());
  ExpectWon(kGames[1]);
}

class ViewerTest : public MiniGamePlayer {
 protected:
  void Play(const std::vector<DanceMove>& way) {
    for (const DanceMove& move : way) {
      // The page of the picture itself will do, because the way puts a picture only into its own
      // slot or into the box.
      const std::string page = "obj_mgmovement1_page_" + std::to_string((move.picture + 1) / 2);
      if (move.picture == 0) {
        Press("obj_mgmovement1_button_2");
      } else {
        Drag("spr_mgmovement1_item_" + std::to_string(move.picture),
             move.slot == 0 ? "obj_mgmovement1_box" : page + "_slot_" + std::to_string(move.slot));
      }
      if (HasFatalFailure()) return;
    }
  }
};

TEST_F(ViewerTest, GivesBothItsPrizesAtOnce) {
  const std::vector<DanceMove> way = WayThroughDance();
  // Half the way is played before the restart and half after it, so the second half fits only if
  // the pages and the box came back.
  const auto middle = way.begin() + std::ptrdiff_t(way.size() / 2);
  Begin("level1", "mgmovement1", "rm_mysteryroom1", AddMovement, {"get_pendant1", "get_lanternshell1"});
  Play({way.begin(), middle});
  Restart();
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "mg_mgmovement1");
  Play({middle, way.end()});
  ASSERT_TRUE(game().progress.IsEventDone("win_mgmovement1"));
  // The prizes have to lie there still after a restart, while the pages can no longer be touched.
  // Taking one of them gives both and leads out of the game.
  Restart();
  EXPECT_FALSE(game().scene["obj_mgmovement1_pages"]->input);
  Press("spr_mgmovement1_pendant1");
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_mysteryroom1");
  EXPECT_EQ(game().interface.inventory.objects().size(), 2u);
}

}  // namespace
