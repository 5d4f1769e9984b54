/*
 * Checks how the automatic player finds a point to press and how it drags, in a small game of
 * plain rectangles. A thing made here adds its name to `log` when it is pressed, so the log tells
 * where a click landed. The result of BotTryObjClick tells only whether the bot still tried: it is
 * true even when the lid took the press.
 */
#include "bot/bot_pointer.h"
#include "runtime/json.h"
#include "small_game.h"

class BotTest : public SmallGameTest {
 protected:
  void SetUp() override { Begin(); }
  std::string MakeThing(const std::string& name, Point at, Point size) {
    game().scene.Make(name, Kind::Plain, "rm_one").Position(at).Size(size).OnPress([this, name] {
      log += name + " ";
    });
    return name;
  }
  std::string log;
};

TEST_F(BotTest, GrowsBolderWithEveryAttempt) {
  BotPointer bot(game());
  MakeThing("spr_one_a", {300, 300}, {60, 60});
  // Half as wide as the thing below it, the lid leaves a rim of 15 on each side.
  MakeThing("lid", {300, 300}, {30, 30});  // over its middle: only the rim can be pressed
  MakeThing("gfx_one_a", {500, 300}, {20, 20});
  for (int attempt = 1; attempt <= 3; ++attempt) EXPECT_TRUE(bot.BotTryObjClick("spr_one_a"));
  EXPECT_EQ(log, "lid lid lid ");
  log.clear();
  EXPECT_TRUE(bot.BotTryObjClick("spr_one_a"));
  EXPECT_EQ(log, "gfx_one_a ") << "its sparkle may be in the clear";
  log.clear();
  EXPECT_TRUE(bot.BotTryObjClick("spr_one_a"));
  EXPECT_EQ(log, "lid ") << "while it searches, no press gets through";
  Run(0.1);
  EXPECT_EQ(log, "lid spr_one_a ") << "and then it knows the rim";
  log.clear();
  EXPECT_TRUE(bot.BotTryObjClick("spr_one_a"));
  EXPECT_EQ(log, "spr_one_a ");
  EXPECT_FALSE(bot.BotTryObjClick("spr_one_a")) << "it gives up";
  EXPECT_TRUE(bot.BotTryObjClick("lid"));
  EXPECT_TRUE(bot.BotTryObjClick("spr_one_a")) << "after another object it begins again";

  // An object that takes no input is refused at once, like one that doesn't exist.
  game().scene["spr_one_a"].Input(false);
  EXPECT_FALSE(bot.BotTryObjClick("spr_one_a"));
  EXPECT_FALSE(bot.BotTryObjClick("missing"));
  EXPECT_EQ(BotPointer::ScanPoints({100, 60}).size(), 407u);
}

TEST_F(BotTest, DragsThingsToTheirPlace) {
  BotPointer bot(game());
  MakeThing("spr_one_place", {700, 300}, {60, 60});
  // Runs at the drop and notes where the dragged thing is at that very moment. Looking after the
  // drag would be too late.
  game().modules["rm_one"].use["a"].push_back([this] {
    log += game().scene.IsOver("inv_a", "spr_one_place") ? "there " : "elsewhere ";
    return true;
  });
  game().interface.inventory.AddObject("inv_a");
  Run(1);
  bool ended = false;
  bot.TryObjDragDrop("inv_a", "spr_one_place", [&] { ended = true; });
  Run(1);
  EXPECT_EQ(log, "there ");
  EXPECT_TRUE(ended);
}
