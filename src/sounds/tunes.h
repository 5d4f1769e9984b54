#pragma once
#include <string>
#include <vector>

namespace sounds {

// A note of a part: when it begins and how long it lasts, in beats from the start of the tune. Pitches are
// half tones, 69 being A above middle C.
struct Note {
  double at, beats;
  int pitch;
};

struct Chord {
  int bass;
  std::vector<int> voices;  // what lies above it, from low to high; from chord to chord they hardly move
};

// The next note of a chord, from that pitch upwards.
int NextOf(const Chord& chord, int pitch);

struct Bar {
  Chord chord;
  double start, beats;
};

// What is sung, over which chords.
struct Tune {
  std::vector<Bar> bars;
  std::vector<Note> melody;
  double beats = 0;
};

// The bar in which that beat is.
const Bar& BarAt(const Tune& tune, double beat);

// Read a tune from its sheet. Each bar begins with a chord; then follows what is sung on each beat: a note,
// "." when the one before goes on, "-" for a rest. Notes joined by a comma share a beat.
//
//   "Dm: a4 . d5 | A7: e5,f5 e5 c#5"
Tune ReadTune(std::string sheet);

// Some bars of a sheet, counted from 0.
std::string Bars(const std::string& sheet, int first, int count);

// The game's tunes. Most have something of the first.
extern const char* const kLullaby;    // Mother's
extern const char* const kLamps;      // the same rise in major: her day
extern const char* const kRise;       // up to where the lullaby begins
extern const char* const kSnow;       // its second bar, falling and falling, and a light at the end
extern const char* const kDoll;       // something that is nearly the lullaby
extern const char* const kFootsteps;  // the town that nobody remembers: somebody walks there alone
extern const char* const kKeepsakes;  // its museum: a minuet behind glass, and the floor sinks under it
extern const char* const kCarousel;   // the day that never ends: a waltz that never gets home
extern const char* const kWorkshop;   // Alice: the same few notes in another light each time
extern const char* const kBirthday;   // the last day on which all was well
extern const char* const kThirdCup;   // across the lake by night, in a boat
extern const char* const kThreads;    // the doll's first notes again, and somebody pulls at them
extern const char* const kDuel;       // the lullaby as a question that wants its answer

// Patient fingers. Each of these ends where any of them begins.
extern const char* const kClockwork;
extern const char* const kDrawers;
extern const char* const kKeyhole;
extern const char* const kDaylight;

}  // namespace sounds
