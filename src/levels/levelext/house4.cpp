/*
 * Declares a room whose three close-ups and mini-game feed one another, together with a short
 * camera movement for the moment the mini-game is uncovered. Things freed in one close-up are used
 * in the next, and the events of the mini-game change what the room shows of it. The links go by
 * name, so the names here have to agree with those the mini-game reports and hands out.
 */
#include "levels/levelext/levelext.h"
#include "shell/game.h"
#include "story/movements.h"

using namespace story;

// The bell has flown up, and a sky of brass stands there. Anna takes a closer look.
static Task SeeSky(Game& game) {
  // The view rests for half a second, reaches x -170 after one second, stays there until the third
  // and is back after the fourth.
  constexpr Point here{}, there{-170, 0};
  return LookAround(
      game, "rm_house4",
      {{0, smooth, here}, {0.5, smooth, here}, {1, smooth, there}, {3, smooth, there}, {4, smooth, here}});
}

// A house that turns like a stage. A globe and a totem pole trade their parts, and a machine of planets has
// what both still want; the door upstairs asks for a flower first.
Room house4() {
  // The mainland frees the buttonhole and the bird totem in `globe4`; the buttonhole then frees a
  // piece of the comet in `door4`, while another piece is taken along when the mainland is used.
  // The machine has to be won before the upper door can open: its win offers the compass, sextant
  // and compass together free the gold disc, and the gold disc opens the apartment. The machine's
  // close-up goes once both compass and bone forceps are taken.
  return room(
      "house4",  //
      video("house4_through4")
          .first()
          .says("bbt_house4_through4")
          .music("audio/aud_first_appear_1_mus", 26)
          .task("task_4_10"),

      use("spell4_2")
          .from_scale()
          .idle("aud_house4_spell4_2_idle")
          .sound("aud_rm_house4_use")
          .end(gone("use_spell4_2"), opens("gmg_house4_mguniverse4"))
          .then(SeeSky),
      on("opn_mguniverse4").at("gmg_house4_mguniverse4"), on("use_comet4").end(shown("mguniverse4_comet4")),
      on("win_mguniverse4").end(gone("mguniverse4_apart"), shown("mguniverse4_aligned")),
      on("get_compass4", "get_boneforceps4").end(gone("gmg_house4_mguniverse4")),

      zone("door4",  //
           get("sextant4"), get("fishskeleton4"), get("comet4_4").piece_of("comet4"),
           get("symbol4_4").into_scale().sound("aud_zz_door4_take_panel"),
           use("buttonhole4")
               .idle("aud_xx_zz_door4_2")
               .yields("fishskeleton4", "comet4_4")
               .end(frees("symbol4_4", "fishskeleton4", "comet4_4")),
           use("golddisc4")
               .idle("aud_xx_zz_door4_1")
               .end(swap("door"), gone("guard"), opens("grm_house4_apartment4"))),

      zone("totem4",  //
           get("mainland4"), get("symbol4_3").into_scale().sound("aud_zz_totem4_take_symbol"),
           use("bulltotem4")
               .idle("aud_xx_zz_totem4_after")
               .end(shown("obj_totem4_use_birdtotem4"), frees("use_birdtotem4")),
           use("birdtotem4").idle("aud_xx_zz_totem4_tube"),
           search()
               .silhouettes(6)
               .starts_after("use_birdtotem4")
               .plays_behind("open_teeth", "aud_zz_totem4_opem_mmg")
               .prize("awl4"),
           on("win_totem4ho").end(gone("awl4"), rest("open_teeth"))),

      zone("globe4",  //
           get("comet4_3").piece_of("comet4"), get("buttonhole4"), get("birdtotem4").takes("buttonhole4"),
           get("floss4"), get("golddisc4").takes("floss4").end(frees("symbol4_5")),
           get("symbol4_5").into_scale().sound("aud_zz_totem4_take_symbol"),
           use("mainland4")
               .idle("aud_xx_zz_globe4_1")
               .takes("comet4_3")
               .used_up()
               .plays("cap_open")
               .end(shown("crown"), frees("birdtotem4", "buttonhole4")),
           use("sextant4").idle("aud_xx_zz_globe4_2", "compass4"),
           use("compass4").idle("aud_xx_zz_globe4_2", "sextant4"),
           joint("sextant4", "compass4")
               .plays("door_open", "aud_zz_globe4_open_cell")
               .end(frees("golddisc4", "floss4"))));
}
