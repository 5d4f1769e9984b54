#pragma once
#include <string>

#include "interface/reveal.h"

class Game;

// The close-up of an openable item. It fades in over the room, with the item's own panel
// (`deploy_inv_<item>`) on a work cloth, and shows one at a time. A zone that is open closes for it.
class DeployInv {
 public:
  explicit DeployInv(Game& game) : game_(game) {}
  void Init(float depth);

  void Show(const std::string& item);  // "inv_bar1"
  void Leave();  // the player is done with it, and back in the zone that was open before
  // `keep_lock` leaves the input lock on for what the caller does next.
  void Hide(bool keep_lock = false);
  void HideAtOnce();  // a room switch does not wait for it

  // The panel on the screen, from the end of its fade-in to the end of its fade-out; else empty.
  std::string GetCurrentName() const;
  bool IsAnim() const { return reveal_.state() == Reveal::State::Showing || IsHiding(); }

 private:
  bool IsHiding() const { return reveal_.state() == Reveal::State::Hiding; }
  void Closed();
  void GoBack();

  Game& game_;
  Reveal reveal_;
  std::string panel_;
  std::string behind_;  // the zone that was open
  bool goes_back_ = false;
  bool keep_lock_ = false;
};
