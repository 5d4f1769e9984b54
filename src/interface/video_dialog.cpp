#include "interface/video_dialog.h"

#include <utility>

#include "shell/game.h"

namespace {

constexpr const char* kWidget = "int_dialog_video";
constexpr const char* kCatcher = "obj_int_dialog_video_input";
constexpr const char* kSkip = "obj_int_dialog_video_skip";
constexpr const char* kSkipCaption = "txt_int_dialog_video_skip";
constexpr const char* kSkipGlow = "txt_int_dialog_video_skip_focus";
constexpr const char* kSkipTimer = "tmr_int_dialog_video_skip";
constexpr const char* kWords = "obj_int_dialog_video_words";
constexpr const char* kSubtitle = "txt_int_dialog_video_subtitle";

constexpr double kFadeSeconds = 0.6;
constexpr double kSkipFadeSeconds = 0.3;
constexpr float kSkipX = 465;      // in the frame, whose origin is the middle of the design screen
constexpr float kSkipMargin = 10;  // around the caption
constexpr float kBehindAll = -1000;

}  // namespace

void VideoDialog::Init(float depth) {
  game_.interface.LoadWidget("video_dialog");
  game_.interface.WidgetAdd("dialog_video", depth);
  game_.interface.KeepAtEdge(kSkip, 1, kSkipX);
  game_.interface.BindGlow(kSkip, kSkipGlow);
  game_.scene[kSkip].OnPress([this] { SkipClick(); });
  game_.scene[kCatcher].OnPress([] {});
  Hidden();
}

void VideoDialog::Show(const std::string& video, std::function<void()> on_skip, double skip_delay) {
  if (is_hiding_) Hidden();  // one video follows the other
  if (!object_current_.empty()) return;
  object_current_ = video;
  skip_func_ = std::move(on_skip);

  Scene& scene = game_.scene;
  scene[kWidget].Active(true).Visible(true).Input(true);
  scene[kCatcher].Input(true);
  scene[video].Depth(kBehindAll).Position({}).Opacity(1).Attach(kWidget);
  scene[kWords].Visible(true);
  scene[kSubtitle].TextId("str_" + video);

  // The caption ends at the button's place.
  scene[kSkip].Input(false).Opacity(1).Visible(skip_delay <= 0);
  if (const Object* const caption = scene.Find(kSkipCaption)) {
    const Point size = scene.DrawnSize(*caption);
    const float w = size.x + kSkipMargin, h = size.y + kSkipMargin;
    scene[kSkip].Hit(Rect{-w, -h / 2, w + kSkipMargin, h});
    for (const char* text : {kSkipCaption, kSkipGlow}) scene[text].X(-size.x / 2);
  }

  scene.Animate(kWidget, Property::Opacity, {{0, Curve::Smooth, 0}, {kFadeSeconds, Curve::Smooth, 1}},
                [this, &scene, skip_delay] {
                  if (skip_delay <= 0) {
                    scene[kSkip].Input(true);
                  } else {
                    scene.SetTimer(
                        kSkipTimer, skip_delay, [this] { OfferSkip(); }, kWidget);
                  }
                });
}

void VideoDialog::OfferSkip() {
  Scene& scene = game_.scene;
  scene[kSkip].Visible(true);
  scene.Animate(kSkip, Property::Opacity, {{0, Curve::Smooth, 0}, {kSkipFadeSeconds, Curve::Smooth, 1}},
                [&scene] { scene[kSkip].Input(true); });
}

void VideoDialog::Hide() {
  if (object_current_.empty() || is_hiding_) return;
  is_hiding_ = true;
  skip_func_ = {};  // over is over: from here on nobody can skip

  Scene& scene = game_.scene;
  scene.StopTimer(kSkipTimer);
  scene.StopTrack(kSkip, Property::Opacity);
  scene[kSkip].Input(false);
  scene[kCatcher].Input(false);
  scene[object_current_].Opacity(0);
  scene[kWords].Visible(false);
  scene.StopClip(object_current_);
  scene.Animate(kWidget, Property::Opacity, {{0, Curve::Smooth, 1}, {kFadeSeconds, Curve::Smooth, 0}},
                [this] { Hidden(); });
}

void VideoDialog::Hidden() {
  Scene& scene = game_.scene;
  if (!object_current_.empty()) scene[object_current_].Detach();
  object_current_.clear();
  is_hiding_ = false;
  scene.StopTrack(kWidget, Property::Opacity);
  scene[kWidget].Active(false).Visible(false).Input(false);
}

void VideoDialog::SkipClick() {
  if (const auto skip = std::exchange(skip_func_, {})) skip();
}
