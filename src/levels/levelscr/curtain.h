#pragma once
#include "runtime/scene.h"
#include "shell/secret_record.h"

class Game;

// The end of the search: the curtain falls over the place where the last thing was found, and on it hang the
// medals.
class Curtain {
 public:
  Curtain(Game& game, const SecretRecord& record) : game_(game), record_(record) {}

  bool HasFallen() const { return has_fallen_; }
  // It falls. The wait is over when the player has looked at it long enough, or presses it.
  Scene::Awaiter Fall();

 private:
  void ShowMedals();
  void MayGoOn();
  void GoOn();

  Game& game_;
  const SecretRecord& record_;
  bool has_fallen_ = false;
  Action then_;
};
