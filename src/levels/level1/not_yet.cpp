#include "levels/level1/level1.h"
#include "runtime/log.h"
#include "shell/game.h"
#include "story/remarks.h"

// What the story needs and the game doesn't have yet. It is passed over here and nowhere else, so that the
// rooms can be played through: each entry goes when the real thing comes.

// The playbill of the eight players: it is put in order by itself, and the theatre's doors open.
void StartArtists(Game& game) {
  game.complete("win_mgartists1");
  ShowBbt(game, "bbt_street1_mgartists1_later");
}

// A room behind a gate: it can't be entered, but what the street needs from it lies on the doorstep.
static void AddDoorstep(Game& game, const std::string& gate, const std::string& item) {
  const std::string event = "get_" + item;
  HintRecord& record = game.story.stage.hint[event];
  record.type = "click";
  record.room = "rm_street1";
  record.clk_obj = gate;
  game.events.AddSubscriber(event, [&game, item] { game.interface.inventory.AddObject("inv_" + item); });
  game.scene[gate].OnPress([&game, event, item] {
    const bool is_taken = game.progress.IsEventDone(event);
    if (!is_taken) game.complete(event);
    ShowBbt(game, is_taken ? "bbt_street1_gate_later" : "bbt_street1_" + item + "_later");
  });
}

void AddNotYet(Game& game) {
  game.scene["gmg_street1_mgartists1"].OnPress([&game] { StartArtists(game); });
  AddDoorstep(game, "grm_street1_theaterhall1", "pass1");  // a gift in the theatre
  AddDoorstep(game, "grm_street1_museum1", "parchment1");  // lies in the museum
}
