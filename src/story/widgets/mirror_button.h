#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "interface/reveal.h"

class Game;

// A hand mirror at the edge of the bag, and the big mirror that it can become. It sleeps until it is enabled;
// while it is active, a press does what the story has come to.
class MirrorButton {
 public:
  // Something that a press does, once the event `after` is done and as long as `before` is not. It finds the
  // screen locked and what was open closing.
  struct Deed {
    std::string after, before;
    std::function<void(MirrorButton&)> run;
  };

  MirrorButton(Game& game, std::vector<Deed> deeds);

  void Show();
  void Hide();
  void Enable() { is_enabled_ = true; }
  void Activate();
  void Deactivate();

  // The big mirror fills the screen until it is closed; `then` runs once it is there.
  void ShowBigMirror(Action then = {});
  void HideBigMirror();
  bool IsBigMirrorShown() const { return big_.state() == Reveal::State::Shown; }

  void Press();

 private:
  Game& game_;
  const std::vector<Deed> deeds_;  // the first that is due is done
  Reveal big_;
  bool is_enabled_ = false, is_active_ = false;
};

// Hang it on the bag, unseen.
std::shared_ptr<MirrorButton> AddMirrorButton(Game& game, std::vector<MirrorButton::Deed> deeds);
