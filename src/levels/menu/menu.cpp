/*
 * Lists what the front end is built from, and adds the rooms shared by chapters: credits
 * everywhere, the diary for "std", the rest for collectors.
 */
#include "levels/menu/menu.h"

#include "shell/app.h"
#include "shell/game.h"

void AddSharedRooms(Game& game) {
  AddCredits(game);
  if (game.chapter.type == "std") AddDiary(game);
  if (!game.app.config.Is("collectors")) return;
  AddCollectibles(game);
  AddAchievements(game);
  AddScreensavers(game);
}

const Chapter menu{.name = "menu",
                   .start_room = "rm_menu",
                   .scenes = {AddIntro, AddMainMenu, AddExtras, AddMoreGames, AddSequel, AddSharedRooms}};
