#pragma once
#include <coroutine>
#include <functional>
#include <string>

class Game;

// Play a story video over the scene. Everything that sounds falls silent and the ambience comes back after
// it. Exactly one of the two runs at the end: `on_end(skipped)`.
void PlayDialogVideo(Game& game, const std::string& video, std::function<void(bool skipped)> on_end,
                     double skip_delay = 1.5);

// Whether a story video has a voice of its own beside its music.
enum class Voice { None, Spoken };

// Play a room's story video and go on when it is over: `if (co_await StoryVideo(game, "attic1_intro1")) ...`.
// Clip, music and voice follow from the name. Bag and buttons are gone from then on; they come back with the
// next room, or by InterfaceSetVisible. The answer is whether the player skipped it.
class StoryVideo {
 public:
  StoryVideo(Game& game, std::string name, Voice voice = Voice::None)
      : game_(game), name_(std::move(name)), voice_(voice) {}

  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<> waiting);
  bool await_resume() const { return skipped_; }

 private:
  Game& game_;
  std::string name_;
  Voice voice_;
  bool skipped_ = false;
};
