/*
 * Loads the rooms of the front end, wires their buttons, and gives them a script that can wait and
 * be called off, along with the theme music. A RoomScript holds a single pending step: Wait stores
 * it, a timer or a press hands it on through GoOn, and Stop drops it. The second part of the theme
 * hangs on one scene timer, which PlayTheme sets and the other two functions stop.
 */
#include "interface/cursors.h"
#include "levels/menu/menu.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

void LoadFrontRoom(Game& game, const std::string& name) {
  const std::string folder = game.app.assets + "/levels/menu/";
  const auto load = [&](const std::string& file) {
    LoadSceneFile(game.scene, game.app.pictures, folder + file);
  };
  if (!game.scene.HasObject("spr_front_exit")) load("shapes.xml");
  load(name + "/" + GetObjectName(name) + ".xml");
  // The bare index makes an entry for the room, so it can be found among the modules even before a
  // hook is added.
  game.modules[name];
}

void AddButtons(Game& game, const std::vector<FrontButton>& buttons) {
  Scene& scene = game.scene;
  for (const FrontButton& button : buttons) {
    const std::string &object = button.object, focus = "spr_" + object + "_focus", caption = "txt_" + object;
    if (!button.shape.empty()) {
      const std::string picture = "levels/menu/spr_front_" + button.shape;
      scene[object].Picture(picture);
      scene.Make(focus, Kind::Plain, object).Picture(picture + "_focus").Input(false).Opacity(0).Depth(-1);
    }
    if (game.app.strings.Has("str_" + object) && !scene.HasObject(caption)) {
      scene.Make(caption, Kind::Text, object).TextId("str_" + object).Input(false).Depth(1);
      scene[caption].Get()->text.size = button.letters;
    }
    game.interface.BindGlow(object, focus);
    if (button.shape == "exit") {
      scene[object].AddHover([&scene] { scene.SetCursor(CURSOR_DOWN); });
    } else if (button.shape == "niche" || button.shape == "close") {
      scene[object].AddHover([&game] { game.story.sound.PlayAudio("sfx", "audio/aud_menter"); });
    }
    // The press and the sound are copied, because callers pass a temporary list that is gone when
    // the button is pressed.
    scene[object].OnPress([&game, press = button.press, sound = button.sound] {
      if (!sound.empty()) game.story.sound.PlayAudio("sfx", sound);
      press();
    });
  }
}

Scene::Awaiter RoomScript::Wait(double seconds) {
  return {[this, seconds](Action then) {
    next_ = std::move(then);
    scene_.SetTimer(timer_, seconds, [this] { GoOn(); });
  }};
}

void RoomScript::GoOn() {
  scene_.StopTimer(timer_);
  // The pending step is taken out before it is called. It may well call Wait again and store the
  // next one, which would be lost if next_ were emptied afterwards.
  if (const Action next = std::exchange(next_, {})) next();
}

void RoomScript::Stop() {
  scene_.StopTimer(timer_);
  next_ = {};
  tasks_.Clear();
}

// --- The theme rises once, and then goes round.

static constexpr const char* kThemeTimer = "tmr_menu_sound";

void PlayTheme(Game& game, const std::string& ambience) {
  constexpr double kRiseSeconds = 1;
  Sound& sound = game.story.sound;
  sound.StopMusEnv();
  sound.ChangeEnv(ambience);
  sound.PlayAudio("mus", "audio/aud_main_theme_rise_menu_mus");
  // It goes on while a window asks for the player's name.
  game.scene.SetTimer(
      kThemeTimer, kRiseSeconds, [&sound] { sound.PlayAudio("mus", "audio/aud_maintheme_mus", true); },
      "int_window");
}

void LeaveTheme(Game& game) { game.scene.StopTimer(kThemeTimer); }

void StopTheme(Game& game) {
  LeaveTheme(game);
  game.story.sound.StopAllMus();
  game.story.sound.StopAllEnv();
}
