/*
 * Brings the game to a wished point of the story and leaves it standing there. It first marks
 * events done in the running game, then writes the wished place into the record and switches, so
 * that the chapter starts there. Close-up, item and film come after that, with scene time run
 * forward in between so that movements can end.
 */
#include "bot/visit.h"

#include <cctype>
#include <sstream>

#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "story/openable.h"
#include "story/story_video.h"

namespace {

// What it shows must not wait for a press.
void SkipTurns(Game& game) {
  for (const auto& room : game.story.stage.rooms()) {
    const std::string opened = "opn_" + room->name;
    if (!game.progress.HasRecord(opened)) continue;
    for (const char* mark : {"arrival", "look", "zoom"}) game.story.stage.SetMark(room->name, mark);
  }
}

void MarkDone(Game& game, const Config& wish) {
  const std::string end = wish.Text("visit.before");
  for (const ProgressRow& row : game.progress_names) {
    // With no `visit.before` nothing is marked here, and with a name that no row has, every row
    // is.
    if (end.empty() || row.event == end) break;
    game.progress.SetEventDone(row.event);
  }
  std::istringstream more(wish.Text("visit.done"));
  // The names are split at commas alone, so a blank after a comma becomes part of the name.
  for (std::string event; std::getline(more, event, ',');) game.progress.SetEventDone(event);
}

}  // namespace

bool Visit(App& app) {
  const Config& wish = app.config;
  const std::string scene = wish.Text("visit.scene"), zone = wish.Text("visit.zone");
  if (scene.empty()) return false;
  const auto rest = [&app](double how_long) {
    constexpr double kStep = 0.05;
    for (double seconds = 0; seconds < how_long; seconds += kStep) app.game().scene.Advance(kStep);
  };
  constexpr double kSettles = 4;
  app.config.Set("tutorial", "0");
  MarkDone(app.game(), wish);
  SkipTurns(app.game());
  app.record.Common(app.game().chapter.type)["currentroom"] = scene;
  const Chapter& chapter = *FindChapter(app.game().chapter.name);
  // `back` needs a name that is not empty, which the early return has made sure of.
  const bool is_of_story = std::isdigit(scene.back());  // a mode has a room of its own, too
  app.AskFor(is_of_story && chapter.records && !chapter.IsVisit() ? VisitTo(scene, chapter) : chapter);
  app.SwitchIfAsked();
  rest(kSettles);
  if (app.game().IsMenu()) app.game().rooms.GotoRoom(scene);  // nobody's place in it is recorded
  if (zone.starts_with("zz_")) app.game().zones.GotoSubRoom(zone);
  // Seven letters are cut off: "deploy_inv_key" becomes "inv_key".
  if (zone.starts_with("deploy_")) ShowDeployInv(app.game(), zone.substr(7));
  rest(kSettles);
  if (const std::string film = wish.Text("visit.film"); !film.empty()) {
    PlayDialogVideo(app.game(), film, [](bool) {});
    // The film runs for this long, one second unless told otherwise, and then stands as it is.
    rest(wish.Number("visit.second", 1));
  }
  return true;
}
