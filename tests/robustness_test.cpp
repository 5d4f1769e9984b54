#include <random>

#include "room_player.h"

// Somebody who presses everything, everywhere, while it still moves.
class RobustnessTest : public RoomPlayer {
 protected:
  void Step(double seconds) {
    game().scene.Advance(seconds);
    app->SwitchIfAsked();
    if (game().chapter.name != "level1") {  // the menu was among the things that were pressed
      app->AskForChapter("level1");
      app->SwitchIfAsked();
    }
  }
  void Key(int key) { game().messages.Send("Application_Key", {{"key", key}}); }

  // Open something, as some part of the game might.
  void OpenSomething(std::mt19937& random) {
    Interface& interface = game().interface;
    Dialogs& dialogs = interface.dialogs;
    const std::function<void()> ways[] = {
        [&] { dialogs.options.Show("game"); },
        [&] { dialogs.profile.Show(); },
        [&] { dialogs.addprofile.Show("add"); },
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
        [&] { game().story.tutorials.TutorialShow("tutorial_task"); },
        [&] { game().story.achievements.GiveAchiev("mg_one_min"); },
        [&] { game().zones.GotoSubRoom("zz_secretaire1"); },
        [&] { game().zones.CloseSubRoom(); },
        [&] { Key(27); },
        [&] {
          game().messages.Send("Event_ButtonHint_Click", {{"hint_state", true}});
        },
    };
    ways[random() % std::size(ways)]();
  }

  void DoAnything(std::mt19937& random) {
    const auto within = [&random](int size) { return float(random() % unsigned(size)); };
    const Point at{within(1024), within(768)};
    switch (random() % 6) {
      case 0:
        return OpenSomething(random);
      case 1:
        return Key(random() % 4 == 0 ? 13 : 27);
      case 2:
        return game().scene.PointerMove(at);
      case 3:
        return game().interface.pause.Hide();
      default:
        game().scene.PointerMove(at);
        game().scene.PointerPress();
        if (random() % 3 == 0) Step(0.1);
        game().scene.PointerRelease();
    }
  }

  // Close whatever is open, until the way is free.
  void ComeToRest() {
    game().interface.pause.Hide();
    for (int presses = 0; presses < 40; ++presses) {
      Run(1);
      Step(0);
      if (game().scene.dragged()) {
        game().scene.PointerMove({5, 5});
        game().scene.PointerPress();
        continue;
      }
      const bool was_free = game().interface.window_stack.IsEmpty();
      Key(27);
      if (was_free && game().interface.dialogs.options.IsShown()) break;
    }
    EXPECT_TRUE(game().interface.dialogs.options.IsShown()) << "where nothing is open, the options come";
    Key(27);
    Run(60);
  }
};

TEST_F(RobustnessTest, TheRoomAnswersAfterAnything) {
  settings["tutorial"] = "1";
  for (const std::uint32_t order : {1u, 2u, 3u, 4u, 5u}) {
    SCOPED_TRACE("order " + std::to_string(order));
    std::filesystem::remove_all(folder.path());
    StartIn("attic1", "get_bar1");
    Run(60);
    const std::size_t clocks = game().scene.Running().size();
    std::mt19937 random(order);
    for (int i = 0; i < 1500 && !HasFailure(); ++i) {
      DoAnything(random);
      Step(double(random() % 8) * 0.1);
    }
    ComeToRest();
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
    if (HasFailure()) return;
  }
}
