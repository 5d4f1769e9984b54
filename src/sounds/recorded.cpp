#include "sounds/recorded.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kA = 69;
constexpr double kAPitch = 440;
double HalfTones(double pitch, double above) { return 12 * std::log2(pitch / above); }

}  // namespace

void Studio::Add(Samples& samples, const std::vector<Hit>& hits) {
  constexpr double kRing = 1.5, kForce = 0.5;
  constexpr int kSeats = 64, kLoaded = 32;
  if (hits.empty()) return;
  const std::lock_guard lock(mutex_);
  if (!orchestra_) orchestra_ = std::make_unique<Orchestra>(kSeats + kLoaded, false);
  struct Turn {
    std::size_t at;
    int seat, key;
    double force;  // 0: it ends
  };
  std::vector<Turn> turns;
  std::size_t end = 0;
  int seat = 0;
  for (const auto& [thing, start, seconds, pitch, loudness] : hits) {
    const int key = thing.key ? thing.key : kA + int(std::lround(HalfTones(pitch, kAPitch)));
    const double natural = thing.key ? thing.pitch : kAPitch * std::exp2((key - kA) / 12.0);
    if (loaded_.insert({thing.instrument.bank, thing.instrument.preset}).second) {
      orchestra_->Seat(kSeats + int(loaded_.size()) - 1, thing.instrument, 0, 0);
    }
    orchestra_->Seat(seat, thing.instrument, loudness, 0);
    orchestra_->Bend(seat, HalfTones(pitch, natural));
    orchestra_->Swell(seat, kForce);
    turns.push_back({std::size_t(start * kSampleRate), seat, key, kForce});
    turns.push_back({std::size_t((start + seconds) * kSampleRate), seat, key, 0});
    end = std::max(end, std::size_t((start + seconds + kRing) * kSampleRate));
    seat = (seat + 1) % kSeats;
  }
  std::stable_sort(turns.begin(), turns.end(), [](const Turn& a, const Turn& b) { return a.at < b.at; });

  Samples played(end * 2);
  std::size_t now = 0;
  const auto play_until = [&](std::size_t then) {
    orchestra_->Read(played.data() + now * 2, (then - now) * 2);
    now = then;
  };
  for (const Turn& turn : turns) {
    play_until(turn.at);
    turn.force > 0 ? orchestra_->Begin(turn.seat, turn.key, turn.force)
                   : orchestra_->End(turn.seat, turn.key);
  }
  play_until(end);
  orchestra_->Hush();
  samples.resize(std::max(samples.size(), played.size()));
  for (std::size_t i = 0; i < played.size(); ++i) {
    samples[i] = std::int16_t(std::clamp(samples[i] + played[i], -32768, 32767));
  }
}
