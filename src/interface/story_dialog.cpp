/*
 * Shows pieces of story text over a picture, while a CutScene carries the frame and the skipping.
 * Show sets up a new picture or only changes the words, a press on the input object reaches the
 * stored continue action, and Hide takes back what Show has set. Init comes first, as it binds
 * that press.
 */
#include "interface/story_dialog.h"

#include <utility>

#include "interface/caption_button.h"
#include "shell/game.h"

namespace {

constexpr const char* kStoryDialog = "int_dialog_story";
constexpr const char* kStoryText = "txt_int_dialog_story";
constexpr const char* kStoryInput = "obj_int_dialog_story_input";

constexpr float kButtonsX = 465;  // in the frame, whose origin is the middle of the design screen
constexpr float kBehindStory = -1000;
constexpr double kTextSeconds = 0.15;

}  // namespace

void StoryDialog::Init(float depth) {
  frame_.Init(depth, kButtonsX);
  game_.interface.KeepAtEdge("obj_int_dialog_story_continue", 1, kButtonsX);
  game_.scene[kStoryInput].Input(false).OnPress([this] { ContinueClick(); });
}

void StoryDialog::Show(const std::string& text_id, const std::string& picture, Action on_continue,
                       Action on_skip, double skip_delay) {
  Scene& scene = game_.scene;
  // The words change while the text is invisible. The id is captured by copy, because the fade
  // ends after Show has returned.
  scene.Fade(kStoryText, 0, kTextSeconds, Curve::Accelerating, [&scene, text_id] {
    scene[kStoryText].TextId(text_id);
    scene.Fade(kStoryText, 1, kTextSeconds, Curve::Decelerating);
  });
  // The handlers that came with the picture stay in force; those of this call are dropped.
  if (picture == frame_.name() && !frame_.IsHiding()) return;

  Hide();
  if (frame_.IsHiding()) frame_.HideAtOnce();  // one picture follows the other
  on_continue_ = std::move(on_continue);
  // This has to follow Hide, which gives the inventory its input back.
  game_.interface.WidgetSetInput("inventory", false);
  scene[picture].Depth(kBehindStory).Position({}).Opacity(1).Attach(kStoryDialog);
  FitToCaption(scene, "int_dialog_story_continue");
  frame_.Show(picture, std::move(on_skip), skip_delay, [&scene] { scene[kStoryInput].Input(true); });
}

void StoryDialog::Hide() {
  if (frame_.name().empty() || frame_.IsHiding()) return;
  Scene& scene = game_.scene;
  on_continue_ = {};
  scene[kStoryInput].Input(false);
  game_.interface.WidgetSetInput("inventory", true);
  frame_.Hide([&scene, picture = frame_.name()] { scene[picture].Detach(); });
}

void StoryDialog::ContinueClick() {
  if (const Action go_on = on_continue_) go_on();  // a copy: it may hide the dialog
}
