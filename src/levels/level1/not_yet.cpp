#include "levels/level1/level1.h"
#include "runtime/log.h"
#include "shell/game.h"
#include "story/remarks.h"

// What the attic's story needs and the game doesn't have yet. It is passed over here and nowhere else, so
// that the room can be played through: each entry goes when the real thing comes.

// The search in the doll's house: its reward is handed over.
void StartDollhouseSearch(Game& game) { game.complete("win_dollhouse1ho"); }

// The search for the keepsakes: Anna has them when she comes back to the attic.
void GoToMemories(Game& game) {
  game.complete("opn_homemory1");
  game.complete("win_homemory1");
  game.rooms.GotoRoom("rm_attic1");
}

// The street: the way out is found, and Anna stays for now.
void GoToStreet(Game& game) {
  game.rooms.GotoRoom("rm_attic1");
  ShowBbt(game, "bbt_attic1_street_later");
}

void AddNotYet(Game& game) {
  Inventory& bag = game.interface.inventory;
  game.events.AddSubscriber("win_dollhouse1ho", [&bag] { bag.AddObject("inv_smokerbody1"); });

  game.scene["grm_attic1_street1"].OnPress([&game] { ShowBbt(game, "bbt_attic1_street_later"); });
}
