/*
 * Holds the chapter's events as two lists of names, which InOrder turns into story::Names. The
 * first follows the rooms and has the small steps too, such as get_ and see_; the second picks
 * from it what counts as progress. They group and order the events differently, so neither can be
 * made from the other by cutting. A name is spelled as the rooms and games report it, and a new
 * event has to be put into the first list and, if it counts, into the second.
 */
#include "levels/level1/level1.h"

// The events of the chapter, room by room, each room's in the order in which one comes across them.
story::Names walkthrough1() {
  // Read straight through, this is not an order in which the chapter can be played, since the
  // rooms depend on one another. Use_pass1 stands with the street, where the pass is used, but
  // get_pass1 comes only with the theatre's hall. Use_mold1 stands with the museum, though the
  // mold is found a room later. Things that open in the bag have their steps next to the place
  // that needs them: clk_screw1, use_screw1 and get_scissors1 come just before use_scissors1.
  // Pieces are named one by one, as get_card1_1 to get_card1_4, and the whole thing once, as
  // use_card1.
  return story::InOrder(R"(
    beg_level1 opn_attic1 opn_homemory1 win_homemory1 see_attic1_abduction1 see_attic1_tutorial
    get_keyg1 get_bar1 use_keyg1 get_window1_1 get_vinegar1 get_roller1 use_vinegar1 clk_vinegar1
    get_tower1 get_window1_2 use_tower1 get_spinner1 get_chisel1 get_puff1 use_roller1 use_spinner1
    win_boxes1 get_mallet1 get_window1_3 use_mallet1 use_chisel1 get_windrose1 use_windrose1
    get_colonnade1 use_window1 use_colonnade1 win_dollhouse1ho clk_dollhouse1 get_postersnippet1
    use_postersnippet1 see_attic1_way1

    opn_street1 get_signalpanel1 use_signalpanel1 get_joymask1 get_powder1 get_bellows1 use_powder1
    use_puff1 win_cashier1 get_mechanicalarm1 get_cap1 get_coin1 get_sagebrush1 use_coin1
    get_mechanicalleg1 get_glasses1 use_mechanicalarm1 use_mechanicalleg1 get_flint1 get_makeup1
    use_cap1 use_bellows1 use_flint1 use_sagebrush1 get_smoker1 use_smoker1 get_sadnessmask1
    get_lightbulb1_1 use_joymask1 use_sadnessmask1 opn_mgartists1 win_mgartists1 use_pass1
    use_parchment1 use_makeup1 win_van1 get_code1

    opn_theaterhall1 get_cord1 get_brokenscissors1 use_cord1 see_theaterbox1_marionette1 get_badge1
    get_sticker1 use_badge1 use_glasses1 get_lever1 get_lightbulb1_2 get_screw1 use_lever1
    get_lightbulb1_3 get_grindstone1 use_grindstone1 clk_screw1 use_screw1 get_scissors1 use_scissors1
    get_powerbutton1 get_lightbulb1_4 use_lightbulb1 use_sticker1 opn_homusic1 win_homusic1
    see_theaterhall1_monsters1 dlg_theaterhall1_corey1_1 get_pass1 use_cane1 use_diamondshoe1
    get_cylinder1 get_pretzel1_4 use_cylinder1 get_sugar1 get_carriagelayout1

    opn_museum1 get_hairpin1 get_portablestove1 use_hairpin1 get_nameplate1 get_stoneflower1
    use_nameplate1 get_parchment1 get_pretzel1_1 use_stoneflower1 use_code1 win_hallentrance1
    use_portrait1 win_wall1 get_employeecard1 use_employeecard1 get_preciousapple1 get_cup1_1
    use_crystalflower1 get_houselayout1 use_carriagelayout1 use_houselayout1 opn_mgsuperpuzzle1
    win_mgsuperpuzzle1 see_museum1_door_open1 use_mold1 use_stick1 use_sugar1 clk_portablestove1
    get_lollipop1

    opn_featshall1 get_slider1 get_pretzel1_2 get_mold1 use_powerbutton1 use_slider1 win_travelmap1
    get_pumpkinhandle1 get_stick1 use_pumpkinhandle1 get_diamondshoe1 get_pretzel1_3 get_picturepart1
    use_preciousapple1 get_mirrorshard1 get_wrench1 use_wrench1 get_crystalflower1 get_card1_1
    use_pretzel1 use_lollipop1 opn_hoalexandra1 win_hoalexandra1

    opn_mysteryroom1 see_mysteryroom1_alice1 get_restorativeagent1 get_nozzle1 get_card1_2
    use_picturepart1 use_restorativeagent1 get_forgedvorn1 get_gasbottle1 use_forgedvorn1 win_chest1ho
    use_planet1 get_trigger1 get_card1_3 use_trigger1 use_nozzle1 get_gascutter1 use_gascutter1
    get_card1_4 get_anastaciafigurine1 use_card1 use_mirrorshard1 opn_mgmovement1 win_mgmovement1
    get_pendant1 get_lanternshell1 use_pendant1 clk_diary1
  )");
}

// What counts as progress of the story, as it has always been reported: room by room, and each room with all
// that serves it.
story::Names milestones1() {
  // Only opn_, use_ and win_ events are here, and each of them is in the walkthrough too. The
  // reverse doesn't hold: use_portrait1 is missing, and win_wall1 alone stands for the portrait.
  // An event may sit under another room than above. Win_van1 is in the museum's part, because the
  // parchment comes from there and code1 is used there, and use_diamondshoe1 has moved from the
  // theatre's hall to the part of opn_featshall1.
  return story::InOrder(R"(
    opn_attic1 opn_homemory1 win_homemory1 use_keyg1 use_vinegar1 use_tower1 use_roller1 use_spinner1
    win_boxes1 use_chisel1 use_mallet1 use_windrose1 use_window1 use_colonnade1 win_dollhouse1ho
    use_postersnippet1

    opn_street1 use_signalpanel1 use_powder1 use_puff1 win_cashier1 use_coin1 use_mechanicalarm1
    use_mechanicalleg1 use_bellows1 use_cap1 use_sagebrush1 use_flint1 use_smoker1 use_joymask1
    use_sadnessmask1 opn_mgartists1 win_mgartists1

    opn_theaterhall1 use_cord1 use_glasses1 use_badge1 use_lever1 use_screw1 use_grindstone1
    use_scissors1 use_lightbulb1 use_sticker1 opn_homusic1 win_homusic1 use_pass1

    opn_museum1 use_hairpin1 use_nameplate1 use_parchment1 use_makeup1 win_van1 use_code1
    win_hallentrance1

    opn_featshall1 use_powerbutton1 use_slider1 win_travelmap1 use_pumpkinhandle1 use_diamondshoe1
    use_cane1 use_cylinder1 use_mold1 use_stick1 use_sugar1 use_pretzel1 use_lollipop1 opn_hoalexandra1
    win_hoalexandra1 win_wall1 use_employeecard1 use_preciousapple1 use_wrench1 use_stoneflower1
    use_crystalflower1 use_carriagelayout1 use_houselayout1 opn_mgsuperpuzzle1 win_mgsuperpuzzle1

    opn_mysteryroom1 use_picturepart1 use_restorativeagent1 use_forgedvorn1 win_chest1ho use_planet1
    use_nozzle1 use_trigger1 use_gascutter1 use_card1 use_mirrorshard1 opn_mgmovement1 win_mgmovement1
    use_pendant1
  )");
}
