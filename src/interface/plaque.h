#pragma once
#include <string>

#include "runtime/messages.h"

class Game;

// A small plaque that slides in at the left edge, shows what was found or earned, and leaves by itself. Its
// button leads to the gallery of its kind, once there is one. Only one plaque is on the screen: each that
// comes sends the others away.
class Plaque {
 public:
  // Of a find, or of something earned: that is a feast, which glitters and waits while the pointer is on its
  // button. A find's plaque goes at a press.
  enum class Kind { Find, Feast };
  // `name` is the widget's and the gallery's: "collectibles" is the object int_collectibles and the room
  // rm_collectibles.
  Plaque(Game& game, const std::string& name, float depth, Kind kind = Kind::Find);
  Plaque(const Plaque&) = delete;
  Plaque& operator=(const Plaque&) = delete;

  void Show(const std::string& thing, const std::string& text_id);
  void Hide();
  bool IsOnScreen() const;  // also while it comes and goes

 private:
  std::string Part(const std::string& kind, const std::string& part = "") const {
    return kind + "_" + name_ + part;
  }
  std::string Gallery() const;
  void GoToGallery();
  void HoldCountdown(bool on);
  void Arrived();
  float Height() const;

  Game& game_;
  std::string name_;  // "int_collectibles"
  Kind kind_;
  bool is_shown_ = false;
  double left_ = 0;  // of the countdown, while it is held
  Messages::Subscription other_shown_;
};
