#include "levels/levelext/levelext.h"

using namespace story;

// The storeroom, where Anna is let go of. What the effects man mixed opens the cage of masks, the provisions
// load a gun for the lane, and under broken glass there is a way down.
Room storage4() {
  return room(
      "storage4",  //
      video("storage4_intervention4").first(), arrival("bbt_storage4_intervention4", 2).task("task_4_6"),
      video("storage4_catacombs4").after("use_oillamp4").leads_to("den4"),

      use("acid4").idle("aud_xx_rm_storage4_loc").plays("bars").end(opens("gho_storage4_hostorage4")),
      on("win_hostorage4").end(gone("gho_storage4_hostorage4", "hostorage4_ho"), shown("hostorage4_cap")),

      remark("jester"),
      zone("craft4", remark("jester"),  //
           get("wheatamulet4"), get("acid4"), get("halfsun4"), get("ink4"),
           use("instruction4").idle("aud_xx_zz_craft4_3"), use("testtube4").idle("aud_xx_zz_craft4_1"),
           joint("instruction4", "testtube4")
               .hides("use_testtube4")
               .plays("use_testtube4_2", "aud_zz_craft4_anim_mix")
               .end(gone("over_1", "over_2"), offers("acid4")),
           use("bells4").idle("aud_xx_zz_craft4_2").plays("face_open").end(frees("halfsun4", "ink4"))),

      zone("provisions4",  //
           get("handle4"), get("projectile4"), get("ramrod4"), get("dough4").takes("ramrod4"),
           use("brace4")
               .idle("aud_xx_zz_provisions4_2")
               .used_up()
               .plays("brine")
               .plays("projectile")
               .end(gone("projectile"), shown("projectile4"), frees("use_pouch4")),
           // Nobody holds it without something to hold it in.
           use("pouch4")
               .idle("aud_xx_zz_provisions4_bubbles")
               .yields("projectile4")
               .end(gone("use_pouch4"), frees("projectile4")),
           use("wheatamulet4").idle("aud_xx_zz_provisions4_1").end(frees("dough4", "ramrod4"))),

      zone("hatch4",  //
           get("pouch4"), get("eastpointer4").end(frees("use_hatchkey4")), get("bells4_2").piece_of("bells4"),
           use("dough4")
               .idle("aud_xx_zz_hatch4_glass")
               .plays("shards")
               .end(gone("use_dough4"), frees("eastpointer4", "bells4_2")),
           use("hatchkey4").idle("aud_xx_zz_hatch4_luke").takes("bells4_2").end(frees("use_oillamp4")),
           use("oillamp4").idle("aud_hatch4_oillamp4_idle").end(opens("grm_storage4_den4"))));
}
