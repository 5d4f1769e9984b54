#pragma once
#include <string>
#include <vector>

#include "runtime/scene.h"

class Game;

// The small panel at an open zone that tells what a search in it still wants: each thing by its shape or by
// its name in a column on the right, or only how many are left, above the zone. It travels with the zone's
// frame.
class TaskPanelMiniHo {
 public:
  enum class Kind { Shapes, Names, Count };
  struct Line {
    int left = 1;         // things that it still stands for; -1: it is none, its thing shares another's
    bool marked = false;  // it can't be found yet
  };
  // So many shapes show at a time; the next moves up when one is found.
  static constexpr int kShapes = 4;
  static constexpr const char* kLight = "interface/spr_int_taskpanel_mini_ho_light";  // lies behind a shape

  explicit TaskPanelMiniHo(Game& game) : game_(game) {}
  void Init();  // after the zone's frame

  // Show the panel of a search in the zone ("dollhouse1").
  void Show(const std::string& zone, Kind kind, std::vector<Line> lines);
  void Hide();
  void DeleteTask(std::size_t task);  // one of its things is found
  void DeleteMarked(std::size_t task);

  // The object that stands for a task: its shape, its name, or the number of all.
  std::string Entry(std::size_t task) const;

 private:
  void Place(Kind kind);
  void MakeEntries();
  Ref MakeText(std::size_t task, float letters, float y);
  void MakeShape(std::size_t task, float y);
  void Draw(std::size_t task);
  void Move();

  Game& game_;
  std::string zone_;
  Kind kind_ = Kind::Shapes;
  std::vector<Line> lines_;
};
