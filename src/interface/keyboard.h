#pragma once
#include <vector>

#include "runtime/messages.h"

class Game;

// What the player's keys do, wherever he is. They come as the messages Application_Key and Application_Text,
// from the window or from the automatic player.
class Keyboard {
 public:
  explicit Keyboard(Game& game);

 private:
  void Press(int key);
  void Back();

  Game& game_;
  std::vector<Messages::Subscription> subscriptions_;
};
