#include "interface/cursors.h"
#include "levels/level1/level1.h"
#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/menu_ways.h"

// The end of the chapter. It has a dark room of its own: whoever is sent there is sent on to chapter 2.

// Until there is a chapter 2, the player is told here, and the story waits for it in the menu.
static void StartChapter2(Game& game) {
  if (FindChapter("level2")) return game.LevelSwitch("level2");
  if (game.rooms.GetCurrentRoom() != "rm_demo") return game.rooms.GotoRoom("rm_demo", true);
  game.app.SaveRecord();
  game.interface.dialogs.common.Ask("nextchapter", [&game] { GotoMenu(game); });
}

void EndChapter1(Game& game) {
  Json& common = game.record.Common(game.record.current_type());
  common["chapter"] = "level2";
  common["currentroom"] = "rm_livingroom2";
  StartChapter2(game);
}

void AddEnd(Game& game) {
  const std::string room = "rm_demo";
  game.rooms.Load(room);
  Module& module = game.modules[room];
  module.pre_open += [&game] {
    game.interface.InterfaceSetVisible(false);
    game.scene["spr_demo_collectors"].Visible(game.app.config.Is("collectors"));
  };
  module.open += [&game] {
    game.Lock(false);
    game.scene.SetCursor(CURSOR_DEFAULT);
    Json& common = game.record.Common(game.record.current_type());
    if (common["chapter"] != "level2") common["currentroom"] = "";  // it begins where it always does
    common["chapter"] = "level2";
    StartChapter2(game);
  };
  module.close += [&game] { game.interface.InterfaceSetVisible(true); };
}
