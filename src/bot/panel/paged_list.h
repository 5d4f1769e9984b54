#pragma once
#include <string>
#include <vector>

#include "bot/panel/plates.h"

// A long list in columns. As many of them as fit are shown, and the arrows beside them move on by one.
class PagedList {
 public:
  struct Record {
    std::string text;
    Tint colour = Plate::kFace;
    Action press = {}, enter = {}, leave = {};
  };

  static constexpr std::size_t kLines = 35;  // in a column
  static constexpr float kWidth = 800;       // of all columns on show

  // Its objects hang under `cheater_<type>_list`.
  PagedList(Scene& scene, std::string type, float column_width = 160);

  void Show(std::vector<Record> records);  // from the first column on
  void MoveList(int columns);
  // Darken all records on show up to this one, or only this one: they will be done.
  void Shade(std::size_t record, bool only_this, bool on);

 private:
  void Draw();
  std::size_t First() const { return column_ * kLines; }
  std::size_t End() const;  // behind the last on show
  std::string Names() const { return "cheater_" + type_ + "_names"; }
  std::string Part(std::size_t record) const { return type_ + "_" + std::to_string(record + 1); }

  Scene& scene_;
  const std::string type_;
  const float column_width_;
  const std::size_t columns_;  // on show
  std::vector<Record> records_;
  std::size_t column_ = 0;  // the first on show
};
