/*
 * Declares the woods as one Room value: rules for talk, remark and events first, then four zones
 * whose items and uses refer to each other by name. The end() effects of a zone free items or open
 * the next place, and things made elsewhere, such as bucket2 from openables2, carry the chain on.
 */
#include "levels/level2/level2.h"

using namespace story;

// The woods by the lake, where our family has a vault and a stranger has our crest on his door.
Room hinterland2() {
  // The way to the door runs over brush2, resin2, bucket2, water2 and tombstone2 to the search
  // hohistory2, whose reward familycrest2 opens workshop2. The porch thus stands at both ends of
  // the chain. The well has a second use: onyx2 begins the mini-game well2, and winning it frees
  // jointer2 and doll2_2.
  return room(
      "hinterland2",  //
      talk("alexandra2_3")
          .instead_of("anm_hinterland2_alexandra2")
          .faces("grave")
          .gives("tile2_1", "brush2")
          .music("audio/aud_first_appear_2_mus", 27)
          .task("task_2_4"),
      remark("alexandra2").until("opn_workshop2"),
      on("win_hohistory2").end(gone("gho_hinterland2_hohistory2")),

      zone("porch2",  //
           get("resin2"),
           use("brush2").idle("aud_xx_zz_porch2_2").yields("resin2").end(gone("use_brush2"), frees("resin2")),
           use("familycrest2")
               .idle("aud_xx_zz_porch2_1")
               .used_up()
               .hides("leaf")
               .plays("door", "aud_zz_porch2_open_door")
               .end(opens("grm_hinterland2_workshop2"))),

      zone("well2",  //
           get("tile2_2").piece_of("tile2"), get("water2").takes("crown2"), get("crown2"), get("jointer2"),
           get("doll2_2").piece_of("doll2"),
           use("bucket2").idle("aud_xx_zz_well2_2").end(gone("use_bucket2"), offers("water2", "crown2")),
           use("onyx2").idle("aud_xx_zz_well2_1").end(offers("mmg")).begins("well2"),
           on("win_well2")
               .at("obj_well2_mmg")
               .end(gone("mmg", "use_onyx2"), rest("plate_open"), frees("jointer2", "doll2_2"))),

      zone("fireplace2",  //
           hum().until("use_water2"), get("tombstone2"),
           use("water2")
               .idle("aud_xx_zz_fireplace2_screw")
               .used_up()
               .hides("fire")
               .plays("steam", "aud_zz_fireplace2_water")
               .end(frees("tombstone2"))),

      zone("cemetery2",  //
           get("tile2_3").piece_of("tile2"),
           use("tombstone2")
               .takes("tile2_3")
               .idle("aud_xx_zz_cemetery2_tablet")
               .plays("cap", "aud_zz_cemetery2_open_cell")
               .end(opens("gho_hinterland2_hohistory2"))));
}
