#pragma once
#include <functional>
#include <string>
#include <vector>

#include "interface/cut_scene.h"

class Game;

// A story video over everything. What it tells stands over the picture: the text `str_<video>`, or in a
// longer film one for each of its pictures, `str_<picture>`. There {0} is the player's name.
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
  struct Caption {
    double from;  // seconds after the beginning
    std::string text;
  };
  void Collect(const std::string& part, double from);
  void Tell(std::size_t caption);

  Game& game_;
  CutScene frame_;
  std::vector<Caption> captions_;
};
