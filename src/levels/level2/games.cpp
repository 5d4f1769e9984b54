/*
 * Adds five of the chapter's mini-games to the game passed in.
 */
#include "levels/level2/games.h"

#include "levels/level2/level2.h"

void AddGames2(Game& game) {
  AddCarousel(game);
  AddFans(game);
  AddFight(game);
  AddTeaCorner(game);
  AddArmory(game);
}
