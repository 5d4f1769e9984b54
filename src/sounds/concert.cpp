#include "sounds/concert.h"

#include <algorithm>
#include <cmath>

#include "runtime/dice.h"
#include "sounds/orchestra.h"

namespace sounds {
namespace {

constexpr int kPhrase = 4;  // bars

// Which part of its phrase is over at that beat.
double PartOfPhrase(const Tune& tune, double at) {
  const Bar& bar = BarAt(tune, at);
  return (double((&bar - tune.bars.data()) % kPhrase) + (at - bar.start) / bar.beats) / kPhrase;
}

// Plays a score note by note. Nobody plays like a machine: a phrase swells and calms, its bars begin with
// some weight, its beats are a little longer at both ends, and no two notes are quite as early or as loud.
class Concert : public SoundStream {
 public:
  Concert(const std::vector<Verse>& verses, double seconds, bool loop)
      : orchestra_(SeatsOf(verses)), length_(std::int64_t(seconds * kSampleRate)), loop_(loop) {
    std::vector<Tune> tunes;
    double beats = 0;
    for (const Verse& verse : verses) beats += tunes.emplace_back(ReadTune(verse.tune)).beats;
    beat_ = seconds / beats * kSampleRate;
    for (std::size_t i = 0; i < verses.size(); ++i) {
      WriteSwells(tunes[i]);
      for (const Player& player : verses[i].band) Write(player, tunes[i]);
      start_ += tunes[i].beats * beat_;
    }
    BeginRound();
  }

  std::size_t Read(std::int16_t* samples, std::size_t count) override {
    std::size_t done = 0;
    while (done < count && (left_ > 0 || loop_)) {
      if (left_ == 0) BeginRound();
      const std::size_t part = std::min(count - done, std::size_t(left_) * 2);
      orchestra_.Read(samples + done, part);
      done += part;
      left_ -= std::int64_t(part / 2);
    }
    return done;
  }

 private:
  struct Entry {
    int seat, pitch;
    double force;
    std::int64_t start, length;
  };

  static int SeatsOf(const std::vector<Verse>& verses) {
    std::size_t seats = 0;
    for (const Verse& verse : verses) seats += verse.band.size();
    return int(seats);
  }

  void Write(const Player& player, const Tune& tune) {
    constexpr double kLate = 0.012 * kSampleRate;
    orchestra_.Seat(seats_, player.instrument, player.loudness, player.side);
    for (const Note& note : player.role(tune)) {
      const int pitch = note.pitch + 12 * player.higher;
      const double accent = note.at == BarAt(tune, note.at).start ? 1 : 0.85;
      const double force = ForceAt(tune, note.at) * accent * player.instrument.Evened(pitch);
      score_.push_back({seats_, pitch, force * (0.9 + 0.2 * dice_.Throw()),
                        TimeOf(tune, note.at) + std::int64_t(kLate * dice_.Throw()),
                        std::int64_t(note.beats * beat_ + player.instrument.ring * kSampleRate)});
    }
    ++seats_;
  }
  void WriteSwells(const Tune& tune) {
    constexpr double kStep = 0.25;
    for (double at = 0; at < tune.beats; at += kStep) {
      swells_.push_back({TimeOf(tune, at), ForceAt(tune, at)});
    }
  }

  std::int64_t TimeOf(const Tune& tune, double at) const {
    constexpr double kLean = 0.1;  // beats
    return std::int64_t(start_ + (at + kLean * std::sin(2 * M_PI * PartOfPhrase(tune, at))) * beat_);
  }
  static double ForceAt(const Tune& tune, double at) {
    return 0.22 + 0.1 * std::sin(M_PI * PartOfPhrase(tune, at));
  }

  void BeginRound() {
    constexpr std::int64_t kStill = 4 * kSampleRate;  // until the last note has died away
    for (const auto& [start, force] : swells_) orchestra_.Swell(force, start);
    for (const Entry& note : score_) {
      orchestra_.Play(note.seat, note.pitch, note.force, note.start, note.length);
    }
    left_ = length_ + (loop_ ? 0 : kStill);
  }

  Orchestra orchestra_;
  const std::int64_t length_;
  const bool loop_;
  std::vector<Entry> score_;
  std::vector<std::pair<std::int64_t, double>> swells_;
  double beat_ = 0, start_ = 0;  // in samples, while the score is written
  int seats_ = 0;
  Dice dice_{1};
  std::int64_t left_ = 0;  // of this round
};

}  // namespace

std::unique_ptr<SoundStream> PlayVerses(const std::vector<Verse>& verses, double seconds, bool loop) {
  return std::make_unique<Concert>(verses, seconds, loop);
}

}  // namespace sounds
