#pragma once
#include <algorithm>
#include <array>
#include <cstddef>
#include <utility>

// A window of 23 panes that are to be painted in four colours, so that no two are alike that touch. At two
// points four panes meet; there it counts across the corner, too.
struct Panes {
  static constexpr int kPanes = 23, kColours = 4;
  static constexpr std::pair<int, int> kBorders[] = {
      {1, 2},   {1, 3},   {1, 4},   {1, 10},  {1, 23},  {2, 4},   {2, 16},  {2, 18},  {2, 21},
      {2, 23},  {3, 4},   {3, 6},   {3, 8},   {3, 9},   {3, 10},  {4, 5},   {4, 6},   {4, 8},
      {4, 16},  {4, 18},  {5, 6},   {5, 7},   {5, 15},  {5, 16},  {6, 7},   {6, 8},   {6, 14},
      {8, 9},   {8, 13},  {8, 14},  {9, 10},  {9, 11},  {9, 12},  {9, 13},  {10, 11}, {11, 12},
      {12, 13}, {13, 14}, {15, 16}, {16, 17}, {16, 18}, {17, 18}, {17, 19}, {18, 19}, {18, 21},
      {19, 20}, {19, 21}, {20, 21}, {20, 22}, {21, 22}, {21, 23}, {22, 23}};
  static constexpr std::array<int, kPanes> kSolution{4, 3, 3, 2, 3, 1, 2, 4, 2, 1, 3, 1,
                                                     3, 2, 2, 1, 2, 4, 3, 1, 2, 3, 1};

  std::array<int, kPanes> items{};  // the colour of each pane; 0 is bare glass
  int color = kColours;             // that the brush has

  int ColourOf(int pane) const { return items[std::size_t(pane - 1)]; }
  void Paint(int pane) { items[std::size_t(pane - 1)] = color; }
  void Solve() { items = kSolution; }
  bool IsPainted() const { return std::find(items.begin(), items.end(), 0) == items.end(); }
  bool TouchesItsLike(int pane) const {
    return std::any_of(std::begin(kBorders), std::end(kBorders), [this, pane](const auto& border) {
      return (border.first == pane || border.second == pane) &&
             ColourOf(border.first) == ColourOf(border.second);
    });
  }
  bool IsWon() const {
    return IsPainted() && std::none_of(std::begin(kBorders), std::end(kBorders), [this](const auto& border) {
             return ColourOf(border.first) == ColourOf(border.second);
           });
  }
  bool IsSound() const {
    return color >= 1 && color <= kColours && std::all_of(items.begin(), items.end(), [](int colour) {
             return colour >= 0 && colour <= kColours;
           });
  }
};
