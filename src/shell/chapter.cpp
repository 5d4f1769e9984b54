/*
 * Keeps the list of chapters and turns a chapter's description into a filled stage. VisitTo
 * describes a visit to a single scene, Furnish fills such a visit up with the contents of its home
 * chapter, and BuildChapter puts into the game what the description holds. The list keeps
 * pointers, and its order decides which chapter a search finds first.
 */
#include "shell/chapter.h"

#include <algorithm>

#include "levels/level1/level1.h"
#include "levels/level2/level2.h"
#include "levels/level3/level3.h"
#include "levels/levelext/levelext.h"
#include "levels/levelscr/levelscr.h"
#include "levels/menu/menu.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/gates.h"

// The chapters of the game. Whoever adds one names it here.
static std::vector<const Chapter*> chapters{&menu,     &level1,   &level2,   &level3,
                                            &levelext, &levelscr, &levelexp, &levelrpl};

const Chapter* FindChapter(const std::string& name) {
  for (const Chapter* chapter : chapters) {
    if (chapter->name == name) return chapter;
  }
  return nullptr;
}

Chapter VisitTo(const std::string& scene, const Chapter& mode) {
  // A scene's last character is the number of its home: "mg_mgfan2" belongs to the chapter
  // numbered 2. The name must end in the number of a listed chapter.
  const auto home = std::find_if(chapters.begin(), chapters.end(), [&scene](const Chapter* chapter) {
    return chapter->number == scene.back();
  });
  return {.name = mode.name,
          .type = mode.type,
          .home = (*home)->name,
          .places = {scene},
          .records = mode.records};
}

Chapter Furnish(const Chapter& chapter) {
  if (!chapter.IsVisit()) return chapter;
  // Starts from a copy of the home chapter, so what is not replaced below, such as its rooms, is
  // the home's. The visit's own scenes come after the home's.
  Chapter visit = *FindChapter(chapter.home);
  visit.name = chapter.name;
  visit.type = chapter.type;
  visit.home = chapter.home;
  visit.places = chapter.places;
  visit.records = chapter.records;
  visit.scenes.insert(visit.scenes.end(), chapter.scenes.begin(), chapter.scenes.end());
  return visit;
}

// Only the address is kept, so the chapter must live as long as the list is used.
void AddChapter(const Chapter& chapter) { chapters.push_back(&chapter); }

void BuildChapter(Game& game) {
  const Chapter& chapter = game.chapter;
  for (const auto make : chapter.rooms) game.story.stage.Add(make());
  if (chapter.openables) game.story.stage.Add(chapter.openables());
  if (chapter.calls) game.story.stage.Add(chapter.calls());
  for (const auto& add : chapter.scenes) add(game);
  if (!chapter.rooms.empty()) AddSharedRooms(game);
  // Counts once the rooms, scenes and shared rooms have been added; what is added later would be
  // missed.
  game.story.stage.CountGivenPieces();
  if (chapter.walkthrough) game.story.walkthrough.Arrange(chapter.walkthrough());
  for (const std::string& place : chapter.places) {
    if (place.starts_with("rm_")) FitGates(game, GetObjectName(place));
  }
}

std::vector<std::string> ChapterNames() {
  std::vector<std::string> names;
  for (const Chapter* chapter : chapters) names.push_back(chapter->name);
  return names;
}

std::vector<const Chapter*> ChaptersOf(const std::string& type) {
  std::vector<const Chapter*> told = chapters;
  // Chapters without a walkthrough are left out even when the type fits; the rest keep the list's
  // order.
  std::erase_if(told,
                [&type](const Chapter* chapter) { return chapter->type != type || !chapter->walkthrough; });
  return told;
}
