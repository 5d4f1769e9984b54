/*
 * Shows a view of a room and offers to travel there. DialogHintShow stores the room in room_,
 * which Travel and GoesTo read, so it has to come first. Closing by button, by travel or by
 * arrival goes through DialogHintHide, which removes the hint effect after the fade-out.
 */
#include "interface/dialog_hint.h"

#include "interface/cursors.h"
#include "interface/scene_view.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kHintDialog = "int_dialog_hint";
constexpr const char* kHintPicture = "spr_int_dialog_hint";
constexpr const char* kTravel = "obj_int_dialog_hint_teleport";
constexpr const char* kHintClose = "obj_int_dialog_hint_close";

}  // namespace

void DialogHint::Init(float depth) {
  game_.interface.LoadWidget("dialog_hint");
  game_.interface.WidgetAdd("dialog_hint", depth);
  reveal_.Init(game_.scene, kHintDialog, {.in = Curve::Decelerating, .out = Curve::Decelerating});

  Scene& scene = game_.scene;
  game_.interface.BindGlow(kTravel, "spr_int_dialog_hint_teleport_focus");
  game_.interface.BindGlow(kHintClose, "spr_int_dialog_hint_close_focus");
  scene["int_dialog_hint_impl"].OnPress([] {});  // beside its buttons
  scene[kHintClose].OnPress([this] { DialogHintHide(); });
  scene[kTravel].OnPress([this] { Travel(); });
  // The picture's own press area serves as its clip, so the view shown in it does not reach beyond
  // the frame.
  scene[kHintPicture]
      .Clip(scene.HitArea(*scene[kHintPicture]))
      .OnPress([this] { Travel(); })
      .OnHover(HoverCursor(scene, CURSOR_HAND));
}

void DialogHint::DialogHintShow(const std::string& room) {
  room_ = room;
  // The view is fitted to this same area.
  const Rect window = game_.scene.HitArea(*game_.scene[kHintPicture]);
  ShowView(game_.app, game_.scene, "spr_int_dialog_hint_view", {game_.chapter.Home() + "/" + room},
           {window.w, window.h});
  game_.scene["txt_int_dialog_hint_room_name"].TextId("pop_" + GetObjectName(room));
  reveal_.Show();
}

void DialogHint::Travel() {
  DialogHintHide();
  game_.rooms.GotoRoom(room_);
  game_.story.sound.PlayAudio("sfx", "audio/aud_teleport");
}

void DialogHint::DialogHintHide() {
  reveal_.Hide([this] { game_.story.hints.effect.DeleteHintFx(); });
}

void DialogHint::GoesTo(const std::string& place) {
  // With rm_a as the goal, passing through rm_b leaves the dialog open; rm_a itself, or a place
  // with another prefix, closes it.
  if (place == room_ || GetObjectPrefix(place) != "rm") DialogHintHide();
}
