/*
 * Turns the state of the search record into pictures for the task strip and, through MedalPicture,
 * for the curtain. The constructor sets up the presses and a pulsing shine; Refresh then decides
 * what is seen, so it has to be called after a change to the record or to the finished stages.
 */
#include "levels/levelscr/medal_panel.h"

#include "interface/cursors.h"
#include "shell/game.h"
#include "story/remarks.h"

// An earned medal does not count as lost, even when it is no longer open.
static bool IsLost(const SecretRecord& record, const std::string& medal) {
  return !record.IsEarned(medal) && !record.IsOpen(medal);
}

std::string MedalPicture(const SecretRecord& record, const std::string& medal) {
  const std::string metal = record.IsEarned(medal) ? "gold" : IsLost(record, medal) ? "broken" : "pewter";
  return "interface/spr_medal_" + metal;
}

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
    // The shine is animated from the start, also for medals not yet earned; Refresh hides it by
    // opacity alone.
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
    scene[Picture(medal)].Picture(MedalPicture(record_, medal));
    scene[Picture(medal) + "_sign"].Colour(IsLost(record_, medal) ? dark : Tint{});
    scene[Picture(medal) + "_done"].Opacity(record_.IsEarned(medal) ? 1 : 0);
  }
}
