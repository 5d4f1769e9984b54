#pragma once
#include <array>

#include "runtime/json.h"
#include "shell/profile_store.h"

// Eight pictures of a dance on the four pages of a viewer, two to a page. Only one page is up at a time, and
// a box beside it holds one picture.
struct Dance {
  static constexpr int kPictures = 8, kPages = 4;
  using Page = std::array<int, 2>;

  int page = 1;                                                                    // the one that is up
  std::array<Page, kPages> items{Page{8, 6}, Page{5, 2}, Page{1, 7}, Page{3, 4}};  // 0: an empty slot
  int box = 0;

  void Flip(int pages);
  // Put a picture that is in sight into a slot of the page that is up, or into the box (slot 0). What is
  // there goes where it came from. False when that changes nothing.
  bool Put(int picture, int slot);
  void Solve();

  int CountRight() const;
  bool IsRight(int picture) const;  // on its own page, in its own slot
  bool IsWon() const { return CountRight() == kPictures; }
  bool IsSound() const;  // every picture is there once
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Dance, page, items, box)
