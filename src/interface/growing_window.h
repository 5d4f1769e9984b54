#pragma once
#include <string>
#include <utility>

#include "runtime/object.h"

class Game;

// A window that grows out of its middle, lies over the whole view, and can only be pressed once it is there.
// Of "dialog_ho" the widget is int_dialog_ho. It holds `_impl`, which fades, and that the way out around the
// window (`obj_..._exit`) and the window itself (`obj_..._root`) with its picture's place (`obj_...`) and its
// button.
class GrowingWindow {
 public:
  GrowingWindow(Game& game, std::string name) : game_(game), name_(std::move(name)) {}

  // `pressed` runs at a press anywhere.
  void Init(float depth, const Action& pressed) const;
  void Open() const;
  void Close(Action then = {}) const;
  bool IsOpen() const;

 private:
  std::string Part(const std::string& kind, const std::string& part = "") const {
    return kind + "_int_" + name_ + part;
  }
  std::string Widget() const { return "int_" + name_; }
  std::string Skin() const { return Widget() + "_impl"; }

  Game& game_;
  std::string name_;
};
