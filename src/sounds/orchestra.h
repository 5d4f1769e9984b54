#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>

// An instrument that was recorded note by note: where the sound font keeps it.
struct Instrument {
  int bank, preset;
  double loudness;  // makes it as loud as the others
  double ring = 0;  // seconds that a note goes on after it was played
  double lift = 0;  // how much harder high notes are played, because they were recorded softly
};

// Instruments that play together, in a hall or in the open. They are silent on a machine without the sound
// font.
class Orchestra {
 public:
  explicit Orchestra(int seats, bool in_hall = true);
  ~Orchestra();

  // Whoever sits there plays that, so loud beside the others. `side`: -1 on the left, 1 on the right.
  void Seat(int seat, const Instrument& instrument, double loudness, double side);
  // Play a note, harder or softer (up to 1), until it is left. Pitches are half tones, 69 being A above
  // middle C.
  void Begin(int seat, int pitch, double force);
  void End(int seat, int pitch);
  void Swell(int seat, double force);      // what is bowed or blown, in the middle of a note
  void Bend(int seat, double half_tones);  // all notes are so much higher

  void Hush();  // all of it, at once

  // What is heard next, for left and right in turn.
  void Read(std::int16_t* samples, std::size_t count);

 private:
  struct Synth;
  std::unique_ptr<Synth> synth_;
};
