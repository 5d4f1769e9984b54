/*
 * Runs the first due Deed when the mirror on the inventory is pressed, and fades a big mirror in
 * and out. Press goes through the deeds in order and hands itself to the chosen one, which may
 * call ShowBigMirror. Opening and closing hold the screen lock until the Reveal has finished.
 */
#include "story/widgets/mirror_button.h"

#include "interface/story_button.h"
#include "shell/game.h"
#include "story/remarks.h"

namespace {

constexpr const char* kMirrorButton = "obj_int_button_mirror";
constexpr const char* kBig = "int_button_mirror_big";
constexpr const char* kClose = "spr_int_button_mirror_big_close";
constexpr const char* kAsleep = "bbt_button_mirror_disabled";
constexpr float kBigDepth = 23;
constexpr double kBigSeconds = 0.5;

}  // namespace

MirrorButton::MirrorButton(Game& game, std::vector<Deed> deeds) : game_(game), deeds_(std::move(deeds)) {
  Interface& interface = game.interface;
  interface.LoadWidget("button_mirror");
  interface.WidgetAdd("button_mirror_big", kBigDepth);
  interface.BindGlow(kMirrorButton, "spr_int_button_mirror_focus");
  interface.BindGlow(kClose, std::string(kClose) + "_focus", kBigSeconds);
  game.scene["int_button_mirror"].Attach("obj_int_inventory_mirror");
  game.scene[kClose].OnPress([this] { HideBigMirror(); });
  game.scene["spr_int_button_mirror_big_back"].OnPress([] {});  // nothing behind it is meant
  big_.Init(game.scene, kBig, {.seconds = kBigSeconds});
  Hide();
}

void MirrorButton::Show() { ShowStoryButton(game_, "mirror", true); }
void MirrorButton::Hide() { ShowStoryButton(game_, "mirror", false); }

void MirrorButton::Activate() {
  is_active_ = true;
  LightStoryButton(game_, "mirror", true);
}

void MirrorButton::Deactivate() {
  is_active_ = false;
  LightStoryButton(game_, "mirror", false);
}

void MirrorButton::Press() {
  if (!is_enabled_) return ShowBbt(game_, kAsleep);
  if (deeds_.empty()) return;
  const Progress& progress = game_.progress;
  for (const Deed& deed : deeds_) {
    // A deed is due from `after` until `before`: with only `after` done it runs, and once both are
    // done it is passed over.
    if (!is_active_ || !progress.IsEventDone(deed.after) || progress.IsEventDone(deed.before)) continue;
    game_.interface.deploy_inv.Hide(true);
    game_.zones.CloseSubRoom(true);
    game_.Lock(true);
    // The lock is still held here, and the deed has to see to its release; ShowBigMirror does so
    // once the mirror is there.
    return deed.run(*this);
  }
  StirStoryButton(game_, "mirror", kAsleep, "aud_mirror_click");
}

void MirrorButton::ShowBigMirror(Action then) {
  game_.Lock(true);
  game_.zones.CloseSubRoom(true);
  // The small mirror takes no presses until HideBigMirror has finished and gives its input back.
  game_.scene[kMirrorButton].Input(false);
  game_.scene.Fade(kMirrorButton, 0, kBigSeconds, smooth);
  big_.Show([this, then = std::move(then)] {
    game_.Lock(false);
    if (then) then();
  });
}

void MirrorButton::HideBigMirror() {
  if (!IsBigMirrorShown()) return;
  game_.Lock(true);
  game_.scene.Fade(kMirrorButton, 1, kBigSeconds, smooth);
  big_.Hide([this] {
    game_.Lock(false);
    game_.scene[kMirrorButton].Input(true);
  });
}

std::shared_ptr<MirrorButton> AddMirrorButton(Game& game, std::vector<MirrorButton::Deed> deeds) {
  const auto mirror = std::make_shared<MirrorButton>(game, std::move(deeds));
  // The handler holds a share, so the button lives on even if the caller drops the returned
  // pointer.
  game.scene[kMirrorButton].OnPress([mirror] { mirror->Press(); });
  return mirror;
}
