/*
 * Lists the seven things that open in the bag, each with the uses that work on it. Six of them
 * give another item through a get() rule, while closedspellbook2 has only a spot that runs
 * MissStone. What comes out is needed in the rooms: lantern2 on the balcony, pumpstation2 in the
 * fountain, onyx2 and bucket2 at the well.
 */
#include "levels/level2/level2.h"
#include "shell/game.h"
#include "story/remarks.h"

using namespace story;

// There is no stone for it in this chapter.
static Task MissStone(Game& game) {
  // The task of ShowMissing is handed on as it is; nothing is awaited and no event is completed
  // here.
  return ShowMissing(game, "anm_deploy_inv_closedspellbook2_idle", "aud_closedspellbook3_idle",
                     "bbt_deploy_inv_closedspellbook3_use_sapphireeye3");
}

// The things of chapter 2 that open in the bag.
std::vector<Place> openables2() {
  // Two kinds of order occur. A fixed one is made with frees(): matches2 frees use_glassdome2, and
  // only the dome offers lantern2; pick2 does the same for sandpaper2. A free one is made with
  // joint(): bow2 and trigger2 may come in either order, and both together free use_arrow2. Where
  // the old thing disappears, gone() removes its body and its uses in the same end() that offers
  // the new item.
  return {
      openable("lanternshell2",  //
               use("matches2").idle("aud_xx_inv_smokerbody2_shine").end(frees("use_glassdome2")),
               use("glassdome2")
                   .idle("aud_xx_inv_smokerbody2_shine")
                   .end(gone("body", "use_matches2", "use_glassdome2"), offers("lantern2")),
               get("lantern2")),

      openable("brokencrossbow2",  //
               use("bow2").idle("aud_xx_inv_brokencrossbow2_shine", "trigger2"),
               use("trigger2").idle("aud_xx_inv_brokencrossbow2_shine", "bow2"),
               joint("bow2", "trigger2").end(frees("use_arrow2")),
               use("arrow2")
                   .idle("aud_xx_inv_brokencrossbow2_shine")
                   .end(gone("body", "use_bow2", "use_trigger2", "use_arrow2"), offers("crossbow2")),
               get("crossbow2")),

      openable("pump2",  //
               use("hose2").idle("aud_xx_inv_pump2_shine", "pistonhandle2"),
               use("pistonhandle2").idle("aud_xx_inv_pump2_shine", "hose2"),
               joint("hose2", "pistonhandle2")
                   .end(gone("body", "use_hose2", "use_pistonhandle2"), offers("pumpstation2")),
               get("pumpstation2")),

      openable(
          "stoneblock2",  //
          use("pick2").idle("aud_xx_inv_stoneblock2_stone").end(gone("use_pick2"), frees("use_sandpaper2")),
          use("sandpaper2")
              .idle("aud_xx_inv_stoneblock2_stone_2")
              .end(gone("use_sandpaper2"), frees("onyx2")),
          get("onyx2")),

      openable("brokenbucket2",  //
               use("patch2").idle("aud_xx_inv_brokenbucket2_stuffs", "resin2"),
               use("resin2").idle("aud_xx_inv_brokenbucket2_stuffs", "patch2"),
               joint("patch2", "resin2")
                   .plays("resin2", "aud_inv_brokenbucket2_anim")
                   .end(gone("body", "resin2", "use_patch2", "use_resin2"), offers("bucket2")),
               get("bucket2")),

      openable("blank2",  //
               use("wig2").idle("aud_xx_inv_blank2_2"), use("outfit2").idle("aud_xx_inv_blank2_1"),
               joint("wig2", "outfit2").end(gone("body", "use_wig2", "use_outfit2"), offers("doll2_3")),
               get("doll2_3").piece_of("doll2")),

      openable("closedspellbook2", spot("use_sapphireeye2", MissStone)),
  };
}
