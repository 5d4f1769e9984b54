/*
 * Reads the strategy guide from its file and finds the places that a page's steps belong to.
 * ReadGuide flattens the chapters into one list of pages and notes where each chapter begins.
 * Places looks up the page's chapter, sends the steps through PlaceOf, which builds the rooms and
 * searches them, and returns views without repeats, together with the steps of earlier pages.
 */
#include "interface/guide_text.h"

#include <algorithm>

#include "runtime/data_file.h"
#include "shell/chapter.h"
#include "shell/names.h"
#include "story/room.h"

namespace {

constexpr std::size_t kMostPictures = 6;

// Is this done at that place: a step, a search, a puzzle that it holds, or a thing to press?
bool IsAt(const story::Place& place, const std::string& event) {
  const auto is_it = [&event](const auto& step) { return step.Event() == event; };
  const auto answers = [&event](const story::Reaction& reaction) {
    return !reaction.pressed.empty() && std::count(reaction.events.begin(), reaction.events.end(), event) > 0;
  };
  // A search is named after its place: for a place "attic" the event is "win_atticho".
  return std::any_of(place.steps.begin(), place.steps.end(), is_it) ||
         std::any_of(place.reactions.begin(), place.reactions.end(), answers) ||
         (!place.searches.empty() && event == "win_" + place.name + "ho");
}

// Rooms and their zones are searched before the "ho" and "mg" scenes, and the first match wins. An
// event that fits nowhere gives an empty view, which Places skips.
SceneView PlaceOf(const Chapter& chapter, const std::string& event) {
  for (const auto make : chapter.rooms) {
    const story::Room room = make();
    const std::string scene = "rm_" + room.name, folder = chapter.name + "/" + scene;
    if (event == "opn_" + room.name || IsAt(room.view, event)) return {folder, {scene}};
    for (const story::Place& zone : room.zones) {
      if (IsAt(zone, event)) return {.scene = folder, .zone = "zz_" + zone.name};
    }
  }
  for (const std::string kind : {"ho", "mg"}) {
    const std::string scene = kind + "_" + GetObjectName(event);
    if (event.starts_with("win_" + kind)) return {chapter.name + "/" + scene, {scene}};
  }
  return {};
}

}  // namespace

// `number` must lie between 1 and the number of pages.
std::vector<SceneView> GuideText::Places(int number) const {
  const Page& page = pages[std::size_t(number - 1)];
  const Chapter* const chapter = FindChapter(page.of);
  std::vector<SceneView> places;
  if (!chapter) return places;
  std::vector<std::string> done;
  // Page 4 gathers the steps of those among pages 1 to 3 that share its chapter; its own steps
  // stay out, as they are still to be done.
  for (int earlier = 1; earlier < number; ++earlier) {
    const Page& other = pages[std::size_t(earlier - 1)];
    if (other.of == page.of) done.insert(done.end(), other.steps.begin(), other.steps.end());
  }
  for (const std::string& step : page.steps) {
    SceneView place = PlaceOf(*chapter, step);
    const bool is_known = std::any_of(places.begin(), places.end(), [&place](const SceneView& other) {
      return other.scene == place.scene && other.zone == place.zone;
    });
    // Two steps in one zone give one picture, and a seventh place is dropped.
    if (place.scene.empty() || is_known || places.size() == kMostPictures) continue;
    place.done = done;
    places.push_back(std::move(place));
  }
  return places;
}

GuideText ReadGuide(const std::string& path) {
  const DataFile file(path);
  file.AllowOnly(file.root(), "title");
  GuideText guide;
  guide.title = file.Word(file.root(), "title");
  for (const pugi::xml_node chapter : file.root().children("chapter")) {
    file.AllowOnly(chapter, "title of");
    const std::string title = file.Word(chapter, "title");
    // This is the page about to be added: after 4 pages the entry says 5.
    guide.contents.push_back({title, int(guide.pages.size()) + 1});
    for (const pugi::xml_node page : chapter.children("page")) {
      file.AllowOnly(page, "steps");
      GuideText::Page made{title, file.Word(chapter, "of"), story::InOrder(file.Word(page, "steps")), {}};
      for (const pugi::xml_node line : page.children("line")) made.lines.push_back(line.text().get());
      guide.pages.push_back(std::move(made));
    }
  }
  return guide;
}
