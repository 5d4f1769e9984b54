#pragma once
#include <list>
#include <vector>

#include "interface/text_field.h"
#include "runtime/messages.h"

class Game;

// What the player's keys do, wherever he is. They come as the messages Application_Key and Application_Text,
// from the window or from the automatic player. While a text field is open they are its alone; those that
// nobody types with are handed on as Event_Key.
class Keyboard {
 public:
  explicit Keyboard(Game& game);

  // A new field, closed. It lives as long as the chapter.
  TextField& AddField(const TextField::Plan& plan);
  // Open a field, in place of another one in its window.
  void Open(TextField& field);
  void Close(TextField& field) { field.Open(false); }

 private:
  void Press(int key);
  void Back();
  TextField* OpenField();
  void GoToNextField(TextField& field);

  Game& game_;
  std::list<TextField> fields_;
  std::vector<Messages::Subscription> subscriptions_;
};
