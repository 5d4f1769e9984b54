#pragma once
#include <string>

#include "interface/cut_scene.h"
#include "runtime/scene.h"

class Game;

// A piece of the story told in writing, under a picture that fills the screen. The player goes on with a
// press anywhere, or skips the whole.
class StoryDialog {
 public:
  explicit StoryDialog(Game& game) : game_(game), frame_(game, "dialog_story") {}
  void Init(float depth);

  // `picture` is a scene object. While it is on show already, only the text changes. `on_continue` runs at
  // every press, `on_skip` at most once; both are to show the next text or to hide the dialog.
  void Show(const std::string& text_id, const std::string& picture, Action on_continue, Action on_skip,
            double skip_delay = 0);
  void Hide();
  void SkipClick() { frame_.SkipClick(); }
  // The picture on show, until it has faded out.
  const std::string& picture() const { return frame_.name(); }

 private:
  void ContinueClick();

  Game& game_;
  CutScene frame_;
  Action on_continue_;
};
