#pragma once
#include <functional>
#include <string>

#include "interface/cut_scene.h"

class Game;

// A story video over everything. What it tells stands over the picture: the text `str_<video>`, if there is
// one.
class VideoDialog {
 public:
  explicit VideoDialog(Game& game) : game_(game), frame_(game, "dialog_video") {}
  void Init(float depth);

  // Show a clip object. `on_skip` runs at most once, and only for a press on the skip button. Does nothing
  // while another video plays.
  void Show(const std::string& video, std::function<void()> on_skip, double skip_delay);
  void Hide();
  void SkipClick() { frame_.SkipClick(); }
  // The video on show, until it has faded out.
  const std::string& GetDialogVideoActive() const { return frame_.name(); }

 private:
  Game& game_;
  CutScene frame_;
};
