/*
 * Describes the workshop as data: a talk that gives the sword2, four zones that supply one
 * another, and an ending that begins with the scroll2. The sword2 and crown2 free the stacks2 and
 * button2, which lead through workbench2 and sewingtable2 to tile2_4 and doll2_1. The whole tile2
 * frees the thread2, which goes with the cloth2 to make the outfit2, and the whole doll2 frees the
 * puppeteerfigurine2 that gives up the scroll2. From there the order is fixed: video, scroll,
 * fight, second video, and on to livingroom2.
 */
#include "levels/level2/level2.h"

using namespace story;

// The Puppeteer's workshop: a castle of dolls, a sewing machine, a bench, and a corner where nobody works.
// What they hide is a scroll, and whoever takes it is expected to read it out.
Room workshop2() {
  // Getting the scroll2 does not yet let it be used: get_scroll2 brings on the video, and only the
  // end of see_workshop2_puppeteer2 frees use_scroll2, which opens the fight. The music starts
  // with that same event and lasts until win_mgfight2, which also removes the fight. In workbench2
  // the jointer2 comes before the stacks2, as its end frees use_stacks2. In memorablecorner2 the
  // puppeteerfigurine2 waits for note1: reading it counts as clk_puppeteerfigurine2, and that
  // event frees use_puppeteerfigurine2. If the two names differed, the scroll2 would stay out of
  // reach.
  return room(
      "workshop2",  //
      talk("alexandra2_4")
          .instead_of("anm_workshop2_alexandra2")
          .faces("grave")
          .gives("sword2")
          .music("audio/aud_tension_mus", 60)
          .task("task_2_5"),
      remark("alexandra2"), remark("puppeteer2_waits").until("use_scroll2"),
      video("workshop2_puppeteer2", Voice::Spoken)
          .after("get_scroll2")
          .says("bbt_workshop2_puppeteer2")
          .task("task_2_6"),
      video("workshop2_transformation2", Voice::Spoken).after("win_mgfight2").leads_to("livingroom2"),

      hum("audio/aud_fight_or_danger_loop_mus").from("see_workshop2_puppeteer2").until("win_mgfight2"),
      on("see_workshop2_puppeteer2")
          .end(gone("alexandra2"), shown("puppeteer2", "puppeteer2_over_1"),
               frees("use_scroll2", "puppeteer2_waits")),
      use("scroll2")
          .idle("aud_workshop2_scroll2_idle")
          .end(opens("gmg_workshop2_mgfight2"))
          .begins("mgfight2"),
      on("win_mgfight2").end(gone("gmg_workshop2_mgfight2", "anm_workshop2_use_scroll2")),

      zone("dollcollection2",  //
           get("cloth2"), get("stacks2"), get("button2"), get("puppeteerfigurine2").takes("leaf2_1"),
           get("leaf2_1").piece_of("leaf2"), use("crown2").idle("aud_xx_zz_dollcollection2_2", "sword2"),
           use("sword2").idle("aud_xx_zz_dollcollection2_2", "crown2"),
           joint("crown2", "sword2")
               .plays("cap_open", "aud_zz_dollcollection2_open_king")
               .end(frees("stacks2", "button2")),
           use("doll2")
               .takes("cloth2")
               .idle("aud_xx_zz_dollcollection2_1")
               .plays("door", "aud_zz_dollcollection2_open_door")
               .end(frees("puppeteerfigurine2", "leaf2_1"))),

      zone("sewingtable2",  //
           get("doll2_1").piece_of("doll2"), get("wig2"), get("sandpaper2"), get("outfit2"),
           use("button2")
               .takes("wig2")
               .idle("aud_xx_zz_sewingtable2_2")
               .used_up()
               .plays("box", "aud_zz_sewingtable2_open_box")
               .end(frees("sandpaper2", "doll2_1")),
           use("cloth2").idle("aud_sewingtable2_cloth2_idle", "thread2"),
           use("thread2").idle("aud_xx_zz_sewingtable2_1", "cloth2"),
           joint("cloth2", "thread2")
               .hides("use_cloth2")
               .plays("sew", "aud_zz_sewingtable2_sew_all")
               .end(gone("sew"), offers("outfit2"))),

      zone("workbench2",  //
           get("blank2"), get("tile2_4").piece_of("tile2"),
           use("jointer2")
               .idle("aud_xx_zz_workbench2_1")
               .used_up()
               .plays("log", "aud_zz_workbench2_jointer")
               .end(frees("use_stacks2")),
           use("stacks2")
               .idle("aud_xx_zz_workbench2_knife")
               .used_up()
               .plays("base", "aud_zz_workbench2_knife")
               .end(frees("blank2", "tile2_4"))),

      zone("memorablecorner2",  //
           get("scroll2"), get("thread2"), get("closedspellbook2"),
           use("tile2")
               .idle("aud_xx_zz_memorablecorner2_cell_down")
               .plays("drawer", "aud_zz_memorablecorner2_slider")
               .end(frees("thread2", "closedspellbook2")),
           note("note1")
               .says("bbt_memorablecorner2_note1")
               .read_as("clk_puppeteerfigurine2")
               .then_lies("note1_aside"),
           note("note2").says("bbt_memorablecorner2_note2"), note("note3").says("bbt_memorablecorner2_note3"),
           note("note4").says("bbt_memorablecorner2_note4"),
           on("clk_puppeteerfigurine2").end(frees("use_puppeteerfigurine2")),
           use("puppeteerfigurine2")
               .idle("aud_xx_zz_memorablecorner2_cell_up")
               .plays("cap", "aud_zz_memorablecorner2_open_cap")
               .end(frees("scroll2")))
          .stays());
}
