#pragma once
#include <string>
#include <vector>

#include "runtime/messages.h"

class Game;

// Does this game's mode have that help ("hint" or "skip"), and is it charged? If not, a message tells why:
// one of the texts `<texts>hardcore`, `custommode` and `not_ready`.
bool MayHelp(Game& game, const std::string& help, const std::string& texts, bool charged);

// Answers the buttons around the scene: the map, the pin of the bag, and a puzzle's reset and skip. The hint
// has a service of its own (hints.h).
class HudClicks {
 public:
  explicit HudClicks(Game& game);

 private:
  // A puzzle that is played: in the open zone, or in the scene itself.
  std::string Puzzle() const;
  void ButtonLock_Click();
  void ButtonMap_Click();
  void ButtonReset_Click();
  void ButtonSkip_Click(bool charged);

  Game& game_;
  std::vector<Messages::Subscription> clicks_;
};
