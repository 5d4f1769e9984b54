/*
 * Tests the small games of the later chapters at two levels. The first part calls the boards
 * directly, without a scene, and checks their rules and how they are written to and read from
 * JSON. The second part opens each game in its room, plays it with the pointer and calls Restart()
 * halfway, so the moves after it only lead to a win if those before it were kept. ExpectLeft()
 * closes most of these games by checking the win, the room and the items gained.
 */
#include <map>
#include <set>

#include "levels/level2/games.h"
#include "levels/level3/games.h"
#include "levels/levelext/games.h"
#include "mini_game_player.h"
#include "runtime/json.h"

namespace {

using Numbers = std::vector<int>;

// --- The boards alone

TEST(SlotsTest, PiecesSwapOrGoHome) {
  // The value lists the piece in each slot, with 0 for an empty one. In the second set pieces 2
  // and 3 begin off the board and count as equal, and 4 can't be moved.
  const SlotRules swapping{.start = {2, 3, 1}}, homing{.start = {1, 0, 0, 4},
                                                       .displaced = SlotRules::Displaced::GoesHome,
                                                       .fixed = {4},
                                                       .twins = {{2, 3}}};
  const struct {
    const SlotRules& rules;
    std::vector<std::pair<int, int>> moves;  // piece, slot
    Numbers value;
    bool is_won;
  } cases[] = {{swapping, {{1, 1}}, {1, 3, 2}, false},
               {swapping, {{1, 1}, {2, 2}}, {1, 2, 3}, true},
               {swapping, {{1, 0}, {2, 1}}, {2, 3, 1}, false},  // nowhere, and where it is
               {homing, {{2, 1}}, {2, 0, 0, 4}, false},
               {homing, {{2, 4}, {4, 2}, {4, 0}}, {1, 0, 0, 4}, false},  // one that stays
               {homing, {{3, 2}, {2, 3}}, {1, 3, 2, 4}, true},           // either will do
               {homing, {{3, 2}, {3, 3}}, {1, 0, 3, 4}, false}};
  for (const auto& [rules, moves, value, is_won] : cases) {
    Slots slots(rules);
    for (const auto& [piece, slot] : moves) slots.Put(piece, slot);
    EXPECT_EQ(slots.value, value);
    EXPECT_EQ(slots.IsWon(), is_won) << testing::PrintToString(value);
    EXPECT_TRUE(slots.IsSound());
  }
}

TEST(SlotsTest, AButtonMayAskForTheWin) {
  const SlotRules rules{.start = {2, 1}, .asks = true};
  Slots slots(rules);
  // This swaps {2, 1} into the right order, which isn't enough by itself while the rules ask for a
  // test.
  slots.Put(1, 1);
  EXPECT_FALSE(slots.IsWon());
  slots.is_tested = true;
  EXPECT_TRUE(slots.IsWon());
  slots.Put(1, 2);
  EXPECT_FALSE(slots.is_tested) << "another order";
}

// Every program of twelve arrows, as far as it leads anywhere: the four that the hedges were planted for win,
// and nothing shorter does.
void Explore(const Labyrinth& board, std::set<Numbers>& won) {
  // Goes through the programs depth first. Each arrow is laid on a copy, so the four branches
  // start from the same board. The loop relies on Up and Left being the ends of an unbroken run of
  // values.
  for (int arrow = Labyrinth::Up; arrow <= Labyrinth::Left; ++arrow) {
    Labyrinth next = board;
    next.Lay(arrow);
    const std::vector<Labyrinth::Step> way = next.Way();
    // Once the last step is blocked, nothing laid after it is tried. This keeps the search far
    // below four to the twelfth programs.
    if (!way.back().is_open) continue;
    if (next.items.size() < Labyrinth::kArrows) {
      EXPECT_NE(way.back().to, Labyrinth::kGoal) << "too early";
      Explore(next, won);
      continue;
    }
    // The program is copied before End() is called, so the set holds the arrows as they were laid.
    const Numbers program = next.items;
    next.End(way);
    if (next.IsWon()) won.insert(program);
  }
}

TEST(LabyrinthTest, FourProgramsLeadOut) {
  std::set<Numbers> won;
  Explore({}, won);
  // The four are two choices taken twice: they begin with 3 2 3 2 or 3 3 2 2, share 1 2 1 2 3, and
  // finish with 3 4 4 or 4 3 4.
  EXPECT_EQ(won, (std::set<Numbers>{{3, 2, 3, 2, 1, 2, 1, 2, 3, 3, 4, 4},
                                    {3, 2, 3, 2, 1, 2, 1, 2, 3, 4, 3, 4},
                                    {3, 3, 2, 2, 1, 2, 1, 2, 3, 3, 4, 4},
                                    {3, 3, 2, 2, 1, 2, 1, 2, 3, 4, 3, 4}}));
}

TEST(DuelTest, OlderGamesDontKnowTheOpenCard) {
  Json saved = Duel2{.current = 3};
  EXPECT_EQ(ReadBoard<Duel2>(saved).current, 3);
  // A saved board without this key must still be read, with the cards in the order it gives.
  saved.erase("current");
  saved["pos"] = {2, 1, 3, 4, 5, 6, 7, 8, 9, 10};
  EXPECT_EQ(ReadBoard<Duel2>(saved).pos[0], 2);
}

TEST(OrreryTest, RingsComeRoundToNothing) {
  Orrery orrery;
  orrery.Turn(1, 1);
  orrery.Turn(1, 1);
  EXPECT_EQ(orrery.turns, (std::array{0, 1, 0, 3}));
  // Rings are numbered from 1, the array from 0. Ring 4 goes from 3 to 2 and takes ring 2 along
  // from 1 to 0.
  orrery.Turn(4, -1);
  EXPECT_EQ(orrery.turns, (std::array{0, 0, 0, 2})) << "the second one turns the same way";
  EXPECT_EQ(Json(orrery).get<Orrery>().turns, orrery.turns);
}

TEST(MazeTest, AWrongGateLeadsBack) {
  Maze maze;
  EXPECT_FALSE(maze.IsOpen());
  maze.Turn(1);
  maze.Turn(1);
  EXPECT_TRUE(maze.IsOpen());
  maze.Go(1);
  EXPECT_EQ(maze.room, 2);
  EXPECT_FALSE(maze.IsOpen()) << "no two chambers in a row have the same sign";
  maze.Go(0);
  EXPECT_EQ(maze.room, 1);
  EXPECT_EQ(maze.sign, Maze::kStart);

  for (int sign = 0; sign < Maze::kSigns; ++sign) {
    maze = {.room = 3, .sign = sign};
    // The same board is read twice, once as it is written now and once from a handwritten record
    // that also has "is_out".
    const Maze earlier = Json{{"room", 3}, {"sign", sign}, {"is_out", false}};
    for (const Maze& saved : {Json(maze).get<Maze>(), earlier}) {
      EXPECT_EQ(saved.sign, sign) << "also as earlier versions kept it";
      EXPECT_EQ(saved.room, 3);
    }
  }
}

// --- Each of them played to its end by the pointer, with the window closed in the middle

class LaterGamesTest : public MiniGamePlayer {
 protected:
  void ExpectLeft(const std::string& room, const std::vector<std::string>& items = {}) {
    Run(3);
    EXPECT_TRUE(IsWon());
    EXPECT_EQ(game().rooms.GetCurrentRoom(), room);
    // Each item must be there exactly once, so one handed over twice fails as well.
    for (const std::string& item : items) EXPECT_EQ(CountInBag(game(), "inv_" + item), 1) << item;
    EXPECT_EQ(game().scene.UnknownNames(), std::set<std::string>());
  }
};

TEST_F(LaterGamesTest, Carousel) {
  Begin("level2", "mgattraction2", "rm_performanceplace2", AddCarousel);
  for (int rider = 1; rider <= 10 && !IsWon() && !HasFatalFailure(); ++rider) {
    const std::string number = std::to_string(rider);
    // A rider that already hangs on its own place is left alone, and the loop stops as soon as the
    // game is won.
    if (game().scene.Find("spr_mgattraction2_item_" + number)->parent->name !=
        "obj_mgattraction2_item_" + number) {
      Drag("spr_mgattraction2_item_" + number, "obj_mgattraction2_item_" + number);
    }
    if (rider == 5) Restart();
  }
  ExpectLeft("rm_performanceplace2");
}

TEST_F(LaterGamesTest, Fans) {
  Begin("level2", "mgfan2", "rm_livingroom2", AddFans, {"get_star2"});
  // Fan 5 is put into the slot of fan 4 on purpose. The first turn of the loop then has to drive
  // it out, and the second brings it to its own slot.
  Drag("spr_mgfan2_item_5", "obj_mgfan2_slot_4");
  for (const int fan : {4, 5, 6, 7, 8, 9, 10, 13, 12, 14, 15, 16, 17, 19}) {
    const int slot = fan == 13 ? 12 : fan == 12 ? 13 : fan;  // either will do
    Drag("spr_mgfan2_item_" + std::to_string(fan), "obj_mgfan2_slot_" + std::to_string(slot));
    if (HasFatalFailure()) return;
    if (fan == 9) Restart();
  }
  ASSERT_TRUE(IsWon());
  Restart();
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "mg_mgfan2") << "the star still lies there";
  Press("spr_mgfan2_star2");
  ExpectLeft("rm_livingroom2", {"star2"});
}

TEST_F(LaterGamesTest, MemoryDuel) {
  Begin("level2", "mgfight2", "rm_workshop2", AddFight);
  // Cards 1 and 2 don't match and turn back. Then 1 and 8, 2 and 6, 3 and 5 are found. Card 4
  // stays up alone over the restart, so that 9 completes it and 10 and 7 are the last pair.
  for (const int card : {1, 2, 1, 8, 2, 6, 3, 5}) Press("item", card);
  Press("item", 4);
  Restart();
  EXPECT_FALSE(game().scene["obj_mgfight2_item_8"]->input) << "a pair stays";
  for (const int card : {9, 10, 7}) Press("item", card);  // the one that was up alone still is
  ExpectLeft("rm_workshop2");
}

TEST_F(LaterGamesTest, LastQuestion) {
  Begin("level3", "mgchanges3", "rm_privateplot3", AddDuel);
  const auto answer = [this](bool is_right) {
    std::set<char> asked;
    for (const char* place : {"1", "2", "3"}) {
      // The last character of each picture's name tells which thing is asked for.
      asked.insert(game().scene[std::string("spr_mgchanges3_enemy_item_") + place]->picture.back());
    }
    int picked = 0;
    for (const char thing : {'1', '2', '3', '4', '5', '6'}) {
      // Things of the wrong sort are passed over. If 2, 4 and 5 are asked for, a right answer
      // presses these and a wrong one presses 1, 3 and 6.
      if (asked.contains(thing) != is_right || picked++ == 3) continue;
      PressAt(std::string("spr_mgchanges3_player_item_") + thing);
    }
    Run(3);
  };
  answer(true);
  answer(true);
  answer(false);
  Restart();
  EXPECT_EQ(game().progress.EventRecord("win_mgchanges3")["health"], 1);
  // Nobody answers for eight seconds, and the stored health falls from 1 to 0 just as after a
  // wrong answer.
  Run(8);
  EXPECT_EQ(game().progress.EventRecord("win_mgchanges3")["health"], 0) << "no answer is a wrong one";
  Run(2);
  for (int i = 0; i < 5 && !HasFatalFailure(); ++i) answer(true);
  ExpectLeft("rm_privateplot3");
}

TEST_F(LaterGamesTest, SpellBook) {
  Begin("level3", "mgmagic3", "rm_basement3", AddSpellBook, {"get_carcass3"});
  const auto look_up = [this](int page, int entry) {
    Press("button", 3);
    // Pages are turned until the wanted one is fully opaque. The check for a fatal failure ends
    // the loop when a press can't be made, which would otherwise go on for ever.
    while (game().scene["obj_mgmagic3_page_" + std::to_string(page)]->opacity < 1 && !HasFatalFailure()) {
      Press("button", 2);
    }
    Press("item", entry);
  };
  look_up(1, 5);
  look_up(1, 6);
  look_up(2, 11);
  Restart();
  look_up(3, 21);
  look_up(4, 31);
  ASSERT_TRUE(IsWon());
  // The game is won but the thing still lies there, so it must open again and let it be picked up.
  Restart();
  Press("spr_mgmagic3_carcass3");
  ExpectLeft("rm_basement3", {"carcass3"});
}

TEST_F(LaterGamesTest, Hedges) {
  Begin("level3", "mglabyrinth3", "rm_privateplot3", AddLabyrinth, {"get_silverturtle3", "get_pesticide3"});
  // Twelve arrows fill a whole program, and this one isn't among the four that lead out. It only
  // uncovers part of the maze.
  for (const int arrow : {3, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2}) Press("button", arrow);
  EXPECT_EQ(game().scene["obj_mglabyrinth3_over_4_5"]->opacity, 0) << "what was seen stays clear";
  for (const int arrow : {3, 2, 3, 2, 1}) Press("button", arrow);
  Restart();
  EXPECT_EQ(game().scene["obj_mglabyrinth3_over_4_5"]->opacity, 0);
  // With the five arrows from before the restart and the 4 below, this is 3 2 3 2 1 2 1 2 3 3 4 4,
  // the first program in the list of LabyrinthTest.
  for (const int arrow : {2, 1, 2, 3, 3, 4}) Press("button", arrow);
  PressAt("obj_mglabyrinth3_button_4");
  Run(1);
  Restart();  // on the way to the goal, which begins again
  Rest();
  ExpectLeft("rm_privateplot3", {"silverturtle3", "pesticide3"});
}

TEST_F(LaterGamesTest, Piano) {
  Begin("levelext", "mgkeys4", "rm_office4", AddKeys, {"get_lock4", "get_cutters4"});
  // The first try goes wrong at its fourth key, 1 instead of 6. The second begins again with 2, 6,
  // 7 and runs on over the restart, fourteen keys in all.
  for (const int key : {2, 6, 7, 1}) Press("button", key);
  for (const int key : {2, 6, 7, 6, 4, 5}) Press("button", key);
  Restart();
  for (const int key : {1, 3, 1, 7, 2, 5, 3, 4}) Press("button", key);
  Press("spr_mgkeys4_cutters4");
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "mg_mgkeys4") << "the lock still lies there";
  Press("spr_mgkeys4_lock4");
  ExpectLeft("rm_office4", {"lock4", "cutters4"});
}

TEST_F(LaterGamesTest, ShootingGallery) {
  Begin("levelext", "mgshooting4", "rm_lane4", AddShooting, {"get_token4", "get_oillamp4"});
  const auto shoot = [this](int value) {
    // The targets move, so it looks again every tenth of a second, for about twenty seconds at
    // most. A tin is shot only when it is fully opaque and well inside the picture.
    for (int tries = 0; tries < 200; ++tries) {
      for (int target = 1; target <= ShootingGallery::kTargets; ++target) {
        const Object& tin = *game().scene.Find("obj_mgshooting4_item_" + std::to_string(target));
        const Point at = game().scene.ToLayout(tin);
        if (ShootingGallery::ValueOf(target) != value || tin.opacity < 1 || at.x < 100 || at.x > 900)
          continue;
        BotPointer(game()).BotMouseClick(at);
        return Run(1);
      }
      Run(0.1);
    }
    FAIL() << value << " never came by";
  };
  for (const int value : {1, 3, 8, 5, 4}) shoot(value);
  Restart();
  for (const int value : {1, 7, 2, 6}) shoot(value);
  Run(4);
  ASSERT_TRUE(IsWon());
  Press("spr_mgshooting4_token4");
  Press("spr_mgshooting4_oillamp4");
  ExpectLeft("rm_lane4", {"token4", "oillamp4"});
}

TEST_F(LaterGamesTest, Planets) {
  Begin("levelext", "mguniverse4", "rm_house4", AddUniverse,
        {"get_comet4_1", "get_comet4_2", "get_comet4_3", "get_comet4_4", "use_comet4", "get_compass4",
         "get_boneforceps4"});
  EXPECT_TRUE(game().scene["int_inventory"]->visible) << "the comet has to come from somewhere";
  game().interface.inventory.AddObject("inv_comet4");
  Run(2);
  // The rings come into play only after the comet has been used, so the start of the win event is
  // checked right after it.
  Drag("inv_comet4", "obj_mguniverse4_use_comet4");
  Run(5);
  ASSERT_TRUE(game().progress.IsEventDone("use_comet4"));
  EXPECT_TRUE(game().progress.IsEventStart("win_mguniverse4"));
  const auto turn = [this](int ring, int button, int times) {
    // A press in the middle would not tell the rings apart. Each one is pressed at its own
    // distance below the centre, from 94 for ring 1 to 255 for ring 4.
    constexpr float kMiddles[] = {94, 146, 200, 255};
    Press("spr_mguniverse4_item_" + std::to_string(ring), {0, kMiddles[ring - 1]});
    const std::string arrow = "obj_mguniverse4_button_" + std::to_string(button);
    // The hand stays where it is, while the arrow rides away with its ring.
    const Point hand = game().scene.ToLayout(*game().scene.Find(arrow), {0, button == 1 ? 24.f : -24.f});
    for (int i = 0; i < times; ++i) {
      BotPointer(game()).BotMouseClick(hand);
      Run(0.21);
    }
    Rest();
  };
  turn(1, 1, 3);
  Restart();
  turn(2, 1, 1);
  turn(3, 1, 1);
  turn(4, 2, 2);
  ExpectLeft("rm_house4", {"compass4", "boneforceps4"});
}

TEST_F(LaterGamesTest, Corridors) {
  Begin("levelext", "mgway4", "rm_den4", AddWay);
  const auto go = [this](const char* side, int turns, int gate) {
    for (int i = 0; i < turns; ++i) Press(std::string("obj_mgway4_") + side);
    for (int chamber = 1; chamber <= Maze::kChambers; ++chamber) {
      const std::string here = "back" + std::to_string(chamber);
      // Of all the chambers only the one the player stands in is fully opaque, and its gate is the
      // one to press.
      if (game().scene["obj_mgway4_" + here]->opacity < 1) continue;
      return Press("spr_mgway4_" + here + "_gate" + std::to_string(gate));
    }
  };
  go("left", 2, 3);  // a wrong one
  // The wrong gate led back to the start, so the way begins anew with two turns to the left and
  // gate 1.
  go("left", 2, 1);
  go("left", 2, 3);
  Restart();
  go("left", 1, 2);
  go("right", 2, 1);
  go("right", 2, 2);
  // Unlike the games above, this one doesn't return to the room it was opened from.
  ExpectLeft("rm_yard4");
}

// The dial needs more than a second for each turn. Whoever presses on gets them all, one after the other.
TEST_F(LaterGamesTest, CorridorsCountQuickPresses) {
  Begin("levelext", "mgway4", "rm_den4", AddWay);
  // A left press counts as +1 and a right one as -1. Of the seven quick presses to the right one
  // is being turned and four wait, which makes -5, and the last two are lost.
  const struct {
    std::vector<const char*> sides;
    double pause;
    int turns;
  } cases[] = {{{"left", "left", "left", "left"}, 0.25, 4},
               {{"left", "right", "right"}, 0.3, -1},
               {{"left", "left"}, 0.15, 1},  // a double press
               {{"right", "right", "right", "right", "right", "right", "right"}, 0.21, -5}};  // four can wait
  const auto sign = [this] { return Json(game().progress.EventRecord("win_mgway4")).get<Maze>().sign; };
  for (const auto& test : cases) {
    // Each case goes on from the sign that the one before it left, so only the difference is
    // compared.
    const int before = sign();
    for (const char* side : test.sides) {
      const std::string button = std::string("obj_mgway4_") + side;
      BotPointer(game()).BotMouseClick(MiddleOf(game(), button));
      Run(test.pause);
    }
    Rest();
    // In C++ the remainder of a negative number is negative. Adding two whole rounds keeps the sum
    // above zero without changing the sign that comes out.
    EXPECT_EQ(sign(), (before + test.turns + 2 * Maze::kSigns) % Maze::kSigns) << test.turns;
  }
}

}  // namespace
