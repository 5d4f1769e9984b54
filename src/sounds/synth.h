#pragma once
#include "runtime/samples.h"

// What made sounds are put together from.

// A plucked note: it begins at once and rings off.
void AddNote(Samples& samples, double start, double seconds, double pitch, double loudness);
double PitchOf(int half_tones);  // 69 is A above middle C

// What makes an instrument known: how fast a note comes and goes, and the tones that sound in it.
struct Instrument {
  struct Overtone {
    double pitch, loudness;  // beside the note's own
    double ring;             // seconds until a third of it is left
  };
  double attack, release;  // seconds
  std::vector<Overtone> overtones;
};
// `side`: where it comes from, between -1 on the left and 1 on the right.
void AddNote(Samples& samples, const Instrument& instrument, double start, double seconds, double pitch,
             double loudness, double side = 0);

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

// Make it as loud on the whole as that, and nowhere too loud.
void Level(Samples& samples, double loudness);

// How the main theme begins, on a music box.
Samples PlayLullaby();
