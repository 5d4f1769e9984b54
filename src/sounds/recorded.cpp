/*
 * Plays the hits of one sound on an orchestra that is kept from sound to sound, and mixes them
 * into its samples. Each hit gets a seat of its own, since a bend moves all notes of a seat. Seats
 * keep their instruments, so later sounds needn't load them again. A lock lets in one sound at a
 * time.
 */
#include "sounds/recorded.h"

#include <algorithm>
#include <cmath>

namespace sounds {
namespace {

constexpr int kA = 69, kSeats = 96;
constexpr double kAPitch = 440;
double HalfTones(double pitch, double above) { return 12 * std::log2(pitch / above); }

}  // namespace

// One that nobody else has in this sound. There are more than any sound needs.
int Props::SeatFor(const Instrument& instrument, std::set<int>& taken) {
  const std::pair who{instrument.bank, instrument.preset};
  for (int seat = 0; seat < kSeats; ++seat) {
    if (seat == std::ssize(seats_)) seats_.push_back(who);
    if (seats_[std::size_t(seat)] == who && taken.insert(seat).second) return seat;
  }
  seats_.back() = who;
  return kSeats - 1;
}

void Props::Add(Samples& samples, const std::vector<Hit>& hits) {
  constexpr double kRing = 1.5, kForce = 0.5;
  if (hits.empty()) return;
  const std::lock_guard lock(mutex_);
  if (!orchestra_) orchestra_ = std::make_unique<Orchestra>(kSeats, false);
  double end = 0;
  std::set<int> taken;
  // Bowed and blown instruments follow this, not the force of the note.
  orchestra_->Swell(kForce, 0);
  for (const auto& [thing, start, seconds, pitch, loudness] : hits) {
    // 450 Hz without a key gives 69, bent up by 0.39 half tones. Pitches must be above zero for
    // the logarithm.
    const int key = thing.key ? thing.key : kA + int(std::lround(HalfTones(pitch, kAPitch)));
    const double natural = thing.key ? thing.pitch : kAPitch * std::exp2((key - kA) / 12.0);
    const int seat = SeatFor(thing.instrument, taken);
    orchestra_->Seat(seat, thing.instrument, loudness);
    orchestra_->Bend(seat, HalfTones(pitch, natural));
    orchestra_->Play(seat, key, kForce, std::int64_t(start * kSampleRate),
                     std::int64_t(seconds * kSampleRate));
    end = std::max(end, start + seconds + kRing);
  }

  // What rings longer than kRing is cut here, and hushed below so that it can't leak into the next
  // sound.
  Samples played(std::size_t(end * kSampleRate) * 2);
  orchestra_->Read(played.data(), played.size());
  orchestra_->Hush();
  samples.resize(std::max(samples.size(), played.size()));
  for (std::size_t i = 0; i < played.size(); ++i) {
    samples[i] = std::int16_t(std::clamp(samples[i] + played[i], -32768, 32767));
  }
}

}  // namespace sounds
