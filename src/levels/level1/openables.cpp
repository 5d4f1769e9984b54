/*
 * Describes, as one list, the six things of the bag and the steps by which they open. The steps
 * touch one another only by name: a thing is used, the joint names the uses it brings together,
 * and its end frees what a later get hands out. The finished thing then goes on to a room, as
 * smoker1 goes to the ticket booth of the street. The names are plain strings, so the compiler
 * won't notice when an end and the step it is meant for no longer agree.
 */
#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/remarks.h"

using namespace story;

// There is no flame for it in this chapter.
static Task MissFlame(Game& game) {
  // Not a coroutine itself: the task of ShowMissing is passed on, so that whoever calls it for the
  // spot gets the whole answer to wait for. Nothing is freed here, and the lantern's entry has no
  // get.
  return ShowMissing(game, "anm_deploy_inv_lanternshell1_matches2_idle", "aud_xx_inv_light_1",
                     "bbt_deploy_inv_lanternshell2_use_matches2");
}

// The things of chapter 1 that open in the bag.
std::vector<Place> openables1() {
  // The stove is the one with a fixed order, because its steps offer one another: mold1 offers
  // use_stick1, stick1 offers use_sugar1, sugar1 offers the click, and the click offers lollipop1.
  // Leave one link out and the lollipop is no longer offered. The bar has no such chain; its
  // mallet1 and chisel1 stand side by side, and their joint frees windrose1.
  return {
      openable("bar1",  //
               use("mallet1").idle("aud_xx_inv_bar1_1").idle_with("chisel1", "aud_xx_inv_bar1_2"),
               use("chisel1").idle("aud_xx_inv_bar1_1").idle_with("mallet1", "aud_xx_inv_bar1_2"),
               joint("mallet1", "chisel1")
                   .used_up()
                   .plays("windrose1", "aud_inv_bar1_anim")
                   .end(gone("anm_deploy_inv_bar1_windrose1"), frees("windrose1"))
                   .says("bbt_bar1_open"),
               get("windrose1")),

      openable("smokerbody1",  //
               use("cap1").idle("aud_xx_inv_smokerbody1_2"), use("bellows1").idle("aud_xx_inv_smokerbody1_1"),
               use("flint1").idle("aud_smokerbody1_flint1_idle"),
               use("sagebrush1").idle("aud_smokerbody1_sagebrush1_idle"),
               joint("cap1", "bellows1", "flint1", "sagebrush1")
                   .hides("use_cap1")
                   .plays("cap1_open", "aud_inv_smokerbody1_anim")
                   .plays("fire")
                   .plays("cap1_close")
                   .end(gone("cap1_open"), frees("smoker1")),
               get("smoker1").with("use_bellows1", "use_flint1", "use_sagebrush1", "fire", "cap1_close")),

      openable("brokenscissors1",  //
               click("screw1")
                   .sound("aud_inv_brokenscissors1_off")
                   .end(gone("clk_screw1"), shown("obj_deploy_inv_brokenscissors1_use_screw1"),
                        frees("use_screw1")),
               use("grindstone1").idle("aud_xx_inv_brokenscissors1_stone"),
               use("screw1").idle("aud_xx_inv_brokenscissors1_scissors"),
               joint("grindstone1", "screw1")
                   .plays("sharpened", "aud_inv_brokenscissors1_anim")
                   .end(frees("scissors1")),
               get("scissors1").with("use_screw1")),

      openable("portablestove1",  //
               use("mold1").idle("aud_xx_inv_portablestove1_1").end(offers("use_stick1")),
               use("stick1").idle("aud_xx_inv_portablestove1_2").end(offers("use_sugar1")),
               use("sugar1").idle("aud_xx_inv_portablestove1_3").end(offers("clk_portablestove1")),
               click("portablestove1")
                   .sound("aud_inv_portablestove1_on")
                   .end(gone("use_stick1", "use_sugar1"), rest("clk_portablestove1"), offers("lollipop1")),
               get("lollipop1")),

      openable("gasbottle1",  //
               use("trigger1").idle("aud_xx_inv_gasbottle1_2", "nozzle1"),
               use("nozzle1").idle("aud_xx_inv_gasbottle1_1", "trigger1"),
               joint("trigger1", "nozzle1").end(frees("gascutter1")),
               get("gascutter1").with("use_trigger1", "use_nozzle1")),

      openable("lanternshell1", spot("use_matches2", MissFlame)),
  };
}
