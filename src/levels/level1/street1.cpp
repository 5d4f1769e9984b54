/*
 * Builds the street as a single room value: first what happens on arrival, then the answer to the
 * won theatre doors, then four zones. The zones feed one another, since a thing taken in one is
 * used in the next. The signal panel from the doors goes to the van, the van's powder to the
 * ticket booth, and the booth's coin to the museum. Some things come from other rooms or from the
 * bag, such as pass1, parchment1 and smoker1, so the street can't be finished in one visit.
 */
#include "levels/level1/level1.h"
#include "runtime/json.h"

using namespace story;

// The little street, which is not so little from inside: a theatre, a museum, a ticket booth and a van, and
// nobody there. Everything here leads through the theatre's doors.
Room street1() {
  // The way to the theatre shows how the ends hang together. Using signalpanel1 frees powder1;
  // powder1 offers use_puff1; puff1 begins the game cashier1, and win_cashier1 frees cap1, which
  // helps to make smoker1 in the bag. The smoke frees sadnessmask1, and with joymask1 it makes the
  // joint that opens the game on the doors. What that joint brings into the street, the open lock,
  // the shadows and the way into the game, is what win_mgartists1 takes away again, so the two
  // have to be changed together.
  return room(
      "street1",  //
      arrival("sub_street1_anna1_3").task("task_1_2"), closes("attic1"), tip("tutorial_task"),
      tip("tutorial_location").after("win_mgartists1"),

      on("win_mgartists1")
          .end(gone("gmg_street1_mgartists1", "shadows", "theaterdoors1_lock_open"),
               shown("theaterdoors1_doors"), opens("grm_street1_theaterhall1")),

      zone("theaterdoors1",  //
           get("signalpanel1"), use("joymask1").idle("aud_xx_zz_theaterdoors1_faces", "sadnessmask1"),
           use("sadnessmask1").idle("aud_xx_zz_theaterdoors1_faces", "joymask1"),
           joint("joymask1", "sadnessmask1")
               .hides("lock")
               .plays("open", "aud_zz_theaterdoors1_open")
               .end(copy("lock_open"), shown("spr_street1_shadows"), opens("gmg_street1_mgartists1"))
               .begins("mgartists1")),

      zone("cashier1",  //
           get("sadnessmask1"), get("mechanicalarm1"), get("cap1"), get("coin1"),
           get("lightbulb1_1").piece_of("lightbulb1"),
           use("powder1").idle("aud_xx_zz_cashier1_cashier").end(gone("use_powder1"), offers("use_puff1")),
           use("puff1")
               .idle("aud_xx_zz_cashier1_cashier")
               .says("bbt_cashier1_mmg_cashier1")
               .end(offers("mmg"))
               .begins("cashier1"),
           use("smoker1")
               .idle("aud_xx_zz_cashier1_insects")
               .plays("ants_1")
               .end(gone("use_smoker1", "ants_1"), frees("sadnessmask1", "lightbulb1_1")),
           on("win_cashier1")
               .at("obj_cashier1_mmg")
               .end(gone("mmg"), rest("open", "lamp_1", "lamp_2", "lamp_3"), shown("lamps"),
                    frees("cap1", "coin1", "mechanicalarm1")),
           hum().until("use_smoker1")),

      zone("van1",  //
           get("joymask1"), get("powder1"), get("bellows1"), get("flint1"), get("makeup1"), get("code1"),
           use("signalpanel1")
               .idle("aud_xx_zz_van1_1")
               .end(frees("powder1", "bellows1", "use_mechanicalarm1", "use_mechanicalleg1")),
           use("mechanicalarm1").idle("aud_xx_zz_van1_shine", "mechanicalleg1"),
           use("mechanicalleg1").idle("aud_xx_zz_van1_shine", "mechanicalarm1"),
           joint("mechanicalarm1", "mechanicalleg1")
               .plays("mechanicalarm1_open", "aud_zz_van1_hand")
               .end(frees("flint1", "makeup1")),
           use("parchment1").idle("aud_xx_zz_van1_2").end(offers("use_makeup1")),
           use("makeup1")
               .idle("aud_van1_makeup1_idle")
               .says("bbt_van1_mmg_van1")
               .end(gone("anm_van1_use_makeup1"), offers("brush"))
               .begins("van1"),
           on("win_van1").at("spr_van1_brush").end(gone("brush", "writing"), offers("code1"))),

      zone("museumentrance1",  //
           get("mechanicalleg1"), get("sagebrush1"), get("glasses1"),
           use("coin1").idle("aud_xx_zz_museumentrance1_1").end(frees("mechanicalleg1", "glasses1")),
           use("pass1")
               .idle("aud_xx_zz_museumentrance1_2")
               .end(swap("door"), gone("doors"), opens("grm_street1_museum1"))));
}
