#include "levels/level1/level1.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/remarks.h"

// What the story needs and the game doesn't have yet. It is passed over here and nowhere else, so that the
// rooms can be played through: each entry goes when the real thing comes.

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

void AddNotYet(Game& game) { AddDoorstep(game, "grm_museum1_mysteryroom1", {}); }
