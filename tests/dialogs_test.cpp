/*
 * Drives the game's dialogs as a player would, with clicks, keys and typed text, and then looks at
 * the scene, the settings and the saved profiles. One fixture storms the dialogs at random and
 * checks that the room still works, one checks how stacked windows and pauses stop the game, and
 * one walks through names, players, modes and options. Time passes only when a test calls Run or a
 * helper that does, so a press often needs a wait before its effect shows. A change of chapter is
 * asked for first and carried out by SwitchIfAsked.
 */
#include <filesystem>
#include <fstream>

#include "bot/bot_pointer.h"
#include "interface/cursors.h"
#include "quiet_audio.h"
#include "runtime/json.h"
#include "small_game.h"
#include "story/hud_clicks.h"
#include "story/puzzles/mini_game.h"
#include "story/remarks.h"

namespace {

void PressKey(Game& game, int key) { BotPointer(game).BotSendKey(key); }
void Type(Game& game, const std::string& text) { game.messages.Send("Application_Text", {{"text", text}}); }

// Clicks the middle of the object by way of the pointer and not by calling its handler, so a
// control that takes no input just then does not react. A failed ASSERT leaves only this helper,
// and the test goes on.
void PressObject(Game& game, const std::string& name) {
  ASSERT_TRUE(game.scene.HasObject(name)) << name;
  BotPointer(game).BotMouseClick(MiddleOf(game, name));
}

}  // namespace

// Opens dialogs by every road listed in Open, in a random but repeatable order, and plays with
// whatever controls turn up. CloseAll then has to find the way back to the room.
class DialogStormTest : public SmallGameTest {
 protected:
  // Gives 0 to count - 1. The count must be at least 1, since an empty range is undefined for the
  // distribution, and this is why DoSomething checks for an empty list of controls first.
  int Draw(int count) { return std::uniform_int_distribution<int>(0, count - 1)(random_); }

  void Open() {
    Dialogs& dialogs = game().interface.dialogs;
    const std::vector<std::function<void()>> roads{
        [&] { PressKey(game(), kEscape); },
        [&] { game().messages.Send("Event_ButtonMenu_Click"); },
        [&] { dialogs.options.Show("menu"); },
        [&] { dialogs.profile.Show(); },
        [&] { dialogs.addprofile.Show("add"); },
        [&] { dialogs.gamemode.Show("newgame"); },
        [&] { dialogs.togglescreen.Tell("widescreen"); },
        [&] { dialogs.common.Ask("continuesecret"); },
        [&] { dialogs.common.Ask("noaudio"); },
        [&] { game().messages.Send("Event_ButtonMap_Click"); },
        [&] { game().interface.dialog_hint.DialogHintShow("rm_two"); },
        [&] { game().interface.dialog.DialogShow("hnt_not_ready"); },
        [&] { game().zones.GotoSubRoom("zz_one"); },
        [&] { MiniGameShow(game(), "one"); },
        [&] { MiniGameHide(game(), "one"); },
        [&] { dialogs.playchoice.Show(); },
        [&] { dialogs.about.Show(); },
        [&] { dialogs.gdpr.Ask({}); },
        [&] { dialogs.system.Tell("personaldata"); },
    };
    // One draw picks one road. Adding a road changes the range of this draw, and with it the whole
    // course of the storm after it.
    roads[std::size_t(Draw(int(roads.size())))]();
  }
  void DoSomething() {
    // Gathered afresh at each step, because the step before may have opened or closed a dialog.
    const std::vector<std::string> controls = Pressable(game().scene, "int_window_hub");
    // 4 to 7 fall to the default, so half of the steps press a control if there is one, and the
    // others send a key, a letter, a move or a held press.
    switch (Draw(8)) {
      case 0:
        // 122 is the code that the window reports for Alt with Enter.
        return PressKey(game(), std::array{kEscape, kEnter, kBackspace, 122}[std::size_t(Draw(4))]);
      case 1:
        return Type(game(), "Ж");
      case 2:
        return game().scene.PointerMove({float(Draw(1366)), float(Draw(768))});
      case 3:  // hold a slider, perhaps for longer than its dialog lasts
        return game().scene.PointerPress();
      default:
        if (!controls.empty()) PressObject(game(), controls[std::size_t(Draw(int(controls.size())))]);
    }
  }
  // As a player would get out of it.
  void CloseAll() {
    // DoSomething may have left the pointer pressed, perhaps on a slider, and a drag must not
    // outlast the round.
    game().scene.PointerRelease();
    Interface& interface = game().interface;
    // The window stack does not know of everything that can lie over the room: the map, the hint,
    // the spoken dialog and a subroom are asked one by one.
    const auto is_covered = [&] {
      return !interface.window_stack.IsEmpty() || interface.map.IsMapOpen() ||
             interface.dialog_hint.IsOpen() || !interface.dialog.dialog_id().empty() ||
             game().zones.IsInSubRoom();
    };
    // Twenty tries bound the loop if something refuses to close; the test's own assertions then
    // report it. The 0.4 seconds let an opening or closing window come to rest before the next
    // key.
    for (int tries = 0; tries < 20 && is_covered(); ++tries) {
      Run(0.4);
      PressKey(game(), kEscape);
      // Escape need not be enough for these three, so they also get a click on one of their
      // buttons. IsTop is asked after the key, which may just have uncovered one of them.
      if (interface.dialogs.gamemode.IsTop()) PressObject(game(), "dialog_gamemode_button_center");
      if (interface.dialogs.gdpr.IsTop()) PressObject(game(), "dialog_gdpr_button_right");
      if (interface.dialogs.addprofile.IsTop()) PressObject(game(), "dialog_addprofile_button_center");
    }
    // A game that was left for another one stands still; this one goes on.
    interface.dialogs.options.Show("game");
    Run(0.5);
    PressKey(game(), kEscape);
    Run(1);
  }

 private:
  // The fixed seed makes a failing round come back at the same place in the next run.
  std::mt19937 random_{11};
};

// The rounds share one game, so whatever a round leaves behind weighs on the next ones as well.
// The assertions stop at the first bad round, and SCOPED_TRACE gives its number.
TEST_F(DialogStormTest, LeavesNothingBehind) {
  Begin();
  Scene& scene = game().scene;
  game().record.Events("std")["win_one"] = {{"done", 0}, {"start", 0}};
  for (int round = 0; round < 150; ++round) {
    SCOPED_TRACE(round);
    Open();
    for (int step = 0; step < 25; ++step) {
      DoSomething();
      // Between 0 and 0.25 seconds, so that many steps hit a dialog while it is still growing or
      // going away.
      Run(0.05 * Draw(6));
    }
    CloseAll();
    ASSERT_TRUE(game().interface.window_stack.IsEmpty());
    ASSERT_EQ(scene.ChildrenOf("int_window_hub"), Lines{});
    ASSERT_FALSE(scene["spr_int_window_blackback"]->visible);
    ASSERT_FALSE(game().interface.IsLocked());
    ASSERT_FALSE(scene.dragged());

    // Looking at flags is not enough: a timer of 0.1 seconds must ring within 0.2, and one click
    // must reach the room exactly once. The earlier calls are cleared so that only this click is
    // counted.
    calls.clear();
    bool rang = false;
    scene.After(0.1, [&] { rang = true; });
    Run(0.2);
    Press({512, 300});
    ASSERT_TRUE(rang) << "time stands still";
    ASSERT_EQ(calls.size(), 1u) << "the room does not answer";
  }
}

class WindowStackTest : public SmallGameTest {};

TEST_F(WindowStackTest, OnlyTheTopWindowAnswers) {
  Begin();
  Dialogs& dialogs = game().interface.dialogs;
  Scene& scene = game().scene;
  bool rang = false;
  // Shows whether the game's time runs. The windows stay open for more than two seconds below, and
  // this timer of one second must not ring until both are gone.
  scene.After(1, [&] { rang = true; });
  game().Lock(true);  // an action is under way, and stands still like everything else
  dialogs.options.Show("game");
  dialogs.gamemode.Show("options");  // before the first one has come to rest
  Run(0.1);
  // Only 0.1 seconds have passed and the window is still growing, so this click must have no
  // effect. The same click works two seconds later.
  PressObject(game(), "dialog_gamemode_hardcore_check");
  EXPECT_EQ(scene["spr_dialog_gamemode_hardcore_check_light"]->opacity, 0) << "it is still growing";
  Run(2);
  EXPECT_FALSE(rang);
  // The window below is switched off and dimmed to half while another one lies on it. Closing the
  // upper one has to undo both.
  EXPECT_FALSE(scene["wnd_dialog_options"]->input);
  EXPECT_EQ(scene["wnd_dialog_options"]->tint, (Tint{0.5f, 0.5f, 0.5f}));
  PressObject(game(), "dialog_gamemode_hardcore_check");
  EXPECT_EQ(scene["spr_dialog_gamemode_hardcore_check_light"]->opacity, 1);

  PressKey(game(), kEscape);
  Run(0.4);
  EXPECT_TRUE(scene["wnd_dialog_options"]->input);
  EXPECT_EQ(scene["wnd_dialog_options"]->tint, Tint{});
  PressObject(game(), "dialog_options_button_right");
  Run(1);
  EXPECT_TRUE(rang);
  // The lock was taken before the windows opened, so closing them gives back only what they took
  // themselves.
  EXPECT_TRUE(game().interface.IsLocked()) << "the action's lock is its own business";
}

TEST_F(WindowStackTest, AnotherWindowOfTheSystemStopsTheGame) {
  Begin();
  Pause& pause = game().interface.pause;
  int beats = 0;
  // Sets a timer one second ahead in the game's own time. It rings once, so each part of the test
  // calls beat again.
  const auto beat = [&] { game().scene.After(1, [&] { ++beats; }); };
  beat();
  pause.Show();
  Run(2);
  Press({512, 300});
  pause.Hide();
  // Neither the second that passed nor the click made during the pause is made up for later: after
  // Hide the beat still has its time to run, and only the second click reaches the room.
  EXPECT_EQ(beats, 0);
  EXPECT_EQ(calls, Lines{});
  Run(2);
  Press({512, 300});
  EXPECT_EQ(beats, 1);
  EXPECT_EQ(calls.size(), 1u);

  game().interface.dialogs.options.Show("game");
  beat();
  pause.Show();
  // Two things hold the game here, and Hide takes away only one of them. If it simply started the
  // time again, the beat would ring under the open options.
  pause.Hide();
  Run(2);
  EXPECT_EQ(beats, 1) << "the options still lie over the game";
}

TEST_F(WindowStackTest, SoundComesBackWhenThePauseBeganInTheChapterBefore) {
  struct PausedAudio : QuietAudio {
    void PauseAll(bool paused) override { is_paused = paused; }
    bool is_paused = false;
  };
  Begin();
  auto made = std::make_unique<PausedAudio>();
  // The reference is taken before the pointer is moved away. It stays good as long as app->audio
  // holds this object.
  const PausedAudio& audio = *made;
  app->audio = std::move(made);
  game().interface.pause.Show();
  EXPECT_TRUE(audio.is_paused);
  // A second Game on the same app stands for the next chapter. Its own pause was not shown, and
  // yet its Hide has to let the sound go on, because the app's audio outlives the chapter.
  Game(*app, game().chapter).interface.pause.Hide();
  EXPECT_FALSE(audio.is_paused);
}

TEST_F(WindowStackTest, EnterAgreesToNothingThatIsLostByIt) {
  Begin();
  for (const std::string question : {"quit", "emptyroom", "delprofile", "reset", "deletedata"}) {
    // Enter may agree to "quit" and "emptyroom", but not to "delprofile", "deletedata" and
    // "reset". So agreed must be the opposite of loses: for "reset" loses is true and agreed has
    // to stay false.
    const bool loses = question.starts_with("del") || question == "reset";
    bool agreed = false;
    game().interface.dialogs.common.Ask(question, [&] { agreed = true; });
    Run(0.5);
    PressKey(game(), kEnter);
    EXPECT_NE(agreed, loses) << question;
  }
}

TEST_F(WindowStackTest, TheBackKeyFreesWhomALockWouldKeep) {
  Begin();
  // Lets what the start has set going run out, because Escape leaves a lock alone while something
  // is under way.
  Run(5);
  game().Lock(true);  // and nobody will take it off
  PressKey(game(), kEscape);
  EXPECT_FALSE(game().interface.IsLocked());
  PressKey(game(), kEscape);
  Run(1);

  game().Lock(true);
  // This timer is what tells the two cases apart: with it pending the lock will come off by
  // itself, so Escape must not take it.
  game().scene.After(1, [this] { game().Lock(false); });
  PressKey(game(), kEscape);
  EXPECT_TRUE(game().interface.IsLocked()) << "something is under way";
}

class DialogsTest : public GameTest {
 protected:
  // Start with a room at rest.
  void Begin() {
    Start();
    Rest();
    Wait();
  }
  // Long enough for a window to grow or go away. A click that comes too early is ignored, so
  // leaving out a wait makes later presses miss.
  void Wait() { Run(0.5); }
  // Press a control and let its dialogs come and go.
  void PressControl(const std::string& name) {
    PressObject(game(), "dialog_" + name);
    Wait();
  }
  Dialogs& dialogs() { return game().interface.dialogs; }
};

TEST_F(DialogsTest, TakesNamesOfAnyScript) {
  Begin();
  app->profiles.Create("Zoë");
  dialogs().profile.Show();
  Wait();
  // Text goes in piece by piece, and the field starts with a suggested name that the first input
  // replaces. In "zOx", "<", "ë" the erasing leaves "zO", and "zOë" is then refused because it
  // differs from "Zoë" only in case. "Анастасия" and a blank make ten characters, so the emoji
  // after them no longer fit, and the blank at the end is cut off.
  const struct {
    const char* what;
    std::vector<std::string> typed;  // "<" erases
    std::string name;
    std::string refused;  // by which message
  } cases[] = {
      {"replaces the suggestion", {"I", "lse"}, "Ilse", ""},
      {"erasing takes the whole suggestion", {"<"}, "", "emptyfield"},
      {"nothing but blanks", {"   "}, "", "emptyfield"},
      {"blanks around it", {"  Lars "}, "Lars", ""},
      {"taken, in other letters", {"zOx", "<", "ë"}, "zOë", "existprofile"},
      {"an accent goes with its letter", {"Жанна", "e\u0301", "<", "<"}, "Жанн", ""},
      {"emoji of several parts", {"👩‍🎨👩‍🎨", "<"}, "👩‍🎨", ""},
      {"ten characters, not bytes",
       {"Анастасия 👨‍👩‍👧👨‍👩‍👧"},
       "Анастасия",
       ""},
      {"no eleventh", {"abcdefghij", "k"}, "abcdefghij", ""},
      {"no name of a file", {"../../x"}, "../../x", ""},
      {"control characters", {"A\n\tB\x7F"}, "AB", ""},
  };
  // Each case must end with the profile dialog on top, as the next one begins with its button. An
  // accepted name is deleted again, so that it can't be in the way of a later case.
  for (const auto& test : cases) {
    SCOPED_TRACE(test.what);
    PressControl("profile_button_center");
    for (const std::string& text : test.typed) {
      text == "<" ? PressKey(game(), kBackspace) : Type(game(), text);
    }
    PressKey(game(), kEnter);
    Wait();
    // The field has to show the name as it was taken, with the outer blanks gone, and it keeps
    // what was typed when the name is refused.
    EXPECT_EQ(game().scene["txt_dialog_addprofile_name"]->text.words, test.name);
    if (test.refused.empty()) {
      EXPECT_EQ(app->profiles.Current(), test.name);
      app->ProfileDelete(test.name);
      dialogs().profile.Refresh();
    } else {
      EXPECT_EQ(game().scene["txt_dialog_common"]->text.id, "str_dialog_common_" + test.refused);
      // The first Escape closes the message, the second the dialog for the name beneath it.
      for (int i = 0; i < 2; ++i) PressKey(game(), kEscape), Wait();
    }
    ASSERT_TRUE(dialogs().profile.IsTop());
  }
}

// What one player does must never end up in the game of another.
TEST_F(DialogsTest, KeepsPlayersApart) {
  const auto has_done = [this](const char* event) { return game().progress.IsEventDone(event); };
  // Dialogs only ask for another chapter. The first second lets them finish, SwitchIfAsked makes
  // the change, and the rest lets the new chapter open.
  const auto go_on = [this] {
    Run(1);
    app->SwitchIfAsked();
    Run(1.2);
  };
  // Goes from the room to the menu through the options, and ends with the profile dialog open,
  // which is where play begins.
  const auto leave = [&] {
    Rest();
    dialogs().options.Show("game");
    Wait();
    PressControl("options_button_left");
    go_on();
    dialogs().profile.Show();
    Wait();
  };
  const auto play = [&] {
    PressControl("profile_button_left");
    PressObject(game(), "menu_but_play");
    go_on();
    // A player with a game to go on with is asked which one to play. A new player isn't, and the
    // caller then finds the choice of mode instead.
    if (!dialogs().playchoice.IsTop()) return;
    PressControl("playchoice_button_std_play");
    go_on();
  };
  Begin();
  game().complete("get_keyg1");
  leave();
  PressControl("profile_button_center");
  for (const char* key : {"i", "d", "a"}) PressControl(std::string("addprofile_button_") + key);
  PressControl("addprofile_button_left");
  EXPECT_EQ(app->profiles.Names(), (std::vector<std::string>{"Player", "Ida"}));
  play();
  PressControl("gamemode_hardcore_check");
  PressControl("gamemode_button_center");
  // Nothing runs after the switch, so that the new game is seen before its opening can mark
  // beg_level1 as done.
  app->SwitchIfAsked();
  EXPECT_EQ(game().record.GetGameMode(), GameMode::Hardcore);
  EXPECT_FALSE(has_done("get_keyg1"));
  EXPECT_FALSE(has_done("beg_level1")) << "a new game begins with its opening";

  app->AskForChapter("menu");
  go_on();
  for (const bool by_key : {false, true}) {
    // Slot 1 is Player and slot 2 is Ida, and the one who isn't playing gets picked. The first
    // pass goes from Ida to Player by a double click, the second back to Ida by Enter.
    const std::string other = app->profiles.Current() == "Ida" ? "profile_button_1" : "profile_button_2";
    dialogs().profile.Show();
    Wait();
    const Point slot = MiddleOf(game(), "dialog_" + other);
    // No wait may come between the two clicks, or they would not count as a double click.
    // PressControl can't be used here for that reason.
    BotPointer(game()).BotMouseClick(slot);
    by_key ? PressKey(game(), kEnter) : BotPointer(game()).BotMouseClick(slot);
    Wait();
    EXPECT_FALSE(dialogs().profile.IsShown());
    EXPECT_EQ(app->profiles.Current(), by_key ? "Ida" : "Player");
  }
  dialogs().profile.Show();
  Wait();
  PressControl("profile_button_1");
  play();
  EXPECT_EQ(game().record.GetGameMode(), GameMode::Casual);
  EXPECT_TRUE(has_done("get_keyg1"));

  leave();
  PressControl("profile_button_right");  // deletes the one who was playing
  PressControl("common_button_left");
  EXPECT_EQ(app->profiles.Current(), "Ida");
  play();
  EXPECT_FALSE(has_done("get_keyg1"));
  // Starts again from what was saved: the deleted player must not come back, and Ida's mode must
  // have been kept.
  Start();
  EXPECT_EQ(app->profiles.Names(), std::vector<std::string>{"Ida"});
  EXPECT_EQ(game().record.GetGameMode(), GameMode::Hardcore);
}

TEST_F(DialogsTest, TheLastPlayerIsFollowedByANewOne) {
  Begin();
  dialogs().profile.Show();
  Wait();
  PressControl("profile_button_right");
  PressControl("common_button_left");
  EXPECT_EQ(app->profiles.Names().size(), 0u);
  // Escape must not close the dialog while there is no player. Backspace empties the suggested
  // name, Enter is then refused, and the last Escape closes that message, so the dialog for the
  // name is on top again.
  for (const int key : {kEscape, kBackspace, kEnter, kEscape}) {  // no name, and no way round it
    PressKey(game(), key);
    Wait();
  }
  ASSERT_TRUE(dialogs().addprofile.IsTop());
  Type(game(), "Mia");
  PressControl("addprofile_button_center");
  EXPECT_TRUE(dialogs().profile.IsTop());
  EXPECT_EQ(app->profiles.Current(), "Mia");
  EXPECT_EQ(game().scene["txt_dialog_profile_button_1"]->text.words, "Mia");
}

// On a disk that can't be written, everybody plays all the same, and is kept as soon as there is room.
TEST_F(DialogsTest, WhoeverCantBeSavedIsToldOnceAndPlays) {
  const std::string saves = folder.path() + "/saves";
  // A plain file takes the place of the folder, so nothing can be saved beneath it.
  std::ofstream(saves) << "in the way";
  Options options = Headless(saves);
  options.config.Set("ask_name", "1");
  options.config.Set("tutorial", "0");
  app = std::make_unique<App>(options);
  Wait();
  Type(game(), "Ilse");
  PressKey(game(), kEnter);
  Wait();
  EXPECT_EQ(game().scene["txt_dialog_system_title"]->text.id, "str_dialog_system_notkept_title");
  const auto agree = [this] { PressControl("system_button_center"); };
  // Both keys and the first click come too soon after the notice appeared and must not close it.
  // The click's own wait then gives it the time it needs, and the second click is accepted.
  PressKey(game(), kEscape);
  PressKey(game(), kEnter);
  agree();
  EXPECT_TRUE(dialogs().system.IsTop()) << "nobody can have read it";
  agree();
  EXPECT_FALSE(dialogs().system.IsShown());
  PressControl("gamemode_button_center");
  app->SwitchIfAsked();
  Run(2);
  EXPECT_TRUE(game().interface.window_stack.IsEmpty());
  EXPECT_EQ(app->Players(), std::vector<std::string>{"Ilse"});
  EXPECT_FALSE(app->IsSaved());
  game().complete("get_keyg1");
  app->SaveRecord();
  // This save fails like the one before, but the player already knows, so no new notice may be
  // left.
  EXPECT_EQ(app->notice, "") << "that was told";
  dialogs().addprofile.Show("add");
  Wait();
  Type(game(), "Otto");
  PressKey(game(), kEnter);
  Wait();
  // Ilse exists only in this run, so going over to Otto would lose her. The question has to come
  // first, and declining it must leave her as the only player.
  EXPECT_EQ(game().scene["txt_dialog_common"]->text.id, "str_dialog_common_loseguest");
  PressControl("common_button_right");
  PressKey(game(), kEscape);
  Wait();
  EXPECT_EQ(app->Players(), std::vector<std::string>{"Ilse"});

  // With a real folder in place the next save must catch up on everything, including the progress
  // made while nothing could be written.
  std::filesystem::remove(saves);
  std::filesystem::create_directory(saves);
  app->SaveRecord();
  EXPECT_TRUE(app->IsSaved());
  // The app is gone before the folder is read, so what is found there comes from the disk and not
  // from a game in memory.
  app.reset();
  const auto kept = ProfileStore(saves).Load(Record::IsSound).record;
  ASSERT_TRUE(kept);
  EXPECT_EQ(kept->at("progress").at("std").at("get_keyg1").at("done"), 1);
}

TEST_F(DialogsTest, AFirstPlayerIsAskedForNameAndMode) {
  begins_in_attic = false;
  // The settings are read when the app starts, so they have to be filled in before Start.
  settings["ask_name"] = "1";
  Start();
  Run(3);
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "") << "the story waits";
  // Escape must not get round the question for the name; the typing after it still has to reach
  // the field.
  PressKey(game(), kEscape);
  Wait();
  Type(game(), "Ilse");
  PressKey(game(), kEnter);
  Wait();
  PressControl("gamemode_advanced_check");
  PressControl("gamemode_button_center");
  app->SwitchIfAsked();
  Run(2);
  EXPECT_EQ(app->profiles.Names(), std::vector<std::string>{"Ilse"});
  EXPECT_EQ(game().record.GetGameMode(), GameMode::Advanced);
  EXPECT_TRUE(game().interface.window_stack.IsEmpty());
  EXPECT_EQ(game().interface.dialog_video.GetDialogVideoActive(), "vid_attic1_intro1");
}

TEST_F(DialogsTest, AFirstPlayerBeginsWhereTheGameWasStarted) {
  begins_in_attic = false;
  start = "levelext";
  settings["ask_name"] = "1";
  Start();
  Run(3);
  // Nothing is typed, so the suggested name is taken. The new game has to open in the chapter
  // given by start and not in the usual first one.
  PressControl("addprofile_button_center");
  PressControl("gamemode_button_center");
  app->SwitchIfAsked();
  EXPECT_EQ(game().chapter.name, "levelext");
}

// Tasks on the map have a test of their own.
TEST_F(DialogsTest, EachModeAndEachCustomSwitchDoesWhatItSays) {
  settings["tutorial"] = "1";
  Begin();
  game().scene.Make("gho_attic1_stand_in", Kind::Plain, "obj_attic1_gates");  // the real search is done
  const auto is_visible = [](const char* object) {
    return [object](Game& made) { return made.scene[object]->visible; };
  };
  // The blank at the end lets another mode be added as a word of its own. The modes are looked up
  // with find, which works as long as no mode's name is part of another's.
  const std::string kEasier = "casual advanced custom ";
  // Each switch is tried out through the game itself, not by reading back a setting. A check may
  // show something on the screen, so it has to clear that away or leave it to the wait that
  // follows.
  const struct {
    const char* name;
    std::string modes;  // that have it
    std::function<bool(Game&)> helps;
  } switches[] = {
      {"hint", kEasier, [](Game& made) { return MayHelp(made, "hint", "hnt_", true); }},
      {"skip", kEasier, [](Game& made) { return MayHelp(made, "skip", "str_skip_", true); }},
      {"cursor", kEasier,
       [](Game& made) {
         // Starts from the default cursor, so that a loupe left by an earlier check can't pass for
         // a new one.
         made.scene.SetCursor(CURSOR_DEFAULT);
         SetCursor(made, CURSOR_LOUPE);
         return made.scene.cursor() == CURSOR_LOUPE;
       }},
      {"plus_inv", kEasier, is_visible("inv_bar1_plus")},
      {"sparkle_area", kEasier + "hardcore", is_visible("gzz_attic1_boxes1")},
      {"sparkle_ho", kEasier + "hardcore", is_visible("gho_attic1_stand_in")},
      {"tutorial", "casual custom",
       [](Game& made) { return made.story.tutorials.TutorialShow("tutorial_page_1"); }},
      {"text", kEasier,
       [](Game& made) {
         ShowBbt(made, "bbt_map_disabled");
         const bool is_shown = made.interface.blackbartext.IsShown();
         made.interface.blackbartext.Hide();
         return is_shown;
       }},
  };
  const auto choose = [this](const char* mode) {
    dialogs().gamemode.Show("options");
    Wait();
    PressControl(std::string("gamemode_") + mode + "_check");
    // Ticking the custom mode opens a second dialog over the first. It must be accepted before the
    // button beneath can be reached.
    if (dialogs().gamemode_custom.IsTop()) PressControl("gamemode_custom_button_center");
    PressControl("gamemode_button_left");
  };
  // Custom has to come last, because the loop after this one goes on in that mode. In hardcore,
  // for example, "hint" must not help, but "sparkle_area" must still be visible.
  for (const char* mode : {"hardcore", "advanced", "casual", "custom"}) {
    choose(mode);
    for (const auto& [name, modes, helps] : switches) {
      EXPECT_EQ(helps(game()), modes.find(mode) != std::string::npos) << name << " in " << mode;
      Wait();
    }
  }
  for (const auto& [name, modes, helps] : switches) {
    // The custom mode has all of these switches on at first, as the loop above has shown. So the
    // first press turns a switch off and the second turns it on again, which leaves the others
    // undisturbed.
    for (const bool expected : {false, true}) {
      dialogs().gamemode_custom.Show();
      Wait();
      PressControl(std::string("gamemode_custom_") + name + "_check");
      PressControl("gamemode_custom_button_center");
      EXPECT_EQ(helps(game()), expected) << name;
      Wait();
    }
  }
}

TEST_F(DialogsTest, OnlyItsButtonRefusesATickedMode) {
  Begin();
  dialogs().options.Show("game");
  const auto tick = [this](const char* mode) {
    dialogs().gamemode.Show("options");
    Wait();
    PressControl(std::string("gamemode_") + mode + "_check");
  };
  tick("hardcore");
  // Leaving with Escape keeps the ticked mode. Only the right button, used further down, goes back
  // to the mode from before.
  PressKey(game(), kEscape);
  Wait();
  EXPECT_EQ(game().record.GetGameMode(), GameMode::Hardcore);
  tick("casual");
  PressControl("gamemode_button_right");
  EXPECT_EQ(game().record.GetGameMode(), GameMode::Hardcore);
}

TEST_F(DialogsTest, OptionsHoldAtOnceAndAtTheNextStart) {
  Begin();
  std::string refused;
  // Stands in for the screen and fails for the setting named in refused. It holds a reference, so
  // filling in the name later is enough to make the next change fail.
  app->settings.SetScreen([&](const std::string& name, double) { return name != refused; });
  // Both points are given in the track's own coordinates and turned into layout ones. The move
  // ends 40 units off the line and the pointer then leaves the window before it is let go, and the
  // slider must hold its value through all of it.
  const auto slide = [this](const std::string& slider, float from, float to) {
    const Object& track = *game().scene.Find("dialog_options_" + slider + "_scroll");
    BotPointer bot(game());
    bot.BotMouseDown(game().scene.ToLayout(track, {from, 0}));
    bot.BotMouseMove(game().scene.ToLayout(track, {to, 40}));
    bot.BotMouseLeave();
    Run(0.1);
    game().scene.PointerRelease();
  };
  game().messages.Send("Event_ButtonMenu_Click");
  Wait();
  slide("mus", 50, 0);
  slide("gamma", 0, 500);
  PressControl("options_widescreen_check");
  EXPECT_NEAR(app->audio->Volume(AudioOutput::Soundtrack), 0.5, 0.01);
  refused = "fullscreen";
  PressControl("options_fullscreen_check");
  EXPECT_TRUE(dialogs().togglescreen.IsTop());
  PressControl("togglescreen_button_center");
  // The screen refused, so after the message the tick must be gone again, and the next start must
  // not find fullscreen switched on.
  EXPECT_EQ(game().scene["spr_dialog_options_fullscreen_check_light"]->opacity, 0);
  PressControl("options_button_right");

  Start();
  EXPECT_NEAR(app->audio->Volume(AudioOutput::Soundtrack), 0.5, 0.01);
  EXPECT_EQ(app->settings.Get("gamma"), 1.5);
  EXPECT_FALSE(app->settings.Is("widescreen"));
  EXPECT_FALSE(app->settings.Is("fullscreen"));

  // What the command line says holds for one run, unless the player changes it there.
  settings = {{"gamma", "0.7"}, {"widescreen", "1"}, {"mus", "0"}};
  Start();
  EXPECT_EQ(app->settings.Get("gamma"), 0.7);
  // Of the three values from the command line only this one is changed by the player. After the
  // next start mus is therefore 0.2, while gamma is back at the saved 1.5 and widescreen is off
  // again.
  app->settings.Set("mus", 0.2);
  app->settings.Save();
  settings.clear();
  Start();
  EXPECT_EQ(app->settings.Get("gamma"), 1.5);
  EXPECT_FALSE(app->settings.Is("widescreen"));
  EXPECT_EQ(app->settings.Get("mus"), 0.2);
}

TEST_F(DialogsTest, PhonesAreOfferedWhatTheyHave) {
  for (const bool is_phone : {false, true}) {
    settings["platform"] = is_phone ? "android" : "linux";
    Start();
    dialogs().options.Show("menu");
    Wait();
    for (const char* screen : {"fullscreen", "widescreen", "cursor"}) {
      const Object& check = *game().scene.Find("dialog_options_" + std::string(screen) + "_check");
      // The object exists on both platforms, as Find is dereferenced without a check. What a phone
      // lacks is the handler, so the control is there but can't be pressed.
      EXPECT_EQ(bool(check.on.press), !is_phone) << screen;
    }
    EXPECT_EQ(app->settings.Is("perfmode"), is_phone) << "slow until the player says otherwise";
    // A phone has no Escape key to speak of, so the text must not name one.
    EXPECT_EQ(app->strings[game().scene["txt_int_dialog_video_skip"]->text.id],
              is_phone ? "Skip" : "Skip (Esc)");
  }
}
