#pragma once
#include <functional>
#include <string>

class Game;

// What a story video and a conversation are shown in: a frame that fades in over everything, also over the
// input lock, with a button that skips the whole once.
class CutScene {
 public:
  // `stem` is the widget's: "dialog_video" for `int_dialog_video`.
  CutScene(Game& game, std::string stem) : game_(game), stem_(std::move(stem)) {}
  void Init(float depth, float skip_x);

  // `name` is what is shown in it. `on_skip` runs at most once, and only for a press on the button. That
  // comes so many seconds after the frame; without a delay it is there from the beginning. `then` runs when
  // the frame has come.
  void Show(const std::string& name, std::function<void()> on_skip, double skip_delay = 0,
            std::function<void()> then = {});
  void Hide(std::function<void()> then = {});
  void HideAtOnce();
  void SkipClick();

  // What is on show, until it has faded out.
  const std::string& name() const { return name_; }
  bool IsHiding() const { return is_hiding_; }

 private:
  std::string Part(const std::string& kind, const std::string& part = "") const {
    return kind + "_int_" + stem_ + part;
  }
  void OfferSkip();
  void Report(const std::string& event, bool ends) const;

  Game& game_;
  std::string stem_;
  std::string name_;
  std::function<void()> on_skip_, on_hidden_;
  bool is_hiding_ = false;
  bool was_skipped_ = false;
};
