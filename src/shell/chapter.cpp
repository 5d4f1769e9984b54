#include "shell/chapter.h"

#include "levels/level1/level1.h"
#include "levels/level2/level2.h"
#include "levels/level3/level3.h"
#include "levels/levelext/levelext.h"
#include "levels/menu/menu.h"
#include "shell/game.h"

// The chapters of the game. Whoever adds one names it here.
static std::vector<const Chapter*> chapters{&menu, &level1, &level2, &level3, &levelext};

const Chapter* FindChapter(const std::string& name) {
  for (const Chapter* chapter : chapters) {
    if (chapter->name == name) return chapter;
  }
  return nullptr;
}

void AddChapter(const Chapter& chapter) { chapters.push_back(&chapter); }

void BuildChapter(Game& game) {
  const Chapter& chapter = game.chapter;
  for (const auto make : chapter.rooms) game.story.stage.Add(make());
  if (chapter.openables) game.story.stage.Add(chapter.openables());
  if (chapter.calls) game.story.stage.Add(chapter.calls());
  for (const auto& add : chapter.scenes) add(game);
  if (!chapter.rooms.empty()) AddSharedRooms(game);
  if (chapter.walkthrough) game.story.stage.Arrange(chapter.walkthrough());
}

std::vector<std::string> ChapterNames() {
  std::vector<std::string> names;
  for (const Chapter* chapter : chapters) names.push_back(chapter->name);
  return names;
}
