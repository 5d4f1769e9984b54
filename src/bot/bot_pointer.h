#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/geometry.h"

class Game;

// The hands of the automatic player: it presses and drags as a person would, through the pointer, at the
// place where a press really reaches the object.
class BotPointer {
 public:
  explicit BotPointer(Game& game);

  void BotMouseMove(Point to);
  void BotMouseDown(Point at);
  void BotMouseUp(Point at);
  void BotMouseLeave();
  void BotMouseClick(Point at);
  void BotSendKey(int code);
  // Drag from one point to another; the drop comes 0.65 s later.
  void BotMouseDragDrop(Point take, Point drop, std::function<void()> then = {});

  // Press an object. Attempts in a row on one object grow bolder: a plain click, one on its sparkle, a search
  // for a point that reaches it, a direct call of its handlers; then it is refused. True says only that
  // something was sent.
  bool BotTryObjClick(const std::string& object, bool fake = false);
  // Try points all over the object, with every press caught, and click the one that reached it a tick later.
  void BotTryObjClick_FindClickablePoint(const std::string& object);
  // Drag one object onto another.
  void TryObjDragDrop(const std::string& drag, const std::string& place, std::function<void()> then = {});

  // How often that object was tried just before; remembers this attempt.
  int BotClickLogger(const std::string& object);
  // What was pressed has answered: the next attempt is the first again.
  void ForgetAttempts() { click_log_.clear(); }
  // The points that a search of an area tries, around the object's place.
  static std::vector<Point> ScanPoints(Point size);

 private:
  Game& game_;
  int clicks_before_fake_, clicks_before_stop_;
  std::vector<std::string> click_log_;
};
