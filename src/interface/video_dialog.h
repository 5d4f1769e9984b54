#pragma once
#include <functional>
#include <string>

class Game;

// The frame in which a story video plays over everything, with a skip button that comes after a moment. What
// the video tells stands over the picture: the text `str_<video>`.
class VideoDialog {
 public:
  explicit VideoDialog(Game& game) : game_(game) {}
  void Init(float depth);

  // Show a clip object. `on_skip` runs at most once, and only for a press on the skip button. Does nothing
  // while another video plays.
  void Show(const std::string& video, std::function<void()> on_skip, double skip_delay);
  void Hide();
  void SkipClick();
  // The video on show, until it has faded out.
  const std::string& GetDialogVideoActive() const { return object_current_; }

 private:
  void OfferSkip();
  void Hidden();

  Game& game_;
  std::string object_current_;
  std::function<void()> skip_func_;
  bool is_hiding_ = false;
};
