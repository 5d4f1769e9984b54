/*
 * Lays an overlay over the game and stops scene and sound, then undoes this when the player
 * returns. The overlay's input flag serves as the state: Show sets it, Hide clears it before the
 * fade begins, and IsShown reads it. If a window is still open, Hide leaves time and the voice
 * stopped.
 */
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
  // A fade from an earlier Hide may still be running and would pull the opacity down again.
  scene.StopTrack(kOverlay, Property::Opacity);
  scene[kOverlay].Visible(true).Input(true).Opacity(1);
  scene.PauseAllBut({"int_window"});
  game_.app.audio->PauseAll(true);
}

void Pause::Hide() {
  const bool has_window = !game_.interface.window_stack.IsEmpty();
  game_.app.audio->PauseAll(false);  // even when the pause began in the chapter before
  if (has_window) game_.app.audio->Pause(AudioOutput::Voice, true);
  if (!IsShown()) return;
  Scene& scene = game_.scene;
  scene[kOverlay].Input(false);
  scene.Fade(kOverlay, 0, kPauseFadeSeconds, smooth, [&scene] { scene[kOverlay].Visible(false); });
  if (!has_window) game_.interface.LetTimeGoOn();
}

bool Pause::IsShown() const { return game_.scene[kOverlay]->input; }
