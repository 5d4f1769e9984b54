/*
 * Declares a room as one value: its opening, its things and remarks, and four close-ups with the
 * steps that can be taken in them. The order of play is not written down as a list. It follows
 * from the links, where the end of one step frees, shows or opens what another step needs, often
 * in a different close-up. The steps find each other by name, so a name has to be changed
 * everywhere it occurs, also with its prefixes, such as `get_`, `use_` or `clk_`.
 */
#include "levels/levelext/levelext.h"

using namespace story;

// A poster has come without a stamp. Anna's answer is the beginning of the chapter.
static Turn Crossing() {
  // The video is built first because its event has to be replaced: the room's opening reports as
  // the beginning of the chapter.
  Turn crossing = video("facade4_intro4", Voice::Spoken);
  crossing.event = "beg_levelext";
  return crossing;
}

// The front of the Eleanor: doors that sleep, a signpost without a board, a cellar window and a sign that has
// lost two letters. The letters come back last; what they hide leads behind the house.
Room facade4() {
  // Two chains run through the close-ups. The mechanical bird from `entrance4` frees the posthorn
  // and the scraper in `pointer4`; the scraper frees the envelope in `grate4`; posthorn and
  // envelope together free the rope, and taking that frees the note and the feather. Poster,
  // feather and two clicks then open the auditorium. The other chain begins with the hook, which
  // opens `signboard4` with its rod. Sailcloth and rod free the click on the grate, which gives
  // back the sailcloth and opens the cellar search. Plate and address at last open the lane.
  return room(
      "facade4",  //
      Crossing().says("bbt_facade4_open").first_task("task_4_1").music("audio/aud_first_appear_2_mus", 27),

      get("sailcloth4"), use("hook4").idle("aud_facade4_hook4_idle").end(opens("gzz_facade4_signboard4")),
      on("win_hobasement4").end(gone("gho_facade4_hobasement4")),

      remark("boat").until("dlg_auditorium4_clare4_2"),  // Clare rows for help in it
      remark("sign").until("use_hook4"), remark("boards").until("use_address4"), remark("window"),
      remark("tower"),

      zone("entrance4", remark("lock"),  //
           get("mechanicalbird4"), get("rope4").end(frees("note", "feather4")),
           use("posthorn4").idle("aud_xx_zz_entrance4_1", "envelope4"),
           use("envelope4").idle("aud_xx_zz_entrance4_1", "posthorn4"),
           joint("posthorn4", "envelope4")
               .used_up()
               .hides("post_door")
               .plays("post_open", "aud_zz_entrance4_open_cell")
               .end(frees("rope4")),
           use("poster4")
               .idle("aud_xx_zz_entrance4_2")
               .end(shown("obj_entrance4_use_feather4"), frees("use_feather4")),
           use("feather4")
               .lies_here("bbt_entrance4_feather4")
               .sound("aud_zz_entrance4_anim_1")
               .idle("aud_xx_zz_entrance4_2")
               .end(frees("clk_poster4")),
           click("poster4")
               .sound("aud_zz_entrance4_anim_2")
               .end(gone("clk_poster4"), shown("obj_entrance4_clk_key4"), frees("clk_key4")),
           click("key4")
               .sound("aud_clk_key4")
               .end(gone("lock"), rest("clk_key4"), swap("door"), opens("grm_facade4_auditorium4")),
           note("note")),

      zone("pointer4",  //
           get("posthorn4"), get("flail4").end(gone("flail4_over")), get("scraper4"),
           use("mechanicalbird4").idle("aud_xx_zz_pointer4_1").end(frees("posthorn4", "scraper4")),
           use("plate4").idle("aud_xx_zz_pointer4_tables").end(frees("use_address4")),
           use("address4")
               .idle("aud_xx_zz_pointer4_tables")
               .plays("shine", "aud_zz_pointer4_anim_shine")
               .end(gone("shine"), opens("grm_facade4_lane4"))),

      zone(
          "grate4",  //
          get("envelope4").takes("lettere4"), get("lettere4"), get("plate4_1").piece_of("plate4"),
          use("scraper4").idle("aud_xx_zz_grate4_1_1").end(frees("envelope4", "lettere4")),
          use("sailcloth4_1")
              .of("sailcloth4")
              .idle("aud_xx_zz_grate4_2")
              .end(shown("obj_grate4_use_rod4"), frees("use_rod4")),
          use("rod4").idle("aud_xx_zz_grate4_1_2").end(gone("use_sailcloth4_1", "bars"), frees("clk_grate4")),
          click("grate4")
              .takes("plate4_1")
              .returns("sailcloth4")
              .hides("use_rod4")
              .plays("lattice", "aud_xx_zz_grate4_click_1")
              .end(opens("gho_facade4_hobasement4"))),

      zone("signboard4",  //
           get("plate4_3").piece_of("plate4").takes("shell4"), get("shell4"), get("rod4"), get("ring4"),
           get("seasalt4"), use("pearl4").idle("aud_xx_zz_signboard4_1").end(frees("ring4", "seasalt4")),
           use("lettere4").idle("aud_xx_zz_signboard4_2", "letterl4"),
           use("letterl4").idle("aud_xx_zz_signboard4_2", "lettere4"),
           joint("lettere4", "letterl4")
               .used_up()
               .hides("doors_close")
               .plays("doors_open", "aud_zz_signboard4_open_after")
               .end(frees("plate4_3", "shell4")),
           // The name is whole again, and stays so.
           on("get_plate4_3", "get_shell4").end(gone("doors_open"), shown("doors_shut"))));
}
