/*
 * Fades a named widget in and out and offers a skip button with it. Init must come before Show,
 * which stores the skip action and reports the start. Hide drops that action and fades out;
 * HideAtOnce does the actual closing, at the end of the fade or when called directly. name_ stays
 * set until then and marks the frame as in use.
 */
#include "interface/cut_scene.h"

#include <utility>

#include "interface/caption_button.h"
#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr double kSceneFadeSeconds = 0.6, kSkipFadeSeconds = 0.3;

}  // namespace

void CutScene::Init(float depth, float skip_x) {
  game_.interface.LoadWidget(stem_);
  game_.interface.WidgetAdd(stem_, depth);
  game_.interface.KeepAtEdge(Part("obj", "_skip"), 1, skip_x);
  game_.interface.BindGlow(Part("obj", "_skip"), Part("txt", "_skip_focus"));
  if (game_.port.inDevices() == 1) {  // it has no key to tell of
    for (const char* caption : {"_skip", "_skip_focus"})
      game_.scene[Part("txt", caption)].TextId("str_int_dialog_video_skip_touch");
  }
  game_.scene[Part("obj", "_skip")].OnPress([this] { SkipClick(); });
  game_.scene["int_" + stem_].FadesAsOne().Active(false).Visible(false).Input(false);
}

void CutScene::Show(const std::string& name, std::function<void()> on_skip, double skip_delay,
                    std::function<void()> then) {
  Scene& scene = game_.scene;
  const std::string widget = "int_" + stem_, skip = Part("obj", "_skip");
  name_ = name;
  on_skip_ = std::move(on_skip);
  was_skipped_ = false;
  Report("StartCutScene", false);
  scene[widget].Active(true).Visible(true).Input(true);
  // With a delay the button stays out of sight until OfferSkip.
  scene[skip].Input(false).Opacity(1).Visible(skip_delay <= 0);
  FitToCaption(scene, widget + "_skip");

  scene.Animate(widget, Property::Opacity, {{0, smooth, 0}, {kSceneFadeSeconds, smooth, 1}},
                [this, widget, skip, skip_delay, then = std::move(then)] {
                  if (skip_delay <= 0) {
                    game_.scene[skip].Input(true);
                  } else {
                    // Started only when the fade is over: a delay of 5 brings the button 5.6
                    // seconds after Show.
                    game_.scene.SetTimer(
                        Part("tmr", "_skip"), skip_delay, [this] { OfferSkip(); }, widget);
                  }
                  if (then) then();
                });
}

void CutScene::OfferSkip() {
  const std::string skip = Part("obj", "_skip");
  game_.scene[skip].Visible(true);
  game_.scene.Animate(skip, Property::Opacity, {{0, smooth, 0}, {kSkipFadeSeconds, smooth, 1}},
                      [this, skip] { game_.scene[skip].Input(true); });
}

void CutScene::SkipClick() {
  // Emptied first, so a second press finds nothing. The action also runs from a local copy, since
  // it may call Hide, which clears on_skip_.
  if (const auto skip = std::exchange(on_skip_, {})) {
    was_skipped_ = true;
    skip();
  }
}

void CutScene::Hide(std::function<void()> then) {
  // A call without a shown name, or during another hide, is ignored together with its `then`.
  if (name_.empty() || is_hiding_) return;
  is_hiding_ = true;
  on_skip_ = {};  // over is over: from here on nobody can skip
  on_hidden_ = std::move(then);

  Scene& scene = game_.scene;
  // A pending or half-done OfferSkip would otherwise turn the button's input on again during the
  // fade.
  scene.StopTimer(Part("tmr", "_skip"));
  scene.StopTrack(Part("obj", "_skip"), Property::Opacity);
  scene[Part("obj", "_skip")].Input(false);
  scene.Animate("int_" + stem_, Property::Opacity, {{0, smooth, 1}, {kSceneFadeSeconds, smooth, 0}},
                [this] { HideAtOnce(); });
}

void CutScene::HideAtOnce() {
  const std::string widget = "int_" + stem_;
  // Called directly during a fade, this keeps the fade's end from closing a second time.
  game_.scene.StopTrack(widget, Property::Opacity);
  game_.scene[widget].Active(false).Visible(false).Input(false);
  is_hiding_ = false;
  // Has to come before the name is cleared, because the report carries it.
  Report("EndCutScene", true);
  name_.clear();
  // Comes last, when the state is reset, so that the action can call Show again.
  if (const auto then = std::exchange(on_hidden_, {})) then();
}

void CutScene::Report(const std::string& event, bool ends) const {
  Json fields{{"name", name_}};
  if (ends) fields["skip"] = was_skipped_ ? "yes" : "no";
  game_.port.Report(event, fields);
}
