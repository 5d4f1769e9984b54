#include "levels/level2/level2.h"

#include "levels/menu/menu.h"
#include "shell/game.h"

static void Init(Game& game) {
  AddSearches2(game);
  game.story.stage.Add(livingroom2());
  game.story.stage.Add(trophyroom2());
  game.story.stage.Add(townsquare2());
  game.story.stage.Add(performanceplace2());
  game.story.stage.Add(hinterland2());
  game.story.stage.Add(workshop2());
  game.story.stage.Add(openables2());
  AddGames2(game);
  AddSharedRooms(game);
  game.progress_names.push_back({"opn_livingroom2", "rm_livingroom2", {}});
  game.progress_names.push_back({"opn_trophyroom2", "rm_trophyroom2", {}});
  game.progress_names.push_back({"opn_townsquare2", "rm_townsquare2", {}});
  game.progress_names.push_back({"opn_performanceplace2", "rm_performanceplace2", {}});
  game.progress_names.push_back({"opn_hinterland2", "rm_hinterland2", {}});
  game.progress_names.push_back({"opn_workshop2", "rm_workshop2", {}});
}

const Chapter level2{"level2", "std", "rm_livingroom2", Init, {}};
