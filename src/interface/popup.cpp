/*
 * Shows a label after a short delay, sized to its text and placed near an anchor. PopupShow only
 * sets a timer; Appear fills in the text, fits the frame, chooses the anchor and lets the label
 * grow out of it. Names of gates and items rise from the foot of the screen and leave by a timer,
 * while other labels start at the pointer and stay until PopupHide is called.
 */
#include "interface/popup.h"

#include <algorithm>
#include <utility>

#include "interface/frame_grid.h"
#include "shell/game.h"

namespace {

constexpr const char* kPopup = "int_popup";
constexpr const char* kPopupText = "txt_int_popup";
constexpr const char* kDelayTimer = "tmr_int_popup_show";
constexpr const char* kReadTimer = "tmr_port_show_popup";

constexpr double kDelay = 0.35, kReadSeconds = 2, kPopupMoveSeconds = 0.2;
constexpr FrameRules kPopupFrame{
    .corner_w = 40, .corner_h = 24, .mid_w = 26, .mid_h = 2, .border_w = 48, .border_h = 5};
constexpr float kPointerWidth = 32;
constexpr Point kFoot{512, 645};  // where fingers cover nothing: names of gates and items rise from here

}  // namespace

void Popup::Init(float depth) {
  game_.interface.LoadWidget("popup");
  game_.interface.WidgetAdd("popup", depth);
  game_.scene[kPopup].Visible(false).Active(false);
}

void Popup::PopupShow(const std::string& text_id, const std::array<std::string, 5>& params) {
  // Copies the text id and the parameters, since the caller's own may be gone when the timer
  // fires.
  const auto appear = [this, text_id, params] { Appear(text_id, params); };
  game_.scene.SetTimer(kDelayTimer, kDelay, appear, Interface::int_top);
}

void Popup::Appear(const std::string& text_id, const std::array<std::string, 5>& params) {
  Scene& scene = game_.scene;
  is_shown_ = true;
  Ref text = scene[kPopupText].TextId(text_id);
  for (std::size_t i = 0; i < params.size(); ++i) text.TextParam(int(i), params[i]);

  const bool is_name = text_id.find("pop_") != std::string::npos || text_id.find("inv_") != std::string::npos;
  // The text and its parameters have to be set before this, because the frame is fitted to the
  // size they are drawn at.
  const Point size = FitFrame(scene, "int_popup", kPopupFrame, scene.DrawnSize(*text));
  const Point anchor = is_name ? ClearOfCaption(size) : scene.pointer();
  if (is_name) {
    scene.SetTimer(
        kReadTimer, kReadSeconds, [this] { PopupHide(); }, Interface::int_top);
  }

  constexpr Curve curve = Curve::Accelerating;
  scene[kPopup].Visible(true).Active(true);
  scene.Animate(kPopup, Property::Opacity, {{0, curve, 0}, {kPopupMoveSeconds, curve, 1}});
  scene.Animate(kPopup, Property::Position,
                {{0, curve, anchor}, {kPopupMoveSeconds, curve, PlaceFor(anchor, size)}});
  scene.Animate(kPopup, Property::Scale, {{0, curve, 0}, {kPopupMoveSeconds, curve, 1}});
}

// At the foot, or above what Anna says there.
Point Popup::ClearOfCaption(Point size) const {
  const Rect caption = game_.interface.blackbartext.Area();
  const Point place = PlaceFor(kFoot, size);
  const Rect label{place.x - size.x / 2, place.y - size.y / 2, size.x, size.y};
  // PlaceFor takes the offset off again, so the label's lower edge meets the caption's top: with a
  // caption at y 560 the anchor is 580, and a label 40 high has its middle at 540 and its foot at
  // 560.
  return Overlap(label, caption).h > 0 ? Point{kFoot.x, caption.y + offset_pos_y} : kFoot;
}

// Above the anchor and within the screen; at the very top beside it, clear of the pointer.
Point Popup::PlaceFor(Point anchor, Point size) const {
  // The layout may be wider than the design, with the surplus split between both sides: 200 more
  // gives x from -100 to the design's width plus 100.
  const float margin = (game_.scene.layout_width() - kDesignSize.x) / 2;
  const float left = -margin, right = kDesignSize.x + margin;
  if (anchor.y < size.y) {
    // It goes to the left of the anchor, unless a whole label doesn't fit there; then it goes to
    // the right, past the width of the pointer.
    const float aside = anchor.x < left + size.x ? size.x / 2 + kPointerWidth : -size.x / 2;
    return {anchor.x + aside, anchor.y + size.y / 2 + offset_pos_y};
  }
  return {std::clamp(anchor.x, left + size.x / 2, right - size.x / 2), anchor.y - size.y / 2 - offset_pos_y};
}

void Popup::PopupHide() {
  Scene& scene = game_.scene;
  // Both timers stop even if nothing is on the screen yet: a pointer that leaves within the 0.35
  // seconds must not bring up a label afterwards.
  scene.StopTimer(kDelayTimer);
  scene.StopTimer(kReadTimer);
  if (!std::exchange(is_shown_, false)) return;
  constexpr Curve curve = Curve::Decelerating;
  const Object& now = *scene[kPopup];  // it may still be growing
  scene.Animate(kPopup, Property::Scale, {{0, curve, now.scale}, {kPopupMoveSeconds, curve, 0}});
  scene.Animate(kPopup, Property::Opacity, {{0, curve, now.opacity}, {kPopupMoveSeconds, curve, 0}},
                [&scene] { scene[kPopup].Visible(false).Active(false); });
}
