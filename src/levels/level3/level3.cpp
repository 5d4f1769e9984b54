#include "levels/level3/level3.h"

#include "levels/menu/menu.h"
#include "shell/game.h"

static void Init(Game& game) {
  AddSearches3(game);
  game.story.stage.Add(hut3());
  game.story.stage.Add(basement3());
  game.story.stage.Add(workshop3());
  game.story.stage.Add(privateplot3());
  game.story.stage.Add(barn3());
  game.story.stage.Add(dressingroom3());
  game.story.stage.Add(openables3());
  AddGames3(game);
  AddSharedRooms(game);
  game.progress_names.push_back({"opn_hut3", "rm_hut3", {}});
  game.progress_names.push_back({"opn_basement3", "rm_basement3", {}});
  game.progress_names.push_back({"opn_workshop3", "rm_workshop3", {}});
  game.progress_names.push_back({"opn_privateplot3", "rm_privateplot3", {}});
  game.progress_names.push_back({"opn_barn3", "rm_barn3", {}});
  game.progress_names.push_back({"opn_dressingroom3", "rm_dressingroom3", {}});
}

const Chapter level3{"level3", "std", "rm_hut3", Init, {}};
