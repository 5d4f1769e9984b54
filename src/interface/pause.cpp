#include "interface/pause.h"

#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kOverlay = "obj_int_pause_pause";
constexpr float kOverWindows = 100;
constexpr double kPauseFadeSeconds = 0.3;

}  // namespace

void Pause::Init() {
  game_.interface.LoadWidget("pause");
  game_.scene["int_pause"].Attach("int_window").Depth(kOverWindows);
  game_.scene[kOverlay].Visible(false).Input(false).OnPress([] {});
}

void Pause::Show() {
  Scene& scene = game_.scene;
  scene.StopTrack(kOverlay, Property::Opacity);
  scene[kOverlay].Visible(true).Input(true).Opacity(1);
  scene.PauseAllBut("int_window");
  game_.app.audio->PauseAll(true);
}

void Pause::Hide() {
  Scene& scene = game_.scene;
  if (!scene[kOverlay]->input) return;
  scene[kOverlay].Input(false);
  scene.Fade(kOverlay, 0, kPauseFadeSeconds, smooth, [&scene] { scene[kOverlay].Visible(false); });
  game_.app.audio->PauseAll(false);
  if (game_.interface.window_stack.IsEmpty()) {
    game_.interface.LetTimeGoOn();
  } else {
    game_.app.audio->Pause(AudioOutput::Voice, true);
  }
}
