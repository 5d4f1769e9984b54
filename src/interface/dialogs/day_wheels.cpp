/*
 * Lets a day be chosen by turning three rolls of numbers, each behind a view of three lines. A
 * wheel handles its own pointer: the press remembers where things stood, Drag moves the roll and
 * keeps the number in step, and Release lets the roll settle on a line. The wheels know nothing of
 * each other, so the day is fitted to its month when it is read.
 */
#include "interface/dialogs/day_wheels.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>

namespace {

constexpr int kFirstYear = 1891, kLastYear = 2021;
constexpr float kStep = 44, kWidth = 110;  // of a line; three of them can be seen
constexpr float kWheelLetters = 28;
// The farther the pointer goes, the faster the wheel turns: there are many years.
constexpr float kHurry = 60;
constexpr float kTremble = 4;  // no hand is quite still when it presses
constexpr double kSnapSeconds = 0.15;

}  // namespace

DayWheels::DayWheels(Scene& scene, const std::string& name)
    : day_(scene, name + "_day", 1, 31),
      month_(scene, name + "_month", 1, 12),
      year_(scene, name + "_year", kFirstYear, kLastYear) {}

void DayWheels::Choose(const std::string& chosen) {
  int year = kLastYear, month = 1, day = 1;
  // What cannot be read keeps the values above, and each wheel brings its number into its range.
  std::sscanf(chosen.c_str(), "%d-%d-%d", &year, &month, &day);
  year_.Choose(year);
  month_.Choose(month);
  day_.Choose(day);
}

std::string DayWheels::Chosen() const {
  const std::chrono::year year{year_.chosen()};
  const std::chrono::month month{unsigned(month_.chosen())};
  // The 31st of February 2021 is read as 2021-02-28; the wheel itself stays on 31.
  const unsigned last = unsigned((year / month / std::chrono::last).day());
  char day[16];
  std::snprintf(day, sizeof day, "%04d-%02u-%02u", year_.chosen(), unsigned(month),
                std::min(unsigned(day_.chosen()), last));
  return day;
}

DayWheels::Wheel::Wheel(Scene& scene, const std::string& name, int first, int last)
    : scene_(scene), name_(name), roll_(name + "_roll"), first_(first), last_(last) {
  const Rect view{-kWidth / 2, -1.5f * kStep, kWidth, 3 * kStep};
  scene.Make(name + "_view", Kind::Plain, name).Input(false).Clip(view);
  scene.Make(roll_, Kind::Plain, name + "_view");
  for (int number = first; number <= last; ++number) {
    const std::string words = (number < 10 ? "0" : "") + std::to_string(number);
    const Ref line =
        scene.Make("txt_" + name + "_" + words, Kind::Text, roll_).Words(words).Y(-PlaceOf(number));
    line.Get()->text.size = kWheelLetters;
  }
  // The handlers keep this wheel's address, so it must stay where it was made.
  scene[name].Hit(view).OnPress([this] {
    grabbed_ = scene_.pointer().y;
    is_turned_ = false;
    scene_.StopTrack(roll_, Property::Y);
    from_ = scene_[roll_]->position->y;
    scene_.StartDrag(roll_);
  });
  scene[name].Get()->on.release = [this] { Release(); };
  scene[roll_].Get()->on.drag_move = [this] { Drag(); };
}

// Where the roll must stand to bring a number to the middle: for March -2 * 44 = -88, as its line
// is 88 down the roll.
float DayWheels::Wheel::PlaceOf(int number) const { return float(first_ - number) * kStep; }

void DayWheels::Wheel::Choose(int number) {
  chosen_ = std::clamp(number, first_, last_);
  scene_.StopTrack(roll_, Property::Y);
  scene_[roll_].Y(PlaceOf(chosen_));
}

void DayWheels::Wheel::Drag() {
  if (scene_.pointer() == Scene::kNoPointer) return;  // out of the window: it waits there
  const float way = scene_.pointer().y - grabbed_;
  is_turned_ |= std::abs(way) > kTremble;
  if (!is_turned_) return;
  // A way of 30 turns the roll by 45, one of 60 by 120.
  const float y = std::clamp(from_ + way * (1 + std::abs(way) / kHurry), PlaceOf(last_), PlaceOf(first_));
  scene_[roll_].Y(y);
  chosen_ = first_ - int(std::lround(y / kStep));
}

void DayWheels::Wheel::Release() {
  scene_.StopDrag();
  if (!is_turned_) {
    // It was a press, not a turn: 40 below the middle is one line on, and the middle line itself
    // changes nothing.
    const float pressed = scene_.PointerIn(name_).y;
    chosen_ = std::clamp(chosen_ + int(std::lround(pressed / kStep)), first_, last_);
  }
  scene_.Animate(
      roll_, Property::Y,
      {{0, linear, scene_[roll_]->position->y}, {kSnapSeconds, Curve::Decelerating, PlaceOf(chosen_)}});
}
