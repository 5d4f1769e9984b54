#include "sounds/concert.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "sounds/orchestra.h"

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
    std::stable_sort(score_.begin(), score_.end(),
                     [](const Entry& a, const Entry& b) { return a.start < b.start; });
  }

  std::size_t Read(std::int16_t* samples, std::size_t count) override {
    std::size_t done = 0;
    while (done < count && !IsOver()) {
      Turn();
      const std::int64_t until = std::min(NextTurn(), now_ + std::int64_t(count - done) / 2);
      const std::size_t part = std::size_t(until - now_) * 2;
      orchestra_.Read(samples + done, part);
      done += part;
      now_ = until;
    }
    return done;
  }

 private:
  struct Entry {
    std::int64_t start;
    double force;
    int seat = -1, pitch = 0;  // of a note; otherwise all swell or calm to that force
    std::int64_t length = 0;
  };
  struct Held {
    std::int64_t end;
    int seat, pitch;
  };

  static int SeatsOf(const std::vector<Verse>& verses) {
    std::size_t seats = 0;
    for (const Verse& verse : verses) seats += verse.band.size();
    return int(seats);
  }

  // --- The score

  void Write(const Player& player, const Tune& tune) {
    constexpr double kLate = 0.012 * kSampleRate;
    orchestra_.Seat(seats_, player.instrument, player.loudness, player.side);
    for (const Note& note : player.role(tune)) {
      constexpr double kHigh = 72, kOctave = 12;
      const int pitch = note.pitch + 12 * player.higher;
      const double accent = note.at == BarAt(tune, note.at).start ? 1 : 0.85;
      const double lift = std::exp2(player.instrument.lift * std::max(0.0, (pitch - kHigh) / kOctave));
      score_.push_back({TimeOf(tune, note.at) + std::int64_t(kLate * Chance()),
                        ForceAt(tune, note.at) * accent * lift * (0.9 + 0.2 * Chance()), seats_, pitch,
                        std::int64_t(note.beats * beat_ + player.instrument.ring * kSampleRate)});
    }
    ++seats_;
  }
  void WriteSwells(const Tune& tune) {
    constexpr double kStep = 0.25;
    for (double at = 0; at < tune.beats; at += kStep) {
      score_.push_back({TimeOf(tune, at), ForceAt(tune, at)});
    }
  }

  std::int64_t TimeOf(const Tune& tune, double at) const {
    constexpr double kLean = 0.1;  // beats
    return std::int64_t(start_ + (at + kLean * std::sin(2 * M_PI * PartOfPhrase(tune, at))) * beat_);
  }
  static double ForceAt(const Tune& tune, double at) {
    return 0.22 + 0.1 * std::sin(M_PI * PartOfPhrase(tune, at));
  }
  double Chance() {
    chance_ = chance_ * 1664525 + 1013904223;
    return double(chance_ >> 8) / double(1 << 24);
  }

  // --- The concert

  bool IsOver() const {
    constexpr std::int64_t kStill = 4 * kSampleRate;  // until the last note has died away
    return !loop_ && now_ >= length_ + kStill;
  }

  // Whoever has to leave his note does, and then others begin.
  void Turn() {
    if (loop_ && now_ == round_ + length_) {
      round_ = now_;
      next_ = 0;
    }
    std::erase_if(held_, [this](const Held& note) {
      if (note.end > now_) return false;
      orchestra_.End(note.seat, note.pitch);
      return true;
    });
    for (; next_ < score_.size() && round_ + score_[next_].start <= now_; ++next_) Begin(score_[next_]);
  }

  void Begin(const Entry& entry) {
    if (entry.pitch == 0) {
      for (int seat = 0; seat < seats_; ++seat) orchestra_.Swell(seat, entry.force);
      return;
    }
    // A string that is struck again forgets when it should have been stilled.
    std::erase_if(held_,
                  [&](const Held& note) { return note.seat == entry.seat && note.pitch == entry.pitch; });
    orchestra_.Begin(entry.seat, entry.pitch, entry.force);
    held_.push_back({now_ + entry.length, entry.seat, entry.pitch});
  }

  std::int64_t NextTurn() const {
    std::int64_t next = loop_ ? round_ + length_ : std::numeric_limits<std::int64_t>::max();
    if (next_ < score_.size()) next = std::min(next, round_ + score_[next_].start);
    for (const Held& note : held_) next = std::min(next, note.end);
    return next;
  }

  Orchestra orchestra_;
  const std::int64_t length_;
  const bool loop_;
  std::vector<Entry> score_;
  double beat_ = 0, start_ = 0;  // in samples, while the score is written
  int seats_ = 0;
  std::uint32_t chance_ = 1;

  std::int64_t now_ = 0, round_ = 0;  // the time, and when this round began
  std::size_t next_ = 0;              // of the score
  std::vector<Held> held_;
};

}  // namespace

std::unique_ptr<SoundStream> PlayVerses(const std::vector<Verse>& verses, double seconds, bool loop) {
  return std::make_unique<Concert>(verses, seconds, loop);
}
