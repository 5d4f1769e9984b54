/*
 * Runs conversations in the attic and checks how they advance, end and hand out what they give.
 * SetUp starts the game, binds one talk and counts its endings through an event; the tests then
 * start a talk, press through its lines and look at the dialog's objects. Waiting times matter
 * throughout, because presses during the opening or during a change of lines are ignored.
 */
#include "story/talk.h"

#include "bot/bot_pointer.h"
#include "game_fixture.h"
#include "runtime/json.h"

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

  // Three faces make three lines, one press each. At its end the talk gives a cup and sets a task,
  // which the first test looks for however the talk was left.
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
         // After 0.2 seconds the change to the second line is still under way when the escape key
         // arrives.
         Run(0.2);
         game().messages.Send("Application_Key", {{"key", kEscape}});
       }},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    endings = 0;
    // The cases share one game, so the talk's event is set back to not done here, and the cup is
    // taken out of the bag at the end of each pass.
    game().progress.EventRecord("dlg_attic1_corey1_1")["done"] = 0;
    Talk(game(), "attic1", kTalk);
    Run(0.3);
    Press();
    EXPECT_EQ(Line(), "str_attic1_corey1_1_1") << "a press while the curtain opens goes nowhere";
    EXPECT_FALSE(game().scene["int_button_hint"]->input) << "the game stands back";
    Run(0.5);
    each.hear();
    Run(8);

    // Exactly one ending, whichever way was taken: a second would give the cup and the task twice.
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

TEST_F(TalkTest, TheSpeakerHasOneMouthAtATime) {
  // The first value is the moving mouth, the second the still lips. One must be hidden whenever
  // the other shows.
  const auto mouths = [this] {
    const Scene& scene = game().scene;
    return std::pair{scene.Find("anm_corey_mouth")->opacity > 0, scene.Find("spr_corey_kind_lips")->visible};
  };
  Talk(game(), "attic1", kTalk);
  Run(1);
  EXPECT_EQ(mouths(), std::pair(true, false)) << "while he speaks";
  Run(20);
  EXPECT_EQ(mouths(), std::pair(false, true)) << "when he has said it";
}

TEST_F(TalkTest, QuestionsAreAskedUntilNoneIsLeft) {
  game().scene.MakeStored("obj_alice", Kind::Plain);
  // Corey says the first line and Alice the second, so the shadow, a tint of 0.4, changes from her
  // to him. After the two lines the questions appear.
  Talk(game(), "attic1", story::talk("corey1_1").faces("kind", "alice:kind").answers(2));
  Run(1);
  EXPECT_EQ(game().scene["obj_alice"]->tint.r, 0.4f) << "who is silent stands in the shadow";
  Press();
  Run(1);
  EXPECT_EQ(game().scene["obj_corey"]->tint.r, 0.4f);
  Press();
  Run(1);
  // Rows count from 1. The two seconds let the chosen question give way to its answer.
  const auto press_question = [this](int row) {
    const Object* const slot = game().scene.Find("spr_int_dialog_character_choise_" + std::to_string(row));
    Press(game().scene.ToLayout(*slot));
    Run(2);
  };
  // The second question is asked first, to show that the one left keeps its row and the asked one
  // disappears.
  press_question(2);
  EXPECT_EQ(Line(), "str_attic1_corey1_1_answer_2");
  Press();
  Run(1);
  EXPECT_EQ(game().scene["txt_int_dialog_character_choise_1"]->text.id, "str_attic1_corey1_1_question_1");
  EXPECT_FALSE(game().scene["spr_int_dialog_character_choise_2"]->visible) << "it has been asked";
  press_question(1);
  EXPECT_EQ(Line(), "str_attic1_corey1_1_answer_1");
  // The last answer is on show, yet the talk ends only after it has been pressed away.
  EXPECT_EQ(endings, 0);
  Press();
  Run(8);
  EXPECT_EQ(endings, 1);
  EXPECT_FALSE(game().interface.IsLocked());
}
