#pragma once
#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/scene.h"

// Whatever runs and ends: a track, a clip or a timer.
struct Run {
  enum class Sort { Track, Clip, Timer } sort;
  Object* object;
  std::uint64_t order;  // counts up with every start
  double length = 0;
  double elapsed = 0;
  Action then;
  bool loop = false;
  bool waits = false;  // started during this Advance without a length: ends in the next one
  Property property = Property::Opacity;
  std::vector<Key> keys;
  std::string name;  // of a timer
  bool dead = false;

  double Left() const { return std::max(0.0, length - elapsed); }
  bool Ends() const { return !loop || then; }  // there is something to do at its end
};

struct Scene::Impl {
  std::vector<std::unique_ptr<Run>> runs;
  std::uint64_t next_order = 0;
  bool advancing = false;

  // The pointer's memory.
  Object* pressed = nullptr;
  Point pressed_at;
  bool is_down = false;                          // the button
  bool held = false;                             // what is dragged follows a button that is down
  std::uint64_t way_back = 0, way_back_end = 0;  // the runs that LetGo has started
  bool lays_down = false;  // and was carried before: that press ends the drag, however short it is

  Run& Start(Run run) {
    run.order = next_order++;
    run.waits = advancing && run.length <= 0;
    runs.push_back(std::make_unique<Run>(std::move(run)));
    return *runs.back();
  }

  template <class Test>
  void Drop(Test test) {
    for (auto& run : runs) {
      if (!run->dead && test(*run)) run->dead = true;
    }
    if (!advancing) Sweep();
  }
  void Sweep() {
    std::erase_if(runs, [](const auto& run) { return run->dead; });
  }
  Run* Find(std::string_view timer) const {
    for (const auto& run : runs) {
      if (!run->dead && run->sort == Run::Sort::Timer && run->name == timer) return run.get();
    }
    return nullptr;
  }
};
