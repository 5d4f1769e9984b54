#pragma once
#include <string>
#include <vector>

#include "sounds/orchestra.h"
#include "sounds/tunes.h"

namespace sounds {

// What somebody in a band makes of a tune.
using Role = std::vector<Note> (*)(const Tune&);
std::vector<Note> Sing(const Tune&);    // the melody
std::vector<Note> Second(const Tune&);  // goes along below the melody
std::vector<Note> Bass(const Tune&);    // the lowest note, on the strong beats
std::vector<Note> Walk(const Tune&);    // a bass that takes a step on every beat, towards the next chord
std::vector<Note> Hold(const Tune&);    // lets the chord sound
std::vector<Note> Roll(const Tune&);    // the chord up and down, two notes a beat
std::vector<Note> Answer(const Tune&);  // the chord on the light beats
std::vector<Note> Drive(const Tune&);   // hammers the lowest note, two a beat
std::vector<Note> Count(const Tune&);   // taps every beat
std::vector<Note> Strike(const Tune&);  // the lowest note as a drum has it, heavy on the strong beats

struct Player {
  const Instrument& instrument;
  Role role;
  double loudness = 1;
  int higher = 0;   // octaves above what is written
  double side = 0;  // where he sits: -1 on the left, 1 on the right
};

struct Verse {
  std::string tune;  // its sheet
  std::vector<Player> band;
};

}  // namespace sounds
