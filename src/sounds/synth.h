#pragma once
#include "runtime/samples.h"

namespace sounds {

// What made sounds are put together from.

// What makes a thing known by its sound: how fast that comes and goes, and the tones in it.
struct Timbre {
  struct Overtone {
    double pitch, loudness;  // beside the note's own
    double ring;             // seconds until a third of it is left
  };
  double attack, release;  // seconds
  std::vector<Overtone> overtones;
};
void AddTone(Samples& samples, const Timbre& timbre, double start, double seconds, double pitch,
             double loudness);

// Air or water that moves: noise about a pitch, the narrower the more it whistles.
struct Breath {
  double pitch, narrow;
  double loudness;  // 1 would be as loud as can be
  int swells;       // how often it rises and falls in a round
};
// A round of it, and a little more that fades into the next.
void AddBreath(Samples& samples, const Breath& breath, double round);

// The room around what has been played so far: it answers, and dies away within so many seconds.
void AddRoom(Samples& samples, double seconds, double loudness);

// What rings on at the end goes over the beginning, so that it can be played round and round.
void Close(Samples& samples, double seconds);

}  // namespace sounds
