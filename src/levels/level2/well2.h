#pragma once
#include <algorithm>
#include <string>

#include "runtime/json.h"

// The lid of the well: two rings of gems, and between them a bar that slides into either. A ring is only
// full, and turns, while it holds the bar.
struct GemLid {
  static constexpr std::size_t kRing = 20, kBar = 4, kLeft = 0, kRight = kRing + kBar;

  // Every slot with its gem, white, purple or black: the left ring up to its side of the bar, the place
  // between the rings, and the right ring from its side on.
  std::string gems = "bppwwwbwwpwpwwpp....pwpb....ppppwwwpbppwpwww";

  static GemLid Solved() { return {"wwwwwwwwwwwwwwww....bbbb....pppppppppppppppp"}; }

  // The first of its four slots: the last ones of the left ring, those between, or the first of the right.
  std::size_t Bar() const { return Holds(kRing) ? kRing : Holds(kRing - kBar) ? kRing - kBar : kRight; }
  bool IsFull(std::size_t ring) const { return Bar() == (ring == kLeft ? kRing - kBar : kRight); }
  bool CanSlide(int way) const { return Bar() != (way < 0 ? kRing - kBar : kRight); }

  // What lies beside the bar goes up, or down.
  void Turn(std::size_t ring, bool up) {
    const auto first = gems.begin() + long(ring), end = first + kRing;
    std::rotate(first, up ? end - 1 : first + 1, end);
  }
  void Slide(int way) {
    const auto bar = gems.begin() + long(Bar());
    std::swap_ranges(bar, bar + kBar, bar + way * long(kBar));
  }

  // All gems lie right, and only the bar has to go back.
  bool IsWonBySliding(int way) const {
    if (!CanSlide(way)) return false;
    GemLid next = *this;
    next.Slide(way);
    return next.IsWon();
  }

  bool IsWon() const { return gems == Solved().gems; }
  bool IsSound() const {
    const std::string known = GemLid().gems;
    return std::is_permutation(gems.begin(), gems.end(), known.begin(), known.end()) &&
           gems.find('.') >= kRing - kBar && gems.rfind('.') < kRight + kBar &&  // beside the bar
           Holds(kRing - kBar) + Holds(kRing) + Holds(kRight) == 1;
  }

 private:
  bool Holds(std::size_t first) const { return gems.substr(first, kBar).find('.') == std::string::npos; }
};
void to_json(Json& record, const GemLid& lid);  // every slot with its gem's name and its place
void from_json(const Json& record, GemLid& lid);
