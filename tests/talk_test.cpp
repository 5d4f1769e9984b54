#include "story/talk.h"

#include "bot/bot_pointer.h"
#include "game_fixture.h"

class TalkTest : public GameTest {
 protected:
  void SetUp() override {
    Start();
    Run(3);
    Rest();
    BindTalk(game(), "attic1", kTalk);
    game().events.AddSubscriber("dlg_attic1_corey1_1", [this] { ++endings; });
  }
  void Press(Point at = {500, 600}) { BotPointer(game()).BotMouseClick(at); }
  std::string Line() { return game().scene["txt_int_dialog_character"]->text.id; }

  const story::Conversation kTalk =
      story::talk("corey1_1").faces("kind", "grave", "kind").gives("cup1").task("task_1_4");
  int endings = 0;
};

TEST_F(TalkTest, EndsAlikeWhetherHeardOrSkipped) {
  const struct {
    const char* name;
    std::function<void()> hear;
  } cases[] = {
      {"heard",
       [this] {
         for (int line = 1; line <= 3; ++line) {
           EXPECT_EQ(Line(), "str_attic1_corey1_1_" + std::to_string(line));
           Press();
           Press();  // a second press during the change doesn't skip a line
           Run(1);
         }
       }},
      {"skipped",
       [this] {
         const Object* const skip = game().scene.Find("obj_int_dialog_character_skip");
         Press(game().scene.ToLayout(*skip, {-5, 0}));
       }},
      {"left with the back key in the middle of a change",
       [this] {
         Press();
         Run(0.2);
         game().messages.Send("Application_Key", {{"key", 27}});
       }},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    endings = 0;
    game().progress.EventRecord("dlg_attic1_corey1_1")["done"] = 0;
    Talk(game(), "attic1", kTalk);
    Run(0.3);
    Press();
    EXPECT_EQ(Line(), "str_attic1_corey1_1_1") << "a press while the curtain opens goes nowhere";
    EXPECT_FALSE(game().scene["int_button_hint"]->input) << "the game stands back";
    Run(0.5);
    each.hear();
    Run(8);

    EXPECT_EQ(endings, 1);
    EXPECT_TRUE(game().progress.IsEventDone("dlg_attic1_corey1_1"));
    EXPECT_TRUE(game().progress.IsEventDone("get_cup1"));
    EXPECT_TRUE(game().scene.HasObject("itm_int_inventory_cup1"));
    EXPECT_EQ(game().record.kx_global["task_current"], "task_1_4");
    EXPECT_FALSE(game().interface.IsLocked());
    EXPECT_EQ(game().scene["int_button_hint"]->opacity, 1);
    EXPECT_FALSE(game().scene["int_dialog_character"]->visible);
    game().interface.inventory.DeleteObject("inv_cup1");
  }
}
