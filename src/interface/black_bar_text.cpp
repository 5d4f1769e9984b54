#include "interface/black_bar_text.h"

#include <utility>

#include "shell/game.h"

namespace {

constexpr const char* kCaption = "int_blackbartext";
constexpr const char* kCaptionText = "txt_int_blackbartext";
constexpr const char* kBand = "spr_int_blackbartext";
constexpr const char* kPressArea = "obj_int_blackbartext_transpanent";
constexpr double kCaptionFadeSeconds = 0.3;
constexpr float kCaptionFoot = 639;  // of the text; the bag and its tab begin a little below

}  // namespace

void BlackBarText::Init(float depth) {
  game_.interface.LoadWidget("black_bar_text");
  game_.interface.WidgetAdd("blackbartext", depth);
  game_.scene[kCaption].Input(false).Opacity(0);
}

void BlackBarText::Show(const std::string& text_id) {
  if (!is_shown_) return FadeIn(text_id);
  const bool is_giving_way = next_.has_value();
  next_ = text_id;
  if (!is_giving_way) FadeOut();
}

// The press does its own work as well: the band may lie over something.
void BlackBarText::PressedAt() {
  const Object* const area = game_.scene.Find(kPressArea);
  if (game_.scene[kCaption]->input && game_.scene.Covers(*area, game_.scene.pointer())) Hide();
}

void BlackBarText::Hide() {
  if (!is_shown_) return;
  is_shown_ = false;
  next_.reset();
  FadeOut();
}

void BlackBarText::FadeIn(const std::string& text_id) {
  Scene& scene = game_.scene;
  is_shown_ = true;

  // The band grows upwards with the lines of the text.
  Ref text = scene[kCaptionText].TextId(text_id);
  const Point size = scene.DrawnSize(*text);
  const Point middle{kDesignCentre.x, kCaptionFoot - size.y / 2};
  text.Position(middle);
  const Point band{size.x * 1.25f + 60, size.y + 26};  // soft at its ends
  scene[kPressArea].Position(middle).Hit(Rect{-band.x / 2, -band.y / 2, band.x, band.y});
  if (const Ref picture = scene[kBand]; picture->size.x > 0 && picture->size.y > 0) {
    scene[kBand].Position(middle).Scale({band.x / picture->size.x, band.y / picture->size.y});
  }

  scene[kCaption].Input(false);
  scene.Fade(kCaption, 1, kCaptionFadeSeconds, smooth, [&scene] { scene[kCaption].Input(true); });
}

void BlackBarText::FadeOut() {
  game_.scene[kCaption].Input(false);
  game_.scene.Fade(kCaption, 0, kCaptionFadeSeconds, smooth, [this] {
    if (next_) FadeIn(*std::exchange(next_, std::nullopt));
  });
}
