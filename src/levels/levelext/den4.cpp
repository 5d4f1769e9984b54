/*
 * Declares the den with its three zones and the story of Richard. In the room, uses, talks and
 * videos take turns, each waiting for the event before it; the zones supply the map on which the
 * second half depends. Two zones, the ottoman and the props, stay closed until the video
 * den4_cancellation4 has been seen, and the way to the yard opens only after mgway4 is won.
 */
#include "levels/levelext/levelext.h"

using namespace story;

// Richard's den, under the last vault. He is bound so that he can be freed; then his press prints a map that
// knows more than whoever drew it.
Room den4() {
  // Ottoman and props need each other twice. The scissors from the ottoman open the pouch among
  // the props, the half moon from the pouch joins the half sun on the ottoman, and the square key
  // won there opens the box among the props. Each side gives one piece of stone4, which the press
  // needs first; then come ink and paper, each freed or awaited in turn, and out comes
  // eleanorsmap4. Used in the room, it leads to the second talk, the video den4_change4 and the
  // game mgway4.
  return room(
      "den4",  //
      hum("magic").until("use_shackles4"), arrival("bbt_den4_open", 0).task("task_4_7"),
      talk("richard4_1")
          .after("use_shackles4")
          .instead_of("anm_den4_use_shackles4")
          .music("audio/aud_tension_mus", 60)
          .faces("ashamed", "gruff")
          .gives("map4")
          .hands_over("aud_use_stuff_4lvl"),
      video("den4_cancellation4")
          .after("dlg_den4_richard4_1")
          .says("bbt_den4_cancellation4")
          .task("task_4_8"),
      talk("richard4_2")
          .after("use_eleanorsmap4")
          .instead_of("anm_den4_use_eleanorsmap4")
          .faces("gruff", "hopeful"),
      video("den4_change4", Voice::Spoken).after("dlg_den4_richard4_2").begins("mgway4"),

      remark("stove"),  //
      use("shackles4").idle("aud_den4_shackles4_idle").end(gone("richard4_static_1")),
      on("see_den4_cancellation4")
          .end(gone("use_shackles4"), loops("richard4_static_2"), frees("use_eleanorsmap4"),
               opens("gzz_den4_ottoman4", "gzz_den4_props4")),
      use("eleanorsmap4").idle("aud_den4_eleanorsmap4_idle").end(gone("richard4_static_2")),
      on("see_den4_change4").end(shown("ways"), opens("gmg_den4_mgway4")),
      on("win_mgway4").end(gone("gmg_den4_mgway4", "ways"), opens("grm_den4_yard4")),

      zone("props4",  //
           click("props4")
               .sound("aud_zz_props4_click_move")
               .end(rest("clk_props4"), frees("use_scissors4", "use_squarekey4", "paper4")),
           get("paper4"), get("bells4_3").piece_of("bells4"), get("halfmoon4").takes("bells4_3"),
           get("chisel4"), get("stone4_2").piece_of("stone4").takes("chisel4"),
           use("scissors4").idle("aud_xx_zz_props4_pouch").plays("bag").end(frees("bells4_3", "halfmoon4")),
           use("squarekey4").idle("aud_xx_zz_props4_box").takes("paper4").end(frees("chisel4", "stone4_2"))),

      zone("printingpress4",  //
           get("testtube4"), get("eleanorsmap4"),
           use("stone4").idle("aud_xx_zz_printingpress4_tablet").end(frees("use_ink4")),
           use("ink4").idle("aud_xx_zz_printingpress4_1").end(frees("use_paper4")),
           use("paper4")
               .idle("aud_xx_zz_printingpress4_2")
               .plays("press")
               .end(gone("use_paper4"), offers("eleanorsmap4"))),

      zone("ottoman4",  //
           get("scissors4"), get("squarekey4"),
           get("stone4_1").piece_of("stone4").takes("squarekey4").end(frees("note")),
           use("halfsun4").idle("aud_xx_zz_ottoman4_1", "halfmoon4"),
           use("halfmoon4").idle("aud_xx_zz_ottoman4_1", "halfsun4"),
           joint("halfsun4", "halfmoon4")
               .used_up()
               .hides("lid")
               .plays("open", "aud_zz_ottoman4_open_mmg")
               .end(offers("mmg"))
               .begins("ottoman4"),
           on("win_ottoman4")
               .at("obj_ottoman4_mmg")
               .end(gone("mmg", "win", "lock"), frees("stone4_1", "squarekey4")),
           note("note").says("bbt_ottoman4_note"))
          .stays());
}
