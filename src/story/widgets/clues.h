#pragma once
#include <array>
#include <string>

#include "interface/reveal.h"
#include "interface/typewriter.h"
#include "runtime/task.h"

class Game;

// A chapter's five clues. Their texts are named after its number: "str_int_clue_object_1_3" is the third clue
// of chapter 1.
struct CluePlan {
  int chapter = 1;
  std::array<std::string, 5> things;  // what they look like
  std::string room, zone;             // where they can be put together; empty: anywhere
};

// The clues that were found, in a panel at the right edge of the screen. A press on one unfolds a paper that
// says what it means, or plays the memory that it brings back. All five together are an answer: then
// `use_allclue_1` is done, and whoever waits for that event goes on with the story. They last as long as the
// game.
class Clues {
 public:
  Clues(Game& game, const CluePlan& plan);

  // A clue of the scene, "clue1_3", flies into its slot. If there is a close-up, "clue1_3_big", that is shown
  // first. Clues that lie in a zone may close it.
  Task Take(std::string object, bool closes_zone = false);
  // One that was taken before the game was loaded.
  void Restore(int clue);

  Task Show();
  Task Hide();

  Tasks& tasks() const;

 private:
  void MakeSlot(int clue);
  void Put(int clue);
  bool Has(int clue) const;
  bool IsComplete() const;
  bool IsRightPlace() const;
  void OfferAnswer();
  Task Answer();

  void Read(int clue);
  void Unfold(int clue);
  void PutAway(Action then = {});
  Task Remember(int clue);

  Scene::Awaiter Slide(bool in, const char* sound);

  Game& game_;
  const CluePlan plan_;
  Reveal panel_, paper_;
  Typewriter typewriter_;
  int read_ = 0;  // the clue on the paper
};
