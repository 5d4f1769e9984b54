#include "levels/level1/level1.h"

#include "shell/game.h"

namespace {

// The way through the chapter, in the order in which hints point at it and in which a saved game is rebuilt.
// An item is always taken before it is used. What must be done before a step follows from its room's
// declaration; only what is no step of a room says it here.
const std::vector<ProgressRow> kWalkthrough{
    {"beg_level1", "rm_attic1", {}},
    {"opn_attic1", "rm_attic1", {}},
    {"opn_homemory1", "rm_attic1", {}},
    {"win_homemory1", "rm_attic1", {"opn_homemory1"}},
    {"see_attic1_abduction1", "rm_attic1", {"win_homemory1"}},
    {"get_keyg1"},
    {"get_bar1"},
    {"use_keyg1"},
    {"get_window1_1"},
    {"get_vinegar1"},
    {"get_roller1"},
    {"use_vinegar1"},
    {"clk_vinegar1"},
    {"get_tower1"},
    {"get_window1_2"},
    {"use_tower1"},
    {"get_spinner1"},
    {"get_chisel1"},
    {"get_puff1"},
    {"use_roller1"},
    {"use_spinner1"},
    {"win_boxes1", "rm_attic1", {"use_roller1", "use_spinner1"}},
    {"get_mallet1"},
    {"get_window1_3"},
    {"use_mallet1"},
    {"use_chisel1"},
    {"get_windrose1"},
    {"use_windrose1"},
    {"get_colonnade1"},
    {"use_window1"},
    {"use_colonnade1"},
    {"win_dollhouse1ho", "rm_attic1", {"use_window1", "use_colonnade1"}},
    {"clk_dollhouse1"},
    {"get_postersnippet1"},
    {"use_postersnippet1"},
    {"see_attic1_way1", "rm_attic1", {"use_postersnippet1"}},

    {"opn_street1", "rm_street1", {"see_attic1_way1"}},
    {"get_signalpanel1"},
    {"use_signalpanel1"},
    {"get_joymask1"},
    {"get_powder1"},
    {"get_bellows1"},
    {"use_powder1"},
    {"use_puff1"},
    {"win_cashier1", "rm_street1", {"use_puff1"}},
    {"get_mechanicalarm1"},
    {"get_cap1"},
    {"get_coin1"},
    {"get_sagebrush1"},
    {"use_coin1"},
    {"get_mechanicalleg1"},
    {"get_glasses1"},
    {"use_mechanicalarm1"},
    {"use_mechanicalleg1"},
    {"get_flint1"},
    {"get_makeup1"},
    {"use_cap1"},
    {"use_bellows1"},
    {"use_flint1"},
    {"use_sagebrush1"},
    {"get_smoker1"},
    {"use_smoker1"},
    {"get_sadnessmask1"},
    {"get_lightbulb1_1"},
    {"use_joymask1"},
    {"use_sadnessmask1"},
    {"win_mgartists1", "rm_street1", {"use_joymask1", "use_sadnessmask1"}},
    {"get_pass1", "rm_street1", {"win_mgartists1"}},
    {"use_pass1"},
    {"get_parchment1", "rm_street1", {"use_pass1"}},
    {"use_parchment1"},
    {"use_makeup1"},
    {"win_van1", "rm_street1", {"use_makeup1"}},
    {"get_code1"},
};

void Init(Game& game) {
  AddMemories(game);
  game.story.stage.Add(attic1());
  game.story.stage.Add(street1());
  game.story.stage.Add(openables1());
  game.story.tutorials.Add(tutorial_pages1);
  BindBoxes(game);
  BindCashier(game);
  BindVan(game);
  AddNotYet(game);
  for (const ProgressRow& row : kWalkthrough) {
    game.progress_names.push_back(row.place.empty() ? game.story.stage.MakeRow(row.event) : row);
  }
}

}  // namespace

const Chapter level1{"level1", "std", "rm_attic1", Init, {}};
