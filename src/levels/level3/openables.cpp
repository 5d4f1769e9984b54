/*
 * Declares six things that are put together in the bag, each as a chain of steps from loose parts
 * to a finished item. A use step takes a part, a joint names the parts that count together, and
 * the closing get hands over the result once an earlier step has freed it. The steps are linked by
 * name alone, so frees("use_candle3") has to match use("candle3"). Two functions hang on single
 * steps through then: one makes a remark about the torch, the other asks the port for a dialog.
 */
#include "levels/level3/level3.h"
#include "shell/game.h"
#include "story/remarks.h"

using namespace story;

// The cane leads into the last duel. Before that, somebody has pinned up what comes after the story.
static void ShowPoster(Game& game) { game.port.Request("dialog", "show", "promovesk"); }

// The torch stands ready, and there may be nothing to weld yet.
static void WaitForOrnament(Game& game) {
  // The torch and the ornament may be put in either way round. If the ornament came first its
  // event is already done, both parts of the joint are there, and nothing is said.
  if (!game.progress.IsEventDone("use_chandelierdetail3"))
    ShowBbt(game, "bbt_deploy_inv_chandelierbase3_use_chandelierdetail3");
}

// The things of the chapter that open in the bag.
std::vector<Place> openables3() {
  // The chandelier shows the longest chain: ornament and torch make the joint, the joint frees the
  // candle's place, the candle offers use_firesphere3_2, and that step frees chandelier3. The
  // suffix _2 sets this use of the fire sphere apart from the one in the workshop's oven, and
  // of("firesphere3") names the item behind both. In the cane, the talent stone is first clicked
  // out, which frees the places for both stones, and then goes back in beside the good one.
  return {
      openable("closedspellbook3",  //
               use("sapphireeye3").idle("aud_xx_inv_closedspellbook3_book"),
               use("amethystheart3").idle("aud_xx_inv_closedspellbook3_book"),
               use("rubydrop3").idle("aud_xx_inv_closedspellbook3_book"),
               joint("sapphireeye3", "amethystheart3", "rubydrop3")
                   .plays("open", "aud_inv_closedspellbook3_open")
                   .end(frees("spell3")),
               get("spell3")),

      openable(
          "chandelierbase3",  //
          use("chandelierdetail3").idle("aud_inv_chandelierbase3_1", "weldingmachine3"),
          use("weldingmachine3").idle("aud_inv_chandelierbase3_1", "chandelierdetail3").then(WaitForOrnament),
          joint("chandelierdetail3", "weldingmachine3")
              .used_up()
              .hides("crack")
              .plays("repair", "aud_inv_chandelierbase3_anim")
              .end(frees("use_candle3")),
          use("candle3").idle("aud_inv_chandelierbase3_2").end(offers("use_firesphere3_2")),
          use("firesphere3_2")
              .of("firesphere3")
              .idle("aud_inv_chandelierbase3_3")
              .end(gone("use_firesphere3_2"), loops("light"), frees("chandelier3")),
          get("chandelier3").with("repair", "use_candle3", "light")),

      openable("brokenstatue3",  //
               use("wreckage3").idle("aud_xx_inv_brokenstatue3_1").end(frees("use_syrup3")),
               use("syrup3")
                   .idle("aud_xx_inv_brokenstatue3_2")
                   .used_up()
                   .hides("use_wreckage3")
                   .plays("golden", "aud_inv_brokenstatue3_shine")
                   .end(frees("goldenturtle3")),
               get("goldenturtle3").with("golden")),

      openable("ladderframe3",  //
               use("boards3").idle("aud_xx_inv_ladderframe3_1").end(frees("use_step3", "use_chain3")),
               use("step3").idle("aud_xx_inv_ladderframe3_2", "chain3"),
               use("chain3").idle("aud_xx_inv_ladderframe3_3", "step3"),
               joint("step3", "chain3").end(frees("ladder3")),
               get("ladder3").with("use_boards3", "use_step3", "use_chain3")),

      openable("ponytail3",  //
               use("barrette3").idle("aud_xx_inv_ponytail3_1").end(frees("use_magnet3")),
               use("magnet3").idle("aud_xx_inv_ponytail3_2").end(frees("magnetrope3")),
               get("magnetrope3").with("use_barrette3", "use_magnet3")),

      // Talent alone made the strings.
      openable("magiccane3",  //
               click("talentstone3")
                   .free()
                   .sound("aud_inv_magiccane3_click_off")
                   .end(gone("clk_talentstone3"), frees("use_goodstone3", "use_talentstone3")),
               use("goodstone3").idle("aud_xx_inv_magiccane3_2", "talentstone3"),
               use("talentstone3").idle("aud_xx_inv_magiccane3_1", "goodstone3"),
               joint("goodstone3", "talentstone3")
                   .plays("magic", "aud_inv_magiccane3_anim")
                   .end(frees("talentcane3")),
               get("talentcane3").with("use_goodstone3", "use_talentstone3", "magic").then(ShowPoster)),
  };
}
