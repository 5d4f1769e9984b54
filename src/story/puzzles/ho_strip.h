#pragma once
#include <string>

#include "story/puzzles/ho_plan.h"

class Game;

// The list of a search as a strip of pictures on the scene's own panel, `obj_<scene>_panel`: what is still to
// be found stands side by side in `obj_<scene>_tasks`, six at a time. What was found fades, and the others
// close up.
class HoStrip {
 public:
  HoStrip(Game& game, const HoPlan& plan) : game_(game), plan_(plan) {}
  void Make();
  void Show(const SearchRecord& record);     // as it is
  void CloseUp(const SearchRecord& record);  // after a find

  std::string Slot(const HoEntry& entry) const { return "obj_" + plan_.name + "_task_" + entry.name; }
  std::string Picture(const std::string& thing) const { return thing + "_task"; }

 private:
  template <class Place>
  void ForEach(const SearchRecord& record, const Place& place);

  Game& game_;
  const HoPlan& plan_;
};
