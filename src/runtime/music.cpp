/*
 * Composes music from written tunes, so that no recording is needed. MakeMusic finds the piece
 * whose name occurs in the file name, and Play writes its verses one after another into the same
 * samples, note by note. Tunes are in bars of three beats; the piece sets how long a beat is, and
 * each verse picks its instruments. PlayLullaby takes the same way for just the beginning of one
 * tune.
 */
#include "runtime/synth.h"
#include "runtime/tunes.h"

namespace {

const Instrument kBox{0.004, 0.1, {{1, 0.9, 0.45}, {2, 0.4, 0.3}, {4, 0.1, 0.1}}};
const Instrument kBell{0.003, 0.1, {{1, 0.8, 0.8}, {2, 0.1, 0.5}, {4, 0.25, 0.2}}};
const Instrument kHarp{0.004, 0.1, {{1, 0.8, 0.6}, {2, 0.35, 0.4}, {3, 0.15, 0.25}, {5, 0.05, 0.1}}};
const Instrument kStrings{0.6, 0.9, {{1, 0.4, 99}, {1.003, 0.2, 99}, {2, 0.15, 99}, {3, 0.08, 99}}};

// It sounds an octave below what is written.
const Instrument kCello{
    0.35, 0.9, {{0.5, 0.5, 99}, {0.5015, 0.2, 99}, {1, 0.25, 99}, {1.5, 0.12, 99}, {2, 0.06, 99}}};

// It only refers to its tune and instruments, which must outlive it.
struct Verse {
  const Tune& tune;
  const Instrument& melody;
  std::vector<const Instrument*> chords;
  int higher = 0;  // in half tones
};

struct Piece {
  // Searched for anywhere in the file name, so the order of kPieces matters: a name with both
  // "_outro" and "_vid_" in it gets the former. The empty name must stay last, since it fits
  // everything and ends the search.
  std::string name;  // a part of its path
  double beat;       // in seconds
  std::vector<Verse> verses;
  // MakeMusic then passes the samples to Close with the written length, which leaves out what
  // still rings after the last bar.
  bool goes_round = false;
};

// The first that fits is played.
const Piece kPieces[] = {
    {"_maintheme_", 0.56, {{kLullaby, kBox, {&kBox}}}, true},
    {"_main_theme_rise_", 0.16, {{kRise, kHarp, {&kHarp}}}},
    {"_preintro_", 0.56, {{kLullaby, kBox, {&kBox}}}},
    // Searches and mini-games.
    {"_mg_ho_",
     0.55,
     {{kClockwork, kHarp, {&kHarp}},
      {kLamps, kBell, {&kHarp}},
      {kClockwork, kBell, {&kHarp, &kStrings}},
      {kSnow, kBell, {&kHarp}}},
     true},
    // The first steps into a room.
    {"_first_appear_1_", 0.95, {{kSnow, kBell, {&kHarp, &kStrings}}}},
    {"_first_appear_2_", 0.98, {{kDoll, kBell, {&kHarp, &kStrings}}}},
    // What cannot be explained.
    {"_mystic_1_",
     0.98,
     {{kDoll, kBell, {&kStrings}}, {kDoll, kCello, {&kHarp}, 5}, {kSnow, kBell, {&kStrings}}}},
    {"_mystic_2_",
     0.85,
     {{kDoll, kCello, {&kHarp}}, {kSnow, kBox, {&kStrings}}, {kDoll, kBell, {&kHarp, &kStrings}}}},
    {"_fight_or_danger_", 0.36, {{kDoll, kCello, {&kHarp, &kStrings}}, {kDoll, kHarp, {&kHarp}, 5}}, true},
    {"_tension_",
     0.8,
     {{kDoll, kCello, {&kStrings}}, {kDoll, kBell, {&kStrings}, 1}, {kDoll, kCello, {&kHarp}}}},
    // Films.
    {"_outro", 0.36, {{kSnow, kBell, {&kHarp, &kStrings}}}},
    {"_vid_", 0.36, {{kDoll, kCello, {&kHarp}}}},
    // Heard while one looks around.
    {"_track1_",
     1,
     {{kSnow, kBell, {&kHarp}}, {kLamps, kCello, {&kHarp}}, {kSnow, kBell, {&kHarp, &kStrings}}}},
    {"_track2_",
     0.95,
     {{kLamps, kHarp, {&kStrings}}, {kClockwork, kBell, {&kHarp}}, {kLamps, kBell, {&kHarp, &kStrings}}}},
    {"_track3_", 1, {{kLullaby, kCello, {&kHarp}}, {kSnow, kBell, {&kHarp, &kStrings}}}},
    {"_track4_", 1.05, {{kDoll, kHarp, {&kStrings}}, {kSnow, kHarp, {&kStrings}}, {kSnow, kCello, {&kHarp}}}},
    {"_track5_",
     1,
     {{kSnow, kCello, {&kHarp}, -5}, {kSnow, kBell, {&kHarp}, -5}, {kLamps, kBell, {&kStrings}, -5}}},
    {"_track6_", 1.05, {{kLamps, kBell, {&kStrings}}, {kDoll, kCello, {&kHarp}}, {kLamps, kBell, {&kHarp}}}},
    {"_track7_",
     0.9,
     {{kClockwork, kBell, {&kStrings}}, {kSnow, kHarp, {&kHarp}}, {kClockwork, kHarp, {&kHarp, &kStrings}}}},
    {"", 1, {{kLullaby, kBell, {&kStrings}, -2}, {kLamps, kHarp, {&kHarp, &kStrings}, -2}}},
};

// True for kStrings and kCello. It decides both how long a note lasts and how a chord is played.
bool IsBowed(const Instrument& instrument) { return instrument.attack > 0.1; }

void Play(Samples& samples, const Verse& verse, double beat, double start) {
  constexpr double kRing = 2.4;  // a plucked note's, however short it is written
  const auto note = [&](const Instrument& instrument, double at, double beats, int pitch, double loudness) {
    // A bowed note lasts as written, plus its release: three beats of 0.8 are 2.4 seconds and the
    // release. Plucked ones ring on into the notes that follow.
    const double seconds = IsBowed(instrument) ? beats * beat + instrument.release : kRing;
    AddNote(samples, instrument, at, seconds, PitchOf(pitch + verse.higher), loudness);
  };
  for (const Bar& bar : verse.tune) {
    for (const Instrument* instrument : verse.chords) {
      for (int i = 0; i < 3; ++i) {
        // Bowed chords are held, all three notes through the whole bar. Plucked ones are broken, a
        // note on each beat: at 0.56 a beat they fall at 0, 0.56 and 1.12 seconds into the bar.
        if (IsBowed(*instrument)) {
          note(*instrument, start, 3, bar.chord[i], 0.03);
        } else {
          note(*instrument, start + i * beat, 1, bar.chord[i], 0.045);
        }
      }
    }
    double at = start;
    for (const auto& [pitch, beats] : bar.melody) {
      // A pitch of 0 or less is a rest: nothing sounds, but its beats still pass.
      if (pitch > 0) note(verse.melody, at, beats, pitch, 0.085);
      at += beats * beat;
    }
    // Counted apart from `at`, so a melody that doesn't fill its bar exactly can't shift the next
    // one.
    start += 3 * beat;
  }
}

}  // namespace

// `bars` must not exceed the length of kLullaby. The sound is that of the main theme, with the
// same box and beat, but without the room; 0 bars give no samples.
Samples PlayLullaby(std::size_t bars) {
  const Tune part(kLullaby.begin(), kLullaby.begin() + long(bars));
  Samples samples;
  Play(samples, {part, kBox, {&kBox}}, 0.56, 0);
  return samples;
}

Samples MakeMusic(const std::string& path) {
  constexpr double kWalls = 2.5;
  // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole path is the name.
  const std::string name = path.substr(path.rfind('/') + 1);
  const Piece* piece = kPieces;
  while (name.find(piece->name) == name.npos) ++piece;
  Samples samples;
  double seconds = 0;
  for (const Verse& verse : piece->verses) {
    Play(samples, verse, piece->beat, seconds);
    // The next verse starts on time, over the ringing of this one: 16 bars at 0.56 a beat take 16
    // * 3 * 0.56 = 26.88 seconds.
    seconds += double(verse.tune.size()) * 3 * piece->beat;
  }
  // Added once to the whole piece, so that it carries across the verses, and before Close, which
  // thus gets the room's sound too.
  AddRoom(samples, kWalls, 0.15);
  if (piece->goes_round) Close(samples, seconds);
  return samples;
}
