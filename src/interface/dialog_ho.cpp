#include "interface/dialog_ho.h"

#include <utility>

#include "interface/cursors.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kWidget = "int_dialog_ho";
constexpr const char* kSkin = "int_dialog_ho_impl";
constexpr const char* kRoot = "obj_int_dialog_ho_root";
constexpr const char* kPlace = "obj_int_dialog_ho";
constexpr const char* kButton = "obj_int_dialog_ho_button";
constexpr const char* kName = "txt_int_dialog_ho_name";
constexpr const char* kExit = "obj_int_dialog_ho_exit";

constexpr double kSeconds = 0.6;

}  // namespace

void DialogHo::Init(float depth) {
  game_.interface.LoadWidget("dialog_ho");
  game_.interface.WidgetAdd("dialog_ho", depth);
  Scene& scene = game_.scene;
  scene[kWidget].Visible(false).Active(false).Input(false);
  for (const char* way : {kButton, kPlace, kExit}) scene[way].OnPress([this] { Take(); });

  const auto point = [&scene](Cursor cursor) { return [&scene, cursor] { scene.SetCursor(cursor); }; };
  scene[kPlace].OnHover(point(CURSOR_GET), point(CURSOR_DEFAULT));
  scene[kExit].OnHover(point(CURSOR_DOWN), point(CURSOR_DEFAULT));
  game_.interface.BindGlow(kButton, "spr_int_dialog_ho_button_focus");
}

void DialogHo::Show(const std::string& prize, std::function<void()> taken) {
  constexpr Curve curve = Curve::Decelerating;
  Scene& scene = game_.scene;
  taken_ = std::move(taken);
  const Thing* thing = game_.app.pictures.FindThing(scene[prize]->picture);
  if (!thing) thing = game_.app.pictures.FindThing(prize);
  scene[kName].Words(thing ? thing->name : "");
  scene[prize].Attach(kPlace).Position({0, 0}).Active(true).Visible(true).Input(false);
  scene[kWidget].Active(true).Visible(true).Input(true);
  scene[kSkin].Input(false);

  game_.Lock(true);
  game_.story.sound.PlayAudio("sfx", "audio/aud_ho_win");
  scene.Animate(kRoot, Property::Scale, {{0, curve, 0}, {kSeconds, curve, 1}}, [this] {
    game_.scene[kSkin].Input(true);
    game_.Lock(false);
  });
  scene.Animate(kSkin, Property::Opacity, {{0, curve, 0}, {kSeconds / 2, curve, 0}, {kSeconds, curve, 1}});
}

bool DialogHo::IsOpen() const { return game_.scene[kSkin]->input && game_.scene[kWidget]->visible; }

void DialogHo::Take() {
  Hide();
  if (taken_) {
    std::exchange(taken_, {})();
  } else {
    game_.messages.Send("Event_DialogHo_Hide");
  }
}

void DialogHo::Hide() {
  constexpr Curve curve = Curve::Accelerating;
  Scene& scene = game_.scene;
  scene[kSkin].Input(false);
  game_.Lock(true);
  scene.Animate(kRoot, Property::Scale, {{0, curve, 1}, {kSeconds, curve, 0}}, [this] {
    game_.scene[kWidget].Active(false).Visible(false).Input(false);
    game_.Lock(false);
  });
  scene.Animate(kSkin, Property::Opacity, {{0, curve, 1}, {kSeconds / 2, curve, 0}, {kSeconds, curve, 0}});
}
