#pragma once
#include "bot/developer.h"
#include "game_fixture.h"

// Plays the modes after the story, which lead from one game into the next.
class ModePlayer : public GameTest {
 protected:
  ModePlayer() { settings["bot.start"] = "1", settings["bot.allow_skip"] = "false"; }

  void Pass(double seconds) {
    for (double left = seconds; left > 0; left -= 0.05) {
      game().scene.Advance(0.05);
      app->SwitchIfAsked();
    }
  }
  void Press(const std::string& object) {
    ASSERT_TRUE(BotPointer(game()).BotTryObjClick(object)) << object;
    Pass(2.5);
  }
  // The automatic player plays for that long, or until nothing is left to do. True when it did all of it.
  bool Play(double seconds) {
    Developer player(*app);
    for (double left = seconds; !app->has_quit() && left > 0; left -= 0.05) {
      game().scene.Advance(0.05);
      player.Advance(0.05);
      app->SwitchIfAsked();
    }
    return player.Report();
  }
};
