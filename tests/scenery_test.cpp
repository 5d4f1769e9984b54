/*
 * Plays chapters along their walkthroughs and checks that a room drawn as a picture matches the
 * same room in the running game. Both tests put a state straight into the record, ask the app for
 * the chapter and let it switch. SightsOf() then turns a tree of objects into a map from name to a
 * line of text, so two scenes can be compared without sharing objects. The first test dresses a
 * scene freshly loaded from its file, the second looks through objects that show another room.
 */
#include "story/scenery.h"

#include "game_fixture.h"
#include "runtime/json.h"
#include "runtime/scene_file.h"

namespace {

using Sights = std::map<std::string, std::string>;

// Where a board's pieces have come to is known to its game alone.
const std::set<std::string> kPieces{"obj_travelmap1_point", "spr_radio3_pointer"};

// Everything below an object that can be seen, and how. What guides the player is no part of the picture.
void SightsOf(const Object& object, Sights& into) {
  // Returning here cuts off the whole branch, so a visible child of a hidden parent counts as
  // unseen.
  if (!object.visible || object.opacity == 0 || !IsShown(object) || object.name.starts_with("gzz_")) return;
  char words[200];
  // Rounding keeps small differences in position out of the comparison. A looping clip is written
  // as second 0, since its phase depends on how long the scene has run.
  std::snprintf(words, sizeof words, "at %.0f %.0f, size %.2f %.2f, opacity %.2f, second %.2f of %s",
                object.position->x, object.position->y, object.scale.x, object.scale.y, object.opacity,
                object.play.loop ? 0 : object.play.position, object.picture.c_str());
  if (!object.picture.empty() && !kPieces.contains(object.name)) into[object.name] = words;
  for (const Object* const child : object.children) SightsOf(*child, into);
}

Sights SightsOf(const Scene& scene, const story::Room& room) {
  Sights all;
  SightsOf(*scene.Find("rm_" + room.name), all);
  for (const story::Place& zone : room.zones) {
    // The zone's children are taken without the zone itself, so it doesn't matter whether the zone
    // is open.
    for (const Object* const child : scene.Find("zz_" + zone.name)->children) SightsOf(*child, all);
  }
  return all;
}

// What shows another room, in a room.
std::vector<const Object*> WindowsIn(const Object& object) {
  std::vector<const Object*> windows;
  if (object.shown && object.shown->IsRoom()) windows.push_back(&object);
  for (const Object* const child : object.children) {
    for (const Object* const window : WindowsIn(*child)) windows.push_back(window);
  }
  return windows;
}

}  // namespace

// A picture of a room shows what whoever played there has left.
class SceneryTest : public GameTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Chapters, SceneryTest, testing::Values("level1", "level2", "level3", "levelext"));

TEST_P(SceneryTest, RoomsLookAlikeWhetherPlayedOrNot) {
  begins_in_attic = false;
  start = GetParam();
  Start();
  const Chapter chapter = *FindChapter(start);
  const story::Names way = chapter.walkthrough();
  for (const auto make : chapter.rooms) {
    const story::Room room = make();
    const std::string scene = "rm_" + room.name;
    // This event splits the walkthrough: what comes before it is written down as done, what
    // follows is replayed in the running game.
    const auto entered = std::find(way.begin(), way.end(), "opn_" + room.name);
    Record& record = app->record;
    record.ProgressReset(chapter.type);
    story::Names done(way.begin(), entered);
    for (const std::string& event : done) record.Events(chapter.type)[event] = {{"done", 1}, {"start", 0}};
    record.Common(chapter.type)["currentroom"] = scene;
    app->AskFor(chapter);
    app->SwitchIfAsked();
    Run(0.1);
    ASSERT_EQ(game().rooms.GetCurrentRoom(), scene);
    for (auto event = entered; event != way.end(); ++event) {
      game().Replay({*event});
      done.push_back(*event);
      // Compares after events 0, 8, 16 and so on, and after the last; with 11 events that is after
      // 0, 8 and 10.
      if ((event - entered) % 8 != 0 && event + 1 != way.end()) continue;

      Scene shelf;
      LoadSceneFile(shelf, app->pictures,
                    app->assets + "/levels/" + chapter.name + "/" + scene + "/" + room.name + ".xml");
      story::SetLook(shelf, room, done);
      const Sights played = SightsOf(game().scene, room), dressed = SightsOf(shelf, room);
      for (const auto& [name, look] : played) {
        const auto other = dressed.find(name);
        EXPECT_EQ(other == dressed.end() ? "unseen" : other->second, look) << name << " after " << *event;
      }
      // The loop above finds what is missing or different in the picture; this one finds what the
      // picture has too much.
      for (const auto& [name, look] : dressed) {
        EXPECT_TRUE(played.contains(name))
            << name << " after " << *event << " is only in the picture: " << look;
      }
    }
  }
}

// When the story first comes to a room, and when it is over.
TEST_P(SceneryTest, ThroughAWayOneSeesTheNextRoomAsOneFindsIt) {
  begins_in_attic = false;
  start = GetParam();
  Start();
  const Chapter chapter = *FindChapter(start);
  const story::Names way = chapter.walkthrough();
  int seen = 0;
  const auto enter = [&](const std::string& scene, const story::Names& done) {
    app->record.ProgressReset(chapter.type);
    for (const std::string& event : done)
      app->record.Events(chapter.type)[event] = {{"done", 1}, {"start", 0}};
    app->record.Common(chapter.type)["currentroom"] = scene;
    app->AskFor(chapter);
    app->SwitchIfAsked();
    while (game().rooms.IsSwitching()) Run(0.05);
  };
  for (const auto make : chapter.rooms) {
    const std::string scene = "rm_" + make().name;
    enter(scene, way);
    std::vector<std::string> ways;
    // Names are kept instead of pointers because enter() asks for the chapter again before each
    // look.
    for (const Object* const window : WindowsIn(*game().scene.Find(scene))) ways.push_back(window->name);
    for (const std::string& name : ways) {
      const std::string next = game().scene[name]->shown->place;
      const auto entered = std::find(way.begin(), way.end(), "opn_" + GetObjectName(next));
      for (const auto until : {entered, way.end()}) {
        enter(scene, {way.begin(), until});
        const auto view = game().scene[name]->shown->scene;
        ASSERT_TRUE(view) << name;
        Sights from_here, there;
        SightsOf(*view->Find(next), from_here);
        game().rooms.GotoRoom(next);  // what waited there has made its picture, and nobody has come yet
        SightsOf(*game().scene.Find(next), there);
        // These are taken out of one side only, so a picture that showed one of them would fail
        // the comparison.
        std::erase_if(there,
                      [](const auto& sight) { return sight.first.find("_collect_") != std::string::npos; });
        EXPECT_EQ(from_here, there) << name;
        ++seen;
      }
    }
  }
  // Without this the test would pass for a chapter in which no window was found.
  EXPECT_GT(seen, 0);
}
