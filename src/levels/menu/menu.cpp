#include "levels/menu/menu.h"

static void Init(Game& game) {
  AddIntro(game);
  AddMainMenu(game);
  AddExtras(game);
  AddCredits(game);
  AddCollectibles(game);
  AddAchievements(game);
  AddScreensavers(game);
}

const Chapter menu{"menu", "", "rm_intro", Init, {}};
