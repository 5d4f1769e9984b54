#pragma once
#include <functional>

class Game;

// The stopwatch of the timed search. It shows hours, minutes and seconds on five rolling strips, and stands
// still whenever the game does.
class Stopwatch {
 public:
  // `passed` is told the time each second, and when the watch is stopped.
  Stopwatch(Game& game, std::function<void(double)> passed);

  // Show this time at once; the watch stands.
  void Set(double seconds);
  // Let it run, unless it does. When the player has to look up, a bell rings.
  void Start(bool rings = false);
  void Pause();

 private:
  double Time() const;
  void Tick();

  Game& game_;
  std::function<void(double)> passed_;
  double before_ = 0;    // what had passed when it was started last
  double started_ = -1;  // on the scene's clock; -1: it stands
};
