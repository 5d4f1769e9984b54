/*
 * Sets out the yard as a net of steps in which one result unlocks the next, from the first video
 * to the way into house4. The room is only described here; ShowScale is the one piece that runs as
 * code of its own, once the opening text is read. The zones feed one another: forceps4 from swing4
 * is used in fountain4, and flowerhandle4 from there in greenhouse4.
 */
#include "levels/levelext/levelext.h"
#include "shell/game.h"

using namespace story;

// The tutorial can point at it only when it is there.
static Task ShowScale(Game& game) {
  // GiveTip waits for the task of Show, since the tip would otherwise come while the panel is
  // still on its way.
  Task shown = game.interface.scale_panel.Show();
  co_await shown;
  game.story.stage.GiveTip();
}

// The yard behind the Eleanor. Lightning shows eight signs in its walls; two of them wake the spell that
// parts the roots before the old doors.
Room yard4() {
  // see_yard4_xray4 frees spell4_1, whose use opens olddoors4, where silverstar4 lies. The two
  // stars fit into fountain4 in either order, as each idle names the other one. Only the joint of
  // both frees screwdriver4, which in turn frees tube4, and tube4 frees branch4, which opens the
  // way to house4.
  return room(
      "yard4",  //
      video("yard4_xray4", Voice::Spoken)
          .first()
          .says("bbt_yard4_xray4")
          .music("audio/aud_first_appear_1_mus", 26)
          .task("task_4_9")
          .once_read(ShowScale),
      closes("lane4", "storage4", "den4"), tip("tutorial_scalepanel").after("see_yard4_xray4"),
      tip("tutorial_scalepanel_symbol").opening("swing4"),

      on("see_yard4_xray4").end(frees("use_spell4_1")),
      use("spell4_1")
          .from_scale()
          .idle("aud_xx_rm_yard4_loc")
          .sound("aud_rm_yard4_use")
          .end(shown("spr_yard4_olddoors4_foot"), opens("gzz_yard4_olddoors4")),
      on("win_hoflowers4").end(gone("gho_yard4_hoflowers4", "hoflowers4_objects")),

      zone("olddoors4",  //
           get("silverstar4"),
           use("tube4")
               .idle("aud_xx_zz_olddoors4_door")
               .takes("silverstar4")
               .end(shown("obj_olddoors4_use_branch4"), frees("use_branch4")),
           use("branch4")
               .idle("aud_xx_zz_olddoors4_door")
               .end(gone("use_tube4", "doors"), swap("door"), opens("grm_yard4_house4"))),

      zone("swing4",  //
           get("symbol4_1").into_scale().sound("aud_zz_swing4_click_panel").end(gone("symbol4_1_light")),
           get("forceps4"), get("goldstar4"), get("tube4"), get("comet4_2").piece_of("comet4"),
           use("washcloth4").idle("aud_xx_zz_swing4_rust").end(gone("leaves"), frees("use_screwdriver4")),
           use("screwdriver4").idle("aud_xx_zz_swing4_clean").end(frees("tube4", "comet4_2"))),

      zone("greenhouse4",  //
           get("branch4").end(gone("branch4_over")),
           use("flowerhandle4")
               .idle("aud_xx_zz_greenhouse4_1")
               .takes("branch4")
               .end(swap("doors"), gone("doors"), opens("gho_yard4_hoflowers4"))),

      zone("fountain4",  //
           get("comet4_1").piece_of("comet4"), get("soap4").end(gone("soap4_shadow")),
           get("flowerhandle4").end(gone("flowerhandle4_shadow")), get("screwdriver4"),
           get("knife4").takes("screwdriver4"),
           use("forceps4").idle("aud_xx_zz_fountain4_1").end(frees("soap4", "flowerhandle4")),
           use("silverstar4").idle("aud_xx_zz_fountain4_2", "goldstar4"),
           use("goldstar4").idle("aud_xx_zz_fountain4_2", "silverstar4"),
           joint("silverstar4", "goldstar4")
               .plays("plate_open", "aud_zz_fountain4_open_cell")
               .end(frees("knife4", "screwdriver4"))));
}
