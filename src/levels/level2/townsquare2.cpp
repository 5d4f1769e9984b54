/*
 * Declares the town square: Alexandra's talk, the gate with its video, and four zones that feed
 * one another. An item freed in one zone is used in another or in the bag, and the finished ticket
 * opens the gate to performanceplace2. The names in until(), after(), on() and frees() are plain
 * strings that have to match the items and events they mean, in other rooms too.
 */
#include "levels/level2/level2.h"

using namespace story;

// The town square, on the one day that it knows. Alexandra has half a ticket and no patience; the other half
// is locked up, and what opens that lies under the water of the fountain.
Room townsquare2() {
  // In the ticket holder cream2 frees pointer2. At the gate pointer2 frees nailpuller2 and hose2,
  // but its use is freed only by the peeping video. In the cart nailpuller2 frees pistonhandle2,
  // and with hose2 and pump2 that makes pumpstation2 in the bag. The fountain takes two steps:
  // placing the pump offers clk_pumpstation2, and the click opens the search howater2. Its reward
  // lockpicks2 frees ticket2_2, the other half of Alexandra's ticket2_1. The cart's last use waits
  // for magnet2 from the fairground and frees saddle2 and patch2.
  return room(
      "townsquare2",  //
      talk("alexandra2_1")
          .instead_of("anm_townsquare2_alexandra2")
          .faces("teasing", "puzzled")
          .gives("cream2", "ticket2_1")
          .hands_over("aud_take_stuff_2lvl")
          .says("sub_townsquare2_anastasia2_1")
          .task("task_2_2"),
      remark("alexandra2").until("opn_performanceplace2"), closes("livingroom2", "trophyroom2"),
      hum("water").until("clk_pumpstation2"),

      video("maingate2_peeping2", Voice::Spoken)
          .opening("maingate2")
          .music("audio/aud_first_appear_1_mus", 26)
          .says("bbt_maingate2_peeping2"),
      turn("see_townsquare2_gates2")
          .after("use_ticket2")
          .plays("gates_open", "aud_rm_townsquare2_open_gates"),
      on("see_townsquare2_gates2").end(rest("gates_open"), opens("grm_townsquare2_performanceplace2")),
      on("win_howater2").end(gone("gho_townsquare2_howater2")),

      zone("ticketholder2",  //
           get("pump2"), get("pointer2"), get("decor2_1").piece_of("decor2"),
           get("ticket2_2").piece_of("ticket2"),
           use("cream2")
               .idle("aud_xx_zz_ticketholder2_2")
               .used_up()
               .plays("down", "aud_zz_ticketholder2_open_down")
               .end(frees("pointer2", "decor2_1")),
           use("lockpicks2")
               .takes("clk_note2")
               .idle("aud_xx_zz_ticketholder2_1")
               .used_up()
               .plays("up", "aud_zz_ticketholder2_open_up")
               .end(frees("ticket2_2")),
           note("note").says("bbt_ticketholder2_note").read_as("clk_note2").then_lies("note_aside"))
          .stays(),

      zone("maingate2",  //
           get("berries2").may_stay(), get("nailpuller2"), get("hose2"),
           on("see_maingate2_peeping2").end(frees("use_pointer2")),
           use("pointer2")
               .idle("aud_xx_zz_maingate2_1")
               .plays("hatch", "aud_zz_maingate2_open_hatch")
               .yields("nailpuller2", "hose2")
               .end(frees("nailpuller2", "hose2")),
           use("ticket2").takes("berries2").idle("aud_xx_zz_maingate2_2").end(gone("bars"), shown("raised"))),

      zone("cart2",  //
           get("stoneblock2"), get("pistonhandle2"), get("saddle2").takes("patch2"), get("patch2"),
           use("nailpuller2")
               .idle("aud_xx_zz_cart2_woods")
               .used_up()
               .plays("planks", "aud_zz_cart2_planks")
               .end(frees("stoneblock2", "pistonhandle2", "use_magnet2")),
           use("magnet2")
               .idle("aud_xx_zz_cart2_stuffs")
               .used_up()
               .plays("trash", "aud_zz_cart2_trash")
               .end(frees("saddle2", "patch2"))),

      zone("fountain2",  //
           use("pumpstation2")
               .idle("aud_xx_zz_fountain2_place")
               .end(gone("use_pumpstation2"), offers("clk_pumpstation2")),
           click("pumpstation2")
               .sound("aud_use_pumpstation2_pump")
               .plays("water", "aud_zz_fountain2_water_off")
               .end(rest("clk_pumpstation2"), opens("gho_townsquare2_howater2")),
           on("win_howater2").end(gone("howater2"))));
}
