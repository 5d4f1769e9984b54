/*
 * Plays the lid's puzzle on its bare state, without a scene: a full solution, the rules for
 * sliding and turning, the check of saved lids and the saved form itself. The bar is at the left
 * (-1), in the middle (0) or at the right (1), and the lid is won only with it back in the middle.
 */
#include "levels/level2/well2.h"

#include <gtest/gtest.h>

// The lid of the well can be won by presses alone, and not before its last one.
TEST(GemLidTest, HasAWayThrough) {
  // The bar goes into the left and the right ring by turns; there the ring is turned up so often, or down.
  constexpr int kTurns[] = {8, 3, -6, 9, -3, 8, -1, -1, -1, 9, 1, 2, -5, 1, 5, -2, -2, 1, 1, 1};
  GemLid lid;
  int way = -1;
  // The first entry, 8, slides the bar left, turns that ring up eight times and slides back; the
  // next, 3, does the same at the right.
  for (const int turns : kTurns) {
    EXPECT_FALSE(lid.IsWon());
    lid.Slide(way);
    for (int i = 0; i < std::abs(turns); ++i) {
      lid.Turn(way < 0 ? GemLid::kLeft : GemLid::kRight, turns > 0);
      EXPECT_FALSE(lid.IsWon()) << "the bar is still in a ring";
      ASSERT_TRUE(lid.IsSound()) << lid.gems;
    }
    lid.Slide(-way);
    way = -way;
  }
  EXPECT_TRUE(lid.IsWon()) << lid.gems;
}

TEST(GemLidTest, OnlyTheRingWithTheBarTurns) {
  const struct {
    int slide;
    bool left, right, slides_left, slides_right;
  } cases[] = {{0, false, false, true, true}, {-1, true, false, false, true}, {1, false, true, true, false}};
  for (const auto& each : cases) {
    GemLid lid;
    if (each.slide != 0) lid.Slide(each.slide);
    EXPECT_EQ(lid.IsFull(GemLid::kLeft), each.left) << each.slide;
    EXPECT_EQ(lid.IsFull(GemLid::kRight), each.right) << each.slide;
    EXPECT_EQ(lid.CanSlide(-1), each.slides_left) << each.slide;
    EXPECT_EQ(lid.CanSlide(1), each.slides_right) << each.slide;
  }
}

TEST(GemLidTest, ASavedLidMustBeWhole) {
  EXPECT_TRUE(GemLid::Solved().IsSound());
  // In turn: nothing at all, 43 slots instead of 44, a w in place of the first b, and the right
  // number of each letter with one gem and one gap exchanged.
  for (const char* broken :
       {"", "bppwwwbwwpwpwwpp....pwpb....ppppwwwpbppwpww", "wppwwwbwwpwpwwpp....pwpb....ppppwwwpbppwpwww",
        "bppwwwbwwpwpwwp.p...pwpb....ppppwwwpbppwpwww"}) {
    EXPECT_FALSE(GemLid{broken}.IsSound()) << broken;
  }
}

TEST(GemLidTest, IsSavedSlotBySlot) {
  GemLid lid;
  lid.Slide(-1);
  lid.Turn(GemLid::kLeft, true);
  const Json saved = lid;
  EXPECT_EQ(saved["buttons"], -1);
  ASSERT_EQ(saved["field"].size(), 44u);
  EXPECT_EQ(saved["field"][1], (Json{{"name", "spr_well2_black_2"}, {"x", -87.0}, {"y", -83.0}}));
  // An empty slot keeps its entry, with an empty name, so that the index still tells the slot.
  EXPECT_EQ(saved["field"][24]["name"], "");
  EXPECT_EQ(saved.get<GemLid>().gems, lid.gems);
  EXPECT_EQ(Json({{"gems", lid.gems}}).get<GemLid>().gems, lid.gems) << "as an earlier version has it";
}

TEST(GemLidTest, TellsWhenOnlyTheBarIsLeft) {
  GemLid lid = GemLid::Solved();
  EXPECT_FALSE(lid.IsWonBySliding(1));
  lid.Slide(-1);
  EXPECT_TRUE(lid.IsWonBySliding(1));
  EXPECT_FALSE(lid.IsWonBySliding(-1));
  lid.Turn(GemLid::kLeft, true);
  EXPECT_FALSE(lid.IsWonBySliding(1));
}
