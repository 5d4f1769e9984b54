/*
 * Plays a film in a frame and tells its captions along with it. Show gathers the captions from the
 * tree of the film's parts into one list before the frame opens; from then on each caption but the
 * last sets the timer that leads to the next. Hide breaks that chain, and takes the film off the
 * scene only after the frame has faded.
 */
#include "interface/video_dialog.h"

#include <utility>

#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kVideoDialog = "int_dialog_video";
constexpr const char* kVideoInput = "obj_int_dialog_video_input";
constexpr const char* kWords = "obj_int_dialog_video_words";
constexpr const char* kSubtitle = "txt_int_dialog_video_subtitle";
constexpr const char* kNextCaption = "tmr_int_dialog_video_subtitle";

constexpr float kVideoSkipX = 465;  // in the frame, whose origin is the middle of the design screen
constexpr float kBehindAll = -1000;
constexpr double kCaptionSeconds = 0.3;  // to fade in or out

}  // namespace

void VideoDialog::Init(float depth) {
  frame_.Init(depth, kVideoSkipX);
  game_.scene[kVideoInput].OnPress([] {});
}

void VideoDialog::Show(const std::string& video, std::function<void()> on_skip, double skip_delay) {
  if (frame_.IsHiding()) frame_.HideAtOnce();  // one video follows the other
  if (!frame_.name().empty()) return;
  Scene& scene = game_.scene;
  scene[video].Depth(kBehindAll).Position({}).Opacity(1).Attach(kVideoDialog);
  scene[kVideoInput].Input(true);
  captions_.clear();
  Collect(video, 0);
  scene[kWords].Visible(!captions_.empty());
  if (!captions_.empty()) Tell(0);
  frame_.Show(video, std::move(on_skip), skip_delay);
}

// Beginnings count from the enclosing part, so they are added up on the way down: a picture at 4
// in a part at 10 is told at 14. The list keeps the order of the tree, and Tell goes through it in
// that order.
void VideoDialog::Collect(const std::string& part, double from) {
  Scene& scene = game_.scene;
  const std::string text = "str_" + part;
  if (const auto& own = scene[part]->play.from) from += *own;
  if (game_.app.strings.Has(text)) captions_.push_back({from, text});
  for (const std::string& child : scene.ChildrenOf(part)) Collect(child, from);
}

void VideoDialog::Tell(std::size_t caption) {
  Scene& scene = game_.scene;
  scene[kSubtitle].TextId(captions_[caption].text).TextParam(0, game_.app.Player());
  scene.Fade(kSubtitle, 1, kCaptionSeconds);
  if (caption + 1 == captions_.size()) return;
  // With captions at 0 and 5 the timer runs 4.7 seconds and the fade 0.3, so the next text comes
  // at 5.
  const double left = captions_[caption + 1].from - captions_[caption].from;
  scene.SetTimer(
      kNextCaption, left - kCaptionSeconds,
      [this, caption] {
        game_.scene.Fade(kSubtitle, 0, kCaptionSeconds, Curve::Linear,
                         [this, caption] { Tell(caption + 1); });
      },
      kVideoDialog);
}

void VideoDialog::Hide() {
  if (frame_.name().empty() || frame_.IsHiding()) return;
  const std::string video = frame_.name();
  Scene& scene = game_.scene;
  scene[kVideoInput].Input(false);
  // The timer and the fade after it both lead to the next caption, so both are stopped.
  scene.StopTimer(kNextCaption);
  scene.StopTrack(kSubtitle, Property::Opacity);
  scene.StopClip(video);
  frame_.Hide([&scene, video] { scene[video].Detach(); });  // its last picture fades with the frame
}
