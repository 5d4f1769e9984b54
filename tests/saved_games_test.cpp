/*
 * Puts the saved state of searches and puzzles into a record, starts the game on it and looks at
 * what the game saves in its turn. The table holds one state for each event in today's words and,
 * where they differ, in older ones. Pass makes the round trip for all the tests: two of them run
 * over the whole table, and the others hand it a state of their own. What counts is that a state
 * survives, that older words come out as today's, and that a senseless field spoils nothing beyond
 * its own search or puzzle.
 */
#include "game_fixture.h"
#include "runtime/json.h"

namespace {

// What a player has reached in the middle of a search or a puzzle. Other programs read and write it as well,
// so its words are fixed. Earlier versions had other words for some of it.
struct Kept {
  // The scene shows the state and the event is the key under which it is stored; neither follows
  // from the other, as with rm_attic1 and win_dollhouse1ho. An empty before means that there are
  // no older words to try.
  std::string scene, event, today, before = {};
};

// The test library prints parameters with this operator, so a failure shows the event. It has to
// stand in the namespace of Kept to be found.
std::ostream& operator<<(std::ostream& out, const Kept& kept) { return out << kept.event; }

// Each row pairs two spellings of one state: {"value": 3} must come back as {"pointer": 3}. In
// ho_homusic1, opened is true at 0 and 6 because the older form has a case mark for obj_1 and
// obj_7, and at 3 because a new game begins that way, as the last test expects. A new row needs an
// event of its own, since the event becomes the name of a test.
const std::vector<Kept> kSavedGames{
    // --- Searches
    {"ho_homemory1", "win_homemory1",
     R"({"found": [{"task": "obj_2", "object": "spr_homemory1_obj_2"}], "unlocked": [true, false], "obj_2": true,
         "unmark": {"obj_2": {"done": 1}, "obj_9": {"done": 0}}})",
     R"({"found": [{"task": "obj_2", "object": "spr_homemory1_obj_2"}], "unlocked": [true, false], "obj_2": true,
         "unmark": {"obj_2": {"done": 1, "obj_2_unlock": {"done": 1}}, "obj_9": {"done": 0}}})"},
    {"ho_hoalexandra1", "win_hoalexandra1",
     R"({"found": [{"task": "use_obj_4", "object": "spr_hoalexandra1_use_obj_4"},
                   {"task": "use_obj_4_2", "object": "spr_hoalexandra1_use_obj_4_2"}], "unmark": {}})",
     R"({"found": [{"task": "use_obj_4", "object": "spr_hoalexandra1_use_obj_4"},
                   {"task": "use_obj_4", "object": "spr_hoalexandra1_use_obj_4_2"}], "unmark": {}})"},
    {"ho_homusic1", "win_homusic1",
     R"({"found": [{"item": "obj_4", "object": "itm_homusic1_obj_4", "target": "obj_homusic1_use_obj_4"},
                   {"task": "obj_4_case_close", "object": "spr_homusic1_obj_4_case_close"},
                   {"item": "obj_1", "object": "itm_homusic1_obj_1", "target": "obj_homusic1_use_obj_1"},
                   {"task": "obj_1_case_open", "object": "spr_homusic1_obj_1_case_open"}],
         "unmark": {"obj_1": {"done": 1}, "obj_2": {"done": 1}, "obj_3": {"done": 1}, "obj_4": {"done": 1},
                    "obj_5": {"done": 1}, "obj_6": {"done": 1}, "obj_7": {"done": 1}, "obj_8": {"done": 1}},
         "opened": [true, false, false, true, false, false, true, false]})",
     R"({"found": [{"task": "obj_4", "object": "itm_homusic1_obj_4"},
                   {"task": "obj_1", "object": "itm_homusic1_obj_1"}],
         "unmark": {"obj_1": {"done": 1, "heap": {"done": 1}, "case": {"done": 1}},
                    "obj_2": {"done": 0, "heap": {"done": 1}}, "obj_3": {"done": 0, "heap": {"done": 1}},
                    "obj_4": {"done": 1, "heap": {"done": 1}}, "obj_5": {"done": 0, "heap": {"done": 1}},
                    "obj_6": {"done": 0, "heap": {"done": 1}}, "obj_8": {"done": 0, "heap": {"done": 1}},
                    "obj_7": {"done": 1, "heap": {"done": 1}, "case": {"done": 1}}}})"},
    {"ho_hohistory2", "win_hohistory2",
     R"({"found": [{"item": "obj_7", "object": "itm_hohistory2_obj_7", "target": "obj_hohistory2_use_obj_7"}],
         "unmark": {}})",
     R"({"found": [{"task": "obj_7", "object": "itm_hohistory2_obj_7"}], "unmark": {}})"},
    {"ho_hoflora3", "win_hoflora3",
     R"({"found": [{"task": "use_obj_2", "object": "spr_hoflora3_use_obj_2"},
                   {"task": "use_obj_2_2", "object": "spr_hoflora3_use_obj_2_2"}],
         "unmark": {}, "pairs_found": [false, true, false, false, false, false]})",
     R"({"found": [{"task": "use_obj_2", "object": "spr_hoflora3_use_obj_2"},
                   {"task": "use_obj_2", "object": "spr_hoflora3_use_obj_2_2"}], "unmark": {}})"},
    {"ho_hohidden3", "win_hohidden3",
     R"({"found": [{"task": "obj_5", "object": "spr_hohidden3_obj_5"}], "unmark": {},
         "obj_5": true, "obj_7": true, "clicked": true, "hay": true})",
     R"({"found": [{"task": "obj_5", "object": "spr_hohidden3_obj_5"}],
         "unmark": {"obj_5": {"done": 1, "note_click": {"done": 1}}, "obj_7": {"done": 1, "use_obj_7": {"done": 1}},
                    "obj_12": {"done": 1, "obj_12_click": {"done": 1}}, "obj_6": {"done": 0}}})"},
    {"ho_homuse3", "win_homuse3",
     R"({"found": [{"task": "obj_5", "object": "spr_homuse3_obj_5_2"}, {"task": "obj_11", "object": "spr_homuse3_obj_11"}],
         "obj_11": true, "unmark": {"obj_9": {"done": 1}, "obj_11": {"done": 1}, "obj_12": {"done": 0}}})",
     R"({"found": [{"task": "obj_5", "object": "spr_homuse3_obj_5_2"}, {"task": "obj_11", "object": "spr_homuse3_obj_11"}],
         "unmark": {"obj_9": {"done": 1, "use_obj_9": {"done": 1}}, "obj_12": {"done": 0, "use_obj_12": {"done": 0}}}})"},
    {"ho_hobasement4", "win_hobasement4",
     R"({"found": [{"task": "obj_2", "object": "spr_hobasement4_obj_2"}], "uncrumpled": true,
         "unmark": {"obj_1": {"done": 1}, "obj_6": {"done": 0}}})"},
    {"ho_hosecrets4", "win_hosecrets4",
     R"({"found": [{"task": "obj_1", "object": "spr_hosecrets4_obj_1"}], "unmark": {}, "cuckoo": true, "drag_2": true,
         "active": [true, true, true, true, true, true, true, null, null, null, null, null, null, null]})"},
    {"ho_hostorage4", "win_hostorage4",
     R"({"found": [{"task": "obj_12", "object": "spr_hostorage4_obj_12"}], "unmark": {},
         "obj_5": false, "obj_10": true, "obj_12": true})"},
    {"rm_attic1", "win_dollhouse1ho",
     R"({"task": [1, 0, 1, 1, 1, 1], "found": 1, "marked": [0, 0, 0, 0, 0, 0]})",
     R"({"task": [1, 0, 1, 1, 1, 1], "found": 1})"},

    // --- Puzzles
    {"rm_museum1", "win_hallentrance1", R"({"pointer": 3})", R"({"value": 3})"},
    {"rm_featshall1", "win_travelmap1", R"({"current": 5})"},
    {"mg_mgsuperpuzzle1", "win_mgsuperpuzzle1",
     R"({"current": 9, "count": 4, "visited": [true, false, false]})"},
    {"mg_mgmagic3", "win_mgmagic3", R"({"page": 3})"},
    {"mg_mglabyrinth3", "win_mglabyrinth3", R"({"items": [2, 2, 3]})"},
    {"mg_mgkeys4", "win_mgkeys4", R"({"item": 9})"},
    {"mg_mguniverse4", "win_mguniverse4", R"({"angles": [0.785, 0.0, 1.57, -0.785]})"},
};

}  // namespace

class SavedGameTest : public GameTest {
 protected:
  // A game that another program left there. What this one makes of the event is what it saves again.
  Json Pass(const std::string& scene, const std::string& event, Json kept) {
    // The last character of the scene picks the chapter, so a scene has to end in its digit:
    // ho_homemory1 gives level1 and "std", ho_hobasement4 gives levelext and "ext".
    const char chapter = scene.back();
    const std::string type = chapter == '4' ? "ext" : "std";
    start = chapter == '4' ? "levelext" : std::string("level") + chapter;
    begins_in_attic = start == "level1";
    // The first Start provides a record to write into, and the second one, after SaveRecord,
    // begins from what was written.
    Start();
    // emplace adds a field only if it is not there, so a caller that brings its own done keeps it.
    kept.emplace("start", 1);
    kept.emplace("done", 0);
    app->record.Events(type)[event] = kept;
    app->record.Common(type)["currentroom"] = scene;
    // A mark outside the event: if the whole record were given up, it would be lost, and the odd
    // fields test looks for it.
    app->record.kx_global["bonusunlock"] = true;
    app->SaveRecord();
    Start();
    // Gives the room time to open and to write its state back under the event.
    Run(3);
    EXPECT_EQ(game().rooms.GetCurrentRoom(), scene);
    return app->record.Events(type)[event];
  }
};

// The parameters are added here and not in the base, so that the single tests below can use Pass
// without a table.
class SavedGamesTest : public SavedGameTest, public testing::WithParamInterface<Kept> {};

TEST_P(SavedGamesTest, AreReadInTheWordsInWhichTheyAreWritten) {
  const Json today = Json::parse(GetParam().today);
  // Both spellings are measured against today's words, because the game may read the older ones
  // but has to write the new.
  for (const std::string& words : {GetParam().today, GetParam().before}) {
    if (words.empty()) continue;
    const Json kept = Pass(GetParam().scene, GetParam().event, Json::parse(words));
    // Only the fields of the table are compared, as the record also holds others, such as start. A
    // missing field is read as null and so fails against its value.
    for (const auto& [field, value] : today.items()) EXPECT_EQ(kept.value(field, Json()), value) << field;
  }
}

// It costs what this search or puzzle had come to at most, and never the rest of the game.
TEST_P(SavedGamesTest, OneOddFieldCostsNothingElse) {
  const Json today = Json::parse(GetParam().today);
  // Values of the wrong kind or out of range: a negative number where an index may be wanted,
  // text, nested values, and a number too large for an integer type.
  const std::vector<Json> odd{Json::array(), -5, "x", {{"a", 1}}, 1e300, {nullptr}, Json::object()};
  // The length of the name decides where a row begins, so that the odd values are spread over the
  // table. "win_homemory1" has 13 characters and 13 % 7 is 6, so its first field gets the last
  // value and the next one wraps round to the first.
  std::size_t next = GetParam().event.size();
  for (const auto& [field, value] : today.items()) {
    // A fresh copy for each field, so that one field at a time is odd and the others are as they
    // should be.
    Json kept = today;
    kept[field] = odd[next++ % odd.size()];
    SCOPED_TRACE(kept.dump());
    // The result is left aside, as the field itself may become anything. Pass still checks that
    // the scene was reached.
    Pass(GetParam().scene, GetParam().event, kept);
    EXPECT_TRUE(app->notice.empty()) << app->notice;
    EXPECT_TRUE(game().record.kx_global["bonusunlock"]) << "the record was set aside";
    Rest();
  }
}

// Test names may hold only letters, digits and underscores and must differ from each other, which
// the events do.
INSTANTIATE_TEST_SUITE_P(All, SavedGamesTest, testing::ValuesIn(kSavedGames),
                         [](const auto& kept) { return kept.param.event; });

// The window was closed between the last move and the win.
TEST_F(SavedGameTest, ASolvedBoardIsWonWhenItIsSeenAgain) {
  // Pass adds done as 0, so the win can come only from the board being found in order.
  Pass("mg_mgattraction2", "win_mgattraction2", {{"value", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}}});
  Run(10);
  EXPECT_TRUE(game().progress.IsEventDone("win_mgattraction2"));
}

TEST_F(SavedGameTest, AnOpenPlateStaysOpen) {
  // The state belongs to the puzzle's event but is met in another scene. The done given here stays
  // 1.
  Pass("rm_performanceplace2", "win_mgattraction2", {{"done", 1}, {"carousel2_open", true}});
  EXPECT_TRUE(game().progress.IsEventDone("see_carousel2_plate2"));
}

TEST_F(SavedGameTest, WhatMakesNoSenseBeginsAnew) {
  // One object serves three scenes, which pick different fields from it: opened is no list, cuckoo
  // no truth value, and item below zero. The values expected below are those of a fresh start.
  const Json nonsense{{"found", {{{"task", "obj_99"}}}}, {"opened", 5}, {"cuckoo", "yes"}, {"item", -1}};
  EXPECT_EQ(Pass("ho_homusic1", "win_homusic1", nonsense)["opened"][3], true);
  EXPECT_EQ(Pass("ho_hosecrets4", "win_hosecrets4", nonsense)["cuckoo"], false);
  EXPECT_EQ(Pass("mg_mgkeys4", "win_mgkeys4", nonsense)["item"], 1);
}
