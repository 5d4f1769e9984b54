#pragma once
#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <utility>

namespace sounds {

// An instrument that was recorded note by note: where the sound font keeps it.
struct Instrument {
  // Not all notes were recorded alike: from that pitch on they are louder than they should be, in decibels.
  struct Step {
    int pitch;
    double louder;
  };
  int bank, preset;
  double loudness;  // makes it as loud as the others
  double ring = 0;  // seconds that a note goes on after it was played
  std::span<const Step> steps = {};

  double Evened(int pitch) const;  // how loud a note has to be played to be as loud as the others
};

// Instruments that play together, in a hall or in the open. They are silent on a machine without the sound
// font. Time is counted in samples of one side, from what is read next.
class Orchestra {
 public:
  explicit Orchestra(int seats, bool in_hall = true);
  ~Orchestra();

  // Whoever sits there plays that, so loud beside the others. `side`: -1 on the left, 1 on the right.
  void Seat(int seat, const Instrument& instrument, double loudness, double side = 0);
  void Bend(int seat, double half_tones);  // all notes are so much higher

  // Pitches are half tones, 69 being A above middle C; `force` goes up to 1.
  void Play(int seat, int pitch, double force, std::int64_t start, std::int64_t length);
  void Swell(double force, std::int64_t start);  // what is bowed or blown, in the middle of a note
  void Hush();                                   // all of it, at once

  // What is heard next, for left and right in turn.
  void Read(std::int16_t* samples, std::size_t count);

 private:
  struct Synth;
  // Somebody begins a note, or leaves it (without force); or all of them swell (without a pitch).
  struct Turn {
    int seat, pitch;
    double force;
    std::int64_t length = 0;
  };
  void Take(const Turn& turn);

  std::unique_ptr<Synth> synth_;
  const int seats_;
  std::map<int, std::pair<int, int>> programs_;  // banks and presets, by seat
  // Seats whose unevenness no force makes up for, with their loudness.
  std::map<int, std::pair<Instrument, double>> bowed_;
  std::int64_t now_ = 0;
  std::multimap<std::int64_t, Turn> turns_;
  std::map<std::pair<int, int>, std::int64_t> ends_;  // of the notes that sound, by seat and pitch
};

}  // namespace sounds
