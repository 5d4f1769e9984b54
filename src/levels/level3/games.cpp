/*
 * Enters chapter 3's duel, spell book and labyrinth with the game.
 */
#include "levels/level3/games.h"

#include "levels/level3/level3.h"

void AddGames3(Game& game) {
  AddDuel(game);
  AddSpellBook(game);
  AddLabyrinth(game);
}
