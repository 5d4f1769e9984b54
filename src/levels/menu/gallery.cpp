/*
 * Gives a gallery room its exit, its sound and its way back, and lays out the label that can stand
 * in it. AddGallery puts hooks on the room's module: pre_open hides the interface and refreshes
 * the room, open settles music and ambience, and close brings back the interface. A flag shared by
 * open and close remembers whether music has to be taken up again.
 */
#include <algorithm>

#include "interface/frame_grid.h"
#include "levels/menu/menu.h"
#include "runtime/json.h"
#include "shell/game.h"

void AddGallery(Game& game, const Gallery& gallery) {
  const std::string room = "rm_" + gallery.name;
  const auto leave = [&game, may_leave = gallery.may_leave] {
    game.story.sound.PlayAudio("sfx", "audio/aud_click_menu_closedoor");
    if (may_leave && !may_leave()) return;
    const std::string from = game.record.kx_global["achievements"].value("previous_room", "");
    // A room that this game has no module for, or none at all, leads back to the extras room
    // instead.
    game.rooms.GotoRoom(game.modules.contains(from) ? from : "rm_extra", true);
  };
  AddButtons(game, {{"obj_" + gallery.name + "_btn_exit", "exit", leave, 23, ""}});

  Module& module = game.modules[room];
  module.is_gallery = true;
  module.back = leave;
  module.pre_open += [&game, refresh = gallery.refresh] {
    game.interface.InterfaceSetVisible(false);
    refresh();
  };
  const auto broke_off = std::make_shared<bool>();  // a piece of the story's music
  module.open += [&game, broke_off, ambience = "audio/aud_" + room + "_env",
                  keeps_music = gallery.keeps_music, is_silent = gallery.is_silent] {
    Sound& sound = game.story.sound;
    game.Lock(false);
    *broke_off = !keeps_music && !sound.GetAudio("mus").empty() && sound.GetAudio("mus_env").empty();
    // This has to follow the flag, which is read from what is still playing: true for a piece on
    // "mus" while "mus_env" is empty.
    if (!keeps_music) sound.StopAllMus();
    is_silent ? sound.StopAllEnv() : sound.ChangeEnv(ambience);
  };
  module.close += [&game, broke_off] {
    if (*broke_off) game.story.sound.TakeUpMusEnv();
    game.interface.InterfaceSetVisible(true);
  };
}

// --- The label beside something

Label::Label(Game& game, const std::string& gallery) : game_(game), name_(gallery + "_window") {
  reveal_.Init(game.scene, "obj_" + name_, {.in = Curve::Decelerating, .out = Curve::Decelerating});
}

void Label::Show(const std::string& title_id, const std::string& text_id, Point place) {
  constexpr float kMargin = 22, kGap = 8;
  Scene& scene = game_.scene;
  const Ref title = scene["txt_" + name_ + "_title"].TextId(title_id),
            text = scene["txt_" + name_].TextId(text_id);
  const Point upper = scene.DrawnSize(*title), lower = scene.DrawnSize(*text);
  const Point size = FitFrame(scene, name_,
                              {.corner_w = 40,
                               .corner_h = 40,
                               .border_w = 60,
                               .border_h = 2 * kMargin,
                               .min_w = 300,
                               .min_h = 100,
                               .max_w = 500,
                               .max_h = 500},
                              {std::max(upper.x, lower.x), upper.y + kGap + lower.y});
  // Both texts are placed from the middle of the frame. In a frame 200 high, a title 30 high goes
  // to (30 - 200) / 2 + 22 = -63, and a text 60 high to (200 - 60) / 2 - 22 = 48.
  scene[title->name].Y((upper.y - size.y) / 2 + kMargin);
  scene[text->name].Y((size.y - lower.y) / 2 - kMargin);

  const float margin = (scene.layout_width() - kDesignSize.x) / 2;
  place.x = std::clamp(place.x, size.x / 2 - margin, kDesignSize.x + margin - size.x / 2);
  place.y = std::clamp(place.y, size.y / 2, kDesignSize.y - size.y / 2);
  // A label that is still open goes at once, so it isn't seen jumping to its new place.
  reveal_.HideAtOnce();
  scene["obj_" + name_].Position(place);
  reveal_.Show();
}

void Label::Hide() { reveal_.Hide(); }
