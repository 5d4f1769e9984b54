/*
 * Sets up the small buttons around the scene from one table and turns their presses into messages.
 * Init has to run first; ShowAnswered must wait until the handlers are registered, since it hides
 * the buttons whose message has none at that moment. OpenDiary and SetLock only change the look,
 * with a sound for the diary.
 */
#include "interface/hud_buttons.h"

#include <string>

#include "shell/game.h"

namespace {

const struct HudButton {
  std::string name;     // "menu": the widget is int_button_menu
  std::string message;  // sent at a press
  float depth;
  int direction;  // the edge of the screen that it keeps to
} kButtons[] = {{"menu", "Event_ButtonMenu_Click", 12, 1},
                {"map", "Event_ButtonMap_Click", 13, -1},
                {"guide", "Event_ButtonGuide_Click", 8, 1},
                {"lock", "Event_ButtonLock_Click", 0, 0},
                {"reset", "Event_ButtonReset_Click", 0, 0}};

constexpr double kDiarySeconds = 0.3;

}  // namespace

void HudButtons::Init() {
  Interface& interface = game_.interface;
  Scene& scene = game_.scene;
  interface.LoadWidget("hud_buttons");
  for (const HudButton& button : kButtons) {
    const std::string widget = "button_" + button.name, object = "obj_int_" + widget;
    // The x that the widget has so far becomes its place for the design width, from which
    // WidgetAdd shifts it to the edge. With direction 0 it isn't shifted.
    interface.WidgetAdd(widget, button.depth, button.direction, scene["int_" + widget]->position->x);
    interface.BindGlow(object, "spr_int_" + widget + "_focus");
    // The reference stays good, as kButtons lasts as long as the program.
    scene[object].OnPress([this, &button] { game_.messages.Send(button.message); });
  }
  // The diary on the map opens as well.
  scene["obj_int_button_map"].AddHover([this] { OpenDiary(true); }, [this] { OpenDiary(false); });
  // After the loop, because WidgetAdd hangs both under the hub first.
  scene["int_button_lock"].Attach("obj_int_inventory_lock");
  scene["int_button_reset"].Attach("obj_int_infopanel_reset");
}

void HudButtons::OpenDiary(bool open) {
  const Curve curve = open ? smooth : Curve::Accelerating;
  // Opening takes "opened" and "focus" from 0 to 1 and "closed" from 1 to 0; leaving turns all
  // three round.
  for (const auto& [look, is_shown] : {std::pair{"opened", open}, {"focus", open}, {"closed", !open}}) {
    game_.scene.Animate("spr_int_button_map_diary_" + std::string(look), Property::Opacity,
                        {{0, curve, is_shown ? 0 : 1}, {kDiarySeconds, curve, is_shown ? 1 : 0}});
  }
  game_.story.sound.PlayAudio("sfx", open ? "audio/aud_buttonmap_enter" : "audio/aud_buttonmap_leave");
}

void HudButtons::ShowAnswered() {
  for (const HudButton& button : kButtons) {
    const bool is_answered = game_.messages.HasHandler(button.message);
    game_.scene["int_button_" + button.name].Visible(is_answered).Input(is_answered);
  }
}

void HudButtons::SetLock(bool autohide) {
  game_.scene["spr_int_button_lock_open"].Opacity(autohide ? 1 : 0);
  game_.scene["spr_int_button_lock_close"].Opacity(autohide ? 0 : 1);
}
