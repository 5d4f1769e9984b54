#include "interface/black_bar_text.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "interface/clear_height.h"
#include "shell/game.h"

namespace {

constexpr const char* kCaption = "int_blackbartext";
constexpr const char* kCaptionText = "txt_int_blackbartext";
constexpr const char* kBand = "spr_int_blackbartext";
constexpr const char* kPressArea = "obj_int_blackbartext_transpanent";
constexpr double kCaptionFadeSeconds = 0.3;
constexpr float kCaptionFoot = 652, kSearchFoot = 676;  // below begin the bag and its tab, or a list
constexpr float kCaptionTop = 8;
constexpr float kStoryButton = 44;  // so far one rises from the bag

Rect PlaceOf(const Scene& scene, const Object& object) {
  return Moved(scene.HitArea(object), [&](Point at) { return scene.ToLayout(object, at); });
}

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
void BlackBarText::Pressed() {
  if (!game_.scene[kCaption]->input) return;
  if (!game_.interface.IsLocked() || game_.scene.Covers(*game_.scene.Find(kPressArea), game_.scene.pointer()))
    Hide();
}

void BlackBarText::Hide() {
  if (!is_shown_) return;
  is_shown_ = false;
  next_.reset();
  FadeOut();
}

void BlackBarText::HideAtOnce() {
  Hide();
  game_.scene.StopTrack(kCaption, Property::Opacity);
  game_.scene[kCaption].Opacity(0);
}

Rect BlackBarText::Area() const {
  return is_shown_ ? PlaceOf(game_.scene, *game_.scene.Find(kPressArea)) : Rect{};
}

void BlackBarText::FadeIn(const std::string& text_id) {
  Scene& scene = game_.scene;
  is_shown_ = true;
  game_.interface.popup.PopupHide();  // what is said now matters more than what something is called

  // The band grows upwards with the lines of the text.
  Ref text = scene[kCaptionText].TextId(text_id);
  const Point size = scene.DrawnSize(*text);
  const Point band{size.x * 1.25f + 60, size.y + 26};  // soft at its ends
  const Point middle{kDesignCentre.x, HeightFor(band)};
  text.Position(middle);
  scene[kPressArea].Position(middle).Hit(Rect{-band.x / 2, -band.y / 2, band.x, band.y});
  if (const Point picture = scene[kBand]->size; picture.x > 0 && picture.y > 0) {
    scene[kBand].Position(middle).Scale({band.x / picture.x, band.y / picture.y});
  }

  scene[kCaption].Input(false);
  scene.Fade(kCaption, 1, kCaptionFadeSeconds, smooth, [&scene] { scene[kCaption].Input(true); });
}

// At the foot; or at the top, if something there wants to be seen; or where it hides least.
float BlackBarText::HeightFor(Point band) const {
  const bool is_search = game_.rooms.GetCurrentRoom().starts_with("ho_");
  const float foot = (is_search ? kSearchFoot : kCaptionFoot) - band.y / 2, top = kCaptionTop + band.y / 2;
  std::vector<float> heights{foot, foot - kStoryButton, top};
  for (float y = foot - band.y / 2; y > top; y -= band.y / 2) heights.push_back(y);

  const Rect line{kDesignCentre.x - band.x / 2, -band.y / 2, band.x, band.y};
  return ClearHeight(game_, Wanted::Things, line, heights);
}

void BlackBarText::FadeOut() {
  game_.scene[kCaption].Input(false);
  game_.scene.Fade(kCaption, 0, kCaptionFadeSeconds, smooth, [this] {
    if (next_) FadeIn(*std::exchange(next_, std::nullopt));
  });
}
