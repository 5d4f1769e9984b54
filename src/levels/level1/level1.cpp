#include "levels/level1/level1.h"

#include "levels/menu/menu.h"
#include "shell/game.h"

namespace {

void Init(Game& game) {
  AddMemories(game);
  AddSearches(game);
  game.story.stage.Add(attic1());
  game.modules["rm_attic1"].close = [&game] { game.port.ReportStep("start_second_location", 46); };
  game.story.stage.Add(street1());
  game.story.stage.Add(theaterhall1());
  game.story.stage.Add(museum1());
  game.story.stage.Add(featshall1());
  game.story.stage.Add(mysteryroom1());
  game.story.stage.Add(openables1());
  game.story.tutorials.Add(tutorial_pages1);
  AddBoxes(game);
  AddCashier(game);
  AddVan(game);
  AddArtists(game);
  AddKeypad(game);
  AddTown(game);
  AddTravelMap(game);
  AddMovement(game);
  BindWall(game);
  BindStatue(game);
  AddEnd(game);
  AddSharedRooms(game);
  for (const ProgressRow& row : walkthrough1) {
    game.progress_names.push_back(row.place.empty() ? game.story.stage.MakeRow(row.event) : row);
  }
  game.progress_names = InOrderOfNeed(game.progress_names);
}

}  // namespace

const Chapter level1{"level1", "std", "rm_attic1", Init, {}, &milestones1};
