/*
 * Lowers a curtain over the current room, hangs the medals on it one by one, and lets the waiting
 * coroutine go on when the player presses or time runs out. Control passes from Fall to ShowMedals
 * at the end of the drop, then by timer to MayGoOn and GoOn, which runs the continuation kept in
 * then_.
 */
#include "levels/levelscr/curtain.h"

#include <utility>

#include "interface/cursors.h"
#include "levels/levelscr/medal_panel.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kCurtain = "obj_int_curtain_scr";
// One timer name serves both waits, so StopTimer in GoOn ends the one that is pending.
constexpr const char* kEnough = "tmr_int_curtain_scr";
constexpr float kOverEverything = 1000, kRaised = -900;
constexpr float kMedal = 2.5f;  // as large as in the panel
constexpr double kFallSeconds = 1.5, kMedalSeconds = 0.45, kLookSeconds = 20;

}  // namespace

Scene::Awaiter Curtain::Fall() {
  return {[this](Action then) {
    constexpr Point kHeavy{1, 1.02f}, kRest{1, 1};
    Scene& scene = game_.scene;
    // Set before the drop begins, so that Search::Enter stays out if the room is entered again.
    has_fallen_ = true;
    then_ = std::move(then);
    game_.interface.InterfaceSetVisible(false);
    // It belongs to the place, and waits there for whoever goes to look at his achievements.
    // Whoever has pressed quickly for the last thing still sees the medals.
    scene[kCurtain].Attach(game_.rooms.GetCurrentRoom()).Depth(kOverEverything).OnPress([] {});
    scene["txt_int_curtain_scr"].TextParam(0, game_.app.Player());
    game_.story.sound.PlayAudio("sfx", "audio/aud_curtain");
    // As it lands at 1.5 s the cloth is 2 percent too long; by 1.8 s it has sprung back.
    scene.Animate(kCurtain, Property::Scale,
                  {{0, linear, kRest}, {kFallSeconds, smooth, kHeavy}, {kFallSeconds + 0.3, smooth, kRest}});
    scene.Animate(kCurtain, Property::Y,
                  {{0, Curve::Accelerating, kRaised}, {kFallSeconds, Curve::Accelerating, kDesignCentre.y}},
                  [this] { ShowMedals(); });
  }};
}

void Curtain::ShowMedals() {
  Scene& scene = game_.scene;
  double begin = 0;
  for (const std::string& medal : kSearchMedals) {
    const std::string picture = "spr_int_curtain_scr_" + medal;
    // The first medal starts at 0.45 s and the second at 0.9 s; each settles 0.3 s later.
    begin += kMedalSeconds;
    scene[picture + "_metal"].Picture(MedalPicture(record_, medal)).Scale(kMedal);
    scene.Animate(picture, Property::Opacity, {{0, linear, 0}, {begin, linear, 0}, {begin + 0.2, linear, 1}});
    scene.Animate(picture, Property::Scale, {{0, linear, 2}, {begin, linear, 2}, {begin + 0.3, smooth, 1}},
                  [this, medal] {
                    if (record_.IsEarned(medal)) game_.story.sound.PlayAudio("sfx", "audio/aud_bell_timer");
                  });
  }
  scene.Fade("txt_int_curtain_scr", 1, kMedalSeconds);
  scene.SetTimer(
      kEnough, begin + kMedalSeconds, [this] { MayGoOn(); }, kCurtain);
}

void Curtain::MayGoOn() {
  Scene& scene = game_.scene;
  scene[kCurtain].OnPress([this] { GoOn(); }).OnHover(HoverCursor(scene, CURSOR_HAND));
  scene.SetTimer(
      kEnough, kLookSeconds, [this] { GoOn(); }, kCurtain);
}

void Curtain::GoOn() {
  Scene& scene = game_.scene;
  if (!scene.IsOnScreen(*scene[kCurtain])) {  // he looks at his achievements, and will be back
    return scene.SetTimer(
        kEnough, kLookSeconds, [this] { GoOn(); }, kCurtain);
  }
  scene.StopTimer(kEnough);
  // Emptied before the call, so a second call finds nothing and the wait ends only once.
  if (const Action then = std::exchange(then_, {})) then();
}
