#pragma once
#include <deque>
#include <string>

#include "interface/reveal.h"
#include "interface/typewriter.h"

class Game;

// What the story wants next. A slip of parchment says so when a task begins or is done, and goes at a press,
// or by itself from a close-up; the tab on the bag brings the current task back.
class KeyTasks {
 public:
  explicit KeyTasks(Game& game) : game_(game), typewriter_(game, "txt_int_dialog_task_description") {}
  void Init(float depth);

  // Begin the first task of a chapter. `then` runs once the slip has gone.
  void KeyTaskAdd(const std::string& task, Action then = {});
  // The current task is done and the next one begins, if there is one. `then` runs when the last slip has
  // gone.
  void KeyTaskDone(const std::string& next = "", Action then = {});
  // The game ended before the player could read what the task is: announce it now. False if there is no such
  // task.
  bool TellUnread(Action then);
  bool IsOpen() const { return !slips_.empty(); }  // a slip is there to be read
  // Show the tab while there is a task.
  void KeyUpdate();
  // The player's record is there, perhaps with two stories under way: this one's task is the current one
  // again.
  void TakeUp();

  // Something was pressed: a slip that could be read goes.
  void PressedAt(const Object* target);
  void Hide();
  // The player goes on with the story: whatever waits to be read counts as read.
  void PutAside();

 private:
  struct Slip {
    std::string task, state;
    Action then;
    bool is_read = false;
  };
  std::string Current() const;  // empty when there is none
  void SetCurrent(const std::string& task);
  void Announce(const std::vector<Slip>& slips);
  void ShowSlip();
  void PressSlip();

  Game& game_;
  Typewriter typewriter_;
  Reveal reveal_;
  std::deque<Slip> slips_;  // the first is on the screen
};
