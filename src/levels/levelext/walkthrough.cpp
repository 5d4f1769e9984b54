/*
 * Gives the chapter's events as one ordered list of names, written as a single text and handed to
 * story::InOrder. The names are built from the parts the rooms use: get of pouch4 in storage4
 * stands here as get_pouch4, the video yard4_xray4 as see_yard4_xray4, and each block after the
 * first opens with the opn_ event of a room. A block follows the player and not the walls, so
 * use_instruction4 and use_acid4, which belong to storage4, stand after opn_den4, because
 * get_testtube4 comes there. Nothing here computes or checks the order, so a change to a room's
 * chain has to be carried over by hand.
 */
#include "levels/levelext/levelext.h"

// The events of the chapter, in the order in which one comes across them.
story::Names walkthrough4() {
  // The order follows what one step frees for another. In yard4 the joint of silverstar4 and
  // goldstar4 frees knife4 and screwdriver4, so both stars are used before get_screwdriver4 and
  // get_knife4. What a step takes in a room is listed earlier too: get_ramrod4 before get_dough4,
  // get_bells4_2 before use_hatchkey4. Pieces come before the whole, as get_comet4_1 to
  // get_comet4_4 before use_comet4. The list is a raw string, so a comment mark written inside it
  // would become part of the text.
  return story::InOrder(R"(
    beg_levelext opn_facade4 get_sailcloth4 get_mechanicalbird4 get_flail4 use_mechanicalbird4 get_posthorn4
    get_scraper4 get_plate4_1 use_scraper4 get_lettere4 get_envelope4 use_posthorn4 use_envelope4 get_rope4
    use_rope4 get_hook4 use_hook4 get_rod4 use_sailcloth4_1 use_rod4 clk_grate4 opn_hobasement4
    win_hobasement4 use_poster4 use_feather4 clk_poster4 clk_key4 use_lettere4

    opn_auditorium4 clk_mask4 get_note4_1 get_recipe4 get_essentialoil4 use_essentialoil4 get_pearl4
    use_pearl4 get_ring4 get_seasalt4 use_seasalt4 use_ring4 get_carabine4 get_coin4 use_coin4 get_chain4
    get_plate4_2 use_carabine4 use_chain4 clk_lever4 win_officedoor4ho use_opener4 get_nail4 get_herbs4
    use_herbs4 get_smellingsalt4 use_smellingsalt4 dlg_auditorium4_clare4_1 get_eleanorsemblem4
    use_eleanorsemblem4

    opn_office4 get_note4_2 get_petals4 clk_nail4 use_nail4 use_note4_1 use_note4_2 opn_mgkeys4 win_mgkeys4
    get_cutters4 get_lock4 use_cutters4 get_thread4 get_code4 use_lock4 use_code4 win_safe4 get_flower4_1
    get_brush4 use_petals4 use_brush4 win_desktop4 get_mallet4 use_mallet4 get_ratchet4
    get_harlequinfigurine4 use_ratchet4 get_brokenkite4 clk_fasteners4 use_sailcloth4_2 use_thread4
    get_pierrotfigurine4 use_pierrotfigurine4 use_harlequinfigurine4 get_shacklekey4 get_needle4 use_needle4
    use_shacklekey4 dlg_auditorium4_clare4_2 get_flower4_2 get_address4 use_flower4 opn_hosecrets4
    win_hosecrets4 use_letterl4 get_plate4_3 get_shell4 use_plate4 use_address4

    opn_lane4 see_lane4_assault4 get_starfish4 get_lever4 use_shell4 use_starfish4 win_vending4ho get_bells4_1
    use_file4 get_fasteners4 use_fasteners4 get_kite4 use_kite4 get_board4 use_lever4 use_board4

    opn_storage4 see_storage4_intervention4 get_handle4 get_wheatamulet4 get_pouch4 use_wheatamulet4
    get_ramrod4 get_dough4 use_dough4 get_eastpointer4 get_bells4_2 use_eastpointer4 get_brace4 get_wire4
    use_wire4 use_brace4 use_pouch4 get_projectile4 use_projectile4 use_ramrod4 opn_mgshooting4
    win_mgshooting4 get_token4 get_oillamp4 use_token4 get_pliers4 use_pliers4 get_hatchkey4 get_instruction4
    use_hatchkey4 use_oillamp4 see_storage4_catacombs4

    opn_den4 get_testtube4 use_instruction4 use_testtube4 get_acid4 use_acid4 opn_hostorage4 win_hostorage4
    use_shackles4 dlg_den4_richard4_1 get_map4 see_den4_cancellation4 get_scissors4 clk_props4 get_paper4
    use_scissors4 get_bells4_3 get_halfmoon4 use_halfmoon4 use_bells4 get_halfsun4 get_ink4 use_halfsun4
    win_ottoman4 get_squarekey4 get_stone4_1 use_squarekey4 get_chisel4 use_chisel4 get_stone4_3 get_stone4_2
    use_stone4 use_ink4 use_paper4 get_eleanorsmap4 use_eleanorsmap4 dlg_den4_richard4_2 see_den4_change4
    opn_mgway4 win_mgway4

    opn_yard4 see_yard4_xray4 get_symbol4_1 get_forceps4 get_goldstar4 get_comet4_1 use_forceps4
    get_flowerhandle4 get_soap4 use_goldstar4 get_branch4 use_flowerhandle4 opn_hoflowers4 get_symbol4_2
    win_hoflowers4 use_spell4_1 get_silverstar4 use_silverstar4 get_screwdriver4 get_knife4 use_knife4
    use_soap4 get_washcloth4 use_washcloth4 use_screwdriver4 get_tube4 get_comet4_2 use_tube4 use_branch4

    opn_house4 see_house4_through4 get_sextant4 get_mainland4 get_symbol4_3 get_comet4_3 use_mainland4
    get_buttonhole4 get_birdtotem4 use_sextant4 use_buttonhole4 get_fishskeleton4 get_comet4_4 get_symbol4_4
    use_spell4_2 opn_mguniverse4 use_comet4 win_mguniverse4 get_compass4 get_boneforceps4 use_boneforceps4
    use_compass4 get_golddisc4 get_floss4 get_symbol4_5 use_golddisc4

    opn_apartment4 get_bulltotem4 use_floss4 use_bulltotem4 use_birdtotem4 win_totem4ho use_awl4
    get_boneneedle4 use_boneneedle4 get_symbol4_6 use_spell4_3 get_symbol4_7 get_symbol4_8 use_spell4_4
  )");
}
