/*
 * Describes the room as data: an opening line and four zones, each a list of things to get, places
 * to use them and what follows. The zones feed one another. The bookkey2 from armory2 starts the
 * search in library2, its prize horn2 opens the jaw in stuffedanimal2, and the alexandrafigurine2
 * found there goes to trophyrack2. Back in library2, book2 frees the redeye2, which joins the
 * purpleeye2 in stuffedanimal2 and frees the timependant2.
 */
#include "levels/level2/level2.h"

using namespace story;

// The trophy room: beasts, blades and books, politely labelled. Everything here leads to the pendant that the
// largest of the beasts guards; it wants its eyes back.
Room trophyroom2() {
  // The steps hang together by name alone, so a name changed in one place has to change wherever
  // it is spoken of, here and in walkthrough2. In trophyrack2 the corkscrew2 comes first: its end
  // takes use_corkscrew2 away and frees use_tweezers2. In stuffedanimal2 and trophyrack2 each half
  // of a pair has its own use, whose idle names the other half, and the joint carries what follows
  // both.
  return room(
      "trophyroom2",  //
      arrival("bbt_trophyroom2_open"),

      zone("armory2",  //
           get("bookkey2"), get("purpleeye2"), use("crossbow2").idle("aud_xx_zz_armory2_1"),
           use("shuriken2").idle("aud_xx_zz_armory2_2"),
           joint("crossbow2", "shuriken2")
               .hides("shutter")
               .plays("mmg_open", "aud_zz_armory2_open_cell")
               .says("bbt_armory2_mmg")
               .end(frees("mmg", "button"))
               .begins("armory2"),
           on("win_armory2").at("obj_armory2_mmg").end(rest("cap_open", "button"), frees("purpleeye2"))),

      zone("library2",  //
           get("brokencrossbow2"), get("redeye2").takes("tweezers2"), get("tweezers2"), note("note"),
           use("bookkey2").takes("brokencrossbow2").idle("aud_xx_zz_library2_2"),
           search().words(6).starts_after("use_bookkey2").prize("horn2"),
           use("book2").idle("aud_xx_zz_library2_1").end(frees("redeye2", "tweezers2")))
          .stays(),

      zone("stuffedanimal2",  //
           get("timependant2"), get("alexandrafigurine2"), get("shuriken2_1").piece_of("shuriken2"),
           get("shuriken2_2").piece_of("shuriken2"),
           use("horn2")
               .idle("aud_xx_zz_stuffedanimal2_1")
               .plays("jaw_open")
               .end(frees("shuriken2_2", "alexandrafigurine2")),
           use("purpleeye2").idle("aud_xx_zz_stuffedanimal2_2", "redeye2"),
           use("redeye2").idle("aud_xx_zz_stuffedanimal2_2", "purpleeye2"),
           joint("purpleeye2", "redeye2")
               .plays("casket_open", "aud_zz_stuffedanimal2_open_box")
               .end(frees("timependant2"))),

      zone("trophyrack2",  //
           get("cup2_3").piece_of("cup2"), get("shuriken2_3").piece_of("shuriken2"),
           get("shuriken2_4").piece_of("shuriken2"), get("bow2"), get("trigger2"), note("note1"),
           note("note2"), note("note3"),
           use("corkscrew2")
               .idle("aud_xx_zz_trophyrack2_2")
               .end(gone("use_corkscrew2"), frees("use_tweezers2")),
           use("tweezers2")
               .idle("aud_xx_zz_trophyrack2_shine")
               .end(gone("use_tweezers2", "inside"), offers("shuriken2_4", "trigger2")),
           use("anastaciafigurine2").idle("aud_xx_zz_trophyrack2_1", "alexandrafigurine2"),
           use("alexandrafigurine2").idle("aud_xx_zz_trophyrack2_1", "anastaciafigurine2"),
           joint("anastaciafigurine2", "alexandrafigurine2")
               .takes("shuriken2_3")
               .plays("photograph_open", "aud_zz_trophyrack2_open_picture")
               .end(frees("cup2_3", "bow2", "shuriken2_3")))
          .stays());
}
