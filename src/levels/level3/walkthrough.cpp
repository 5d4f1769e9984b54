/*
 * Gives the chapter's events as one ordered list of names, written as a block of text that InOrder
 * turns into story::Names. The names are those the rooms and the bag go by: use("mat3") is
 * use_mat3, get is get_, click is clk_. A joint has no name of its own here; only its parts are
 * listed.
 */
#include "levels/level3/level3.h"

// The events of the chapter in the order in which one comes across them. What lies within reach stands before
// the step that would take it along.
story::Names walkthrough3() {
  // A blank line marks the first arrival in a new room, though later events may lie in an earlier
  // one: the last block goes back to the garden for use_shellpart3 and the cane. Pieces stand
  // before the use of the whole, so candle3_1 to candle3_3 precede use_candle3. In the radio,
  // use_screwdriver3 would take the chisel along, hence get_chisel3 comes first; get_honeyspoon3
  // precedes use_brokenheart3 for the same reason. Where a joint accepts its parts in either
  // order, one order is chosen: the ornament before the welding machine.
  return story::InOrder(R"(
    beg_level3 opn_hut3 dlg_level3_inv_mother3_1 get_pawprint3 get_leaf3_2 use_pawprint3
    get_crown3 get_mat3 use_mat3 get_trunk3 get_spray3 use_crown3 use_trunk3 get_gloves3 get_leaf3_3
    use_gloves3 opn_hoflora3 win_hoflora3 use_spray3 use_tray3

    opn_basement3 see_basement3_glowing3 get_leaf3_4 get_amethystheart3 use_leaf3 get_cup3 get_sunkey3
    use_sunkey3 win_firewood3 get_sapphireeye3 get_trowel3 use_trowel3 get_chandelierbase3 get_crane3
    use_crane3 use_cup3 get_elixir3 get_candle3_1 use_elixir3 get_rubydrop3 use_sapphireeye3
    use_amethystheart3 use_rubydrop3 get_spell3 use_spell3 opn_mgmagic3 win_mgmagic3 get_carcass3
    use_carcass3_1

    opn_workshop3 dlg_level3_inv_mother3_2 get_firesphere3 get_redpennant3 clk_firesphere3_1
    use_firesphere3_1 use_carcass3_2 get_screwdriver3 get_chisel3 use_screwdriver3 get_retainer3
    get_candle3_2 get_candle3_3 get_weldingmachine3 use_retainer3 get_sledgehammer3 get_regulator3
    use_chisel3 use_sledgehammer3 get_chandelierdetail3 use_chandelierdetail3 use_weldingmachine3
    use_candle3 use_firesphere3_2 get_chandelier3 use_chandelier3 opn_homuse3 win_homuse3 use_display3
    use_regulator3 win_radio3 get_shellpart3_1 get_grapes3 use_grapes3 get_brokenstatue3
    get_purplepennant3 use_purplepennant3 use_redpennant3 get_livingwater3 use_artifact3
    use_livingwater3 win_magicbowl3ho use_lifeamulet3 see_workshop3_restoration3
    dlg_workshop3_alice3_1 get_brokenheart3 see_workshop3_larspast3

    opn_privateplot3 dlg_level3_inv_mother3_3 get_skimmer3 get_shellpart3_2 use_skimmer3
    get_blackhorse3 get_wreath3 get_honeyspoon3 use_brokenheart3 use_wreath3 opn_mglabyrinth3
    win_mglabyrinth3 get_silverturtle3 get_pesticide3 get_shellpart3_3 use_pesticide3 get_opener3
    get_wreckage3 use_opener3 use_honeyspoon3 get_syrup3 use_wreckage3 use_syrup3 get_goldenturtle3
    use_silverturtle3 use_goldenturtle3 win_gardenturtle3 get_wheel3 get_step3 use_wheel3
    use_blackhorse3

    opn_barn3 get_ladderframe3 get_file3 use_file3 get_boards3 get_pitchfork3 use_pitchfork3 get_hay3
    opn_hohidden3 win_hohidden3 use_boards3 use_step3 use_chain3 get_ladder3 use_ladder3 get_lever3
    use_hay3 use_lever3 get_ponytail3 get_stirrup3 use_stirrup3

    opn_dressingroom3 see_dressingroom3_flash3 get_stud3 get_shellpart3_4 use_stud3 get_hangeramulet3
    get_barrette3 get_goldenkey3 use_hangeramulet3 win_wardrobe3ho use_barrette3 use_magnet3
    get_magnetrope3 use_magnetrope3 use_goldenkey3 get_bouquet3 get_magiccane3 use_bouquet3
    get_talentstone3 get_spur3 use_spur3 get_shellpart3_5 use_shellpart3 get_goodstone3
    clk_talentstone3 use_goodstone3 use_talentstone3 get_talentcane3 use_talentcane3 opn_mgchanges3
    win_mgchanges3
  )");
}
