/*
 * Opens an item's panel as a close-up over the room and puts it away again. Show attaches the
 * panel to the widget and Reveal fades it; the input lock is held during both fades. Hide and
 * HideAtOnce end in Closed, which returns the panel to its home and tells its module. A non-empty
 * panel_ means the close-up is in use, from the start of Show until Closed.
 */
#include "interface/deploy_inv.h"

#include <utility>

#include "interface/cursors.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/answers.h"

namespace {

constexpr const char* kCloseUp = "int_deploy_inv";
constexpr const char* kExit = "int_deploy_inv_exit";
constexpr const char* kCloseUpButton = "spr_int_deploy_inv_close";
constexpr double kOpenSeconds = 0.5;
constexpr float kPanelDepth = 10;  // over the cloth, below the close button
constexpr Rect kInside{-320, -220, 640, 440};

}  // namespace

void DeployInv::Init(float depth) {
  game_.interface.LoadWidget("deploy_inv");
  game_.interface.WidgetAdd("deploy_inv", depth);
  Scene& scene = game_.scene;
  reveal_.Init(scene, kCloseUp, {.seconds = kOpenSeconds});
  for (const char* way_out : {"spr_int_deploy_inv_back", kExit, kCloseUpButton}) {
    scene[way_out].OnPress([this] { Leave(); });
  }
  // A press beside the item is not a way out, but may mean something on it that is still closed.
  scene["spr_int_deploy_inv_cloth"].OnPress([this] { AnswerPress(game_); });
  game_.interface.BindGlow(kCloseUpButton, "spr_int_deploy_inv_close_focus", kOpenSeconds);
  game_.interface.BindGlow(kExit, "int_deploy_inv_exit_focus", kOpenSeconds);
  scene[kExit].AddHover([&scene] { scene.SetCursor(CURSOR_DOWN); });
}

void DeployInv::Show(const std::string& item) {
  // A second item is ignored until the first has been put away.
  if (!panel_.empty()) return;
  panel_ = "deploy_" + item;
  keep_lock_ = false;
  game_.story.hints.effect.DeleteHintFx();
  game_.interface.blackbartext.Hide();  // it spoke of another place
  game_.Lock(true);
  // Has to be read before the zone is closed in the next step.
  behind_ = game_.zones.GetCurrentSubRoom();
  game_.zones.CloseSubRoom(true);  // the lock is ours
  Ref panel = game_.scene[panel_].Attach(kCloseUp).Position({0, 0}).Depth(kPanelDepth).Clip(kInside);
  panel.Active(true).Input(true);
  // The module prepares its panel before the fade makes it visible.
  game_.modules[panel_].pre_open();
  reveal_.Show([this] { game_.Lock(false); });
}

void DeployInv::Hide(bool keep_lock) {
  if (panel_.empty()) return;
  keep_lock_ = keep_lock;
  goes_back_ = false;
  game_.Lock(true);
  reveal_.Hide([this] {
    // Read at the end of the fade; with keep_lock_ the caller has to release the lock.
    if (!keep_lock_) game_.Lock(false);
    Closed();
    if (goes_back_) GoBack();
    game_.interface.AnswerEarlyPress();
  });
}

void DeployInv::Leave() {
  Hide();
  // Set after Hide, which clears it; the callback there reads it when the fade is over.
  goes_back_ = true;
}

void DeployInv::HideAtOnce() {
  if (panel_.empty()) return;
  // Only a running fade holds the lock, and a kept one belongs to the caller. The state must be
  // asked before the reveal is ended below.
  if (IsAnim() && !keep_lock_) game_.Lock(false);
  reveal_.HideAtOnce();
  Closed();
}

void DeployInv::Closed() {
  // Emptied before the module's close runs, so that Show is not turned away from there.
  const std::string panel = std::exchange(panel_, "");
  game_.story.notes.ShutBelow(panel);
  game_.scene[panel].Attach(game_.chapter.Home() + "_inv_deploy").Active(false).Input(false);
  game_.modules[panel].close();
}

// Unless all that could be done there is done by now.
void DeployInv::GoBack() {
  const std::string room = GetObjectName(game_.rooms.GetCurrentRoom()), zone = GetObjectName(behind_);
  // The zone is opened again only while the scene still has the object "gzz_<room>_<zone>" for it.
  if (game_.scene.HasObject("gzz_" + room + "_" + zone)) game_.zones.GotoSubRoom(behind_);
}

std::string DeployInv::GetCurrentName() const {
  // Empty during the fade-in, although panel_ is already set.
  return reveal_.state() == Reveal::State::Shown || IsHiding() ? panel_ : "";
}
