#include "interface/plaque.h"

#include <utility>

#include "shell/game.h"

namespace {

constexpr float kOutX = -200, kInX = 200;
constexpr double kSlideSeconds = 0.6, kStaySeconds = 3;

}  // namespace

Plaque::Plaque(Game& game, const std::string& name, float depth) : game_(game), name_("int_" + name) {
  game.interface.LoadWidget(name);
  game.interface.WidgetAdd(name, depth, -1);
  game.scene[name_].Visible(false).Active(false);
  game.scene["spr_" + name_ + "_back"].OnPress([this] { Hide(); });
}

void Plaque::Show(const std::string& thing, const std::string& text_id) {
  Scene& scene = game_.scene;
  is_shown_ = true;
  scene["spr_" + name_ + "_icon"].Picture("things/" + thing);
  scene["txt_" + name_ + "_name"].TextId(text_id);
  scene[name_].Visible(true).Active(true).Input(true);
  const std::string plaque = "obj_" + name_;
  scene[plaque].Input(false);
  game_.story.sound.PlayAudio("sfx", "audio/aud_clue_show");
  scene.Animate(plaque, Property::X,
                {{0, Curve::Decelerating, kOutX}, {kSlideSeconds, Curve::Decelerating, kInX}},
                [this, plaque] {
                  game_.scene[plaque].Input(true);
                  game_.scene.SetTimer("tmr_" + name_ + "_hide", kStaySeconds, [this] { Hide(); });
                });
}

void Plaque::Hide() {
  if (!std::exchange(is_shown_, false)) return;
  Scene& scene = game_.scene;
  const std::string plaque = "obj_" + name_;
  scene.StopTimer("tmr_" + name_ + "_hide");
  scene[name_].Input(false);
  game_.story.sound.PlayAudio("sfx", "audio/aud_clue_hide");
  scene.Animate(
      plaque, Property::X,
      {{0, Curve::Accelerating, scene[plaque]->position.x}, {kSlideSeconds, Curve::Accelerating, kOutX}},
      [this] { game_.scene[name_].Visible(false).Active(false); });
}
