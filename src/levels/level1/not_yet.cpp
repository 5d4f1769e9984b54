#include "levels/level1/level1.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/main_menu.h"
#include "shell/names.h"
#include "story/gates.h"
#include "story/remarks.h"

// What the story needs and the game doesn't have yet. It is passed over here and nowhere else, so that the
// rooms can be played through: each entry goes when the real thing comes.

// Chapter 2: in the dark room at the end the player is told, and the story waits for it in the menu.
void StartChapter2(Game& game) {
  if (FindChapter("level2")) return game.LevelSwitch("level2");
  if (game.rooms.GetCurrentRoom() != "rm_demo") return game.rooms.GotoRoom("rm_demo", true);
  game.app.SaveRecord();
  game.interface.dialogs.common.Ask("nextchapter", [&game] { GotoMenu(game); });
}

// A room behind a gate: it can't be entered, but what others need from it lies on the doorstep. Each press
// takes one thing.
static void AddDoorstep(Game& game, const std::string& gate, const std::vector<std::string>& items) {
  for (const std::string& item : items) {
    HintRecord& record = game.story.stage.hint["get_" + item];
    record.type = "click";
    record.room = "rm_" + GetObjectPrefix(GetObjectName(gate));
    record.clk_obj = gate;
    game.events.AddSubscriber("get_" + item,
                              [&game, item] { game.interface.inventory.AddObject("inv_" + item); });
  }
  game.scene[gate].OnPress([&game, items] {
    for (const std::string& item : items) {
      if (game.progress.IsEventDone("get_" + item)) continue;
      game.complete("get_" + item);
      return ShowBbt(game, "bbt_doorstep_later");
    }
    ShowBbt(game, "bbt_gate_later");
  });
}

// The instruments lay themselves into their cases.
static void AddMusic(Game& game) {
  HintRecord& record = game.story.stage.hint["win_homusic1"];
  record.type = "click";
  record.room = "rm_theaterhall1";
  record.clk_obj = "gho_theaterhall1_homusic1";
  game.events.AddSubscriber("win_homusic1", [&game] { game.interface.inventory.AddObject("inv_cane1"); });
  game.scene[record.clk_obj].OnPress([&game] {
    game.complete("win_homusic1");
    GotoRm(game, "theaterhall1");
  });
}

void AddNotYet(Game& game) {
  AddDoorstep(game, "gho_featshall1_hoalexandra1", {"portrait1"});
  AddMusic(game);
}
