/*
 * Declares the auditorium with its four zones and the two talks with Clare. Her rescue runs
 * through the zone victim4 and the room by turns: a step in the zone starts a talk, and the end of
 * the first talk changes the zone. The other three zones pass tools to one another until the
 * hidden-object scene and the office are open. A talk is known elsewhere as dlg_, the room and its
 * name, as in dlg_auditorium4_clare4_1.
 */
#include "levels/levelext/levelext.h"

using namespace story;

// The auditorium and its only spectator. Clare is woken, heard and set free; round her lie the seats of
// honour, a dressing room that smells of paint, and her mother's office with a little lift beside it.
Room auditorium4() {
  // Clare's mask has to go before the smelling salt can be used; the salt brings the first talk,
  // the talk offers the emblem, and taking the emblem frees the place for the shackle key. The
  // same emblem later opens the office. Meanwhile the ring frees carabine and coin, the coin frees
  // the chain, and carabine and chain together ready the lever. The lever starts the search for
  // six words, whose prize, the opener, goes back to the armchairs.
  return room(
      "auditorium4",  //
      arrival("bbt_auditorium4_open", 2).task("task_4_2"),
      talk("clare4_1")
          .after("use_smellingsalt4")
          .music("audio/aud_tension_mus", 60)
          .faces("dazed", "frightened", "defiant")
          .shows("eleanorsemblem4")
          .hands_over("aud_zz_victim4_take_stuff")
          .task("task_4_3"),
      talk("clare4_2")
          .after("use_shacklekey4")
          .faces("glad", "brave")
          .gives("flower4_2", "address4")
          .hands_over("aud_use_stuff_4lvl")
          .task("task_4_4"),
      on("opn_auditorium4").end(loops("motes")), on("win_hosecrets4").end(gone("gho_auditorium4_hosecrets4")),

      zone("victim4", remark("clare"),  //
           get("note4_1"), get("eleanorsemblem4").end(frees("use_shacklekey4")),
           click("mask4")
               .sound("aud_zz_victim4_click_off")
               .says("bbt_victim4_clk_mask4")
               .end(gone("clk_mask4"), frees("use_smellingsalt4")),
           use("smellingsalt4").idle("aud_xx_zz_victim4_girl"),
           on("dlg_auditorium4_clare4_1").end(gone("fist"), rest("hands"), offers("eleanorsemblem4")),
           use("shacklekey4")
               .idle("aud_xx_zz_victim4_cuffs")
               .used_up()
               .plays("irons")
               .end(gone("clare", "use_smellingsalt4", "hands"))),

      zone("armchairs4",  //
           get("recipe4"), get("carabine4"), get("coin4"), get("herbs4"), get("nail4"),
           use("ring4").idle("aud_xx_zz_armchairs4_1").plays("drawer").end(frees("carabine4", "coin4")),
           use("opener4")
               .idle("aud_xx_zz_armchairs4_2")
               .used_up()
               .plays("cap")
               .yields("nail4")
               .end(frees("herbs4", "nail4"))),

      zone("dressingroom4", remark("paint").until("use_flower4"),  //
           get("essentialoil4"), get("chain4"), get("plate4_2").piece_of("plate4"),
           use("coin4").idle("aud_xx_zz_dressingroom4_1").plays("tablet").end(frees("chain4", "plate4_2")),
           on("get_chain4", "get_plate4_2").end(gone("use_coin4")),  // its lamp goes out
           use("flower4").idle("aud_xx_zz_dressingroom4_2").end(opens("gho_auditorium4_hosecrets4"))),

      zone("officedoor4",  //
           get("pearl4"), use("carabine4").idle("aud_xx_zz_officedoor4_1").end(frees("use_chain4")),
           use("chain4").idle("aud_xx_zz_officedoor4_carabin").end(frees("clk_lever4")),
           click("lever4")
               .sound("aud_officedoor4_clk_lever4")
               .end(gone("use_carabine4", "use_chain4"), rest("clk_lever4"), offers("note")),
           search().words(6).starts_after("clk_lever4").prize("opener4"), note("note"),
           use("eleanorsemblem4").idle("aud_xx_zz_officedoor4_2").end(opens("grm_auditorium4_office4"))));
}
