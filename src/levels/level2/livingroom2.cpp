/*
 * Declares the parlour and the few steps of it that need code of their own. The story is a chain
 * of events: the pendant wakes Mother, her first talk leads to the memory video, win_mgfight2
 * allows the second talk, and that brings on the cameo and, after it, the ending. Each link waits
 * for the event name of an earlier one, so the strings have to agree.
 */
#include "levels/level2/level2.h"
#include "shell/game.h"
#include "story/ending.h"

using namespace story;

namespace {

// Mother's cameo becomes a button of the bag.
Task GiveCameo(Game& game) {
  // The cameo in the room is hidden before the other sprite flies to the bag, or both would be
  // seen at once.
  game.scene["spr_livingroom2_mother_cameo"].Opacity(0);
  co_await game.interface.skull_button.FlyIn("spr_livingroom2_mothercameo2");
  // Completed only after the flight has ended: the rule on get_mothercameo2 removes the cameo and
  // shows the button, and the moment outro2 waits for the same event.
  game.complete("get_mothercameo2");
  game.story.stage.GoOn();
}

// The walls fold flat, and there are reeds under the floor.
Task End(Game& game) {
  // Awaited, so the move to rm_hut3 in level3 comes only once the ending has played.
  co_await PlayEnding(game, "livingroom2_outro2");
  GoOnInChapter(game, "level3", "rm_hut3");
}

// Bound with then() to get_mothercameo2, so it hangs on the event and isn't called by GiveCameo
// itself.
void ShowCameo(Game& game) { game.interface.skull_button.Show(); }

}  // namespace

// The parlour, ours to the last stripe of the wallpaper, and built on a stage. Mother sits in it and does not
// breathe. The way on leads through a black door that isn't ours; what is won behind it wakes her for an
// hour.
Room livingroom2() {
  // The puzzle runs in a loop through the zones: scraper2 from the black door frees gear2 and
  // teapottile2 at the stand, gear2 frees featherfan2 and spoontile2 on the balcony, and the two
  // tiles free roundfan2 in the tea corner. Both fans together begin mgfan2, whose star2 fits the
  // black door. A joint() follows two uses that may come in either order, and each of the two
  // names the other in idle().
  return room(
      "livingroom2",  //
      brings("cup2_1", "lanternshell2", "anastaciafigurine2"),
      arrival("sub_livingroom2_anna2_1").first_task("task_2_1"),

      use("timependant2").idle("aud_xx_rm_livingroom2_girl").plays("mother_wakes"),
      talk("mother2_1")
          .after("use_timependant2")
          .music("audio/aud_tension_mus", 60)
          .faces("lost", "grave", "tender")
          .instead_of("obj_livingroom2_mother"),
      video("livingroom2_memories2").after("dlg_livingroom2_mother2_1").leads_to("townsquare2"),

      // Back from the day that she remembered.
      talk("mother2_2")
          .after("win_mgfight2")
          .faces("tender")
          .gives("artifact2")
          .instead_of("obj_livingroom2_mother"),
      turn("get_mothercameo2", GiveCameo).after("dlg_livingroom2_mother2_2"),
      on("get_mothercameo2").end(gone("mother_cameo")).then(ShowCameo),
      moment("outro2", End).after("get_mothercameo2"),

      on("win_mgfan2").end(shown("stand2_star2")),
      on("get_star2").end(gone("stand2_star2", "gmg_livingroom2_mgfan2")),
      on("win_hooverview2").end(gone("gho_livingroom2_hooverview2")),

      zone("blackdoor2",  //
           get("scraper2"),
           use("star2")
               .takes("scraper2")
               .idle("aud_xx_zz_blackdoor2_door")
               .end(opens("grm_livingroom2_trophyroom2"))),

      zone(
          "stand2",  //
          get("glassdome2"), get("gear2"), get("teapottile2"),
          use("scraper2").idle("aud_xx_zz_stand2_2").end(gone("use_scraper2"), frees("gear2", "teapottile2")),
          use("roundfan2").takes("glassdome2").idle("aud_xx_zz_stand2_1", "featherfan2"),
          use("featherfan2").idle("aud_xx_zz_stand2_1", "roundfan2"),
          joint("roundfan2", "featherfan2")
              .used_up()
              .hides("door")
              .plays("door_open", "aud_zz_stand2_open_cell")
              .end(opens("gmg_livingroom2_mgfan2"))
              .begins("mgfan2")),

      zone("balcony2",  //
           get("featherfan2"), get("spoontile2"), get("cup2_2").piece_of("cup2"),
           use("gear2")
               .takes("cup2_2")
               .idle("aud_xx_zz_balcony2_gear")
               .end(frees("featherfan2", "spoontile2", "use_lantern2")),
           use("lantern2").end(shown("night"), opens("gho_livingroom2_hooverview2"))),

      zone("teacorner2",  //
           get("roundfan2"), get("corkscrew2"), get("matches2").may_stay(), get("arrow2").may_stay(),
           note("note"), use("teapottile2").idle("aud_xx_zz_blackdoor2_cell", "spoontile2"),
           use("spoontile2").idle("aud_xx_zz_blackdoor2_cell", "teapottile2"),
           joint("teapottile2", "spoontile2")
               .used_up()
               .hides("doors")
               .plays("doors_open", "aud_zz_teacorner2_open_cell")
               .end(frees("roundfan2", "corkscrew2", "note", "screensaver_2_1")),
           use("cup2")
               .idle("aud_xx_zz_teacorner2_cups")
               .says("bbt_teacorner2_mmg")
               .end(gone("use_cup2"), shown("item_2", "item_3", "item_4"), frees("mmg"))
               .begins("teacorner2"),
           on("win_teacorner2")
               .at("obj_teacorner2_mmg")
               .yields("matches2", "arrow2")
               .end(gone("slot"), rest("slot_open"), frees("matches2", "arrow2")))
          .stays());
}
