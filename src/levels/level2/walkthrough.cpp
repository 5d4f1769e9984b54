/*
 * Hands over the whole chapter as a single sequence of event names, one path through steps that
 * the rooms themselves leave partly open. Where an item has both its get and its use here, the get
 * comes first, and pieces come ahead of the use of the whole: doll2_1 to doll2_3 before use_doll2.
 * Some things are used without a get of their own; horn2, for one, is the prize of the search in
 * library2, so use_horn2 follows win_library2ho.
 */
#include "levels/level2/level2.h"

// The events of the chapter in the order in which one comes across them. Parlour and trophy room take turns
// until Mother wakes; the day that she remembers leads back to her.
story::Names walkthrough2() {
  // The list is one raw string, so whatever stands between its parentheses is part of the text,
  // and a remark written there would be taken for names. The order has to respect what the rooms
  // free: use_corkscrew2 comes before use_tweezers2, use_jointer2 before use_stacks2, and
  // clk_puppeteerfigurine2 before use_puppeteerfigurine2, since the first of each pair frees the
  // second. Swapping such a pair would list a step before it can be taken.
  return story::InOrder(R"(
    beg_level2 opn_livingroom2 get_scraper2
    get_glassdome2 use_scraper2 get_gear2 get_teapottile2 get_cup2_2 use_gear2 get_spoontile2
    get_featherfan2 use_teapottile2 use_spoontile2 get_roundfan2 get_corkscrew2 use_roundfan2
    use_featherfan2 opn_mgfan2 win_mgfan2 get_star2 use_star2

    opn_trophyroom2 get_bookkey2 get_shuriken2_1 get_brokencrossbow2 use_bookkey2 win_library2ho
    use_horn2 get_shuriken2_2 get_alexandrafigurine2 use_anastaciafigurine2 use_alexandrafigurine2
    get_shuriken2_3 get_cup2_3 get_bow2 use_bow2 use_corkscrew2 use_cup2 win_teacorner2 get_matches2
    get_arrow2 use_matches2 use_glassdome2 get_lantern2 use_lantern2 opn_hooverview2 win_hooverview2
    use_book2 get_redeye2 get_tweezers2 use_redeye2 use_tweezers2 get_shuriken2_4 get_trigger2
    use_trigger2 use_arrow2 get_crossbow2 use_shuriken2 use_crossbow2 win_armory2 get_purpleeye2
    use_purpleeye2 get_timependant2 use_timependant2 dlg_livingroom2_mother2_1 see_livingroom2_memories2

    opn_townsquare2 dlg_townsquare2_alexandra2_1 get_cream2 get_ticket2_1 get_pump2 use_cream2
    get_pointer2 get_decor2_1 clk_note2 see_maingate2_peeping2 get_berries2 use_pointer2 get_nailpuller2
    get_hose2 use_nailpuller2 use_hose2 get_stoneblock2 get_pistonhandle2 use_pistonhandle2
    get_pumpstation2 use_pumpstation2 clk_pumpstation2 opn_howater2 win_howater2 use_lockpicks2
    get_ticket2_2 use_ticket2 see_townsquare2_gates2

    opn_performanceplace2 see_performanceplace2_represent2 dlg_performanceplace2_alexandra2_2 get_paper2
    get_banana2 get_decor2_2 use_paper2 use_berries2 use_banana2 get_cracker2 get_pick2 use_pick2
    use_cracker2 get_magnet2 use_magnet2 get_saddle2 get_patch2 use_saddle2 opn_mgattraction2
    win_mgattraction2 see_carousel2_plate2 get_brokenbucket2 get_decor2_3 use_patch2 use_decor2 get_cover2 use_cover2
    see_performanceplace2_baloon2 get_forestmap2 use_forestmap2

    opn_hinterland2 dlg_hinterland2_alexandra2_3 get_tile2_1 get_brush2 get_tile2_2 get_tile2_3
    use_brush2 get_resin2 use_resin2 get_bucket2 use_bucket2 get_water2 get_crown2 use_water2
    get_tombstone2 use_tombstone2 opn_hohistory2 win_hohistory2 use_familycrest2 opn_workshop2
    dlg_workshop2_alexandra2_4 get_sword2 get_wig2 get_cloth2 use_crown2 use_sword2 get_stacks2
    get_button2 use_button2 use_cloth2 get_sandpaper2 get_doll2_1 clk_puppeteerfigurine2 use_sandpaper2
    get_onyx2 use_onyx2 win_well2 get_jointer2 get_doll2_2 use_jointer2 use_stacks2 get_blank2
    get_tile2_4 use_wig2 use_tile2 get_thread2 get_closedspellbook2 use_thread2 get_outfit2 use_outfit2
    get_doll2_3 use_doll2 get_puppeteerfigurine2 get_leaf2_1 use_puppeteerfigurine2 get_scroll2
    see_workshop2_puppeteer2 use_scroll2 opn_mgfight2 win_mgfight2 see_workshop2_transformation2
    dlg_livingroom2_mother2_2 get_mothercameo2 get_artifact2
  )");
}
