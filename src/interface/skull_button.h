#pragma once
#include <functional>
#include <string>

#include "runtime/task.h"

class Game;

// Mother's cameo, at the edge of the bag once she has given it away. It is warm, no more; but when she has
// something to say it glows, and the next press calls her.
class SkullButton {
 public:
  explicit SkullButton(Game& game) : game_(game) {}
  void Init();  // after the bag that it hangs on

  // The cameo leaves the scene and becomes the button.
  Task FlyIn(std::string cameo);
  void Show();

  // Mother has something to say. A press runs `speak`, once; the button is deaf until she has been heard.
  void Activate(std::function<void()> speak);
  void Deactivate();

  Tasks& tasks() const;

 private:
  void Click();
  Task Stir();

  Game& game_;
  std::function<void()> speak_;
};
