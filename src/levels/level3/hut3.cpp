/*
 * Lays out the hut's room as a chain of finds and uses, where one zone yields what another needs.
 * The pawprint frees mat and crown in the booth, and the mat opens canopy, firewood and hatch.
 * Crown and trunk open the firewood door, which frees the gloves; these clear the thorns before
 * the search among the bushes. The tray won there goes into the hatch, once the spray has shown
 * the beam, and opens the basement.
 */
#include "levels/level3/level3.h"
#include "shell/game.h"

using namespace story;

// Alice's hut on the shore, behind deep mud. An old dog's door yields what gets one across; the woodpile, the
// arbour and the hatch help each other open, and the hatch leads down.
Room hut3() {
  // The strings tie the steps together, so an item renamed in one place must be renamed in the
  // others: `frees("use_tray3")` in the spray's step means `use("tray3")` below it. Crown and
  // trunk are separate uses, each naming the other in its `idle`; what follows from having both
  // stands in `joint`, so neither has to come first.
  return room(
      "hut3",  //
      brings("closedspellbook3", "artifact3", "leaf3_1"),
      arrival("", 0).first_task("task_3_1").then([](Game& game) { game.story.sound.StopMusEnv(); }),

      use("mat3")
          .idle("aud_xx_rm_hut3_trap")
          .end(opens("gzz_hut3_canopy3", "gzz_hut3_firewood3", "gzz_hut3_hatch3"))
          .task("task_3_2"),
      on("win_hoflora3").end(gone("gho_hut3_hoflora3", "toys")),

      remark("ladder"), remark("window"),

      zone("booth3",  //
           get("leaf3_2").piece_of("leaf3"), get("mat3").takes("crown3"), get("crown3"),
           get("crane3").takes("chandelierbase3"), get("chandelierbase3"),
           use("pawprint3")
               .idle("aud_xx_zz_booth3_door")
               .plays("door_open", "aud_zz_booth3_open_door")
               .end(frees("mat3", "crown3")),
           use("trowel3")
               .idle("aud_xx_zz_booth3_ground")
               .end(gone("use_trowel3"), frees("crane3", "chandelierbase3"))),

      zone("canopy3",  //
           use("gloves3")
               .idle("aud_xx_zz_canopy3_thorns")
               .plays("thorns", "aud_zz_canopy3_clean_thorns")
               .end(gone("thorns", "use_gloves3"), shown("spr_hut3_toys"), opens("gho_hut3_hoflora3"))),

      zone("firewood3",  //
           get("spray3"), get("gloves3"), get("leaf3_3").piece_of("leaf3"), get("sapphireeye3"),
           get("trowel3"), use("crown3").idle("aud_xx_zz_firewood3_door", "trunk3"),
           use("trunk3").idle("aud_xx_zz_firewood3_door", "crown3"),
           joint("crown3", "trunk3")
               .takes("spray3")
               .used_up()
               .hides("door")
               .plays("door_open", "aud_zz_firewood3_open_door")
               .end(frees("gloves3", "leaf3_3", "use_sunkey3")),
           use("sunkey3").idle("aud_xx_zz_firewood3_chest").end(offers("mmg")).begins("firewood3"),
           on("win_firewood3")
               .at("obj_firewood3_mmg")
               .end(gone("mmg"), rest("cap_open"), frees("sapphireeye3", "trowel3"))),

      zone("hatch3",  //
           get("trunk3"),
           use("spray3")
               .idle("aud_xx_zz_hatch3_laser", "tray3")
               .end(gone("use_spray3"), loops("smoke"), shown("beam"), frees("use_tray3")),
           use("tray3")
               .idle("aud_xx_zz_hatch3_2")
               .hides("beam")
               .plays("turned", "aud_zz_hatch3_light")
               .plays("door_open")
               .end(gone("smoke", "turned", "fork"), opens("grm_hut3_basement3")),
           hum().from("use_spray3")));
}
