/*
 * Checks the slip that tells the player about tasks: a new one, a finished one, or the current one
 * when its button is pressed. KeyTaskAdd() and KeyTaskDone() line up news with an optional
 * follow-up, and presses, the back key, PutAside() or a stay in a close-up take the slip away. The
 * tests run the clock between these steps and compare the slip's text ids with the calls made so
 * far.
 */
#include "runtime/json.h"
#include "small_game.h"

class KeyTasksTest : public SmallGameTest {
 protected:
  void SetUp() override { Begin(); }
  KeyTasks& tasks() { return game().interface.key_tasks; }
  // What the slip says: "new_task task_1_1", or nothing.
  std::string Slip() {
    if (!game().scene["obj_int_dialog_task"]->visible) return "";
    const std::string header = game().scene["txt_int_dialog_task_header"]->text.id;
    const std::string task = game().scene["txt_int_dialog_task_description"]->text.id;
    // Both ids lose their fixed beginnings: "str_dialog_task_header_new_task" and
    // "str_dialog_task_one" give "new_task one". The min() keeps substr() from throwing when the
    // description's id is shorter than its prefix, and then nothing follows the space.
    return header.substr(std::string("str_dialog_task_header_").size()) + " " +
           task.substr(std::min(task.size(), std::string("str_dialog_task_").size()));
  }
  void PressObject(const std::string& name) { Press(MiddleOf(game(), name)); }
};

TEST_F(KeyTasksTest, NewsReplacesNewsAndLosesNoFollowUp) {
  tasks().KeyTaskAdd("one", [this] { calls.push_back("after one"); });
  Run(1.5);
  EXPECT_EQ(Slip(), "new_task one");
  // This finishes one and sets two in its place, which makes two pieces of news: "done_task one",
  // then "new_task two" after a press. The follow-up of the replaced slip still has to run.
  tasks().KeyTaskDone("two", [this] { calls.push_back("after two"); });
  Run(2);
  EXPECT_EQ(Slip(), "done_task one");
  EXPECT_EQ(calls, Lines{"after one"});
  Press({20, 400});
  Run(2);
  EXPECT_EQ(Slip(), "new_task two");
  Press({20, 400});
  Run(1);
  EXPECT_EQ(Slip(), "");
  EXPECT_EQ(std::count(calls.begin(), calls.end(), "after two"), 1);

  tasks().KeyTaskDone();
  EXPECT_FALSE(game().scene["int_button_task"]->visible) << "there is no task any more";
}

TEST_F(KeyTasksTest, IsTypedAndCanBeCalledBack) {
  const auto typed = [this] { return game().scene["txt_int_dialog_task_description"]->text.words; };
  tasks().KeyTaskAdd("task_1_1");
  Run(0.55);
  PressObject("obj_int_button_task");  // too early to send it away
  Run(0.3);
  const std::string text = app->strings["str_dialog_task_task_1_1"];
  EXPECT_GT(typed().size(), 8u);
  // Found at position 0 means that what has been typed so far is a beginning of the whole text.
  EXPECT_EQ(text.find(typed()), 0u);
  PressObject("obj_int_dialog_task");
  EXPECT_EQ(Slip(), "new_task task_1_1") << "a press shows the whole line";

  const std::pair<const char*, const char*> presses[] = {{"obj_int_dialog_task", ""},
                                                         {"obj_int_button_task", "current_task task_1_1"},
                                                         {"obj_int_button_task", ""},
                                                         {"obj_int_button_task", "current_task task_1_1"}};
  for (const auto& [press, slip] : presses) {
    PressObject(press);
    Run(1.5);
    EXPECT_EQ(Slip(), slip) << press;
  }
  game().messages.Send("Application_Key", {{"key", 27}});
  Run(1);
  EXPECT_EQ(Slip(), "");
  EXPECT_TRUE(game().interface.window_stack.IsEmpty()) << "the back key only took the slip away";
}

// A spell is cast as soon as the sign is there: nobody waits for slips that are no news any more.
TEST_F(KeyTasksTest, WhoeverGoesOnHasReadThem) {
  // The three moments catch the news at different stages. Whichever slip is up, PutAside() must
  // drop the rest too and still run the follow-up exactly once.
  for (const double when : {0.2, 1.5, 2.2}) {
    calls.clear();
    tasks().KeyTaskAdd("one");
    tasks().KeyTaskDone("two", [this] { calls.push_back("after two"); });
    Run(when);
    tasks().PutAside();
    Run(2);
    EXPECT_EQ(Slip(), "") << when;
    EXPECT_EQ(calls, Lines{"after two"}) << when;
  }
}

TEST_F(KeyTasksTest, LeaveACloseUpByThemselves) {
  tasks().KeyTaskAdd("one");
  Run(0.3);
  game().zones.GotoSubRoom("zz_one");
  Run(2);
  EXPECT_EQ(Slip(), "new_task one") << "it can still be read";
  Run(2);
  EXPECT_EQ(Slip(), "");
  // The close-up has to be left first, because the ten seconds below show that a slip in a room
  // doesn't go by itself.
  game().zones.CloseSubRoom();
  Run(1);
  tasks().KeyTaskDone("two");
  Run(10);
  EXPECT_EQ(Slip(), "done_task one") << "in a room it waits for a press";
}
