#pragma once
#include <string>

#include "runtime/scene.h"

class Game;

// An open book: two pages of paper, and a leaf between them that turns. What stands on the pages are objects
// of its owner, with their place in the middle of the page.
class Book {
 public:
  struct Pages {
    std::string left, right;  // either may be empty
  };

  // It lies around the place of an object, below whatever else that holds.
  void Init(Game& game, const std::string& object);
  // A button of it: "next", "prev" or "close".
  void AddButton(const std::string& button, const std::string& look, Action press);
  // These pages lie open, at once.
  void Lay(const Pages& pages);
  // Turn the leaf, on or back, until these pages lie open. Nothing in the book takes presses meanwhile.
  void Turn(const Pages& pages, bool on, Action then);
  bool IsTurning() const { return is_turning_; }

 private:
  std::string Holder(const std::string& kind, bool right) const;
  void Put(const std::string& page, bool right, const std::string& kind);
  void Swing(bool right, bool up, Action then);

  Game* game_ = nullptr;
  Scene* scene_ = nullptr;
  std::string object_;
  Pages open_;
  bool is_turning_ = false;
};
