#include "interface/info_panel.h"

#include "interface/foot_panel.h"
#include "shell/game.h"

void InfoPanel::Init(float depth) {
  game_.interface.LoadWidget("infopanel");
  game_.interface.WidgetAdd("infopanel", depth);
  reveal_.Init(game_.scene, "int_infopanel_impl", kFootPanel);
}

void InfoPanel::InfoPanelShow(const std::string& puzzle) {
  game_.interface.MakeWayForPanel(true);
  game_.scene["txt_int_infopanel"].TextId("ifo_" + puzzle);
  game_.story.sound.PlayAudio("sfx", "audio/aud_hint_txt_sfx");
  // Its arrows point at the panel, so the page waits until that is in its place.
  reveal_.Show([this] { game_.story.tutorials.TutorialShow("tutorial_minigame"); });
}

void InfoPanel::InfoPanelHide() {
  game_.interface.MakeWayForPanel(false);
  reveal_.Hide();
}
