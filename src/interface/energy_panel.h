#pragma once
#include <vector>

#include "interface/reveal.h"
#include "runtime/messages.h"

class Game;

// How much energy the player has left, where actions cost any, and when the next of it comes. The panel
// slides in over everything else, and a press on it leads to the shop.
class EnergyPanel {
 public:
  explicit EnergyPanel(Game& game);
  bool IsShown() const { return reveal_.state() == Reveal::State::Shown; }

 private:
  void Load();
  void Draw();

  Game& game_;
  Reveal reveal_;
  std::vector<Messages::Subscription> subscriptions_;
};
