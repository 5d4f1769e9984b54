#pragma once
#include "shell/secret_record.h"

class Game;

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
