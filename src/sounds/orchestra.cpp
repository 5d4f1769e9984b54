/*
 * Plays the notes of a sound font through FluidSynth, as 16-bit samples for left and right in
 * turn. Play and Swell only put turns in a queue ordered by time; Read renders up to the next
 * turn, has Take carry it out, and goes on, so each falls on its exact sample. A seat needs its
 * instrument before its notes are due. Without the font Seat does nothing, and what is read is
 * silent.
 */
#include "sounds/orchestra.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <mutex>
#include <string>

#include "runtime/log.h"
#include "runtime/samples.h"

namespace sounds {
namespace {

// The bands are balanced for this font. Another has other instruments, each as loud as it likes.
constexpr const char* kFont = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";

// The answer holds as long as the program runs: a font installed meanwhile is found at the next
// start.
bool HasFont() {
  static const bool has_font = [] {  // it is missed once, however many orchestras there are
    const bool is_there = std::filesystem::exists(kFont);
    if (!is_there) Log(std::string("no music: ") + kFont + " is missing; scripts/setup installs it");
    return is_there;
  }();
  return has_font;
}

constexpr int kBowed = 17;  // the bank of what is bowed or blown: there a note's force counts for nothing

// These are MIDI controller numbers. 2 is the breath controller, not the usual expression, which
// is 11.
enum Controller { kExpression = 2, kVolume = 7, kSide = 10 };

// What all orchestras have in common: the synthesizer counts who uses a recording, and two of them must never
// count at once.
std::mutex recordings;

// All that says how loud something is lets through its square.
int Strength(double loudness) { return int(std::lround(127 * std::sqrt(std::clamp(loudness, 0.0, 1.0)))); }

}  // namespace

// Steps must be sorted by pitch, as the last that fits wins. Timpani at 45 get the step from 43,
// -1 decibels, and so a factor of 1.12; without steps it is 1.
double Instrument::Evened(int pitch) const {
  double louder = 0;
  for (const Step& step : steps) {
    if (step.pitch <= pitch) louder = step.louder;
  }
  return std::pow(10, -louder / 20);
}

struct Orchestra::Synth {
  fluid_settings_t* settings = new_fluid_settings();
  fluid_synth_t* synth = nullptr;
  // It stays like this when the font is missing or fails to load, and Seat checks for it.
  int font = FLUID_FAILED;

  Synth(int seats, bool in_hall) {
    // FluidSynth takes channels in sixteens, so 20 seats become 32, and 96 stay 96.
    constexpr int kRow = 16;  // seats come by the row
    const struct {
      const char* name;
      int value;
    } numbers[] = {{"synth.midi-channels", (seats + kRow - 1) / kRow * kRow},
                   {"synth.polyphony", 128},
                   {"synth.dynamic-sample-loading", 1},  // only what is played
                   {"synth.lock-memory", 0},
                   {"synth.threadsafe-api", 0},
                   {"synth.reverb.active", in_hall},
                   {"synth.chorus.active", in_hall}};
    // With synth.threadsafe-api off FluidSynth doesn't lock its own calls, so one orchestra must
    // not be used by two threads at once. Props holds its mutex for that.
    for (const auto& [name, value] : numbers) fluid_settings_setint(settings, name, value);
    const std::pair<const char*, double> amounts[] = {
        {"synth.sample-rate", kSampleRate}, {"synth.gain", 3},           {"synth.reverb.room-size", 0.75},
        {"synth.reverb.damp", 0.3},         {"synth.reverb.width", 0.9}, {"synth.reverb.level", 0.7},
        {"synth.chorus.level", 0.7}};
    for (const auto& [name, value] : amounts) fluid_settings_setnum(settings, name, value);

    const std::lock_guard lock(recordings);
    // The settings have to be complete by now, since the synthesizer is built from them.
    synth = new_fluid_synth(settings);
    if (HasFont()) font = fluid_synth_sfload(synth, kFont, 0);
  }
  ~Synth() {
    const std::lock_guard lock(recordings);
    // The synthesizer goes first, because it still refers to the settings.
    delete_fluid_synth(synth);
    delete_fluid_settings(settings);
  }
};

Orchestra::Orchestra(int seats, bool in_hall)
    : synth_(std::make_unique<Synth>(seats, in_hall)), seats_(seats) {}
// It stands here because the header doesn't know what a Synth is, and unique_ptr must know to
// delete one.
Orchestra::~Orchestra() = default;

void Orchestra::Seat(int seat, const Instrument& instrument, double loudness, double side) {
  fluid_synth_t* const synth = synth_->synth;
  if (synth_->font == FLUID_FAILED) return;
  const std::pair program{instrument.bank, instrument.preset};
  const auto now = programs_.find(seat);
  if (now == programs_.end() || now->second != program) {  // whoever sits there waits for nobody
    const std::lock_guard lock(recordings);
    fluid_synth_program_select(synth, seat, synth_->font, instrument.bank, instrument.preset);
    programs_[seat] = program;
  }
  fluid_synth_cc(synth, seat, kVolume, Strength(loudness * instrument.loudness));
  // Whoever sat here before may have been uneven; that must not cling to the newcomer.
  bowed_.erase(seat);
  if (instrument.bank == kBowed && !instrument.steps.empty()) bowed_[seat] = {instrument, loudness};
  // -1 gives 1, the middle 64, and 1 gives 127.
  fluid_synth_cc(synth, seat, kSide, int(std::lround(64 + 63 * side)));
}

void Orchestra::Bend(int seat, double half_tones) {
  constexpr int kMost = 72, kMiddle = 8192;
  fluid_synth_pitch_wheel_sens(synth_->synth, seat, kMost);
  // The wheel spans 72 half tones each way around 8192: 12 up gives 9557. The very top would be
  // 16384, one more than its 14 bits hold, hence the limit below.
  const double part = std::clamp(half_tones / kMost, -1.0, 1.0);
  fluid_synth_pitch_bend(synth_->synth, seat,
                         std::min(2 * kMiddle - 1, int(std::lround(kMiddle * (1 + part)))));
}

void Orchestra::Play(int seat, int pitch, double force, std::int64_t start, std::int64_t length) {
  // Turns for the same moment keep the order in which they were put in.
  turns_.insert({now_ + start, {seat, pitch, force, length}});
}
// Pitch 0 tells Take that this is a swell for all seats, so key 0 can't be played as a note.
void Orchestra::Swell(double force, std::int64_t start) { turns_.insert({now_ + start, {0, 0, force}}); }
void Orchestra::Hush() {
  // The ends of sounding notes are dropped, too, so the sound has to be cut off as well. Time
  // doesn't go back.
  turns_.clear();
  fluid_synth_all_sounds_off(synth_->synth, -1);
}

void Orchestra::Read(std::int16_t* samples, std::size_t count) {
  const std::int64_t end = now_ + std::int64_t(count / 2);
  while (now_ < end) {
    while (!turns_.empty() && turns_.begin()->first <= now_) Take(turns_.extract(turns_.begin()).mapped());
    // All turns up to now are taken, so this lies ahead and the loop moves on. With a turn at 300
    // of 1000, it renders 300, then 700.
    const std::int64_t until = turns_.empty() ? end : std::min(end, turns_.begin()->first);
    fluid_synth_write_s16(synth_->synth, int(until - now_), samples, 0, 2, samples, 1, 2);
    samples += (until - now_) * 2;
    now_ = until;
  }
}

void Orchestra::Take(const Turn& turn) {
  fluid_synth_t* const synth = synth_->synth;
  if (turn.pitch == 0) {
    for (int seat = 0; seat < seats_; ++seat) fluid_synth_cc(synth, seat, kExpression, Strength(turn.force));
  } else if (turn.force > 0) {
    if (const auto bowed = bowed_.find(turn.seat); bowed != bowed_.end()) {
      const auto& [instrument, loudness] = bowed->second;
      const double evened = loudness * instrument.loudness * instrument.Evened(turn.pitch);
      // In this bank the force of a note does nothing, so the volume of the seat is set for each
      // note, before it begins.
      fluid_synth_cc(synth, turn.seat, kVolume, Strength(evened));
    }
    // In MIDI a note begun with force 0 is one that ends, so it gets at least 1.
    fluid_synth_noteon(synth, turn.seat, turn.pitch, std::max(1, Strength(turn.force)));
    // At least one sample, so that the end comes after the beginning.
    const std::int64_t end = now_ + std::max<std::int64_t>(turn.length, 1);
    // Struck at 0 and again at 50, for 100 each time, a note has its end moved to 150; the turn at
    // 100 no longer matches and is passed over.
    ends_[{turn.seat, turn.pitch}] = end;
    turns_.insert({end, {turn.seat, turn.pitch, 0}});
  } else if (ends_[{turn.seat, turn.pitch}] == now_) {  // a string that was struck again sounds on
    fluid_synth_noteoff(synth, turn.seat, turn.pitch);
  }
}

}  // namespace sounds
