#pragma once
#include <functional>
#include <map>
#include <string>

#include "interface/carrier.h"

class Game;

// The player's hand in a hidden-object scene: it carries loose things about. One that nobody takes flies home
// from wherever it was dropped, so that nothing ever lies out of reach.
class HoHand {
 public:
  explicit HoHand(Game& game);

  struct Use {
    std::function<bool()> takes;  // it was let go: does anything take it there?
    Action lifted = {}, returned = {};
    float scale = 1.2f;                            // what is in the hand is nearer
    std::string take_sound = {}, drop_sound = {};  // else those that most things have
  };
  void Add(const std::string& thing, Use use);
  void Lift(const std::string& thing);  // as if the player had picked it up
  void PutBack();                       // at once, whatever is held or on its way

  Tasks& tasks() const;

 private:
  struct Home {
    std::string parent;
    Point place;
    Use use;
  };
  void Drop(const std::string& thing);
  void LetGo(const std::string& thing);
  Task Return(std::string thing);
  void Enlarge(const std::string& thing, float scale);

  Game& game_;
  Carrier carrier_;
  std::map<std::string, Home> homes_;
};
