#pragma once
#include <string>
#include <vector>

#include "interface/reveal.h"
#include "runtime/task.h"

class Game;

// The list of a hidden-object scene, on parchment in the bag's place. It counts its lines down as things are
// found, sees each thing off, and says when there is nothing left to find (Event_DialogHo_Show).
class TaskPanel {
 public:
  struct Line {
    std::string text_id;  // what the thing is called
    int left = 1;
    bool locked = false;       // can't be found yet
    std::string picture = {};  // what stands for it on the scene's own panel, in place of its name
  };

  explicit TaskPanel(Game& game) : game_(game) {}
  void Init(float depth);

  // `own_panel`: what a scene has in place of the parchment.
  void Show(const std::vector<Line>& lines, const std::string& own_panel = "");
  void Hide();
  bool IsShown() const { return !lines_.empty(); }

  // One was found: its line is counted down, and the object flies there. Without one the line answers at
  // once.
  void CompleteTask(const std::string& text_id, const std::string& object, const std::string& sound);
  void SetTaskMark(const std::string& text_id, bool locked);

  Tasks& tasks() const;

 private:
  struct Shown : Line {
    bool done = false;  // its last thing has arrived
  };
  Task Fly(std::string text_id, std::string object, std::string sound);
  void Arrived(const std::string& text_id);
  int Find(const std::string& text_id) const;  // -1 when it is not on the list
  void LayOut();
  void Draw(std::size_t line);

  Game& game_;
  Reveal reveal_;
  std::vector<Shown> lines_;
  std::string own_panel_;
};
