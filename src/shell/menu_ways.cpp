/*
 * Carries the player between the menu, the stories, the galleries and the credits. A new story
 * goes from MenuPlay or RestartGame to the game mode dialog, or with freetoplay straight through
 * StartStory to StartGame, which saves the record and switches the chapter. Galleries and credits
 * are rooms of the running chapter and need no switch.
 */
#include "shell/menu_ways.h"

#include "runtime/json.h"
#include "shell/app.h"
#include "shell/chapter.h"
#include "shell/game.h"

void MenuPlay(Game& game) {
  const Json& story = game.record.Common("std");
  if (story.value("gamestart", false) || story.value("gamewin", false)) {
    return game.interface.dialogs.playchoice.Show();
  }
  // The dialog below is told "newgame" but no type, so the type is put into the record before it
  // opens.
  game.record.kx_global["currentprogress"] = "std";
  if (game.app.config.Is("freetoplay")) return StartStory(game, "std");
  game.interface.dialogs.gamemode.Show("newgame");
}

void StartGame(Game& game, const std::string& type) {
  Json& common = game.record.Common(type);
  const std::string chapter = common["chapter"];
  // Asked before anything is written: if the chapter isn't known, neither currentprogress nor
  // gamestart changes.
  if (!FindChapter(chapter)) return game.interface.dialogs.common.Ask("nextchapter");
  game.record.kx_global["currentprogress"] = type;
  common["gamestart"] = true;
  game.app.SaveRecord();
  // What is still under way here must not get into the record: it may be another player's by now.
  game.scene.PauseAllBut({"int_window"});
  game.LevelSwitch(chapter);
}

void StartStory(Game& game, const std::string& type) {
  // StartGame turns back at an unknown chapter, and then there is no start to report.
  if (FindChapter(game.record.Common(type)["chapter"])) game.port.Report("PlayDown");
  StartGame(game, type);
}

void RestartGame(Game& game, const std::string& type) {
  // A copy, since the reset works on the same entry whose former state it is given.
  const Json before = game.record.Common(type);
  game.record.ProgressReset(type, &before);
  game.record.kx_global["currentprogress"] = type;
  game.app.SaveRecord();
  game.messages.Send("Event_Player_Changed");
  game.interface.dialogs.playchoice.Refresh();
  if (game.app.config.Is("freetoplay")) return StartStory(game, type);
  game.interface.dialogs.gamemode.Show("newgame");
}

void GotoGallery(Game& game, const std::string& gallery) {
  const std::string& from = game.rooms.GetCurrentRoom();
  const auto module = game.modules.find(from);
  // From one gallery to the next, the way back stays the same.
  if (module == game.modules.end() || !module->second.is_gallery)
    game.record.kx_global["achievements"]["previous_room"] = from;
  game.rooms.GotoRoom("rm_" + gallery, true);
}

void GotoMenu(Game& game) { game.LevelSwitch("menu"); }

void GotoExtras(Game& game) {
  // LevelSwitch would do this, but it takes a name and so can't pass on the changed start room.
  game.SaveInterface();
  Chapter extras = *FindChapter("menu");
  extras.start_room = "rm_extra";
  game.app.AskFor(extras);
}

void GotoCredits(Game& game) {
  game.interface.deploy_inv.Hide();
  game.zones.CloseSubRoom();
  game.rooms.GotoRoom("rm_credits", true);
}
