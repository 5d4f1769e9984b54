/*
 * Turns tunes written as text into bars of chords and timed notes, and looks things up in them.
 * ReadTune goes through a sheet word by word: a chord name passes through ReadChord and opens a
 * bar, and each word after it adds a beat whose notes pass through ReadPitch. Both readers rest on
 * ReadTone, which answers a tone from 0 to 11. From then sets a chord's tones in a register. The
 * readers rely on a sheet that keeps to the notation, beginning with a chord.
 */
#include "sounds/tunes.h"

#include <algorithm>
#include <sstream>

namespace sounds {
namespace {

// From stays within an octave, so basses lie from 38 to 49 and voices from 55 to 66, and the two
// never cross.
constexpr int kLowestBass = 38, kLowestVoice = 55;
constexpr int kOctave = 12;

// Read the name of a tone: a letter with its sharps or flats. Answers its half tones above a C.
int ReadTone(std::istream& in) {
  constexpr int kWhiteKeys[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
  // Setting 0x20 makes capitals small, so chords and notes share the table. The letter must be one
  // from a to g, or the index leaves it.
  int tone = kWhiteKeys[(in.get() | 0x20) - 'a'];
  // In "bb4" the first b is the tone and the second its flat: 11 - 1 = 10. The digit stays in the
  // stream for ReadPitch.
  for (; in.peek() == '#' || in.peek() == 'b'; in.get()) tone += in.peek() == '#' ? 1 : -1;
  return (tone + kOctave) % kOctave;
}

int ReadPitch(const std::string& name) {
  std::istringstream in(name);
  const int tone = ReadTone(in);
  int octave = 0;
  in >> octave;
  // The added octave puts c4 at 60, so a4 is 9 + 12 * 5 = 69.
  return tone + kOctave * (octave + 1);
}

// The tone at or just above a pitch.
int From(int lowest, int tone) { return lowest + (tone - lowest % kOctave + kOctave) % kOctave; }

// "Dm7/A": a root, what stands on it, and what lies below.
Chord ReadChord(const std::string& name) {
  const struct {
    const char* name;
    std::vector<int> steps;
  } kinds[] = {{"", {0, 4, 7}},        {"m", {0, 3, 7}},     {"7", {0, 4, 7, 10}},  {"m7", {0, 3, 7, 10}},
               {"maj", {0, 4, 7, 11}}, {"m6", {0, 3, 7, 9}}, {"dim", {0, 3, 6, 9}}, {"sus", {0, 5, 7}}};
  std::istringstream in(name);
  const int root = ReadTone(in);
  std::string kind, below;
  // The kind is all up to the slash, and empty for a plain major chord. Without a slash the stream
  // is used up, and the root is the bass too.
  std::getline(in, kind, '/');
  const int bass = in.peek() == EOF ? root : ReadTone(in);
  Chord chord{From(kLowestBass, bass), {}};
  for (const auto& [suffix, steps] : kinds) {
    if (kind != suffix) continue;
    // Voices aren't stacked on the root: each tone takes its one place from 55 upwards. The tones
    // of Dm are 2, 5 and 9; they land on 62, 65 and 57, hence the sorting below.
    for (const int step : steps) chord.voices.push_back(From(kLowestVoice, (root + step) % kOctave));
  }
  std::sort(chord.voices.begin(), chord.voices.end());
  return chord;
}

}  // namespace

int NextOf(const Chord& chord, int pitch) {
  // The pitch itself counts when the chord has it: over Dm, 62 stays 62, and 60 gives 62. A chord
  // without voices answers an octave up.
  int next = pitch + kOctave;
  for (const int voice : chord.voices) next = std::min(next, From(pitch, voice % kOctave));
  return next;
}

const Bar& BarAt(const Tune& tune, double beat) {
  // Finds the first bar that starts later and steps back one. A beat on a bar line thus belongs to
  // the bar it opens, and one past the end to the last bar. There must be a bar that starts at or
  // before the beat.
  const auto after = std::upper_bound(tune.bars.begin(), tune.bars.end(), beat,
                                      [](double at, const Bar& bar) { return at < bar.start; });
  return *std::prev(after);
}

Tune ReadTune(std::string sheet) {
  Tune tune;
  // Chord names open the bars, so bar lines are mere gaps here. As blanks they also part "|Gm:"
  // where two lines of a sheet meet.
  std::replace(sheet.begin(), sheet.end(), '|', ' ');
  std::istringstream in(sheet);
  for (std::string word; in >> word;) {
    if (word.back() == ':') {
      word.pop_back();
      tune.bars.push_back({ReadChord(word), tune.beats, 0});
      continue;
    }
    const double part = 1.0 / double(1 + std::count(word.begin(), word.end(), ','));
    std::istringstream notes(word);
    for (std::string note; std::getline(notes, note, ','); tune.beats += part) {
      if (note == ".") {
        // Rests are still in the list at this point, so a dot after "-" lengthens the rest and not
        // the note before it. A tune can't begin with a dot.
        tune.melody.back().beats += part;
      } else {
        tune.melody.push_back({tune.beats, part, note == "-" ? 0 : ReadPitch(note)});
      }
    }
    tune.bars.back().beats += 1;
  }
  // Rests have done their work of holding time, and tune.beats still includes them.
  std::erase_if(tune.melody, [](const Note& note) { return note.pitch == 0; });
  return tune;
}

// Cuts just behind bar lines, so pieces can be strung together: Bars(kRise, 1, 1) is " Dm: f5 a5
// d6 |". The sheet needs first + count bar lines, since a search that finds none starts again from
// position 0.
std::string Bars(const std::string& sheet, int first, int count) {
  const auto end_of = [&sheet](int bars) {
    std::size_t end = 0;
    for (int bar = 0; bar < bars; ++bar) end = sheet.find('|', end) + 1;
    return end;
  };
  const std::size_t start = end_of(first);
  return sheet.substr(start, end_of(first + count) - start);
}

const char* const kLullaby =
    "Dm: a4 . d5 | Dm: f5 . e5 | Bb: d5 . c5 | F: a4 . . |"
    "Gm: bb4 . d5 | C: c5 . bb4 | F: a4 . g4 | A: a4 . . |"
    "Dm: a4 . d5 | Dm: f5 . g5 | F: a5 . g5 | Bb: f5 . . |"
    "A: e5 f5 e5 | A7: d5 . c#5 | Dm: d5 . . | Dm: - - - |";

const char* const kLamps =
    "F: c5 . f5 | Am: e5 . c5 | Bb: d5 . bb4 | F: c5 . . |"
    "Gm: bb4 . d5 | Dm: a4 . d5 | C7: c5 bb4 g4 | F: a4 . . |";

const char* const kRise = "D: f#4 a4 d5 | Dm: f5 a5 d6 |";

const char* const kSnow =
    "Dm: f5 . e5 | Dm/C: d5 . . | Gm/Bb: d5 . c5 | F/A: a4 . . |"
    "Gm: bb4 . d5 | F: c5 . a4 | A7: g4 . e4 | D: f#4 . . |";

const char* const kDoll =
    "Dm: a4 . . | Bb: bb4 . c#5 | Dm: d5 . a4 | Gm: bb4 . . |"
    "Eb: g4 . bb4 | A7: a4 . c#5 | Dm: d5 . . | Dm: - - - |";

const char* const kFootsteps =
    "Gm: - d5 g5 bb5 | Gm: a5 . g5 d5 | Eb: eb5 . g5 . | D7: f#5 . d5 . |"
    "Gm: - d5 g5 bb5 | Cm: c6 . bb5 g5 | D7: a5 . f#5 a5 | Gm: g5 . . - |"
    // A window with a light in it.
    "Bb: f5 . d5 f5 | F: c6 . a5 . | Eb: bb5 . g5 bb5 | Bb: f5 . . - |"
    "Cm: eb5 . g5 c6 | Gm/Bb: bb5 . g5 . | A7: a5 . g5 e5 | D7: f#5 . a5 - |"
    "Gm: - d5 g5 bb5 | Gm: a5 . g5 d5 | Eb: eb5 . g5 . | D7: f#5 . d5 . |"
    "Gm: - d5 g5 bb5 | Cm: eb6 . d6 c6 | D7: bb5,a5 . f#5 a5 | Gm: g5 . . - |";

// For six bars the bass falls by half tones, from 43 to 38. The C after that would be 36, under
// the lowest bass, so it sounds at 48.
const char* const kKeepsakes =
    "Gm: d5 . g5 | D7/F#: a5 . f#5 | Gm/F: g5 . d5 | C/E: e5 . g5 |"
    "Eb: g5 . bb5 | Bb/D: f5 . d5 | Cm: eb5 . c5 | D: d5 . . |"
    "Bb: f5 . bb5 | F/A: c6 . a5 | Gm: bb5 . g5 | Eb: g5 . eb5 |"
    "Cm: eb5 . g5 | A7/C#: g5 . e5 | D7: f#5 . a5 | Gm: g5 . . |";

const char* const kCarousel =
    "C: g5 . e5 | C: c5 . e5 | G7: f5 . d5 | G7: b4 . d5 |"
    "G7: f5 . a5 | G7: g5 . f5 | C: e5 . g5 | C: e5 . . |"
    "C: g5 . e5 | C7: bb5 . g5 | F: a5 . f5 | Fm: ab5 . f5 |"
    "C/G: g5 . e5 | Ab: eb5 . c5 | G7: d5 . f5 | G7: b4 . . |"
    // Two sisters, for one round.
    "Am: e5 . c5 | Am: a4 . c5 | E7: d5 . b4 | E7: g#4 . b4 |"
    "Am: c5 . e5 | F: a5 . f5 | Dm: f5 e5 d5 | G7: g5 . . |";

const char* const kWorkshop =
    "Em: b4 . e5 | A7: g5 . f#5 | C: e5 . d5 | G: b4 . . |"
    "Am: c5 . e5 | Em: g5 . e5 | D: f#5 . d5 | B: f#5 . . |"
    "Em: b4 . e5 | A7: g5 . a5 | Cmaj: b5 . g5 | D: a5 . f#5 |"
    "G: g5 . d5 | C: e5 . g5 | B7: f#5 e5 d#5 | E: e5 . . |"
    "E: g#5 . b5 | C: g5 . e5 | G: b5 . g5 | D: f#5 . . |"
    "Am: e5 . c5 | Em: b4 . e5 | F: a4 . c5 | B7: b4 . d#5 |";

const char* const kBirthday =
    "D: a4 . d5 | A/C#: f#5 . e5 | Bm: d5 . f#5 | F#m: c#5 . . |"
    "G: b4 . d5 | D/F#: a4 . d5 | Em7: f#5 e5 d5 | A7: e5 . . |"
    "D: a4 . d5 | A/C#: f#5 . e5 | Bm: f#5 . a5 | G: b5 . . |"
    "Gm: bb5 . g5 | D/A: f#5 . d5 | A7: e5 f#5 c#5 | D: d5 . . |";

const char* const kThirdCup =
    "Bm: b4 . c#5 d5 . f#5 | Bm: e5 . . d5 . . | G: d5 . e5 d5 . b4 | F#: c#5 . . . . . |"
    "Em: e5 . f#5 g5 . e5 | Bm: d5 . . b4 . . | F#7: c#5 . d5 e5 . c#5 | Bm: b4 . . . . . |"
    "D: f#5 . g5 a5 . f#5 | A: e5 . . a5 . . | G: b5 . a5 g5 . d5 | D: f#5 . . . . . |"
    "Em: g5 . f#5 e5 . g5 | Bm: f#5 . . d5 . . | F#7: e5 . c#5 a#4 . c#5 | Bm: b4 . . . . . |";

const char* const kThreads =
    "Dm: a4 . . bb4 | Dm: a4 . - - | Gm/D: bb4 . . d5 | Dm: a4 . - - |"
    "Eb: g4 . bb4 g4 | A7/C#: a4 . c#5 e5 | Dm: d5 . a4 . | A: c#5 . - - |"
    "Dm: d5 . f5 e5 | Dm/C: d5 . a4 . | Bb: d5 . f5 . | Gm: g5 . f5 d5 |"
    "Eb: g5 . eb5 . | A7/C#: e5 . g5 c#5 | Dm: d5 . f5 a5 | A: e5 . . - |"
    // Tighter.
    "Dm: f5 . a5 bb5 | Gm: a5 . g5 d5 | C7: e5 . g5 bb5 | F: a5 . . f5 |"
    "Bb: d5 . f5 bb5 | Eb: g5 . eb5 . | A7: c#5 e5 g5 e5 | Dm: d5 . . - |";

const char* const kClockwork =
    "Am: e5,a5 e5,c5 e5 . | G: d5,g5 d5,b4 d5 . | F: c5,f5 c5,a4 c5 . | E7: b4,e5 g#5 b5 . |"
    "Am: e5,a5 e5,c5 e5 . | Dm: f5,a5 f5,d5 a5 . | E7: g#5,b5 g#5,e5 d5 b4 | Am: c5,b4 a4 . - |"
    "C: g5 . e5,g5 c6 | G: b5 . g5 . | Am: a5 . e5,a5 c6 | Em: b5 . g5 . |"
    "F: a5 . f5,a5 c6 | C: g5 . e5 . | Dm: f5 e5 d5 f5 | E7: e5 . b4 - |";

const char* const kDrawers =
    "C: g5 . e5 g5 | F: a5 . f5 . | G: b5,a5 g5 d5 . | C: e5 . . - |"
    "C: g5 . e5 g5 | F: a5 . c6 . | D7: a5 f#5 d5 f#5 | G: g5 . . - |"
    "Am: e5 . c5 e5 | Dm: f5 . d5 . | G7: f5,e5 d5 b4 d5 | C: e5 . c5 . |"
    "F: a4 c5 f5 . | Em: g5 . e5 . | Dm: d5 f5 a5 f5 | E7: g#5 . b5 - |";

const char* const kKeyhole =
    "Am: - e5 a5 e5 | Am: c5 . e5 - | Dm: - d5 f5 a5 | Dm: f5,e5 d5 a4 - |"
    "E7: - b4 e5 g#5 | E7: b5 . g#5 e5 | Am: a5 . e5 c5 | Am: e5 . . - |"
    "F: - c5 f5 a5 | C: g5 . e5 - | G: - b4 d5 g5 | C: e5,d5 c5 e5 . |"
    "Dm: f5 . d5 f5 | Am: e5 . c5 a4 | B7: d#5 . f#5 a5 | E7: g#5 . e5 - |";

const char* const kDaylight =
    "F: a5 . . c6 | F: a5 . f5 . | C: g5 . . e5 | C: g5 . . . |"
    "Dm: f5 . . a5 | Am: a5 . e5 c5 | G: d5 . g5 b5 | G7: f5 . d5 . |"
    "Am: c5 . e5 a5 | F: c6 . a5 . | C/G: g5 . e5 c5 | G: d5 . . . |"
    "F: a4 . c5 f5 | Dm: a5 . f5 d5 | E7: e5 . g#5 b5 | E7: d6 . b5 - |";

// The first and last four bars are all rests but keep their chords and beats, so the melody enters
// at beat 16 of 128.
const char* const kDuel =
    "Cm: - - - - | Cm: - - - - | Ab: - - - - | G: - - - - |"
    "Cm: g4 . c5 . | Cm: eb5 . d5 c5 | Ab: c5 . eb5 ab5 | G: g5 . . d5 |"
    "Cm: g4 . c5 . | Fm: ab5 . g5 f5 | G7: d5 . f5 b4 | Cm: c5 . . - |"
    "Ab: eb5 . c5 eb5 | Eb: g5 . eb5 . | Db: f5 . db5 f5 | Ab: ab5 . eb5 . |"
    "Fm: ab5 . f5 ab5 | D7: a5 . f#5 d5 | G: g5 . b5 . | G7: d6 . b5 f5 |"
    "Cm: g5 . c6 . | Cm: eb6 . d6 c6 | Ab: c6 . ab5 eb5 | G: d5 . g5 b5 |"
    "Cm: c6 . g5 . | Fm: ab5 . g5 f5 | G7: d5 . f5 b4 | Cm: c5 . . . |"
    "Cm: - - - - | Ab: - - - - | Fm: - - - - | G7: - - - - |";

}  // namespace sounds
