#include "story/tutorials.h"

// The tutorial of the whole game, with what its arrows point at. A page is shown once the first of these can
// be seen, in whatever chapter that lies.
const std::vector<TutorialPage> tutorial_pages{
    {"tutorial_start", {}, true, {512, 300}},
    {"tutorial_page_1", {"gzz_attic1_dollhouse1"}},
    {"tutorial_page_2", {"spr_dollhouse1_keyg1"}},
    {"tutorial_page_3", {"inv_keyg1", "gzz_attic1_secretaire1"}},
    {"tutorial_deploy", {"inv_bar1"}, true},
    {"tutorial_hint", {"obj_int_button_hint"}},
    {"tutorial_task", {"obj_int_button_task"}},
    {"tutorial_location", {"grm_street1_theaterhall1"}},
    {"tutorial_map_1", {"obj_int_button_map"}},
    {"tutorial_map_2", {}},

    {"tutorial_minigame", {"int_infopanel_impl", "obj_int_button_reset", "obj_int_button_skip"}, true},
    {"tutorial_ho", {"gho_theaterhall1_homusic1"}},
    {"tutorial_ho1", {}, true},
    {"tutorial_ho2", {}, true},
    {"tutorial_ho3", {}, true},
    {"tutorial_ho4", {}, true},
    {"tutorial_ho5", {}, true},
    {"tutorial_ho6", {"obj_hohidden3_obj_win"}, true},
    {"tutorial_ho7", {"obj_hostorage4_panel"}, true},
    {"tutorial_ho8", {}, true},
    {"tutorial_miniho1", {}, true},
    {"tutorial_miniho2", {}, true},

    {"tutorial_screensavers", {"spr_secretaire1_screensaver_1_1"}, true},
    {"tutorial_screensavers_popup", {}, true},
    {"tutorial_collectibles", {"spr_attic1_collect_1_1"}, true},
    {"tutorial_collectibles_popup", {}, true},
    {"tutorial_morphing_popup", {}, true},

    {"tutorial_scalepanel", {"obj_int_scalepanel_scale"}, true},
    {"tutorial_scalepanel_symbol", {"spr_swing4_symbol4_1"}, true},

    {"tutorial_page_1_scr", {}, true, kDesignCentre},
    {"tutorial_page_2_scr", {"obj_int_morph_scr"}, false, kDesignCentre},
    {"tutorial_page_3_scr", {"int_timer_scr"}, false, kDesignCentre},
    {"tutorial_page_5_scr", {"obj_int_morph_scr_icon"}, false, kDesignCentre},
    {"tutorial_page_6_scr", {"obj_int_taskpanel_scr_stages"}, false, kDesignCentre},
};
