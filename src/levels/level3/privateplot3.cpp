/*
 * Declares the garden and the end of the main story. Four zones feed one another: what is taken in
 * one is used in the next, until the barn opens. The talent cane, put together in the bag, is used
 * in the room itself and begins mgchanges3; winning that starts Outro, which plays the ending,
 * reports and saves it, and goes to the credits.
 */
#include "interface/cursors.h"
#include "levels/level3/level3.h"
#include "shell/app.h"
#include "shell/game.h"
#include "story/ending.h"

using namespace story;

namespace {

// Lars has let go, and so does the story. Whoever closes the window in the middle sees it again.
Task Outro(Game& game) {
  co_await PlayEnding(game, "privateplot3_outro3");
  // Reporting and saving wait until PlayEnding has returned, so an ending that was broken off
  // leaves no finished game behind. The record and the settings are saved by separate calls, both
  // before the room changes.
  game.port.Report("EndGame");
  game.port.IsAllProgressDone("main_game");
  game.app.SaveRecord();
  game.app.settings.Save();
  game.scene.SetCursor(CURSOR_DEFAULT);
  game.rooms.GotoRoom("rm_credits");
}

}  // namespace

// The garden, on the twins' last birthday at home. Whatever is done here opens the hedge, the barn or the
// turtle; and under the tree stands somebody who has never left that day.
Room privateplot3() {
  // The path through the zones: the skimmer frees the black horse and the wreath at the table; the
  // wreath and the broken heart open the labyrinth. The pesticide clears the barn gate and frees
  // the opener and the wreckage; the opener makes way for the honey spoon, which brings the syrup.
  // Wreckage and syrup become the golden turtle in the bag. With the silver one it begins the game
  // of the garden turtle, whose wheel, together with the black horse, opens the barn. The silver
  // turtle shows item_2 and the golden one item_1, not the other way round.
  return room(
      "privateplot3",  //
      arrival("bbt_privateplot3_open", 0), moment("outro", Outro).after("win_mgchanges3").dark(),

      use("talentcane3")
          .idle("aud_xx_rm_privateplot3_loc")
          .plays("threads", "aud_rm_privateplot3_threads_shine")
          .end(opens("gmg_privateplot3_mgchanges3"))
          .begins("mgchanges3"),
      on("win_mgchanges3").end(gone("gmg_privateplot3_mgchanges3", "threads", "use_talentcane3")),
      on("get_silverturtle3", "get_pesticide3").end(gone("gmg_privateplot3_mglabyrinth3")),

      zone("gardenturtle3",  //
           get("wheel3"), get("step3"), get("goodstone3"),
           use("shellpart3").idle("aud_xx_zz_gardenturtle3_1").end(offers("goodstone3")),
           use("silverturtle3")
               .idle("aud_xx_zz_gardenturtle3_2", "goldenturtle3")
               .end(gone("use_silverturtle3"), shown("item_2")),
           use("goldenturtle3")
               .idle("aud_xx_zz_gardenturtle3_2", "silverturtle3")
               .end(gone("use_goldenturtle3"), shown("item_1")),
           joint("silverturtle3", "goldenturtle3").end(frees("mmg")).begins("gardenturtle3"),
           on("win_gardenturtle3")
               .at("obj_gardenturtle3_mmg")
               .end(rest("stone_open"), frees("wheel3", "step3"))),

      zone("labyrinth3",  //
           get("honeyspoon3"),
           use("brokenheart3").takes("honeyspoon3").idle("aud_xx_zz_labyrinth3_statue", "wreath3"),
           use("wreath3").idle("aud_xx_zz_labyrinth3_statue", "brokenheart3"),
           joint("brokenheart3", "wreath3")
               .plays("statues_open", "aud_zz_labyrinth3_move")
               .end(opens("gmg_privateplot3_mglabyrinth3"))
               .begins("mglabyrinth3")),

      zone("barngate3",  //
           get("shellpart3_3").piece_of("shellpart3"), get("wreckage3"), get("opener3"),
           use("pesticide3")
               .takes("shellpart3_3")
               .idle("aud_xx_zz_barngate3_thorns")
               .yields("opener3", "wreckage3")
               .end(frees("wreckage3", "opener3", "use_wheel3", "use_blackhorse3")),
           use("wheel3").idle("aud_xx_zz_barngate3_lock"),
           use("blackhorse3").idle("aud_xx_zz_barngate3_lock"),
           joint("wheel3", "blackhorse3")
               .plays("doors_open", "aud_zz_barngate3_open_gates")
               .end(copy("open"), opens("grm_privateplot3_barn3"))),

      zone("festivetable3",  //
           get("shellpart3_2").piece_of("shellpart3"), get("wreath3"), get("blackhorse3"), get("syrup3"),
           use("skimmer3")
               .idle("aud_xx_zz_festivetable3_1")
               .yields("blackhorse3", "wreath3")
               .end(frees("blackhorse3", "wreath3")),
           use("opener3").idle("aud_xx_zz_festivetable3_2").end(frees("use_honeyspoon3")),
           use("honeyspoon3")
               .sound("aud_zz_festivetable3_use_honey")
               .idle("aud_festivetable3_honeyspoon3_idle")
               .yields("syrup3")
               .end(offers("syrup3"))));
}
