#include "levels/levelext/levelext.h"

#include "levels/menu/menu.h"
#include "shell/game.h"

static void Init(Game& game) {
  AddSearches4(game);
  game.story.stage.Add(facade4());
  game.story.stage.Add(auditorium4());
  game.story.stage.Add(office4());
  game.story.stage.Add(lane4());
  game.story.stage.Add(storage4());
  game.story.stage.Add(den4());
  game.story.stage.Add(yard4());
  game.story.stage.Add(house4());
  game.story.stage.Add(apartment4());
  game.story.stage.Add(openables4());
  AddGames4(game);
  AddSharedRooms(game);
  game.progress_names.push_back({"opn_facade4", "rm_facade4", {}});
  game.progress_names.push_back({"opn_auditorium4", "rm_auditorium4", {}});
  game.progress_names.push_back({"opn_office4", "rm_office4", {}});
  game.progress_names.push_back({"opn_lane4", "rm_lane4", {}});
  game.progress_names.push_back({"opn_storage4", "rm_storage4", {}});
  game.progress_names.push_back({"opn_den4", "rm_den4", {}});
  game.progress_names.push_back({"opn_yard4", "rm_yard4", {}});
  game.progress_names.push_back({"opn_house4", "rm_house4", {}});
  game.progress_names.push_back({"opn_apartment4", "rm_apartment4", {}});
}

const Chapter levelext{"levelext", "ext", "rm_facade4", Init, {}};
