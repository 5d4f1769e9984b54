/*
 * Describes a tiny chapter in the words of the story library and checks what the game derives from
 * it: the progress rows, the bag and a way to play it through. The functions for the rooms and the
 * walkthrough are handed to a Chapter, the fixture registers it, and Start begins the one named in
 * start. The rooms only say what happens in them; the tests name the conditions that must follow.
 */
#include "room_player.h"
#include "runtime/json.h"
#include "shell/chapter.h"

using namespace story;

namespace {

// A porch and a shed, where each word that a room can say is said once, as plainly as it can be.
Room Porch() {
  // The first use of keyg1 keeps it and the second does not, so the bell has to return it. The
  // video waits for two events and then leads to the shed.
  return room(
      "porch",  //
      brings("keyg1"), arrival("", 0), turn("see_porch_shutter").after("use_keyg1_1").plays("shutter"),
      video("porch_way").after("use_tower1", "clk_letter").leads_to("shed"),

      zone("cellar",  //
           use("keyg1_1").of("keyg1").keeps().plays("lid").hides("dust").end(swap("lid"), frees("tower1")),
           get("tower1"),  //
           use("keyg1_2").of("keyg1").yields("tower1"),
           use("roller1").lies_here(),  //
           click("bell").returns("keyg1")),

      zone("desk",  //
           note("letter").read_as("clk_letter").then_lies("aside").unfolds("letter_open"), get("mallet1"),
           use("tower1").takes("mallet1"), on("clk_letter", "use_keyg1_1").end(gone("aside")))
          .frameless({-95, 76}));
}

Room Shed() {
  return room("shed",  //
              arrival().task("task_1_2"), get("vinegar1"), use("mallet1"));
}

Names Way() {
  // Names are a prefix and the word from the room: use("roller1") gives use_roller1, and the room
  // "shed" gives opn_shed. A place in this list is not a condition: get_tower1 stands before
  // use_keyg1_2, though its row names that event.
  return InOrder(R"(
    beg_sample opn_porch use_keyg1_1 see_porch_shutter get_tower1 use_keyg1_2 use_roller1 clk_bell
    clk_letter get_mallet1 use_tower1 see_porch_way
    opn_shed get_vinegar1 use_mallet1
  )");
}

class SampleChapterTest : public RoomPlayer {
 protected:
  SampleChapterTest() {
    static const Chapter flawed{.name = "flawed",
                                .type = "std",
                                .start_room = "rm_ruin",
                                .rooms = {[] { return room("ruin", use("mallet1").end(gone("door"))); }},
                                .walkthrough =
                                    [] {
                                      return Names{"beg_flawed", "opn_ruin", "use_mallet1"};
                                    },
                                .home = "../../tests/sample"};
    static const Chapter sample{.name = "sample",
                                .type = "std",
                                .start_room = "rm_porch",
                                .rooms = {Porch, Shed},
                                .walkthrough = Way,
                                .home = "../../tests/sample"};
    // A new fixture is built for each test, but the initialiser of a static runs once, so each
    // chapter is added a single time. The comma expression ends in true only to have a value.
    static const bool is_known = (AddChapter(sample), AddChapter(flawed), true);
    start = is_known ? "sample" : "";
    begins_in_attic = false;
  }
  const ProgressRow& Row(const std::string& event) {
    const auto& rows = game().progress_names;
    // The event must have a row, since the result of the search is dereferenced directly.
    return *std::find_if(rows.begin(), rows.end(),
                         [&](const ProgressRow& row) { return row.event == event; });
  }
};

}  // namespace

TEST_F(SampleChapterTest, FollowsFromWhatItsRoomsSay) {
  Start();
  EXPECT_EQ(game().story.stage.faults(), Names{});
  EXPECT_EQ(Row("use_keyg1_1").after, Names{"get_keyg1"}) << "it is in the bag from the start";
  // One condition comes from yields("tower1") at the second use of the key, the other from
  // frees("tower1") at the end of the first.
  EXPECT_EQ(Row("get_tower1").after, (Names{"use_keyg1_2", "use_keyg1_1"}));
  EXPECT_EQ(Row("see_porch_shutter").after, Names{"use_keyg1_1"});
  EXPECT_EQ(Row("opn_shed").after, Names{"see_porch_way"});
  EXPECT_TRUE(game().progress.IsEventDone("beg_sample"));
  EXPECT_EQ(CountInBag(game(), "inv_keyg1"), 1);
}

// What things are about is spelt by hand.
TEST_F(SampleChapterTest, TellsWhatMeansNothing) {
  start = "flawed";
  Start();
  EXPECT_EQ(game().story.stage.faults(),
            Names{"rm_ruin has something about use_malet1, which is nothing there"});
}

TEST_F(SampleChapterTest, CanBePlayedLiveAndReloaded) {
  Start();
  Run(3);
  Rest();
  PlayInOrder();
  Run(5);
  Rest();
  // An ASSERT, because the second PlayInOrder goes on from the shed and would tell nothing in
  // another room.
  ASSERT_EQ(game().rooms.GetCurrentRoom(), "rm_shed");
  EXPECT_EQ(CountInBag(game(), "inv_keyg1"), 1) << "the bell has given it back";
  PlayInOrder();
}
