#pragma once
#include <string>
#include <vector>

#include "runtime/geometry.h"
#include "runtime/task.h"

class Game;

// The spell scale of the bonus chapter. It waits at the left edge of the screen and slides in. Every sign
// that is found flies into it, every second one wakes a spell, and a spell is dragged from it to where it is
// cast. How full it is follows from the story, so nothing of it is saved.
class ScalePanel {
 public:
  explicit ScalePanel(Game& game) : game_(game) {}
  void Init(float depth);

  static constexpr int kSigns = 8, kSpells = 4;
  // What the player drags: "spell4_1" has the button with that number.
  static std::string Button(const std::string& spell);
  // The signs that wake it, in the order of the story.
  static std::vector<std::string> SignsFor(const std::string& spell);
  // Is that object a part of it, which can't be pointed at before the panel is in?
  static bool Has(const std::string& object) { return object.starts_with("obj_int_scalepanel"); }

  // The story has moved on: show what it has come to.
  void Update();
  // Slide in, unless it is there already.
  Task Show();
  Task Hide();
  bool IsShown() const { return is_shown_; }
  Rect Reach() const;  // what it can cover; empty where the story has no use for it
  // A sign leaves the scene and fills its part of the scale. The screen is locked until the panel is out
  // again.
  Task Take(std::string sign);

  Tasks& tasks() const;

 private:
  enum class Spell { Asleep, Ready, Spent };
  int CountSigns() const;
  Spell StateOf(int spell) const;
  void MakeSpell(int spell);
  Task Slide(bool in);
  void PickUp(int spell);
  void Follow();
  void Drop(int spell);
  void PutBack();

  Game& game_;
  bool is_shown_ = false;
};
