#pragma once
#include <memory>
#include <mutex>
#include <set>
#include <utility>
#include <vector>

#include "runtime/samples.h"
#include "sounds/orchestra.h"

namespace sounds {

// A thing that can be heard in the sound font: the key that it lies on, and how high it sounds there. An
// instrument has a key for each pitch, and says no more.
struct Recorded {
  Instrument instrument;
  int key = 0;
  double pitch = 0;
};

// How such a thing is heard once: from when, how long, how high (in Hertz), how loud (up to 1).
struct Hit {
  Recorded thing;
  double start, seconds, pitch, loudness;
};

// What they are played on, one sound after the other: what it has loaded once is at hand the next time.
class Props {
 public:
  void Add(Samples& samples, const std::vector<Hit>& hits);

 private:
  int SeatFor(const Instrument& instrument, std::set<int>& taken);

  std::mutex mutex_;
  std::unique_ptr<Orchestra> orchestra_;
  std::vector<std::pair<int, int>> seats_;  // banks and presets: who has sat down once stays
};

}  // namespace sounds
