#include <algorithm>
#include <cmath>
#include <string>

#include "runtime/dice.h"
#include "sounds/instruments.h"
#include "sounds/kinds.h"
#include "sounds/recorded.h"
#include "sounds/synth.h"

namespace sounds {
namespace {

constexpr double kRound = 16;

const Timbre kBoards{0.0005, 0.01, {{1, 0.6, 0.012}, {2.3, 0.4, 0.008}, {4.1, 0.2, 0.004}}};
const Timbre kDrop{0.006, 0.02, {{1, 1, 0.03}, {2, 0.2, 0.02}}};
const Timbre kHum{3, 3, {{1, 0.6, 99}, {1.004, 0.4, 99}, {2.001, 0.2, 99}, {3, 0.08, 99}}};
const Timbre kSungGlass{2, 3, {{1, 0.7, 99}, {1.002, 0.2, 99}, {2.76, 0.1, 99}}};

const Recorded kClock{kCastanets, 60, 1900}, kWaves{kSeashore, 60, 1}, kChirp{kBird, 72, 4200};

// What makes a sound: something that follows a rule, or something recorded.
struct Source {
  Source(const Timbre& rule) : timbre(&rule) {}
  Source(const Recorded& thing) : recorded(thing) {}
  Source(const Instrument& instrument) : recorded{instrument} {}
  const Timbre* timbre = nullptr;
  Recorded recorded{};

  bool operator==(const Source& other) const {
    return timbre == other.timbre && recorded.instrument.preset == other.recorded.instrument.preset;
  }
};

// What is heard in a place now and then. What comes many times in a second is one sound that grows and goes:
// timber creaks in small jerks.
struct Call {
  Source source;
  double start, seconds, pitch, loudness;
  int times = 1;
  double apart = 0, uneven = 0;
};

struct Place {
  std::vector<std::string> names;  // of rooms, zones, searches and mini-games
  double walls;                    // how many seconds they answer
  std::vector<Breath> air;
  std::vector<Call> calls;
};

const Place kPlaces[] = {
    // Wind under the roof, and a timber that gives.
    {{"attic1", "homemory1"},
     0.6,
     {{110, 1, 0.006, 1}, {430, 6, 0.0035, 2}},
     {{kBoards, 4.3, 0.06, 260, 0.035, 34, 0.022, 0.35}, {kBoards, 10.6, 0.06, 190, 0.045, 20, 0.03, 0.35}}},
    // Snow in the wind, and a bell across the lake.
    {{"street1", "mgartists1"},
     3,
     {{160, 1, 0.006, 1}, {620, 7, 0.004, 3}, {2600, 1, 0.0015, 2}},
     {{kChurchBell, 3.2, 6, 294, 0.072}, {kChurchBell, 6.4, 6, 294, 0.054}}},
    // A large dark room; somewhere above, a rope takes weight.
    {{"theaterhall1", "homusic1"},
     2.5,
     {{70, 1, 0.007, 1}, {240, 2, 0.003, 2}},
     {{kBoards, 5.5, 0.05, 420, 0.03, 22, 0.034, 0.3}, {kBoards, 7.1, 0.05, 380, 0.025, 16, 0.04, 0.3}}},
    // Glass cases hum, a clock walks.
    {{"museum1", "mgsuperpuzzle1"},
     1.4,
     {{90, 1, 0.005, 1}},
     {{kSungGlass, 0, 11, 440, 0.005},
      {kSungGlass, 8, 11, 392, 0.005},
      {kClock, 0.5, 0.06, 1500, 0.012, 8, 2, 0},
      {kClock, 1.5, 0.06, 1150, 0.012, 8, 2, 0}}},
    // Lamps over the fairy tales.
    {{"featshall1", "hoalexandra1"},
     1.2,
     {{120, 1, 0.005, 1}, {1900, 3, 0.0007, 3}},
     {{kHum, 0, 11, 110, 0.006}, {kHum, 8, 11, 110, 0.006}}},
    // The study under the lake: a small still room with a candle.
    {{"mysteryroom1", "mgmovement1"},
     0.5,
     {{80, 1, 0.005, 1}},
     {{kBoards, 0.3, 0.03, 2300, 0.014, 26, 0.6, 0.9}}},
    // The lake itself, and now and then a string of bubbles.
    {{"mysteryroom1_water"},
     1,
     {{60, 1, 0.012, 3}, {210, 1, 0.004, 2}},
     {{kDrop, 2.1, 0.1, 320, 0.02, 4, 0.11, 0.3},
      {kDrop, 7, 0.1, 260, 0.018, 6, 0.1, 0.3},
      {kDrop, 12.3, 0.1, 350, 0.016, 3, 0.12, 0.3}}},
    // Ants in the ticket booth.
    {{"cashier1"}, 0.2, {{3400, 2, 0.002, 5}}, {{kBoards, 0, 0.02, 3100, 0.012, 150, 0.105, 0.95}}},
    // The clay lady and the mirror are not quite asleep.
    {{"statue1"}, 1.5, {}, {{kSungGlass, 0, 11, 147, 0.016}, {kSungGlass, 8, 11, 175, 0.016}}},
    {{"magicmirror1"},
     2,
     {},
     {{kSungGlass, 0, 11, 587, 0.008},
      {kSungGlass, 8, 11, 698, 0.008},
      {kMusicBox, 5, 3, 1760, 0.009, 5, 1.3, 0.2}}},
    // The far shore at dusk: the lake under the quay, and a rope that pulls at its ring.
    {{"facade4", "hobasement4"},
     2,
     {{780, 5, 0.002, 3}},
     {{kWaves, 0, 9, 1, 0.3},
      {kWaves, 8, 9, 1, 0.3},
      {kDrop, 2.6, 0.1, 300, 0.012, 4, 0.17, 0.4},
      {kDrop, 9.4, 0.1, 340, 0.01, 3, 0.2, 0.4},
      {kBoards, 6.1, 0.05, 240, 0.035, 18, 0.036, 0.3}}},
    // An empty house, six hundred folded seats, and one limelight that hisses.
    {{"auditorium4", "hosecrets4"},
     3.2,
     {{60, 1, 0.007, 1}, {4200, 2, 0.0006, 5}},
     {{kHum, 0, 11, 98, 0.004}, {kHum, 8, 11, 98, 0.004}, {kBoards, 5, 0.05, 330, 0.02, 9, 0.05, 0.5}}},
    // A clock, a lamp, and snow against the panes.
    {{"office4", "mgkeys4"},
     0.7,
     {{100, 1, 0.004, 1}, {2900, 2, 0.0009, 4}},
     {{kClock, 0.4, 0.05, 1250, 0.014, 8, 2, 0}, {kClock, 1.4, 0.05, 980, 0.014, 8, 2, 0}}},
    // The rat on the window sill, and its teeth.
    {{"windowsill4"},
     0.3,
     {},
     {{kBoards, 1, 0.02, 2500, 0.012, 40, 0.07, 0.8}, {kBoards, 8, 0.02, 2700, 0.012, 56, 0.06, 0.8}}},
    // Fog between walls. High up the great wheel gives a little, and one machine hums to itself.
    {{"lane4", "mgshooting4"},
     3,
     {{130, 1, 0.007, 2}, {540, 6, 0.003, 2}},
     {{kHum, 0, 11, 123, 0.007},
      {kHum, 8, 11, 123, 0.007},
      {kBoards, 4.2, 0.09, 620, 0.02, 26, 0.04, 0.3},
      {kBoards, 11.5, 0.09, 540, 0.018, 20, 0.05, 0.3}}},
    // The parlour has no ceiling: above it a large dark house, one lamp that hums, and a rope that takes
    // weight. There is a clock, but it doesn't go.
    {{"livingroom2", "mgfan2"},
     2.4,
     {{70, 1, 0.006, 1}, {3800, 2, 0.0005, 4}},
     {{kHum, 0, 11, 98, 0.004}, {kHum, 8, 11, 98, 0.004}, {kBoards, 6.2, 0.05, 360, 0.022, 20, 0.036, 0.3}}},
    // A painted night: canvas that moves.
    {{"hooverview2"},
     1.2,
     {{150, 1, 0.008, 2}, {480, 5, 0.003, 3}},
     {{kBoards, 4.4, 0.06, 300, 0.025, 14, 0.05, 0.4}}},
    // The trophy room: a log fire, wind in the chimney, and something that only seems to breathe.
    {{"trophyroom2"},
     0.7,
     {{160, 1, 0.01, 5}, {420, 7, 0.003, 2}, {58, 1, 0.008, 4}},
     {{kBoards, 0, 0.02, 1800, 0.026, 80, 0.2, 0.97}}},
    // Noon on the square: a light wind, and a clock that says tick and never tock.
    {{"townsquare2", "howater2"},
     2,
     {{260, 1, 0.004, 1}, {1500, 3, 0.0012, 3}},
     {{kClock, 0.5, 0.05, 1300, 0.012, 16, 1, 0}}},
    {{"townsquare2_water"},
     0.8,
     {{900, 1, 0.005, 5}, {2400, 1, 0.002, 7}},
     {{kDrop, 0, 0.1, 680, 0.008, 70, 0.23, 0.9}}},
    // The fair: somewhere an organ has three notes left.
    {{"performanceplace2", "mgattraction2"},
     2.5,
     {{200, 1, 0.005, 2}, {700, 4, 0.002, 3}},
     {{kReedOrgan, 1.5, 0.25, 587, 0.12, 3, 0.32, 0},
      {kReedOrgan, 2.8, 0.25, 440, 0.12, 2, 0.32, 0},
      {kReedOrgan, 9.5, 0.25, 523, 0.12, 3, 0.32, 0},
      {kReedOrgan, 10.8, 0.25, 392, 0.12, 2, 0.32, 0}}},
    // The woods at dusk: the lake, the firs, crickets.
    {{"hinterland2", "hohistory2"},
     1.5,
     {{330, 1, 0.005, 5}, {560, 6, 0.003, 2}},
     {{kBoards, 0, 0.02, 4200, 0.006, 60, 0.07, 0.1},
      {kBoards, 6.5, 0.02, 3900, 0.005, 44, 0.07, 0.1},
      {kDrop, 11.6, 0.1, 420, 0.02, 3, 0.16, 0.4}}},
    // A fire that nobody tends.
    {{"fireplace2"}, 0.2, {{170, 1, 0.012, 7}}, {{kBoards, 0, 0.02, 1900, 0.03, 95, 0.168, 0.98}}},
    // The workshop: what hangs from the beams touches now and then.
    {{"workshop2", "mgfight2"},
     0.9,
     {{90, 1, 0.006, 1}, {420, 4, 0.0015, 2}},
     {{kBoards, 3.2, 0.06, 720, 0.018, 3, 0.21, 0.3}, {kBoards, 10.4, 0.06, 640, 0.016, 4, 0.18, 0.3}}},
    // Reeds at dawn: the water hardly moves, a post of the hut gives, and a bird has a word to say.
    {{"hut3", "hoflora3"},
     1,
     {{240, 1, 0.006, 4}, {1100, 6, 0.003, 2}},
     {{kDrop, 3.1, 0.1, 460, 0.02, 3, 0.17, 0.4},
      {kBoards, 7.6, 0.05, 240, 0.03, 16, 0.032, 0.35},
      {kChirp, 11.8, 0.5, 4200, 0.1, 2, 0.7, 0.1}}},
    // The cellar breathes through many small mouths.
    {{"basement3", "mgmagic3"},
     1.8,
     {{75, 1, 0.006, 1}, {1700, 5, 0.0022, 4}, {2500, 6, 0.0014, 6}},
     {{kDrop, 4.4, 0.1, 700, 0.012}, {kDrop, 12.1, 0.1, 640, 0.01}}},
    // The mannequin's joints, even when it stands still.
    {{"basement3_doll"},
     0.8,
     {},
     {{kBoards, 2, 0.05, 620, 0.02, 4, 0.26, 0.5}, {kBoards, 9, 0.05, 540, 0.018, 3, 0.3, 0.5}}},
    {{"magicbowl3"},
     2,
     {{520, 2, 0.003, 6}},
     {{kSungGlass, 0, 11, 392, 0.0096}, {kDrop, 1, 0.08, 900, 0.008, 24, 0.6, 0.8}}},
    {{"hatch3"}, 0.4, {{3800, 3, 0.0012, 2}}, {{kHum, 0, 11, 196, 0.006}, {kHum, 8, 11, 196, 0.006}}},
    // Under the shore: the lake above, a drop on stone, and now and then a doll that turns on its thread.
    {{"workshop3", "homuse3"},
     1.6,
     {{80, 1, 0.006, 2}, {360, 4, 0.0025, 3}},
     {{kDrop, 2.2, 0.1, 880, 0.012},
      {kDrop, 9.7, 0.1, 780, 0.01},
      {kBoards, 6, 0.05, 900, 0.014, 5, 0.3, 0.7}}},
    // She hums what she sang to the twins, and can't get to its end.
    {{"workshop3_spirit"},
     3,
     {},
     {{kVoice, 0, 4, 440, 0.12}, {kVoice, 4, 4, 587, 0.12}, {kVoice, 8, 6, 659, 0.11}}},
    {{"oven3"}, 0.3, {{140, 1, 0.014, 6}}, {{kBoards, 0, 0.02, 1700, 0.03, 110, 0.145, 0.98}}},
    // Hay, flies, and boards that give the day's warmth back.
    {{"barn3", "hohidden3"},
     0.8,
     {{190, 1, 0.004, 1}, {1250, 9, 0.0011, 3}},
     {{kBoards, 3.4, 0.06, 230, 0.035, 22, 0.034, 0.35}, {kHum, 7, 4, 233, 0.004}}},
    // A hoof on wood; he is waiting, too.
    {{"stable3"},
     0.6,
     {{260, 3, 0.006, 3}},
     {{kBoards, 1.5, 0.08, 170, 0.06, 2, 0.4, 0.2}, {kBoards, 10, 0.08, 150, 0.06}}},
    // The carriage rocks a little on its springs.
    {{"dressingroom3"},
     0.4,
     {{110, 1, 0.004, 1}},
     {{kBoards, 2, 0.05, 340, 0.025, 16, 0.04, 0.3}, {kMusicBox, 7, 2, 1175, 0.012, 3, 0.3, 0.4}}},
    // The garden at sunset: the lake, crickets, paper lanterns, and a tune from a day long ago.
    {{"privateplot3", "mglabyrinth3", "mgchanges3"},
     2,
     {{300, 1, 0.004, 4}, {1100, 5, 0.0015, 2}},
     {{kBoards, 0, 0.02, 4100, 0.005, 54, 0.075, 0.1},
      {kBoards, 8, 0.02, 4300, 0.004, 48, 0.075, 0.1},
      {kMusicBox, 5, 3, 587, 0.038, 2, 0.5, 0},
      {kMusicBox, 6.5, 3, 440, 0.038}}},
    // Wind in the storeroom's roof; the paper moon turns on its rope.
    {{"storage4", "hostorage4"},
     1.8,
     {{150, 1, 0.006, 1}, {560, 6, 0.003, 2}},
     {{kBoards, 4.8, 0.05, 310, 0.03, 24, 0.03, 0.35}, {kBoards, 11.2, 0.05, 270, 0.028, 18, 0.035, 0.35}}},
    // A vault, a stove, and water that has been dripping since before there was a town.
    {{"den4", "mgway4"},
     3.4,
     {{75, 1, 0.008, 1}, {260, 2, 0.003, 2}},
     {{kBoards, 0.4, 0.03, 2100, 0.013, 22, 0.7, 0.9},
      {kDrop, 3.1, 0.1, 700, 0.014},
      {kDrop, 9.6, 0.1, 620, 0.014}}},
    // Threads under a pull.
    {{"den4_magic", "apartment4_msgic"},
     2.4,
     {},
     {{kSungGlass, 0, 11, 294, 0.0096}, {kSungGlass, 8, 11, 311, 0.0096}, {kSungGlass, 4, 9, 880, 0.004}}},
    // The storm keeps its distance; the swing moves, and the fountain counts.
    {{"yard4", "hoflowers4"},
     2,
     {{90, 1, 0.01, 2}, {480, 5, 0.004, 3}},
     {{kDrop, 1.2, 0.1, 520, 0.008, 30, 0.45, 0.5}, {kBoards, 6.3, 0.07, 460, 0.063, 16, 0.05, 0.2}}},
    // Under the turning floor a great clockwork takes its time.
    {{"house4", "mguniverse4"},
     1.6,
     {{85, 1, 0.006, 1}},
     {{kClock, 0.5, 0.08, 620, 0.016, 16, 1, 0}, {kHum, 0, 11, 73, 0.006}, {kHum, 8, 11, 73, 0.006}}},
    // Silk, a clock in the next room, and the kettle.
    {{"apartment4"},
     0.5,
     {{110, 1, 0.004, 1}, {3600, 2, 0.0008, 4}},
     {{kClock, 0.7, 0.05, 1400, 0.01, 8, 2, 0}, {kClock, 1.7, 0.05, 1100, 0.01, 8, 2, 0}}},
    // The diary by the fire, when all is over: wind in the chimney, and a musical box that nobody wound.
    {{"expeditionroom"},
     0.6,
     {{150, 1, 0.006, 3}, {420, 7, 0.0018, 2}},
     {{kBoards, 0, 0.02, 1800, 0.016, 48, 0.33, 0.97},
      {kMusicBox, 4, 3, 880, 0.012},
      {kMusicBox, 4.9, 3, 1175, 0.012},
      {kMusicBox, 5.8, 3, 1397, 0.01}}},
    // The same diary at a desk: a clock, snow against the pane, and clockwork that waits to be set right.
    {{"replayroom"},
     0.7,
     {{100, 1, 0.004, 1}, {2900, 2, 0.0009, 4}},
     {{kClock, 0.5, 0.05, 1350, 0.012, 8, 2, 0},
      {kClock, 1.5, 0.05, 1050, 0.012, 8, 2, 0},
      {kClock, 6.2, 0.03, 2300, 0.012, 14, 0.09, 0.1}}},
    // The shore: waves lap, the wind goes over the reeds.
    {{"menu", "credits", "extra", "achievements", "collectibles", "screensavers", "moregames"},
     1,
     {{520, 7, 0.0025, 1}},
     {{kWaves, 0, 9, 1, 0.35},
      {kWaves, 8, 9, 1, 0.35},
      {kDrop, 3.4, 0.1, 420, 0.015, 3, 0.16, 0.4},
      {kDrop, 10.2, 0.1, 380, 0.015, 2, 0.2, 0.4}}},
};

// Other rooms are only still.
const Place kStillness{{}, 0, {{100, 1, 0.005, 1}, {300, 2, 0.001, 2}}, {}};

// What is heard only now and then, once in so many rounds. What belongs together is heard together.
struct Event {
  Samples samples;
  std::size_t at;  // of the round
  int rounds;
};

// Somebody of whom nothing else is heard never leaves out a round.
bool IsRare(const Place& place, const Call& call) {
  constexpr double kLongest = 7;
  return !place.air.empty() && call.apart * call.times + call.seconds < kLongest;
}

void Add(Samples& samples, const std::vector<Call>& calls, double from, Props& props) {
  constexpr double kJerk = 0.05;
  std::vector<Hit> hits;
  for (const Call& call : calls) {
    Dice dice(std::uint32_t(call.pitch));
    const auto uneven = [&] { return call.uneven * (dice.Throw() - 0.5); };
    for (int i = 0; i < call.times; ++i) {
      const double start = call.start - from + call.apart * (i + 0.5 + uneven());
      const double part = call.apart < kJerk ? std::sin(M_PI * (i + 1) / (call.times + 1)) : 1;
      const double pitch = call.pitch * (1 + uneven()), loudness = call.loudness * part * (1 + uneven());
      const auto& [timbre, recorded] = call.source;
      if (timbre) {
        AddTone(samples, *timbre, start, call.seconds, pitch, loudness);
      } else {  // an instrument stays in tune
        hits.push_back({recorded, start, call.seconds, recorded.key ? pitch : call.pitch, loudness});
      }
    }
  }
  props.Add(samples, hits);
}

// A place, for as long as one stays there: a round of what never stops, and over it what calls.
class PlaceSound : public SoundStream {
 public:
  PlaceSound(const Place& place, double loudness, Props& props) {
    std::vector<Call> always;
    std::vector<std::vector<Call>> rare;
    for (const Call& call : place.calls) {
      constexpr double kNear = 4;
      if (!IsRare(place, call)) {
        always.push_back(call);
      } else if (!rare.empty() && call.source == rare.back().back().source &&
                 call.start - rare.back().back().start < kNear) {
        rare.back().push_back(call);
      } else {
        rare.push_back({call});
      }
    }
    Add(air_, always, 0, props);
    if (place.walls > 0) AddRoom(air_, place.walls, 0.5);
    for (const Breath& breath : place.air) AddBreath(air_, breath, kRound);
    air_.resize(std::max(air_.size(), std::size_t(kRound * kSampleRate) * 2));
    Close(air_, kRound);

    int rounds = 2;
    for (const std::vector<Call>& calls : rare) {
      const double start = calls.front().start;
      Event event{{}, std::size_t(start * kSampleRate) * 2, ++rounds};
      Add(event.samples, calls, start, props);
      if (place.walls > 0) AddRoom(event.samples, place.walls, 0.5);
      while (!event.samples.empty() && std::abs(event.samples.back()) < 2) event.samples.pop_back();
      event.samples.resize(event.samples.size() + event.samples.size() % 2);
      event.samples.shrink_to_fit();
      events_.push_back(std::move(event));
    }
    Level(loudness);
  }

  std::size_t Read(std::int16_t* samples, std::size_t count) override {
    for (std::size_t done = 0; done < count;) {
      const std::size_t at = now_ % air_.size(), part = std::min(count - done, air_.size() - at);
      std::copy_n(air_.begin() + std::ptrdiff_t(at), part, samples + done);
      now_ += part;
      done += part;
    }
    for (std::size_t i = 0; i < events_.size(); ++i) Mix(events_[i], i, samples, count);
    return count;
  }

 private:
  // The first is heard in the first round, the next in the second.
  void Mix(const Event& event, std::size_t number, std::int16_t* samples, std::size_t count) const {
    const std::size_t cycle = air_.size() * std::size_t(event.rounds);
    const std::size_t start = event.at + air_.size() * (number % std::size_t(event.rounds));
    std::size_t at = (now_ - count + cycle - start % cycle) % cycle;  // of the event, for the first sample
    for (std::size_t i = 0; i < count; ++i, at = at + 1 == cycle ? 0 : at + 1) {
      if (at >= event.samples.size()) continue;
      samples[i] = std::int16_t(std::clamp(samples[i] + event.samples[at], -32768, 32767));
    }
  }

  // All places are about as loud, as an ear takes it: it is nearly deaf to what is very low.
  void Level(double loudness) {
    constexpr double kMostPeak = 9;  // beside the average, for what is seldom heard
    double power = 0, peak = 1;
    const auto add = [&power, &peak](const Samples& samples) {
      double low = 0;
      for (std::size_t i = 0; i < samples.size(); i += 2) {
        peak = std::max(peak, std::abs(double(samples[i])));
        low += (samples[i] - low) * 0.015;
        power += (samples[i] - low) * (samples[i] - low);
      }
    };
    add(air_);
    for (const Event& event : events_) add(event.samples);
    const double average = std::sqrt(std::max(1.0, power / (double(air_.size()) / 2)));
    const double gain = loudness * 32767 * std::min(1 / average, kMostPeak / peak);
    const auto scale = [gain](Samples& samples) {
      for (std::int16_t& sample : samples)
        sample = std::int16_t(std::clamp(sample * gain, -32768.0, 32767.0));
    };
    scale(air_);
    for (Event& event : events_) scale(event.samples);
  }

  Samples air_;
  std::vector<Event> events_;
  std::size_t now_ = 0;
};

}  // namespace

std::unique_ptr<SoundStream> PlayPlace(const std::string& path) {
  constexpr double kRoom = 0.0135, kBeside = 0.009;  // of all there is
  std::string name = path.substr(path.rfind('/') + 1);
  const bool is_beside = name.starts_with("aud_zz_") || path.find("/env/aud_rm_") != path.npos;
  for (const std::string part : {"aud_", "rm_", "zz_"}) {
    if (name.starts_with(part)) name.erase(0, part.size());
  }
  if (!name.ends_with("_env")) return nullptr;
  name.erase(name.size() - 4);
  const Place* found = &kStillness;
  for (const Place& place : kPlaces) {
    if (std::find(place.names.begin(), place.names.end(), name) != place.names.end()) found = &place;
  }
  Props props;  // an effect doesn't wait for the sound of a place
  return std::make_unique<PlaceSound>(*found, is_beside ? kBeside : kRoom, props);
}

}  // namespace sounds
