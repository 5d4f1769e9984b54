/*
 * Works the travel map through messages, keys and presses, and checks which marks it sets, where a
 * release leads and how it gives way to other rooms. The first tests share a small game with three
 * progress rows, whose player has been in the street and then in the museum; the later ones use
 * the story's own rooms and events. The clock is run after a step before its outcome is read,
 * since rooms and map take time to change.
 */
#include "room_player.h"
#include "runtime/json.h"
#include "small_game.h"

namespace {

// Two real places of the chapter's map, with empty rooms behind them.
class TravelMapTest : public SmallGameTest {
 protected:
  void SetUp() override {
    for (const std::string room : {"rm_street1", "rm_museum1", "rm_diary"}) {
      game().scene.MakeStored(room, Kind::Plain);
      game().modules[room];
    }
    Begin();
    game().progress_names = {{"get_coin", "rm_street1", {}},
                             {"use_coin", "rm_museum1", {"get_coin"}},
                             {"get_collect_1_1", "rm_street1", {}}};
    for (const ProgressRow& row : game().progress_names) {
      game().record.Events("std")[row.event] = {{"done", 0}, {"start", 0}};
    }
    Json& diary = game().record.Common("std")["diary"];
    diary["pages"][0] = diary["last_page"] = 1;
    // The order counts: both places become visited, and the museum is left as the current room,
    // from which the tests below set out.
    GoTo("rm_street1");
    GoTo("rm_museum1");
  }
  void GoTo(const std::string& room) {
    game().rooms.GotoRoom(room);
    Run(1.2);
  }
  void OpenMap() {
    game().messages.Send("Event_ButtonMap_Click");
    Run(0.6);
  }
  // What stands beside a place: "task", "unlocked", or nothing.
  std::string Mark(const std::string& place) {
    const Object& mark = *game().scene.Find("spr_map_mark_" + place);
    // The word after the picture's last underscore is the kind of mark, so a name ending in
    // "_task" gives "task". A hidden mark gives nothing, whatever picture it still carries.
    return mark.visible ? mark.picture.substr(mark.picture.rfind('_') + 1) : "";
  }
  Point PlaceOf(const std::string& object) { return game().scene.ToLayout(*game().scene.Find(object)); }
  TravelMap& map() { return game().interface.map; }
};

}  // namespace

TEST_F(TravelMapTest, MarksWhatIsLeftToDoWhereOneHasBeen) {
  // Without the coin only get_coin can be done, so the street has the task; with it use_coin opens
  // and the task moves to the museum. The street then still has get_collect_1_1 undone and yet
  // shows "unlocked", so that row doesn't count as a task.
  const struct {
    GameMode mode;
    bool tasks;  // the custom mode's switch
    bool has_coin;
    const char *street, *museum;
  } cases[] = {{GameMode::Casual, false, false, "task", "unlocked"},
               {GameMode::Casual, false, true, "unlocked", "task"},
               {GameMode::Advanced, true, true, "unlocked", "task"},
               {GameMode::Hardcore, true, true, "", ""},
               {GameMode::Custom, true, true, "unlocked", "task"},
               {GameMode::Custom, false, true, "", ""}};
  for (const auto& [mode, tasks, has_coin, street, museum] : cases) {
    SCOPED_TRACE(std::to_string(int(mode)) + (tasks ? " with tasks" : ""));
    game().record.kx_global["gamemode"] = int(mode);
    game().record.kx_global["gamemode_custom"]["tasks"] = tasks;
    game().record.Events("std")["get_coin"]["done"] = int(has_coin);
    OpenMap();
    EXPECT_EQ(Mark("street1"), street);
    EXPECT_EQ(Mark("museum1"), museum);
    EXPECT_TRUE(game().scene["spr_map_rooms_street1"]->visible);
    EXPECT_FALSE(game().scene["spr_map_rooms_featshall1"]->visible) << "nobody has been there";
    map().MapClose();
    Run(0.6);
  }
}

TEST_F(TravelMapTest, LettingGoOfAPlaceTravelsThere) {
  OpenMap();
  const Point street = PlaceOf("spr_map_rooms_street1");
  Scene& scene = game().scene;
  // Leaves the pointer down, so that the caller decides where and when to let go.
  const auto press = [&](double seconds) {
    scene.PointerMove(street);
    scene.PointerPress();
    Run(seconds);
  };

  press(0.5);
  EXPECT_TRUE(scene["obj_map_popup"]->visible);
  EXPECT_EQ(scene["txt_map_name_popup_frame"]->text.id, "pop_street1");
  scene.PointerMove({512, 384});
  scene.PointerRelease();
  Run(1.2);
  EXPECT_FALSE(scene["obj_map_popup"]->visible);
  EXPECT_TRUE(map().IsMapOpen()) << "the player has thought better of it";

  // The popup goes by itself during a long hold, but the press stays good: letting go over the
  // place still travels.
  press(2.5);
  EXPECT_FALSE(scene["obj_map_popup"]->visible) << "it has been read";
  scene.PointerRelease();
  Run(1.2);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_street1");
  EXPECT_FALSE(map().IsMapOpen());

  OpenMap();
  // Drops what the journeys before have noted, so that only the press on the player's own place is
  // judged.
  calls.clear();
  Press(street);
  Run(1.2);
  EXPECT_FALSE(map().IsMapOpen());
  EXPECT_EQ(calls, Lines{}) << "the player is there already";
  EXPECT_FALSE(scene.PressTarget({512, 10})) << "nothing of the map is left over the room";
}

TEST_F(TravelMapTest, AGalleryLeadsBackToTheOpenMap) {
  OpenMap();
  EXPECT_FALSE(game().scene["btn_map_button_achievements"]->visible) << "there is no such room";
  Press(PlaceOf("btn_map_button_diary"));
  Run(1.2);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), "rm_diary");
  // The gallery is on the screen but isn't where the player counts as being: the logical room
  // remains the museum.
  EXPECT_EQ(game().rooms.logical_room(), "rm_museum1");
  EXPECT_FALSE(game().scene["int_map"]->visible);

  const std::string back = game().record.kx_global["achievements"]["previous_room"];
  EXPECT_EQ(back, "rm_museum1");
  // The same key does two things in turn: in the gallery it leads back to the room with the map
  // open, and on the map it closes it.
  game().messages.Send("Application_Key", {{"key", kEscape}});
  Run(1.2);
  EXPECT_EQ(game().rooms.GetCurrentRoom(), back);
  EXPECT_TRUE(game().scene["int_map"]->visible);
  game().messages.Send("Application_Key", {{"key", kEscape}});
  Run(0.6);
  EXPECT_FALSE(map().IsMapOpen());
}

TEST_F(RoomPlayer, TheMapKnowsWhatTheStoryHasClosed) {
  StartIn("street1");
  for (const auto& room : game().story.stage.rooms()) {
    EXPECT_TRUE(game().scene.HasObject("spr_map_rooms_" + room->name)) << room->name << " is on no map";
  }
  Press("obj_int_button_map");
  Rest();
  // A closed place stays visible on the map, but no point can be found at which to press it.
  EXPECT_TRUE(game().scene["spr_map_rooms_attic1"]->visible);
  EXPECT_FALSE(FindPoint("spr_map_rooms_attic1"));
  EXPECT_TRUE(FindPoint("spr_map_rooms_street1"));
}

TEST_F(RoomPlayer, TheMapCountsWhatCanBeDoneAnywhere) {
  start = "level3";
  begins_in_attic = false;
  StartIn("workshop3", "dlg_level3_inv_mother3_2");
  const auto tasks = [this](const std::string& place) {
    Press("obj_int_button_map");
    Rest();
    // A copy, read while the map is open, so that closing the map or opening it again can't change
    // what is compared.
    const Json waiting = game().record.Common("std")["map"]["task"][place];
    game().interface.map.MapClose();
    Rest();
    return waiting;
  };
  const Json talk = "dlg_level3_inv_mother3_2";
  EXPECT_EQ(tasks("workshop3")[0], talk);
  game().complete(talk);
  for (const Json& task : tasks("workshop3")) EXPECT_NE(task, talk);
}

TEST_F(GameTest, TheMapStaysShutInTheFirstSearch) {
  begins_in_attic = false;
  Start();
  game().rooms.GotoRoom("ho_homemory1");
  Run(2);
  game().messages.Send("Event_ButtonMap_Click");
  Run(1);
  EXPECT_FALSE(game().interface.map.IsMapOpen());
}
