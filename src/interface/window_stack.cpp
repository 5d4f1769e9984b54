/*
 * Keeps the open windows in a list whose end is on top, and passes presses and keys to that one
 * alone. Opening the first window stops the game and its voices, and closing the last lets them go
 * on; in between, the window below is dimmed or lit. The list changes at once while the pictures
 * take their time, so input is given at the end of a movement only after the list has been asked
 * again.
 */
#include "interface/window_stack.h"

#include <algorithm>

#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kHub = "int_window_hub";
constexpr const char* kBackdrop = "spr_int_window_blackback";
constexpr float kAboveAll = 3;  // among the root's children: over the widgets, their lock and the tap blocker

constexpr double kWindowSeconds = 0.3;
constexpr float kBackdropOpacity = 0.6f;
constexpr Tint kWindowShade{0.5f, 0.5f, 0.5f};

}  // namespace

void WindowStack::Init() {
  Scene& scene = game_.scene;
  game_.interface.LoadWidget("window_stack");
  scene["int_window"].Attach("root").Depth(kAboveAll);
  scene[kBackdrop].OnPress([] {});
  backdrop_.Init(scene, kBackdrop,
                 {.shown = kBackdropOpacity, .seconds = kWindowSeconds, .in = linear, .out = linear});
}

bool WindowStack::IsShown(const std::string& window) const {
  return std::find(list_.begin(), list_.end(), window) != list_.end();
}

void WindowStack::Show(const std::string& window, const Keys& keys, Point from, Point to) {
  if (IsShown(window)) return;
  Scene& scene = game_.scene;
  if (list_.empty()) {
    game_.interface.blackbartext.HideAtOnce();
    scene.EmptyHand();
    // The windows are left out of the pause, or they could not move themselves.
    scene.PauseAllBut({"int_window"});
    game_.app.audio->Pause(AudioOutput::Voice, true);
    backdrop_.Show();
    scene[kBackdrop].Input(true);  // at once: nothing below may be pressed
  } else {
    scene[list_.back()].Input(false);
    scene.Animate(list_.back(), Property::Tint,
                  {{0, linear, Tint{}}, {kWindowSeconds, linear, kWindowShade}});
  }

  list_.push_back(window);
  ways_[window] = {from, keys};
  scene[window].Detach().Attach(kHub).Depth(float(list_.size())).Input(false).Visible(true).Active(true);
  scene[window].Colour({});
  // A window that was dimmed or lit before may still have a tint under way, which would colour it
  // again.
  scene.StopTrack(window, Property::Tint);
  constexpr Curve curve = Curve::Decelerating;
  scene.Animate(window, Property::Scale, {{0, linear, Point{0, 0}}, {kWindowSeconds, linear, Point{1, 1}}});
  // Unseen for the first 0.15 seconds, while it is smallest, then it comes up to full by 0.3.
  scene.Animate(window, Property::Opacity,
                {{0, curve, 0}, {kWindowSeconds / 2, curve, 0}, {kWindowSeconds, curve, 1}});
  scene.Animate(window, Property::Position, {{0, linear, from}, {kWindowSeconds, linear, to}},
                [this, window] { game_.scene[window].Input(IsTop(window)); });
}

void WindowStack::Hide(const std::string& window) {
  if (!IsShown(window)) return;
  Scene& scene = game_.scene;
  // Has to be asked before the window leaves the list, since afterwards IsTop is false for it.
  const bool was_top = IsTop(window);
  std::erase(list_, window);
  scene[window].Input(false);
  constexpr Curve curve = Curve::Accelerating;
  const Ref object = scene[window];
  // Begins from the present values, so a window closed in the middle of its opening does not jump.
  scene.Animate(window, Property::Scale, {{0, linear, object->scale}, {kWindowSeconds, linear, Point{0, 0}}});
  scene.Animate(window, Property::Opacity,
                {{0, curve, object->opacity}, {kWindowSeconds / 2, curve, 0}, {kWindowSeconds, curve, 0}});
  scene.Animate(window, Property::Position,
                {{0, linear, object->position}, {kWindowSeconds, linear, ways_[window].from}},
                [&scene, window] { scene[window].Detach(); });
  if (was_top) Uncover();
}

// The window below comes back to light; after the last one the game goes on.
void WindowStack::Uncover() {
  Scene& scene = game_.scene;
  if (list_.empty()) {
    game_.interface.LetTimeGoOn();
    game_.app.audio->Pause(AudioOutput::Voice, false);
    backdrop_.Hide();
    return;
  }
  const std::string window = list_.back();
  scene.Animate(window, Property::Tint, {{0, linear, scene[window]->tint}, {kWindowSeconds, linear, Tint{}}},
                [this, window] { game_.scene[window].Input(IsTop(window)); });
}

bool WindowStack::Back() {
  if (list_.empty()) return false;
  // A copy, since the action may close this window and open it again, which overwrites its entry.
  const Action back = ways_[list_.back()].keys.back;
  if (back) back();
  return true;
}

bool WindowStack::Accept() {
  if (list_.empty()) return false;
  const Action accept = ways_[list_.back()].keys.accept;
  // Works only once the window has its input, while Back works during the flight too. Even without
  // an action the key counts as used.
  if (accept && game_.scene[list_.back()]->input) accept();
  return true;
}
