/*
 * Tests the developers' panel on a running game. Keys and text come in as messages, plates are
 * pressed through the pointer, and the effect is read from the game's progress, its scene and its
 * stored record. The index of the next step to do serves as the measure throughout: it shows
 * whether a shortcut worked or was rightly held back while something else had the keyboard. The
 * panel is advanced next to the scene, so changes that need a frame are seen after both have
 * moved.
 */
#include <filesystem>
#include <fstream>

#include "bot/bot_pointer.h"
#include "bot/developer.h"
#include "bot/panel/jumps.h"
#include "runtime/json.h"
#include "runtime/window.h"
#include "small_game.h"

// The developers' panel over a game, used by keys and by the pointer.
class PanelTest : public GameTest {
 protected:
  static constexpr int kAltF1 = 112 + Window::kWithAlt, kF12 = 123;

  void SetUp() override {
    Start();
    Run(3);
    Rest();
    developer = std::make_unique<Developer>(*app);
  }
  void Key(int key) { game().messages.Send("Application_Key", {{"key", key}}); }
  void Type(const std::string& text) { game().messages.Send("Application_Text", {{"text", text}}); }
  // Makes sure that the plate itself would take the press, so one that is covered or hidden fails
  // here by name. The assertion leaves just this method; the test goes on after it.
  void Press(const std::string& plate) {
    const std::string name = "spr_cheater_" + plate;
    const Point at = MiddleOf(game(), name);
    const Object* const target = game().scene.PressTarget(at);
    ASSERT_EQ(target ? target->name : "nothing", name);
    BotPointer(game()).BotMouseClick(at);
  }
  std::string Words(const std::string& plate) { return game().scene["txt_cheater_" + plate]->text.words; }
  bool IsDone(const std::string& event) { return game().progress.IsEventDone(event); }
  // The scene goes first, then the panel, which sees the scene as it is after the step.
  void Frame() {
    game().scene.Advance(0.05);
    developer->Advance(0.05);
  }

  std::unique_ptr<Developer> developer;
};

TEST_F(PanelTest, StepsAreDoneUpToTheOneThatIsPressed) {
  Key(kAltF1);
  Press("progress_back");
  // The index of the first step not yet done. Pressing the entry for first + 1 does that one too,
  // so the index moves to first + 2.
  const std::size_t first = ProgressFind(game());
  const std::string second = game().progress_names[first + 1].event;
  EXPECT_EQ(Words("progress_2"), second);
  Press("progress_2");
  EXPECT_EQ(ProgressFind(game()), first + 2);
  EXPECT_TRUE(IsDone(second));
  EXPECT_FALSE(game().scene["cheater_progress_list"]->visible) << "the list has done its work";

  Key('Q');
  EXPECT_EQ(ProgressFind(game()), first + 3);
  // The same key opens and closes; a closed panel must not take input from the game below.
  Key(kAltF1);
  EXPECT_FALSE(game().scene["cheater"]->input);
}

TEST_F(PanelTest, TaskAndPanelFollowAJump) {
  const auto row = [this](const std::string& event) {
    const auto& rows = game().progress_names;
    // An event that is not in the table would give the table's size, not an error.
    const auto found =
        std::find_if(rows.begin(), rows.end(), [&](const ProgressRow& each) { return each.event == event; });
    return std::size_t(found - rows.begin());
  };
  const auto task = [this] { return game().record.kx_global.value("task_current", ""); };
  Key(kAltF1);
  ProgressExecute(game(), 0, row("win_homusic1"));
  EXPECT_EQ(task(), "task_1_3");
  game().rooms.GotoRoom("rm_street1");
  Run(3);
  Rest();
  EXPECT_EQ(task(), "task_1_3") << "what was due there is past";

  ProgressGoBack(game(), row("opn_street1"));
  // Going back only asks for the change; here it is made. The frame after it lets the panel appear
  // again over the game as it is now.
  app->SwitchIfAsked();
  Frame();
  EXPECT_EQ(task(), "task_1_2");
  EXPECT_TRUE(game().scene["cheater"]->visible);
}

// What the collector finds is his alone, whatever the story has come to.
TEST_F(PanelTest, AFindIsDoneAlone) {
  const auto& rows = game().progress_names;
  const std::size_t first = ProgressFind(game());
  const auto find = std::find_if(rows.begin(), rows.end(), [](const ProgressRow& row) {
    return row.event.starts_with("get_screensaver_1_");
  });
  // Without this, a table that has no such row would be read past its end.
  ASSERT_NE(find, rows.end());
  const std::string event = find->event;
  ProgressExecuteOne(game(), std::size_t(find - rows.begin()));
  EXPECT_TRUE(IsDone(event));
  // Steps of the story must not be done along with the find.
  EXPECT_EQ(ProgressFind(game()), first);
  // The stored number is the last digit of the name: get_screensaver_1_3 would keep 3.
  EXPECT_EQ(game().record.kx_global["screensavers"][event]["idx"], event.back() - '0');
}

TEST_F(PanelTest, OnlyOneListIsOpenAndItsKeysAreItsOwn) {
  Key(kAltF1);
  Press("room_back");
  EXPECT_EQ(Words("room_1"), game().room_names.front());
  Press("execute_back");
  // Opening the second list has closed the first.
  EXPECT_FALSE(game().scene["cheater_room_list"]->input);

  const std::size_t first = ProgressFind(game());
  // One keystroke arrives twice, as a key and as text. While the line is open the text is written
  // and the key must not work as a shortcut.
  Key('Q');
  Type("q");
  EXPECT_EQ(Words("execute"), "q");
  EXPECT_EQ(ProgressFind(game()), first) << "it was typed";

  Press("console_keyboard");
  Press("console_keyboard_keys_3_1");  // shift holds for one letter
  Press("console_keyboard_keys_2_1");
  Press("console_keyboard_keys_2_1");
  Press("console_keyboard_keys_4_1");  // digits and signs
  // The same key shifts once more, now among the signs. These last three presses add two
  // characters, a backslash and 1.
  Press("console_keyboard_keys_3_1");
  Press("console_keyboard_keys_2_2");
  Press("console_keyboard_keys_1_1");
  EXPECT_EQ(Words("execute"), "qAa\\1");
  Press("close");
  Key('Q');
  EXPECT_EQ(ProgressFind(game()), first + 1);
}

// Invisible buttons take no presses, not even after a way through the dark.
TEST_F(PanelTest, TheInterfaceStaysHidden) {
  Key('I');
  game().rooms.GotoRoom("rm_street1");
  Run(3);
  Rest();
  const Point menu = MiddleOf(game(), "obj_int_button_menu");
  // Asks what a press would hit without making one; nothing at all under the pointer counts as no.
  const auto takes_press = [&] {
    const Object* const target = game().scene.PressTarget(menu);
    return target && target->name == "obj_int_button_menu";
  };
  EXPECT_FALSE(takes_press());
  // Hiding must not go so far as to take the lock away, or presses would reach the room while it
  // is locked.
  game().Lock(true);
  EXPECT_EQ(game().scene.PressTarget(kDesignCentre)->name, "obj_int_lock") << "the lock still holds";
  game().Lock(false);
  Key('I');
  EXPECT_TRUE(takes_press());
}

TEST_F(PanelTest, FaultsAreMarkedOnAPictureThatIsKept) {
  Key(kF12);
  Frame();
  // Read after a frame with the picture up. The later frame must leave the clock here, although it
  // advances the scene.
  const double stopped_at = game().scene.now();
  BotPointer(game()).BotMouseClick({600, 300});
  Type("The lamp hangs in the air");
  const std::size_t first = ProgressFind(game());
  // While words are being typed the shortcut sleeps; the index is compared below.
  Key('Q');
  Key(kEnter);
  BotPointer(game()).BotMouseClick({300, 500});
  Key(kEnter);  // nothing was typed: nothing is wrong there
  Frame();
  EXPECT_TRUE(game().scene.HasObject("spr_cheater_review_field_mark_1"));
  EXPECT_FALSE(game().scene.HasObject("spr_cheater_review_field_mark_2"));
  // The words go to the left of the click, at 264 for a click at 600.
  EXPECT_EQ(game().scene["spr_cheater_review_field_back_1"]->position->x, 600 - 186 - 150);
  EXPECT_EQ(game().scene.now(), stopped_at);
  EXPECT_EQ(ProgressFind(game()), first);

  Key(kF12);
  Frame();
  EXPECT_GT(game().scene.now(), stopped_at);
  EXPECT_FALSE(game().scene.HasObject("obj_cheater_review_field"));
  const std::filesystem::directory_iterator pictures(folder.path() + "/review");
  // At least one file must be there before the iterator may be followed.
  ASSERT_NE(pictures, std::filesystem::directory_iterator());
  EXPECT_EQ(pictures->path().extension(), ".png");
}
