#pragma once
#include <string>

#include "shell/secret_record.h"

class Game;

// What the medal looks like now: gold, pewter or broken.
std::string MedalPicture(const SecretRecord& record, const std::string& medal);

// The strip at the foot of the screen: which stages are done, and the medals of the search. A medal is
// earned, can still be earned, or is out of reach this time.
class MedalPanel {
 public:
  MedalPanel(Game& game, const SecretRecord& record);
  void Refresh();

 private:
  Game& game_;
  const SecretRecord& record_;
};
