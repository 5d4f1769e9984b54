#include "levels/menu/menu.h"

#include "shell/app.h"
#include "shell/game.h"

void AddSharedRooms(Game& game) {
  AddCredits(game);
  if (!game.app.config.Is("collectors")) return;
  AddCollectibles(game);
  AddAchievements(game);
  AddScreensavers(game);
}

static void Init(Game& game) {
  AddIntro(game);
  AddMainMenu(game);
  AddExtras(game);
  AddSharedRooms(game);
}

const Chapter menu{"menu", "", "rm_intro", Init, {}};
