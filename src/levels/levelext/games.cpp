/*
 * Readies four mini-games by calling their Add functions in turn.
 */
#include "levels/levelext/games.h"

#include "levels/levelext/levelext.h"

void AddGames4(Game& game) {
  AddKeys(game);
  AddShooting(game);
  AddUniverse(game);
  AddWay(game);
}
