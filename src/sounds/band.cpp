/*
 * Turns one tune into the parts of a band, each a list of notes timed in beats. Sing and Second
 * follow the melody note by note; the other parts are built from the chords by OnEachBeat, which
 * walks through bars and beats in order and hands its callback the part so far. Walk and Hold look
 * back into that part, so they rely on this order. Nothing is kept between calls.
 */
#include "sounds/band.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace sounds {
namespace {

using Voice = std::vector<Note>;

// A part that does the same in each bar. `play` is told the bar, the one after it and the beat.
Voice OnEachBeat(const Tune& tune, const std::function<void(Voice&, const Bar&, const Bar&, int)>& play) {
  Voice part;
  for (std::size_t i = 0; i < tune.bars.size(); ++i) {
    // After the last bar comes the first again, so a part that leads on also fits when the tune is
    // repeated.
    const Bar &bar = tune.bars[i], &next = tune.bars[(i + 1) % tune.bars.size()];
    for (int beat = 0; beat < int(bar.beats); ++beat) play(part, bar, next, beat);
  }
  return part;
}

// Of four beats 0 and 2 are strong, of three only 0, of two both.
bool IsStrong(const Bar& bar, int beat) {
  const int beats = int(bar.beats);
  return beat == 0 || (beats % 2 == 0 && beat == beats / 2);
}

}  // namespace

Voice Sing(const Tune& tune) { return tune.melody; }

Voice Second(const Tune& tune) {
  constexpr int kNearest = 3, kOctave = 12;  // half tones
  Voice part;
  for (const Note& note : tune.melody) {
    const Chord& chord = BarAt(tune, note.at).chord;
    int pitch = note.pitch - kOctave;
    // Climbs through the chord from an octave below and keeps the last note at least three half
    // tones under the melody. Under 72, with 64, 67 and 72 to come, it stops at 67; if nothing
    // fits, the plain octave stays.
    for (int next = pitch; next <= note.pitch - kNearest; next = NextOf(chord, next + 1)) pitch = next;
    part.push_back({note.at, note.beats, pitch});
  }
  return part;
}

Voice Bass(const Tune& tune) {
  return OnEachBeat(tune, [](Voice& part, const Bar& bar, const Bar&, int beat) {
    if (!IsStrong(bar, beat)) return;
    const int lowest = bar.chord.bass;
    const double beats = int(bar.beats) % 2 == 0 ? bar.beats / 2 : bar.beats;
    part.push_back({bar.start + beat, beats, beat == 0 ? lowest : NextOf(bar.chord, lowest + 5)});
  });
}

Voice Walk(const Tune& tune) {
  return OnEachBeat(tune, [](Voice& part, const Bar& bar, const Bar& next, int beat) {
    int pitch = bar.chord.bass;
    if (beat > 0) pitch = NextOf(bar.chord, part.back().pitch + 1);
    const int goal = next.chord.bass;
    // The last beat lies a half tone from the next bass, on the side the line comes from: after
    // 43, a goal of 41 gives 42, and 48 gives 47.
    if (beat > 0 && beat + 1 == int(bar.beats)) pitch = goal + (goal < part.back().pitch ? 1 : -1);
    part.push_back({bar.start + beat, 1, pitch});
  });
}

Voice Hold(const Tune& tune) {
  return OnEachBeat(tune, [](Voice& part, const Bar& bar, const Bar&, int beat) {
    if (beat > 0) return;
    for (const int voice : bar.chord.voices) {
      // Only a note that ends exactly where this bar starts is prolonged.
      const auto same = std::find_if(part.begin(), part.end(), [&](const Note& note) {
        return note.pitch == voice && note.at + note.beats == bar.start;
      });
      if (same != part.end()) {
        same->beats += bar.beats;  // it stays for the next chord
      } else {
        part.push_back({bar.start, bar.beats, voice});
      }
    }
  });
}

Voice Roll(const Tune& tune) {
  return OnEachBeat(tune, [](Voice& part, const Bar& bar, const Bar&, int beat) {
    constexpr int kTop = 3;  // notes above the lowest
    for (int half = 2 * beat; half < 2 * beat + 2; ++half) {
      int pitch = bar.chord.bass + 12;
      // Counts 0 1 2 3 2 1 and over again, starting afresh in each bar.
      const int height = kTop - std::abs(kTop - half % (2 * kTop));
      for (int i = 0; i < height; ++i) pitch = NextOf(bar.chord, pitch + 1 + (i == 0 ? 2 : 0));
      part.push_back({bar.start + half / 2.0, 0.5, pitch});
    }
  });
}

Voice Answer(const Tune& tune) {
  return OnEachBeat(tune, [](Voice& part, const Bar& bar, const Bar&, int beat) {
    // A bar of two beats has no light ones, so it stays silent.
    if (IsStrong(bar, beat)) return;
    for (const int voice : bar.chord.voices) part.push_back({bar.start + beat, 0.5, voice});
  });
}

Voice Drive(const Tune& tune) {
  return OnEachBeat(tune, [](Voice& part, const Bar& bar, const Bar&, int beat) {
    constexpr double kShort = 0.25;
    const int lowest = bar.chord.bass, fifth = NextOf(bar.chord, lowest + 5);
    const bool is_last = beat + 1 == int(bar.beats);
    part.push_back({bar.start + beat, kShort, lowest});
    part.push_back({bar.start + beat + 0.5, kShort, is_last ? fifth : lowest});
  });
}

Voice Strike(const Tune& tune) {
  constexpr int kLowestDrum = 36, kOctave = 12;
  return OnEachBeat(tune, [](Voice& part, const Bar& bar, const Bar&, int beat) {
    // Folds the bass into 36 to 47: 31 becomes 43. The added octave keeps the remainder from going
    // negative for a bass down to 24.
    const int drum = kLowestDrum + (bar.chord.bass - kLowestDrum + kOctave) % kOctave;
    if (IsStrong(bar, beat)) part.push_back({bar.start + beat, 0.5, drum});
    if (beat + 1 == int(bar.beats)) part.push_back({bar.start + beat + 0.5, 0.5, drum});  // leads on
  });
}

Voice Count(const Tune& tune) {
  constexpr int kHeavy = 60, kLight = 55;
  return OnEachBeat(tune, [](Voice& part, const Bar& bar, const Bar&, int beat) {
    part.push_back({bar.start + beat, 0.5, IsStrong(bar, beat) ? kHeavy : kLight});
  });
}

}  // namespace sounds
