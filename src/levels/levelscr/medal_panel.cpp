#include "levels/levelscr/medal_panel.h"

#include "interface/cursors.h"
#include "shell/game.h"
#include "story/remarks.h"

static std::string Picture(const std::string& medal) { return "spr_int_taskpanel_scr_" + medal; }

MedalPanel::MedalPanel(Game& game, const SecretRecord& record) : game_(game), record_(record) {
  Scene& scene = game.scene;
  game.interface.WidgetAdd("taskpanel_scr", 5);
  for (const std::string& medal : kSearchMedals) {
    scene["obj_int_taskpanel_scr_clk_" + medal]
        .OnPress([&game, medal] { ShowBbt(game, "bbt_secretroom_achiev_info_" + medal); })
        .OnHover(HoverCursor(scene, CURSOR_LOUPE));
    const std::string shine = Picture(medal) + "_done";
    scene[shine].Picture("interface/spr_medal_shine");
    scene.Animate(shine, Property::Scale, {{0, smooth, 1.2}, {1, smooth, 1}, {2, smooth, 1.2}}, {}, true);
  }
}

void MedalPanel::Refresh() {
  constexpr Tint dark{0.4f, 0.36f, 0.42f};
  Scene& scene = game_.scene;
  for (const SearchStage& stage : kSearchStages) {
    scene[Picture(stage.thing)].Opacity(game_.progress.IsEventDone(stage.Event()) ? 1 : 0);
  }
  for (const std::string& medal : kSearchMedals) {
    const bool is_earned = record_.IsEarned(medal), is_lost = !is_earned && !record_.IsOpen(medal);
    const std::string metal = is_earned ? "gold" : is_lost ? "broken" : "pewter";
    scene[Picture(medal)].Picture("interface/spr_medal_" + metal);
    scene[Picture(medal) + "_sign"].Colour(is_lost ? dark : Tint{});
    scene[Picture(medal) + "_done"].Opacity(is_earned ? 1 : 0);
  }
}
