#pragma once
#include <string>

#include "story/puzzles/ho_scene.h"

// A hidden-object scene in which things go together in pairs: `obj_1` with `obj_1_2`. The one that was
// pressed is lit until the next press; if that is its partner, both are found.
class HoPairs : public HoScene {
 public:
  HoPairs(Game& game, const HoPlan& plan);

 private:
  void Bind(const HoEntry& entry, const std::string& thing) override;
  std::set<std::string> Live() const override;
  std::vector<Names> Ways(const HoEntry& entry) const override;

  void Select(const HoEntry& entry, const std::string& thing);
  void SetLit(const std::string& thing, bool on);

  std::string selected_;  // the thing that waits for its partner
};
