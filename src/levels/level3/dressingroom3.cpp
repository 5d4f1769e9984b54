/*
 * Describes the inside of the carriage as data: a first apparition and three zones that feed one
 * another. The stud3 from mysterybox3 frees the hangeramulet3 in dressingtable3, which starts the
 * search in wardrobe3 for the magnet3. The goldenkey3 from there frees the bouquet3 and the
 * magiccane3 in mysterybox3, and the bouquet3 in turn frees the spur3 and the talentstone3.
 */
#include "levels/level3/level3.h"

using namespace story;

// Inside the carriage: two of everything, and one very small chair. The box by the door hides Alice's cane.
Room dressingroom3() {
  // The goldenkey3 alone does not open the chest: use_goldenkey3 is freed by the end of the
  // magnetrope3, so that has to be used first.
  return room("dressingroom3",  //
              arrival(),
              turn("see_dressingroom3_flash3")
                  .plays("flash3", "aud_rm_dressingroom3_first_appear")
                  .says("bbt_dressingroom3_flash3")
                  .task("task_3_7"),
              on("see_dressingroom3_flash3").end(gone("flash3")),

              zone("wardrobe3",  //
                   get("goldenkey3"),
                   use("hangeramulet3")
                       .takes("goldenkey3")
                       .idle("aud_xx_zz_wardrobe3_wardrobe")
                       .end(frees("mini_ho", "screensaver_3_6")),
                   search().silhouettes(6).starts_after("use_hangeramulet3").prize("magnet3")),

              zone("dressingtable3",  //
                   get("shellpart3_4").piece_of("shellpart3"), get("hangeramulet3"), get("barrette3"),
                   get("spur3"), get("talentstone3"),
                   use("stud3").idle("aud_xx_zz_dressingtable3_2").end(frees("hangeramulet3", "barrette3")),
                   use("bouquet3")
                       .idle("aud_xx_zz_dressingtable3_1")
                       .end(shown("flowers"), frees("spur3", "talentstone3"))),

              zone("mysterybox3",  //
                   get("stud3"), get("bouquet3"), get("magiccane3").task("task_3_8"),
                   use("magnetrope3").idle("aud_mysterybox3_magnetrope3_idle").end(frees("use_goldenkey3")),
                   use("goldenkey3").idle("aud_xx_zz_mysterybox3_chest").end(frees("bouquet3", "magiccane3")),
                   note("note").says("bbt_mysterybox3_note"))
                  .stays());
}
