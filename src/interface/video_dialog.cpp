#include "interface/video_dialog.h"

#include <utility>

#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kVideoDialog = "int_dialog_video";
constexpr const char* kVideoInput = "obj_int_dialog_video_input";
constexpr const char* kWords = "obj_int_dialog_video_words";
constexpr const char* kSubtitle = "txt_int_dialog_video_subtitle";

constexpr float kVideoSkipX = 465;  // in the frame, whose origin is the middle of the design screen
constexpr float kBehindAll = -1000;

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
  scene[kWords].Visible(game_.app.strings.Has("str_" + video));
  scene[kSubtitle].TextId("str_" + video);
  frame_.Show(video, std::move(on_skip), skip_delay);
}

void VideoDialog::Hide() {
  if (frame_.name().empty() || frame_.IsHiding()) return;
  const std::string video = frame_.name();
  Scene& scene = game_.scene;
  scene[kVideoInput].Input(false);
  scene[video].Opacity(0);
  scene[kWords].Visible(false);
  scene.StopClip(video);
  frame_.Hide([&scene, video] { scene[video].Detach(); });
}
