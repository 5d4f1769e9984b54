/*
 * Describes the office as one table of pickups, uses and reactions. Entries are tied by name
 * alone: what one ends by freeing or showing is named again elsewhere, and a mini-game that begins
 * here reports back as win_ with the same name, as safe4 does. The zones feed one another, so
 * their order here isn't the order of play: the two notes lead to the piano's keys, the cutters
 * won there free the code at the sill, lock and code start the safe, and the brush from the safe
 * goes to the desk.
 */
#include "levels/levelext/levelext.h"

using namespace story;

// Eleanor's office. The piano knows Mother's lullaby and pays in tools; they open the window sill, the safe
// and the cello's cabinet, and the music box under the safe keeps the key to Clare's irons.
Room office4() {
  // The chain runs on from the desk: win_desktop4 frees mallet4, the mallet frees ratchet4 and
  // harlequinfigurine4 in the cabinet, the ratchet frees pierrotfigurine4 at the sill, and the two
  // figurines free shacklekey4 and needle4 in the safe's zone. A link renamed in one place stops
  // everything behind it. In the cabinet the nail comes first, since use_mallet4 is freed by the
  // end of use_nail4. At the safe use_code4 stays until win_safe4, while use_lock4 goes as soon as
  // the dial is offered.
  return room(
      "office4",  //
      arrival("bbt_office4_open", 0),
      on("win_mgkeys4").end(shown("piano4_slot", "piano4_lock4", "piano4_cutters4")),
      on("get_lock4").end(gone("piano4_lock4")), on("get_cutters4").end(gone("piano4_cutters4")),
      on("get_lock4", "get_cutters4").end(gone("gmg_office4_mgkeys4")),

      zone("desktop4", remark("lid").until("win_desktop4"),  //
           get("mallet4"), get("note4_2"),
           use("petals4").idle("aud_xx_zz_desktop4_2").end(gone("use_petals4")),
           use("brush4").idle("aud_xx_zz_desktop4_1").end(gone("use_brush4"), shown("brush")),
           joint("petals4", "brush4").end(frees("mmg", "colors")).begins("desktop4"),
           on("win_desktop4").at("obj_desktop4_mmg").end(rest("cap_open"), frees("mallet4")),
           note("note_1")
               .takes("note4_2")
               .unfolds("desktop4_note_1", "aud_zz_desktop4_open_letter")
               .says("bbt_desktop4_note_1"),
           note("note_2"))
          .stays(),

      zone("piano4",  //
           use("note4_1").idle("aud_xx_zz_piano4_corda", "note4_2"),
           use("note4_2").idle("aud_xx_zz_piano4_corda", "note4_1"),
           joint("note4_1", "note4_2")
               .plays("cap_open", "aud_zz_piano4_open_piano")
               .end(opens("gmg_office4_mgkeys4"))
               .begins("mgkeys4")),

      zone("windowsill4",  //
           get("petals4"), get("thread4"), get("code4").takes("thread4"), get("brokenkite4"),
           get("pierrotfigurine4").takes("brokenkite4"),
           use("ratchet4")
               .idle("aud_xx_zz_windowsill4_1")
               .used_up()
               .plays("rat")
               .end(frees("brokenkite4", "pierrotfigurine4")),
           use("cutters4")
               .idle("aud_xx_zz_windowsill4_2")
               .used_up()
               .plays("cap")
               .end(frees("thread4", "code4")),
           hum().until("use_ratchet4")),

      zone("safe4",  //
           get("flower4_1").piece_of("flower4"), get("brush4"), get("needle4"),
           get("shacklekey4").takes("needle4"),
           use("harlequinfigurine4").idle("aud_xx_zz_safe4_down", "pierrotfigurine4"),
           use("pierrotfigurine4").idle("aud_xx_zz_safe4_down", "harlequinfigurine4"),
           joint("harlequinfigurine4", "pierrotfigurine4")
               .used_up()
               .plays("stand_open", "aud_zz_safe4_open_box")
               .end(frees("shacklekey4", "needle4")),
           use("lock4").idle("aud_xx_zz_safe4_up"),
           use("code4").idle("aud_xx_zz_safe4_up", "lock4").idle_with("lock4", "aud_xx_zz_safe4_twist"),
           joint("lock4", "code4").end(gone("use_lock4"), offers("mmg")).begins("safe4"),
           on("win_safe4")
               .at("obj_safe4_mmg")
               .end(gone("mmg", "use_code4"), rest("safe_open"), frees("flower4_1", "brush4", "note")),
           note("note"))
          .stays(),

      remark("cello"),
      zone("cabinet4", remark("cello"),  //
           get("ratchet4"), get("harlequinfigurine4"),
           click("nail4").sound("aud_zz_cabinet4_click_off").end(rest("clk_nail4"), frees("use_nail4")),
           use("nail4")
               .idle("aud_xx_zz_cabinet4_cello")
               .end(gone("door_broken"), shown("door"), frees("use_mallet4")),
           use("mallet4")
               .sound("aud_zz_cabinet4_use_hammer")
               .idle("aud_xx_zz_cabinet4_nail")
               .used_up()
               .hides("use_nail4")
               .plays("door")
               .end(frees("ratchet4", "harlequinfigurine4", "cello")))
          .frameless({-95, 76}));
}
