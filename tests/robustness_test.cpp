/*
 * Acts at random on a chapter and on the menu, then requires the game to come to rest and still
 * answer. In both tests DoAnything draws an action, Step lets time pass and leads back to the
 * start chapter, and ComeToRest closes what is left open before the checks. A generator seeded
 * with the order's number makes the choices and is passed by reference, so adding or removing a
 * draw changes everything that follows in that order.
 */
#include <random>
#include <set>

#include "room_player.h"
#include "runtime/json.h"
#include "story/story_video.h"
#include "story/talk.h"

// Somebody who presses everything, everywhere, while it still moves.
class RobustnessTest : public RoomPlayer {
 protected:
  // Time passes first, since that may be what asks for another chapter. Step(0) is of use too: it
  // only carries out the switches.
  void Step(double seconds) {
    game().scene.Advance(seconds);
    app->SwitchIfAsked();
    if (game().chapter.name != start) {  // the way there was among the things that were pressed
      app->AskForChapter(start);
      app->SwitchIfAsked();
    }
  }
  void Key(int key) { game().messages.Send("Application_Key", {{"key", key}}); }

  // Open something, as some part of the game might.
  void OpenSomething(std::mt19937& random) {
    // Built anew for each draw, because the lists depend on how the game stands now.
    const std::vector<std::function<void()>> ways = game().IsMenu() ? WaysOfTheMenu() : WaysOfAChapter();
    ways[random() % ways.size()]();
  }

  std::vector<std::function<void()>> WaysOfTheMenu() {
    // The lambdas outlive this function. That works because `dialogs` is itself a reference, so
    // they reach the game's own dialogs; a local value captured this way would dangle.
    Dialogs& dialogs = game().interface.dialogs;
    // A way listed twice is drawn twice as often: the profile dialog has 2 chances in 11.
    return {
        [&] { dialogs.profile.Show(); },
        [&] { dialogs.profile.Show(); },
        [&] { dialogs.addprofile.Show("add"); },
        [&] { dialogs.options.Show("menu"); },
        [&] { dialogs.gamemode.Show("newgame"); },
        [&] { dialogs.playchoice.Show(); },
        [&] { dialogs.about.Show(); },
        [&] { dialogs.system.Tell("personaldata"); },
        [this] { game().rooms.GotoRoom("rm_extra"); },
        [this] { game().rooms.GotoRoom("rm_credits"); },
        [this] { game().interface.pause.Show(); },
    };
  }

  // The story waits for its turn.
  std::function<void()> IfFree(std::function<void()> begin) {
    // Judged when the list is built, not when the way is taken, so the chosen way has to run at
    // once, as OpenSomething does.
    const Interface& interface = game().interface;
    const bool is_free = !interface.IsLocked() && !game().rooms.IsSwitching() &&
                         interface.window_stack.IsEmpty() &&
                         interface.dialog_video.GetDialogVideoActive().empty();
    // A way that is not free becomes an empty one instead of being dropped, so the list keeps its
    // length and the same number still picks the same way.
    return is_free ? std::move(begin) : [] {};
  }

  std::vector<std::function<void()>> WaysOfAChapter() {
    Interface& interface = game().interface;
    Dialogs& dialogs = interface.dialogs;
    return {
        [&] { dialogs.options.Show("game"); },
        [this] { game().messages.Send("Event_ButtonMap_Click"); },
        [&] { interface.key_tasks.KeyTaskAdd("task_1_2"); },
        IfFree([&] { interface.deploy_inv.Show("inv_bar1"); }),
        IfFree([this] { PlayDialogVideo(game(), "vid_attic1_intro1", [](bool) {}); }),
        IfFree([this] {
          Talk(game(), "attic1", {.name = "corey1_1", .looks = {"grave", "kind"}});
        }),
        IfFree([this] {
          // The prize exists for this one showing: it is made before Show looks for its name, and
          // the callback deletes it.
          game().scene.Make("prize", Kind::Plain, "root").Size({40, 40});
          game().interface.dialog_ho.Show("prize", [this] { game().scene["prize"].Delete(); });
        }),
        [&] { dialogs.gamemode.Show("options"); },
        [&] { dialogs.gamemode_custom.Show(); },
        [&] { dialogs.togglescreen.Tell("widescreen"); },
        [&] { dialogs.common.Ask("reset"); },
        [&] { dialogs.common.Ask("emptyfield"); },
        [&] { interface.dialog.DialogShow("hnt_not_ready"); },
        [&] { interface.dialog_hint.DialogHintShow("rm_street1"); },
        [&] { interface.blackbartext.Show("bbt_attic1_get_postersnippet1"); },
        [&] { interface.popup.PopupShow("pop_attic1"); },
        [&] { interface.pause.Show(); },
        [this] { game().story.tutorials.TutorialShow("tutorial_task"); },
        [this] { game().story.achievements.GiveAchiev("mg_one_min"); },
        [this] { game().zones.GotoSubRoom("zz_secretaire1"); },
        [this] { game().zones.CloseSubRoom(); },
        [this] { Key(kEscape); },
        [this] {
          game().messages.Send("Event_ButtonHint_Click", {{"hint_state", true}});
        },
    };
  }

  // Anywhere, or where a window has something to press.
  Point AnyPlace(std::mt19937& random) {
    const std::vector<std::string> controls = Pressable(game().scene, "int_window_hub");
    // With controls to press, about one draw in four still goes anywhere. The braces fix the order
    // of the draws, x before y.
    if (controls.empty() || random() % 4 == 0) return {float(random() % 1024), float(random() % 768)};
    return MiddleOf(game(), controls[random() % controls.size()]);
  }

  void DoAnything(std::mt19937& random) {
    const Point at = AnyPlace(random);
    // The numbers 4 and 5 both fall to the default, so a full press comes twice as often as any
    // other action.
    switch (random() % 6) {
      case 0:
        return OpenSomething(random);
      case 1:
        return Key(random() % 4 == 0 ? kEnter : kEscape);
      case 2:
        return game().scene.PointerMove(at);
      case 3:
        return game().interface.pause.Hide();
      default:
        game().scene.PointerMove(at);
        game().scene.PointerPress();
        // The step may change the chapter between press and release, so game() is asked again for
        // the release.
        if (random() % 3 == 0) Step(0.1);
        game().scene.PointerRelease();
    }
  }

  // Close whatever is open, until the back key opens the `last` dialog.
  void ComeToRest(const Dialog& last) {
    game().interface.pause.Hide();
    // The limit turns a window that won't close into a failure instead of an endless loop.
    for (int presses = 0; presses < 40; ++presses) {
      Run(1);
      Step(0);
      if (app->profiles.Current().empty()) Key(kEnter);  // there has to be a player,
      if (game().interface.dialogs.gdpr.IsTop()) Press("dialog_gdpr_button_right");  // who agrees
      // While something is dragged, a press near the corner replaces the back key, and the turn
      // still counts towards the forty.
      if (game().scene.dragged()) {
        game().scene.PointerMove({5, 5});
        game().scene.PointerPress();
        continue;
      }
      // Taken before the key, because `last` may be open from the random presses. Only if nothing
      // was open before did this key open it.
      const bool was_free = game().interface.window_stack.IsEmpty();
      Key(kEscape);
      if (was_free && last.IsShown()) break;
    }
    EXPECT_TRUE(last.IsShown()) << "where nothing is open, the back key leads out";
    Key(kEscape);
    Run(100);  // the hint may need so long
  }
};

TEST_F(RobustnessTest, TheRoomAnswersAfterAnything) {
  settings["tutorial"] = "1";
  for (const std::uint32_t order : {1u, 2u, 3u}) {
    SCOPED_TRACE("order " + std::to_string(order));
    // Each order begins without what the one before it saved.
    std::filesystem::remove_all(folder.path());
    StartIn("attic1", "get_bar1");
    Run(60);
    // The measure for the end: once all is closed, no more clocks may run than in the untouched
    // room.
    const std::size_t clocks = game().scene.Running().size();
    std::mt19937 random(order);
    for (int i = 0; i < 1000 && !HasFailure(); ++i) {
      DoAnything(random);
      // From 0 to 0.7 seconds; at 0 the next action falls into the same moment.
      Step(double(random() % 8) * 0.1);
    }
    ComeToRest(game().interface.dialogs.options);
    EXPECT_FALSE(game().interface.IsLocked());
    EXPECT_TRUE(game().interface.window_stack.IsEmpty());
    EXPECT_FALSE(game().scene["obj_int_pause_pause"]->visible);
    EXPECT_LE(game().scene.Running().size(), clocks)
        << "a clock runs on: " << testing::PrintToString(game().scene.Running());
    if (game().rooms.GetCurrentRoom() != "rm_attic1") {
      game().rooms.GotoRoom("rm_attic1");
      Run(60);
    }
    game().zones.GotoSubRoom("zz_dollhouse1");
    Run(2);
    EXPECT_EQ(game().zones.GetCurrentSubRoom(), "zz_dollhouse1");
    Press("obj_int_frame_subroom_button");
    Run(2);
    EXPECT_EQ(game().zones.GetCurrentSubRoom(), "");
    // A failure stays with the test, so the next order's loop would end before its first action.
    if (HasFailure()) return;
  }
}

// Players come and go there, down to the last one.
TEST_F(RobustnessTest, TheMenuAnswersAfterAnything) {
  // Step leads back to the chapter named here, so it has to be set before the first one.
  start = "menu";
  settings["consent"] = "1";
  std::set<std::size_t> players;  // how many there were at a time
  for (const std::uint32_t order : {1u, 2u, 3u}) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    Start();
    game().rooms.GotoRoom("rm_menu");
    std::mt19937 random(order);
    for (int i = 0; i < 2000; ++i) {
      DoAnything(random);
      Step(double(random() % 8) * 0.1);
      players.insert(app->profiles.Names().size());
    }
    ComeToRest(game().interface.dialogs.common);
    EXPECT_FALSE(game().interface.IsLocked());
    EXPECT_TRUE(game().interface.window_stack.IsEmpty());
    EXPECT_FALSE(app->profiles.Current().empty());
    Press("menu_but_options");
    Run(1);
    EXPECT_TRUE(game().interface.dialogs.options.IsTop());
    if (HasFailure()) return;
  }
  // Counted over all three orders together: 0, 1, 2 and 3 players would do, so profiles must
  // really have been added and deleted.
  EXPECT_GE(players.size(), 4u) << testing::PrintToString(players);
  EXPECT_TRUE(players.contains(0)) << "the last one was never deleted";
}
