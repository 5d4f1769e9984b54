#include <algorithm>

#include "sounds/band.h"

namespace {

// --- Plucked or struck
const Instrument kBox{0.004, 0.1, {{1, 0.9, 0.45}, {2, 0.4, 0.3}, {4, 0.1, 0.1}}};
const Instrument kBell{0.003, 0.1, {{1, 0.8, 0.8}, {2, 0.1, 0.5}, {4, 0.25, 0.2}}};
const Instrument kHarp{0.004, 0.1, {{1, 0.8, 0.6}, {2, 0.35, 0.4}, {3, 0.15, 0.25}, {5, 0.05, 0.1}}};
const Instrument kBass{0.006, 0.1, {{1, 0.9, 0.35}, {2, 0.45, 0.22}, {3, 0.2, 0.12}, {4, 0.08, 0.06}}};
const Instrument kDrum{0.003, 0.1, {{0.25, 1, 0.11}, {0.4, 0.5, 0.06}, {0.57, 0.3, 0.04}}};
const Instrument kTick{0.001, 0.05, {{5.1, 0.5, 0.012}, {8.3, 0.3, 0.006}}};

// --- Bowed or blown. Two tones that are nearly one make them live.
const Instrument kStrings{
    0.5, 0.8, {{1, 0.4, 99}, {1.003, 0.25, 99}, {2, 0.16, 99}, {2.005, 0.08, 99}, {3, 0.08, 99}}};
const Instrument kFiddle{
    0.05,
    0.12,
    {{1, 0.45, 99}, {1.004, 0.25, 99}, {2, 0.25, 99}, {3, 0.15, 99}, {4, 0.08, 99}, {5, 0.04, 99}}};
// It sounds an octave below what is written.
const Instrument kCello{
    0.15, 0.4, {{0.5, 0.5, 99}, {0.502, 0.2, 99}, {1, 0.28, 99}, {1.5, 0.13, 99}, {2, 0.06, 99}}};
const Instrument kClarinet{
    0.06, 0.12, {{1, 0.6, 99}, {2, 0.03, 99}, {3, 0.24, 99}, {5, 0.09, 99}, {7, 0.03, 99}}};
const Instrument kGlassHarp{0.12, 0.7, {{1, 0.6, 99}, {1.005, 0.3, 99}, {2, 0.1, 99}, {3, 0.05, 99}}};
const Instrument kOrgan{0.04, 0.08, {{1, 0.5, 99}, {1.007, 0.2, 99}, {2, 0.3, 99}, {4, 0.12, 99}}};

// --- Who plays together
using Band = std::vector<Player>;
Band operator+(Band band, const Band& more) {
  for (const Player& player : more) band.push_back(player);
  return band;
}

const Band kMusicBox{{kBox, Sing, 0.09}, {kBox, Roll, 0.03, 0, -0.3}};
const Band kWarmth{{kStrings, Hold, 0.022, 0, 0.3}, {kCello, Bass, 0.06, 1, -0.2}};
const Band kDetective{
    {kClarinet, Sing, 0.06, 0, 0.2}, {kBass, Walk, 0.1, 0, -0.2}, {kBell, Answer, 0.02, 0, 0.5}};
const Band kFair{{kOrgan, Sing, 0.045, 0, 0.2}, {kOrgan, Answer, 0.014, 0, -0.3}, {kBass, Bass, 0.1}};
const Band kLight{{kGlassHarp, Sing, 0.065}, {kHarp, Roll, 0.045, 0, -0.4}, {kStrings, Hold, 0.018, 0, 0.4}};
const Band kBoat{
    {kCello, Sing, 0.08, 0, 0.2}, {kHarp, Roll, 0.045, 0, -0.3}, {kStrings, Hold, 0.015, 0, 0.4}};
const Band kMachine{{kHarp, Sing, 0.08, 0, 0.2}, {kBass, Bass, 0.08, 0, -0.2}, {kTick, Count, 0.06, 0, 0.6}};
const Band kFight{{kCello, Drive, 0.07, 1, -0.3}, {kDrum, Count, 0.1}, {kStrings, Hold, 0.02, 0, 0.4}};

std::string Beginning(const std::string& tune, int bars) {
  std::size_t end = 0;
  for (int bar = 0; bar < bars; ++bar) end = tune.find('|', end + 1);
  return tune.substr(0, end);
}

struct Piece {
  std::vector<std::string> names;  // any of them in a path means it
  double seconds;
  std::vector<Verse> verses;
  bool goes_round = false;
};

// The first that fits is played.
const Piece kPieces[] = {
    // At home, and by the lake.
    {{"_main_theme_rise_"}, 1, {{kRise, {{kHarp, Sing, 0.08}, {kHarp, Sing, 0.05, -1}}}}},
    {{"_preintro_"}, 27, {{kLullaby, kMusicBox}}},
    {{"_maintheme_", "_main_theme_"},
     65.418,
     {{kLullaby, kMusicBox},
      {kLamps,
       kWarmth + Band{{kHarp, Sing, 0.08}, {kHarp, Roll, 0.03, 0, -0.4}, {kBell, Second, 0.03, 0, 0.5}}},
      {kLullaby, kMusicBox + kWarmth + Band{{kCello, Second, 0.04, 1, 0.3}}}},
     true},

    // Searches and mini-games.
    {{"_mg_ho_", "_hidden_object_"},
     53.624,
     {{kClockwork, kMachine + Band{{kBell, Answer, 0.015, 0, -0.5}}}},
     true},

    // The town that nobody remembers.
    {{"_detective_"}, 55.942, {{kFootsteps, kDetective}}, true},
    {{"_track1_"},
     132,
     {{kFootsteps, {{kBell, Sing, 0.07}, {kBass, Bass, 0.09}, {kStrings, Hold, 0.015, 0, 0.4}}},
      {kFootsteps, kDetective}}},
    {{"_track2_"},
     112,
     {{kSnow, {{kBell, Sing, 0.08}, {kHarp, Roll, 0.035, 0, -0.4}}},
      {kLullaby,
       {{kCello, Sing, 0.08, 0, 0.2}, {kHarp, Roll, 0.04, 0, -0.3}, {kStrings, Hold, 0.015, 0, 0.4}}},
      {kSnow, kWarmth + Band{{kBell, Sing, 0.08}}}}},

    // The day that never ends.
    {{"_track3_"}, 118, {{kCarousel, kFair}, {kCarousel, kMusicBox + Band{{kStrings, Hold, 0.015, 0, 0.4}}}}},
    {{"_track4_"},
     116,
     {{kDoll, {{kBox, Sing, 0.08}, {kStrings, Hold, 0.018, 0, 0.4}}},
      {kLamps, kFair},
      {kDoll, kBoat},
      {kLamps, {{kBox, Sing, 0.08}, {kOrgan, Hold, 0.012, 0, 0.4}}}}},

    // The last birthday.
    {{"_mystical_"}, 67.361, {{kWorkshop, kLight}}, true},
    {{"_track5_"},
     128,
     {{kWorkshop, kLight}, {kWorkshop, kWarmth + Band{{kBell, Sing, 0.08}, {kGlassHarp, Second, 0.03}}}}},
    {{"_track6_"},
     110,
     {{kBirthday, {{kHarp, Sing, 0.09}, {kHarp, Roll, 0.035, 0, -0.4}}},
      {kBirthday, kWarmth + Band{{kClarinet, Sing, 0.05, 0, 0.2}, {kHarp, Roll, 0.035, 0, -0.4}}}}},

    // The third cup.
    {{"_track7_"},
     106,
     {{kThirdCup, kBoat}, {kThirdCup, kWarmth + Band{{kBell, Sing, 0.07}, {kHarp, Roll, 0.035, 0, -0.4}}}}},
    {{"_track8_"},
     120,
     {{kThirdCup, {{kBox, Sing, 0.08}, {kStrings, Hold, 0.018, 0, 0.4}}},
      {kLullaby, {{kGlassHarp, Sing, 0.06}, {kCello, Bass, 0.06, 1}, {kHarp, Roll, 0.03, 0, -0.4}}}}},

    // The first steps into a room.
    {{"_first_appear_1_"}, 23, {{kSnow, kWarmth + Band{{kBell, Sing, 0.08}, {kHarp, Roll, 0.035, 0, -0.4}}}}},
    {{"_first_appear_2_"},
     24,
     {{kDoll, kWarmth + Band{{kGlassHarp, Sing, 0.06}, {kHarp, Roll, 0.035, 0, -0.4}}}}},
    // What cannot be explained.
    {{"_mystic_1_"},
     72,
     {{kDoll, {{kGlassHarp, Sing, 0.065}, {kStrings, Hold, 0.02, 0, 0.4}}}, {kWorkshop, kLight}}},
    {{"_mystic_2_"},
     62,
     {{kDoll, kBoat}, {kSnow, {{kBox, Sing, 0.08}, {kStrings, Hold, 0.02, 0, 0.4}}}, {kDoll, kLight}}},
    {{"_tension_"},
     57,
     {{kDoll, {{kCello, Drive, 0.05, 1, -0.3}, {kStrings, Hold, 0.02, 0, 0.4}}},
      {kDoll, {{kCello, Sing, 0.08}, {kCello, Drive, 0.05, 1, -0.3}, {kStrings, Hold, 0.02, 0, 0.4}}}}},
    {{"_fight_"},
     58.25,
     {{kDuel, kFight + Band{{kFiddle, Sing, 0.06, 0, 0.2}, {kCello, Second, 0.04, 1, 0.1}}}},
     true},

    // Films. Each chapter's have something of its rooms.
    {{"_outro"}, 9, {{kSnow, kWarmth + Band{{kBell, Sing, 0.08}, {kHarp, Roll, 0.035, 0, -0.4}}}}},
    {{"2_mus"}, 9, {{Beginning(kCarousel, 8), kMusicBox + kWarmth}}},
    {{"3_mus"}, 9, {{Beginning(kWorkshop, 8), kLight}}},
    {{"4_mus"}, 9, {{Beginning(kThirdCup, 4), kBoat}}},
    {{""}, 9, {{kDoll, kBoat}}},
};

bool IsMeant(const Piece& piece, const std::string& name) {
  return std::any_of(piece.names.begin(), piece.names.end(),
                     [&](const std::string& part) { return name.find(part) != name.npos; });
}

}  // namespace

Samples PlayLullaby() { return PlayVerses({{Beginning(kLullaby, 4), kMusicBox}}, 6.7); }

Samples MakeMusic(const std::string& path) {
  constexpr double kWalls = 2.5, kLoudness = 0.022;
  const std::string name = path.substr(path.rfind('/') + 1);
  const Piece& piece = *std::find_if(std::begin(kPieces), std::end(kPieces),
                                     [&](const Piece& other) { return IsMeant(other, name); });
  Samples samples = PlayVerses(piece.verses, piece.seconds);
  AddRoom(samples, kWalls, 0.15);
  if (piece.goes_round) Close(samples, piece.seconds);
  Level(samples, kLoudness);
  return samples;
}
