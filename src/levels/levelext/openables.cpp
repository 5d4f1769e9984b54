/*
 * Lists things that are worked on inside the bag, each with its uses and the pickup that comes of
 * them. Where a step has to wait for another, the end of the earlier one frees it, and the last
 * step frees or offers the pickup, whose get stands in the same block. The order of play therefore
 * lives in these names and not in the order of the lines. A joint gathers several uses into one
 * shared result.
 */
#include "levels/levelext/levelext.h"

using namespace story;

// The things of the chapter that open in the bag.
std::vector<Place> openables4() {
  // The kite has the longest chain: the click on its fasteners frees the sailcloth, the sailcloth
  // frees the needle, needle and thread together free the use of the fasteners, and that offers
  // kite4. No step here frees the thread, so the sailcloth doesn't release it as it does the
  // needle, yet the joint names both. The kite, its needle and its thread are pickups of the
  // office. The sailcloth and the map's stone have numbered names and point to the whole they
  // belong to, sailcloth4 and stone4.
  return {
      openable("flail4",  //
               use("rope4").idle("aud_xx_inv_flail4_hook").used_up().plays("handle").end(frees("hook4")),
               get("hook4")),

      openable("recipe4", remark("bowl"), remark("medicine"),  //
               use("seasalt4").idle("aud_xx_inv_recipe4_1"), use("herbs4").idle("aud_xx_inv_recipe4_1"),
               use("essentialoil4").idle("aud_xx_inv_recipe4_1"),
               joint("seasalt4", "herbs4", "essentialoil4")
                   .used_up()
                   .plays("mixing", "aud_inv_recipe4_anim")
                   .end(offers("smellingsalt4"), frees("medicine")),
               get("smellingsalt4")),

      openable(
          "brokenkite4",  //
          click("fasteners4")
              .sound("aud_inv_brokenkite4_off")
              .end(rest("clk_fasteners4"), frees("use_sailcloth4_2")),
          use("sailcloth4_2").of("sailcloth4").idle("aud_xx_inv_brokenkite4_1").end(frees("use_needle4")),
          use("thread4").idle("aud_xx_inv_brokenkite4_1"), use("needle4").idle("aud_xx_inv_brokenkite4_1"),
          joint("needle4", "thread4")
              .used_up()
              .plays("sewing")
              .sounds("needle4", "aud_inv_brokenkite4_anim_1")
              .sounds("thread4", "aud_inv_brokenkite4_anim_2")
              .end(shown("obj_deploy_inv_brokenkite4_use_fasteners4"), frees("use_fasteners4")),
          use("fasteners4")
              .idle("aud_xx_inv_brokenkite4_2")
              .end(gone("sail", "use_sailcloth4_2", "sewing", "use_fasteners4"), offers("kite4")),
          get("kite4")),

      openable("handle4",  //
               use("wire4")
                   .idle("aud_xx_inv_handle4_wire")
                   .end(shown("obj_deploy_inv_handle4_use_pliers4"), frees("use_pliers4")),
               use("pliers4")
                   .idle("aud_xx_inv_handle4_wire_2")
                   .end(gone("use_wire4", "use_pliers4", "grip"), offers("hatchkey4")),
               get("hatchkey4")),

      openable("map4",  //
               use("chisel4").idle("aud_xx_inv_map4_1").used_up().plays("crust").end(frees("stone4_3")),
               get("stone4_3").piece_of("stone4")),

      openable("luffa4",  //
               use("knife4")
                   .idle("aud_xx_inv_luffa4_1")
                   .used_up()
                   .plays("skin")
                   .end(shown("pulp", "obj_deploy_inv_luffa4_use_soap4"), frees("use_soap4")),
               use("soap4")
                   .idle("aud_xx_inv_luffa4_2")
                   .used_up()
                   .hides("pulp")
                   .plays("foam")
                   .end(offers("washcloth4")),
               get("washcloth4")),

      openable("fishskeleton4",  //
               use("boneforceps4")
                   .idle("aud_xx_inv_fishskeleton4_1")
                   .end(gone("use_boneforceps4"), shown("obj_deploy_inv_fishskeleton4_use_awl4"),
                        frees("use_awl4")),
               use("awl4").idle("aud_xx_inv_fishskeleton4_2").end(gone("use_awl4"), offers("boneneedle4")),
               get("boneneedle4")),
  };
}
