/*
 * Leads from a player's record into a chapter and out again, whether or not there is a chapter
 * named "menu". StartGame saves the choice before it asks for the chapter, and its gamestart mark
 * later lets PlayAsCurrentProfile go on without the question for the mode.
 */
#include "shell/main_menu.h"

#include "runtime/log.h"
#include "shell/app.h"
#include "shell/chapter.h"
#include "shell/game.h"

void StartGame(Game& game, const std::string& type) {
  Json& common = game.record.Common(type);
  game.record.kx_global["currentprogress"] = type;
  common["gamestart"] = true;
  game.app.SaveRecord();
  const std::string chapter = common["chapter"];
  // What is still under way here must not get into the record: it may be another player's by now.
  if (FindChapter(chapter)) game.scene.PauseAllBut("int_window");
  game.LevelSwitch(chapter);
}

bool HasMenu() { return FindChapter("menu") != nullptr; }

void GotoMenu(Game& game) {
  // LevelSwitch saves as well, but the way through the quit dialog doesn't pass it.
  game.SaveInterface();
  if (HasMenu()) return game.LevelSwitch("menu");
  Log("there is no main menu yet: the player may leave the game or stay");
  game.interface.dialogs.common.Ask("quit", [&game] { game.app.Quit(); });
}

void PlayAsCurrentProfile(Game& game) {
  if (HasMenu()) return;
  Log("there is no main menu yet: the game of " + game.app.profiles.Current() + " begins");
  const std::string type = game.record.current_type();
  if (game.record.Common(type).value("gamestart", false)) {
    StartGame(game, type);
  } else {
    game.interface.dialogs.gamemode.Show("newgame");
  }
}
