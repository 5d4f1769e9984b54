#pragma once
#include <string>
#include <vector>

#include "interface/tutorial.h"
#include "runtime/messages.h"
#include "shell/profile_store.h"

class Game;

extern const std::vector<TutorialPage> tutorial_pages;

// Decides which pages of the tutorial a player sees. Rooms and widgets ask for a page whenever it would fit;
// each is shown once, if the game's mode has a tutorial, the player wants it, and what it speaks of is there
// to be seen. The first page that is due waits for the answer to whether any are wanted.
class Tutorials {
 public:
  explicit Tutorials(Game& game);

  // Ask for a page. True when it comes up.
  bool TutorialShow(const std::string& page);
  bool IsTutorialShown(const std::string& page) const;
  void TutorialSetShown(const std::string& page);  // it need not be told any more

 private:
  // What the player answered: all pages, only those that every player gets, or none.
  enum Wish { None = -1, All = 0, Few = 1 };

  bool HasTutorial() const;
  Json& Saved() const;  // with all pages
  void Tutorial_Click(const std::string& button);

  Game& game_;
  mutable bool has_pages_ = false;
  std::string waiting_;  // for the player's first answer
  Messages::Subscription click_;
};
