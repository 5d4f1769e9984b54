#pragma once
#include <functional>
#include <string>
#include <vector>

#include "interface/task_panel_mini_ho.h"
#include "runtime/task.h"
#include "story/room.h"

class Game;
struct HintRecord;

// Plays a small search in a zone. Its progress is the record of its win, and all else follows from that: what
// lies there still, what can be pressed, what the panel shows and where the hint points.
class MiniSearch {
 public:
  // `room` is the scene that has the zone: "rm_attic1", "dollhouse1".
  MiniSearch(Game& game, const std::string& room, std::string zone, const story::Search& search);

  Tasks& tasks() const;

 private:
  bool IsRunning() const;
  std::vector<bool> Open() const;  // of each task: is it still to be done?
  void Save(const std::vector<bool>& open);
  std::string Name(std::size_t task, int half = 0) const;
  std::vector<std::string> Things(std::size_t task) const;
  // The task whose place on the panel it takes: its own, unless they share one.
  std::size_t Line(std::size_t task) const;
  std::vector<TaskPanelMiniHo::Line> Lines() const;
  bool IsMarked(std::size_t task) const;

  void Bind(const std::string& thing, std::function<void()> press);
  void Begin();
  void Show();
  void Refresh();
  HintRecord NextThing() const;

  Task Find(std::size_t task);
  Task Match(std::size_t task, int half);
  Task Appear(std::string thing);
  void HandOver();
  void Play(const std::string& sound);

  Game& game_;
  const story::Search& search_;
  std::string zone_, event_;
  std::string waiting_;  // the half that is lit until the other one is pressed
};
