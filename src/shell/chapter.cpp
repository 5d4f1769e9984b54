#include "shell/chapter.h"

#include "levels/level1/level1.h"
#include "levels/level2/level2.h"
#include "levels/level3/level3.h"
#include "levels/levelext/levelext.h"
#include "levels/menu/menu.h"

// The chapters of the game. Whoever adds one names it here.
static const std::vector<const Chapter*> kChapters{&menu, &level1, &level2, &level3, &levelext};

const Chapter* FindChapter(const std::string& name) {
  for (const Chapter* chapter : kChapters) {
    if (chapter->name == name) return chapter;
  }
  return nullptr;
}

std::vector<std::string> ChapterNames() {
  std::vector<std::string> names;
  for (const Chapter* chapter : kChapters) names.push_back(chapter->name);
  return names;
}
