#include "levels/level3/level3.h"

// The events of the chapter, room by room, each room's in the order in which one comes across them.
story::Names walkthrough3() {
  return story::InOrder(R"(
    opn_hut3 opn_basement3

    opn_workshop3 get_redpennant3 clk_firesphere3_1 use_firesphere3_1 use_carcass3_2 get_screwdriver3
    get_chisel3 use_screwdriver3 get_retainer3 get_candle3_2 get_candle3_3 get_weldingmachine3
    use_retainer3 get_sledgehammer3 get_regulator3 use_chisel3 use_sledgehammer3 get_chandelierdetail3
    use_chandelier3 opn_homuse3 win_homuse3 use_display3 use_regulator3 win_radio3 get_shellpart3_1
    get_grapes3 use_lifeamulet3 see_workshop3_restoration3 dlg_workshop3_alice3_1 get_brokenheart3
    see_workshop3_larspast3

    opn_privateplot3 get_shellpart3_2 use_skimmer3 get_blackhorse3 get_wreath3 get_honeyspoon3
    use_brokenheart3 use_wreath3 opn_mglabyrinth3 win_mglabyrinth3 get_silverturtle3 get_pesticide3
    get_shellpart3_3 use_pesticide3 get_opener3 get_wreckage3 use_opener3 use_honeyspoon3 get_syrup3
    use_silverturtle3 use_goldenturtle3 win_gardenturtle3 get_wheel3 get_step3 use_wheel3
    use_blackhorse3

    opn_barn3 get_ladderframe3 get_file3 use_file3 get_boards3 get_pitchfork3 use_pitchfork3 get_hay3
    opn_hohidden3 win_hohidden3 use_ladder3 get_lever3 use_hay3 use_lever3 get_ponytail3 get_stirrup3
    use_stirrup3

    opn_dressingroom3 see_dressingroom3_flash3 get_stud3 get_shellpart3_4 use_stud3 get_hangeramulet3
    get_barrette3 get_goldenkey3 use_hangeramulet3 win_wardrobe3ho use_magnetrope3 use_goldenkey3
    get_bouquet3 get_magiccane3 use_bouquet3 get_talentstone3 get_spur3 use_spur3 get_shellpart3_5
    use_shellpart3 get_goodstone3 use_talentcane3 opn_mgchanges3 win_mgchanges3
  )");
}
