/*
 * Makes hidden finds collectable and keeps count of them. Binding walks the built scenes,
 * recognises finds by object name and gives each an event; a press then runs the pick-up, which
 * writes the game's record and the profile's before the fade. The event is called only after the
 * fade, and its subscriber deletes the object. Restoring completes the events gathered while
 * binding, so binding must come first.
 */
#include "story/finds.h"

#include <algorithm>

#include "interface/cursors.h"
#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/zone_work.h"

namespace {

// "spr_attic1_collect_1_1" holds the find "collect_1_1"; other objects hold none.
std::string FindIn(const std::string& object) {
  for (const char* word : {"_collect_", "_screensaver_"}) {
    if (const std::size_t at = object.find(word); at != std::string::npos) return object.substr(at + 1);
  }
  return "";
}

// "get_collect_4_1" belongs to the bonus chapter, the others to the story.
int ChapterOf(const std::string& event) { return event[event.rfind('_') - 1] - '0'; }
// The chapter is the single digit before the last underscore: "get_screensaver_2_6" gives 2 and so
// "std", "get_collect_4_1" gives 4 and so "ext".
std::string TypeOf(const std::string& event) { return ChapterOf(event) == 4 ? "ext" : "std"; }

}  // namespace

// The order counts: curios come first, and later code tells the kinds apart by their address in
// this array, so a Kind must be passed by reference, never copied.
Finds::Finds(Game& game)
    : game_(game),
      kinds_{Kind{"collect",
                  "collect",
                  3,
                  "ExpRoom",
                  "collectible_found_count",
                  "collectible_all_count",
                  "tutorial_collectibles_popup",
                  {game, "collectibles", 20}},
             Kind{"screensaver",
                  "screensavers",
                  6,
                  "PuzzleInfo",
                  "puzzle_found_count",
                  "puzzle_all_count",
                  "tutorial_screensavers_popup",
                  {game, "screensavers", 22}}} {}

Tasks& Finds::tasks() const { return game_.tasks(); }

Finds::Kind& Finds::KindOf(const std::string& event) {
  return event.starts_with("get_screensaver") ? kinds_[1] : kinds_[0];
}

void Finds::Bind() {
  for (const auto& room : game_.story.stage.rooms()) {
    const std::string scene = "rm_" + room->name;
    for (const story::Place& zone : room->zones)
      BindBelow(*game_.scene.Find("zz_" + zone.name), scene, "zz_" + zone.name);
    BindBelow(*game_.scene.Find(scene), scene, "");
  }
}

// A find in a zone carries the zone's name, so that the zone is checked once the find is gone; in
// the room itself the name is empty. The handlers keep copies of the names because the object gets
// deleted.
void Finds::BindBelow(const Object& object, const std::string& room, const std::string& zone) {
  for (const Object* child : object.children) BindBelow(*child, room, zone);
  const std::string name = object.name, find = FindIn(name);
  if (find.empty()) return;
  const std::string event = "get_" + find;
  game_.events.AddSubscriber(
      event,
      [this, name, room, zone] {
        game_.scene[name].Delete();
        if (!zone.empty()) CheckZz(game_, room, zone);
      },
      room);
  events_.push_back(event);
  game_.progress_names.push_back({event, "", {}});
  if (auto& listed = game_.modules[room].room_events; listed.contains(zone)) listed[zone].push_back(event);
  game_.scene[name].OnPress([this, name] { Add(name); }).OnHover(HoverCursor(game_, CURSOR_GET));
}

// Looks each key up before reading it, so a profile without such a record simply answers false.
bool Finds::IsGet(const std::string& event) const {
  const Json& record = game_.record.kx_global;
  for (const Kind& kind : kinds_) {
    const auto found = record.find(kind.record);
    if (found != record.end() && found->contains(event)) return (*found)[event].value("done", 0) == 1;
  }
  return false;
}

bool Finds::HasPlaque() const {
  return std::any_of(kinds_.begin(), kinds_.end(), [](const Kind& kind) { return kind.plaque.IsOnScreen(); });
}

void Finds::Restore() {
  const bool is_collectors = game_.app.config.Is("collectors");
  for (const std::string& event : events_) {
    // Without the collector's edition all are completed, but nothing is entered in the profile
    // here.
    if (!is_collectors || IsGet(event)) game_.complete(event);
  }
}

void Finds::Add(const std::string& object) { PickUp(object, "get_" + FindIn(object)); }

// Both strings are taken by value, since the coroutine still needs them after it has waited for
// the fade.
Task Finds::PickUp(std::string object, std::string event) {
  constexpr double kFadeSeconds = 1;
  Scene& scene = game_.scene;
  Kind& kind = KindOf(event);
  game_.record.Events(TypeOf(event))[event]["done"] = 1;
  if (game_.chapter.type == "exp") game_.record.Events("exp")[event]["done"] = 1;
  game_.record.has_news = true;

  game_.Lock(true);
  // Input goes off so that a fading find can't be picked up twice. The glitter reads the position
  // only after the move, when both have the same parent.
  scene[object].Input(false).AttachKeepingPlace(Interface::int_top);
  const std::string glitter = "pfx_collect_" + object;
  scene.Make(glitter, ::Kind::Sparkle, Interface::int_top)
      .Position(scene[object]->position)
      .Scale(2)
      .Input(false);
  game_.story.sound.PlayAudio("sfx", "audio/aud_morphing");
  Remember(kind, event);  // at once: the window may be closed while it still glitters
  Report(kind, event);
  game_.port.IsAllProgressDone();
  const std::vector<Key> fade{{0, linear, 1}, {kFadeSeconds, linear, 0}};
  co_await scene.Animated(object, Property::Opacity, fade);
  scene[glitter].Delete();

  // Curios have names; the pieces of a picture are all alike.
  const std::string find = GetObjectName(event);
  kind.plaque.Show(find, &kind == &kinds_[0] ? "str_" + find + "_name" : "str_screensaver_name");
  game_.Lock(false);
  // This deletes the object, so it has to wait until the fade is over.
  game_.events.CallEventHandler(event);
  game_.story.tutorials.TutorialShow(kind.page);
}

void Finds::Remember(const Kind& kind, const std::string& event) {
  Json& record = game_.record.kx_global[kind.record];
  // A find already made in another game stops here, so achievements and order don't count it
  // twice.
  if (IsGet(event)) return;
  if (&kind == &kinds_[0]) game_.story.achievements.CountGetCollect();
  record[event] = {{"done", 1}};
  if (&kind != &kinds_[1]) return;
  game_.story.achievements.CountGetScreensavers();
  // Finds of a picture are told by the order in which they were found in their chapter.
  if (!record.contains("count")) record["count"] = {0, 0, 0, 0};
  // With two pieces found in chapter 3, the next one raises the entry at index 2 from 2 to 3 and
  // gets "idx" 3. An entry that is no number starts again from 0.
  Json& count = record["count"][std::size_t(ChapterOf(event) - 1)];
  count = (count.is_number() ? count.get<int>() : 0) + 1;
  record[event]["idx"] = count;
}

// Counts from the game's record, not the profile's, so the find must be marked done there first.
void Finds::Report(const Kind& kind, const std::string& event) {
  int found = 0;
  for (const auto& [name, state] : game_.record.Events(TypeOf(event)).items()) {
    found += name.starts_with(std::string("get_") + kind.word + "_") && state.value("done", 0) == 1;
  }
  // Four chapters make 12 curios or 24 pieces.
  const int all = 4 * kind.per_chapter;
  const bool is_curio = &kind == &kinds_[0];  // the number of the other pieces goes out as a text
  game_.port.Report(kind.report, {{"loc_name", game_.rooms.GetCurrentRoom()},
                                  {kind.found_field, found},
                                  {kind.all_field, is_curio ? Json(all) : Json(std::to_string(all))}});
}
