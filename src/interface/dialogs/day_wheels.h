#pragma once
#include <string>

#include "runtime/scene.h"

// A day, chosen on three wheels that stand in a dialog: `<name>_day`, `<name>_month` and `<name>_year`. The
// line in the middle of each counts.
class DayWheels {
 public:
  DayWheels(Scene& scene, const std::string& name);

  // As in "1999-12-31". Anything else is the last year's first day.
  void Choose(const std::string& day);
  std::string Chosen() const;  // one that the calendar has

 private:
  // Turned by dragging it, or by a press on the line above or below.
  class Wheel {
   public:
    Wheel(Scene& scene, const std::string& name, int first, int last);
    int chosen() const { return chosen_; }
    void Choose(int number);

   private:
    void Drag();
    void Release();
    float PlaceOf(int number) const;

    Scene& scene_;
    const std::string name_, roll_;
    const int first_, last_;
    int chosen_ = 0;
    float grabbed_ = 0, from_ = 0;  // where the pointer and the roll were at the press
    bool is_turned_ = false;        // the pointer has moved since
  };
  Wheel day_, month_, year_;
};
