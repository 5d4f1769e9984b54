/*
 * Describes the cellar as data: the mannequin's mini game, the door it bars, and three zones whose
 * finds meet in the magicbowl3. The leaf3 frees the cup3 in lectern3, and the cup3, filled in
 * waterbreaker3, offers the elixir3 that the bowl takes first. The grapes3 free the
 * purplepennant3, which with the redpennant3 frees the livingwater3 in lectern3. With that and the
 * artifact3 the bowl starts its search, whose prize is the lifeamulet3.
 */
#include "levels/level3/level3.h"

using namespace story;

// The cellar under the hut, lit by faces of clay. Alice's book lies here in pieces, her bowl asks for what it
// wants, and a mannequin bars the way into her workshop.
Room basement3() {
  // Winning the mini game removes the mannequin but not the game's own view, which stays until the
  // carcass3 has been taken from it. The carcass3_1 is a use of that same carcass3 and keeps it,
  // as it is needed again beyond the door. In waterbreaker3 the crane3 comes before the cup3,
  // because it frees use_cup3. In magicbowl3 getting the rubydrop3 is what frees both
  // use_artifact3 and use_livingwater3, so neither can go in before the elixir3 has done its work.
  return room(
      "basement3",  //
      hum("doll").until("win_mgmagic3"), video("basement3_glowing3", Voice::Spoken),
      arrival("bbt_basement3_glowing3", 2).task("task_3_3"),

      use("spell3").idle("aud_basement3_spell3_idle").end(opens("gmg_basement3_mgmagic3")).begins("mgmagic3"),
      on("win_mgmagic3").end(gone("mannequin", "use_spell3"), rest("mannequin_defeat")),
      on("get_carcass3").end(gone("gmg_basement3_mgmagic3")),
      // Its frame is heavy enough to raise the door, and there is more for it to do behind that.
      use("carcass3_1")
          .of("carcass3")
          .keeps()
          .idle("aud_xx_rm_basement3_up")
          .plays("door_open", "aud_rm_basement3_open_door")
          .end(gone("use_carcass3_1"), shown("chain"), opens("grm_basement3_workshop3"))
          .says("bbt_basement3_raised"),

      zone("waterbreaker3",  //
           get("leaf3_4").piece_of("leaf3"), get("elixir3"), get("purplepennant3").takes("brokenstatue3"),
           get("brokenstatue3"), use("crane3").idle("aud_xx_rm_basement3_1").end(frees("use_cup3")),
           use("cup3")
               .idle("aud_xx_rm_basement3_1")
               .plays("filling", "aud_zz_waterbreaker3_water")
               .end(gone("use_cup3", "filling"), offers("elixir3")),
           use("grapes3")
               .idle("aud_xx_rm_basement3_2")
               .plays("cap_open", "aud_zz_waterbreaker3_open_cell")
               .end(frees("purplepennant3", "brokenstatue3")),
           note("note").says("bbt_waterbreaker3_note"))
          .stays(),

      zone("lectern3",  //
           get("sunkey3"), get("cup3"), get("amethystheart3"), get("livingwater3"),
           use("leaf3")
               .takes("amethystheart3")
               .idle("aud_xx_zz_lectern3_shine")
               .plays("cap_open", "aud_zz_lectern3_open_cap")
               .end(frees("cup3", "sunkey3")),
           use("purplepennant3").idle("aud_xx_zz_lectern3_1", "redpennant3"),
           use("redpennant3").idle("aud_xx_zz_lectern3_1", "purplepennant3"),
           joint("purplepennant3", "redpennant3")
               .plays("drawer_open", "aud_zz_lectern3_open_cell")
               .end(frees("livingwater3"))),

      tip("tutorial_miniho2")
          .opening("magicbowl3")
          .after("use_artifact3")
          .after("use_livingwater3")
          .before("win_magicbowl3ho"),
      zone("magicbowl3",  //
           get("candle3_1").piece_of("candle3"),
           use("elixir3")
               .idle("aud_xx_rm_basement3_light")
               .end(gone("use_elixir3", "instruction_1"), offers("rubydrop3")),
           get("rubydrop3").plays("get_rubydrop3").end(frees("use_artifact3", "use_livingwater3")),
           use("artifact3").idle("aud_xx_rm_basement3_light", "livingwater3"),
           use("livingwater3").idle("aud_xx_rm_basement3_light", "artifact3"),
           joint("artifact3", "livingwater3")
               .plays("mho_open", "aud_zz_magicbowl3_anim_stuffs")
               .end(gone("get_rubydrop3"), copy("mho")),
           search()
               .pairs(5)
               .starts_after("use_artifact3", "use_livingwater3")
               .prize("lifeamulet3")
               .plays_behind("mho_items")
               .sounds("aud_mmg_zz_magicbowl3_click", "aud_mmg_zz_magicbowl3_right",
                       "aud_mmg_zz_magicbowl3_click"),
           on("win_magicbowl3ho").end(rest("mho_items"), uncopy("mho_items")),
           hum().until("use_artifact3", "use_livingwater3")));
}
