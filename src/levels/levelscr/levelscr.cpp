/*
 * Describes the search as a chapter that starts in level1, with AddSearch to build it and the
 * stage events as records.
 */
#include "levels/levelscr/levelscr.h"

#include "shell/secret_record.h"

static story::Names Stages() {
  story::Names events;
  for (const SearchStage& stage : kSearchStages) events.push_back(stage.Event());
  return events;
}

const Chapter levelscr{
    .name = "levelscr",
    .type = "scr",
    .scenes = {AddSearch},
    .home = "level1",
    .places = kSearchPlaces,
    .records = Stages,
};
