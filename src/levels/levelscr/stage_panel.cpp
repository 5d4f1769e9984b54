/*
 * Runs a panel at the left edge that shows a search stage: its picture, its task text and a count.
 * The constructor sets up the slide, the tint of the dark picture and an endless pulse; Show fills
 * in the stage before it slides the panel in, and Hide slides it out again. The count and the dark
 * state are set separately.
 */
#include "levels/levelscr/stage_panel.h"

#include "shell/game.h"

namespace {

constexpr const char* kPanel = "obj_int_morph_scr";
constexpr const char* kHolder = "obj_int_morph_scr_icon";
constexpr const char* kDark = "spr_int_morph_scr_icon_off";

}  // namespace

StagePanel::StagePanel(Game& game) : game_(game) {
  game.interface.WidgetAdd("morph_scr", 5, -1);
  reveal_.Init(game.scene, kPanel,
               {.property = Property::X,
                .hidden = -200,
                .shown = 170,
                .seconds = 0.6,
                .in = Curve::Decelerating,
                .out = Curve::Accelerating});
  game.scene[kDark].Colour({0.22f, 0.18f, 0.24f});
  game.scene.Animate(kHolder, Property::Scale, {{0, smooth, 1}, {1, smooth, 1.12}, {2, smooth, 1}}, {}, true);
}

void StagePanel::Show(const SearchStage& stage) {
  // Both pictures get the same image, so when SetLeftHere fades the bright one out, the tinted one
  // stands for the same thing.
  for (const char* picture : {icon, kDark}) game_.scene[picture].Picture("things/" + stage.thing + "_scr");
  game_.scene["txt_int_morph_scr_task"].TextId("str_task_scr_" + stage.thing);
  game_.scene.Animate(kHolder, Property::Rotation,
                      {{0, smooth, 0}, {0.1, smooth, 0.2}, {0.3, smooth, -0.2}, {0.4, smooth, 0}});
  game_.story.sound.PlayAudio("sfx", "audio/aud_clue_show");
  reveal_.Show();
}

void StagePanel::Hide() {
  // Otherwise the closing sound would play for a panel that is already away.
  if (!IsOpen()) return;
  game_.story.sound.PlayAudio("sfx", "audio/aud_clue_hide");
  reveal_.Hide();
}

void StagePanel::SetCount(int found, int all) {
  game_.scene["txt_int_morph_scr_counter"].Words(std::to_string(found) + " / " + std::to_string(all));
}

void StagePanel::SetLeftHere(bool is_left) {
  constexpr double kSeconds = 0.3;
  game_.scene.Fade(icon, is_left ? 1 : 0, kSeconds, smooth);
}
