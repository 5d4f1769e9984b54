#include "levels/level2/level2.h"

using namespace story;

// The trophy room: beasts, blades and books, politely labelled. Everything here leads to the pendant that the
// largest of the beasts guards; it wants its eyes back.
Room trophyroom2() {
  return room(
      "trophyroom2",  //
      arrival("bbt_trophyroom2_open"),

      zone("armory2",  //
           get("bookkey2"), get("purpleeye2"),
           use("crossbow2").idle("aud_xx_zz_armory2_1").end(copy("crossbow2")),
           use("shuriken2").idle("aud_xx_zz_armory2_2").end(copy("shuriken2")),
           joint("crossbow2", "shuriken2")
               .hides("shutter")
               .plays("mmg_open", "aud_zz_armory2_open_cell")
               .says("bbt_armory2_mmg")
               .end(uncopy("shutter"), copy("mmg_open"), frees("mmg", "button"))
               .begins("armory2"),
           on("win_armory2")
               .at("obj_armory2_mmg")
               .end(gone("cap"), rest("cap_open", "button"), uncopy("cap_close"), copy("cap_open"),
                    frees("purpleeye2"))),

      zone("library2",  //
           get("brokencrossbow2"), get("redeye2").takes("tweezers2"), get("tweezers2"), note("note"),
           use("bookkey2")
               .takes("brokencrossbow2")
               .idle("aud_xx_zz_library2_2")
               .end(gone("use_bookkey2"), copy("miniho")),
           search().words(6).starts_after("use_bookkey2").prize("horn2"),
           on("win_library2ho").end(uncopy("miniho")),
           use("book2")
               .idle("aud_xx_zz_library2_1")
               .end(gone("use_book2"), uncopy("slot"), copy("niche_open", "redeye2", "tweezers2"),
                    frees("redeye2", "tweezers2")))
          .stays(),

      zone("stuffedanimal2",  //
           get("timependant2"), get("alexandrafigurine2"), get("shuriken2_1").piece_of("shuriken2"),
           get("shuriken2_2").piece_of("shuriken2"),
           use("horn2")
               .idle("aud_xx_zz_stuffedanimal2_1")
               .hides("jaw")
               .plays("jaw_open")
               .end(uncopy("mouth_close"), copy("mouth_open", "horn2", "shuriken2_2", "alexandrafigurine2"),
                    frees("shuriken2_2", "alexandrafigurine2")),
           use("purpleeye2").idle("aud_xx_zz_stuffedanimal2_2", "redeye2").end(copy("purpleeye2")),
           use("redeye2").idle("aud_xx_zz_stuffedanimal2_2", "purpleeye2").end(copy("redeye2")),
           joint("purpleeye2", "redeye2")
               .hides("cap")
               .plays("casket_open", "aud_zz_stuffedanimal2_open_box")
               .end(uncopy("cap"), copy("casket_open", "timependant2"), frees("timependant2"))),

      zone("trophyrack2",  //
           get("cup2_3").piece_of("cup2"), get("shuriken2_3").piece_of("shuriken2"),
           get("shuriken2_4").piece_of("shuriken2"), get("bow2"), get("trigger2"), note("note1"),
           note("note2"), note("note3"),
           use("corkscrew2")
               .idle("aud_xx_zz_trophyrack2_2")
               .end(gone("use_corkscrew2"), frees("use_tweezers2")),
           use("tweezers2")
               .idle("aud_xx_zz_trophyrack2_shine")
               .end(gone("use_tweezers2", "inside"), shown("shuriken2_4", "trigger2"),
                    frees("shuriken2_4", "trigger2")),
           use("anastaciafigurine2").idle("aud_xx_zz_trophyrack2_1", "alexandrafigurine2"),
           use("alexandrafigurine2").idle("aud_xx_zz_trophyrack2_1", "anastaciafigurine2"),
           joint("anastaciafigurine2", "alexandrafigurine2")
               .takes("shuriken2_3")
               .hides("photograph")
               .plays("photograph_open", "aud_zz_trophyrack2_open_picture")
               .end(frees("cup2_3", "bow2", "shuriken2_3")))
          .stays());
}
