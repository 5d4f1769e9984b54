#include <algorithm>

#include "sounds/concert.h"
#include "sounds/kinds.h"

namespace {

// Where each is in the sound font, and what makes it as loud as the others. --- Plucked or struck: they ring
// on
const Instrument kBox{0, 10, 1, 2.5};
const Instrument kBell{0, 8, 0.5, 1.2};  // a celesta
const Instrument kHarp{0, 46, 0.44, 1.5, 1.5};
const Instrument kBass{0, 45, 0.6, 0.5};  // plucked
const Instrument kDrum{0, 47, 0.25, 1};
const Instrument kTick{0, 115, 0.5, 0.3};

// --- Bowed or blown: a note reaches into the next
const Instrument kStrings{17, 49, 0.13, 0.15};
const Instrument kFiddle{17, 40, 0.19, 0.03};
const Instrument kCello{17, 42, 0.125, 0.05};
const Instrument kClarinet{17, 71, 0.175, 0.02};
const Instrument kGlassHarp{17, 92, 0.3, 0};
const Instrument kOrgan{17, 20, 0.21, 0};

// --- Who plays together. A melody is as loud as can be; what goes with it stays below.
using Band = std::vector<Player>;
Band operator+(Band band, const Band& more) {
  for (const Player& player : more) band.push_back(player);
  return band;
}

const Player kRipples{kHarp, Roll, 0.3, 0, -0.4}, kPad{kStrings, Hold, 0.4, 0, 0.2};
const Band kMusicBox{{kBox, Sing}, {kBox, Roll, 0.3, 0, -0.3}};
const Band kWarmth{kPad, {kCello, Bass, 0.6, 0, 0.3}};
const Band kBells{{kBell, Sing, 1, 0, 0.1}, kRipples};
const Band kDetective{
    {kClarinet, Sing, 1, 0, 0.1}, {kBass, Walk, 0.5, 0, -0.2}, {kBell, Answer, 0.25, 0, 0.5}};
const Band kFair{{kOrgan, Sing, 1, 0, 0.1}, {kOrgan, Answer, 0.3, 0, -0.3}, {kBass, Bass, 0.6}};
const Band kLight{{kGlassHarp, Sing}, kRipples, kPad};
const Band kBoat{{kCello, Sing, 1, -1, 0.2}, kRipples, kPad};
const Band kMachine{{kHarp, Sing, 1, 0, 0.1}, {kBass, Bass, 0.5, 0, -0.2}, {kTick, Count, 0.7, 0, 0.5}};
const Band kFight{{kCello, Drive, 1, 0, -0.3}, {kDrum, Count, 0.8, -1}, kPad};

std::string Beginning(const std::string& tune, int bars) {
  std::size_t end = 0;
  for (int bar = 0; bar < bars; ++bar) end = tune.find('|', end + 1);
  return tune.substr(0, end);
}

struct Piece {
  std::vector<std::string> names;  // any of them in a path means it
  double seconds;
  std::vector<Verse> verses;
};

// The first that fits is played.
const Piece kPieces[] = {
    // At home, and by the lake.
    {{"_play_with_sound", "_anim_doll"}, 6.7, {{Beginning(kLullaby, 4), kMusicBox}}},
    {{"_main_theme_rise_"}, 1, {{kRise, {{kHarp, Sing, 0.8}, {kHarp, Sing, 0.5, -1}}}}},
    {{"_preintro_"}, 27, {{kLullaby, kMusicBox}}},
    {{"_maintheme_", "_main_theme_"},
     65.418,
     {{kLullaby, kMusicBox},
      {kLamps, kWarmth + Band{{kHarp, Sing}, kRipples, {kBell, Second, 0.4, 0, 0.5}}},
      {kLullaby, kMusicBox + kWarmth + Band{{kCello, Second, 0.6, 0, 0.3}}}}},

    // Searches and mini-games.
    {{"_mg_ho_", "_hidden_object_"}, 53.624, {{kClockwork, kMachine + Band{{kBell, Answer, 0.2, 0, -0.5}}}}},

    // The town that nobody remembers.
    {{"_detective_"}, 55.942, {{kFootsteps, kDetective}}},
    {{"_track1_"}, 132, {{kFootsteps, {{kBell, Sing}, {kBass, Bass, 0.5}, kPad}}, {kFootsteps, kDetective}}},
    {{"_track2_"}, 112, {{kSnow, kBells}, {kLullaby, kBoat}, {kSnow, kWarmth + Band{{kBell, Sing}}}}},

    // The day that never ends.
    {{"_track3_"}, 118, {{kCarousel, kFair}, {kCarousel, kMusicBox + Band{kPad}}}},
    {{"_track4_"},
     116,
     {{kDoll, {{kBox, Sing}, kPad}},
      {kLamps, kFair},
      {kDoll, kBoat},
      {kLamps, {{kBox, Sing}, {kOrgan, Hold, 0.3, 0, 0.4}}}}},

    // The last birthday.
    {{"_mystical_"}, 67.361, {{kWorkshop, kLight}}},
    {{"_track5_"},
     128,
     {{kWorkshop, kLight}, {kWorkshop, kWarmth + Band{{kBell, Sing}, {kGlassHarp, Second, 0.5}}}}},
    {{"_track6_"},
     110,
     {{kBirthday, {{kHarp, Sing}, kRipples}},
      {kBirthday, kWarmth + Band{{kClarinet, Sing, 1, 0, 0.1}, kRipples}}}},

    // The third cup.
    {{"_track7_"}, 106, {{kThirdCup, kBoat}, {kThirdCup, kWarmth + kBells}}},
    {{"_track8_"},
     120,
     {{kThirdCup, kMusicBox + Band{kPad}},
      {kLullaby, {{kGlassHarp, Sing}, {kCello, Bass, 0.6, 0, 0.3}, kRipples}}}},

    // The first steps into a room.
    {{"_first_appear_1_"}, 23, {{kSnow, kWarmth + kBells}}},
    {{"_first_appear_2_"}, 24, {{kDoll, kWarmth + Band{{kGlassHarp, Sing}, kRipples}}}},
    // What cannot be explained.
    {{"_mystic_1_"}, 72, {{kDoll, {{kGlassHarp, Sing}, kPad}}, {kWorkshop, kLight}}},
    {{"_mystic_2_"}, 62, {{kDoll, kBoat}, {kSnow, {{kBox, Sing}, kPad}}, {kDoll, kLight}}},
    {{"_tension_"},
     57,
     {{kDoll, {{kCello, Drive, 1, 0, -0.3}, kPad}},
      {kDoll, {{kCello, Sing, 1, -1}, {kCello, Drive, 1, 0, -0.3}, kPad}}}},
    {{"_fight_"}, 58.25, {{kDuel, kFight + Band{{kFiddle, Sing, 1, 0, 0.2}, {kCello, Second, 0.7}}}}},

    // Films. Each chapter's have something of its rooms.
    {{"_outro"}, 9, {{kSnow, kWarmth + kBells}}},
    {{"2_mus"}, 9, {{Beginning(kCarousel, 8), kMusicBox + kWarmth}}},
    {{"3_mus"}, 9, {{Beginning(kWorkshop, 8), kLight}}},
    {{"4_mus"}, 9, {{Beginning(kThirdCup, 4), kBoat}}},
    {{"_mus"}, 9, {{kDoll, kBoat}}},
};

bool IsMeant(const Piece& piece, const std::string& name) {
  return std::any_of(piece.names.begin(), piece.names.end(),
                     [&](const std::string& part) { return name.find(part) != name.npos; });
}

}  // namespace

std::unique_ptr<SoundStream> PlayMusic(const std::string& path, bool loop) {
  const std::string name = path.substr(path.rfind('/') + 1);
  const auto piece = std::find_if(std::begin(kPieces), std::end(kPieces),
                                  [&](const Piece& other) { return IsMeant(other, name); });
  return piece == std::end(kPieces) ? nullptr : PlayVerses(piece->verses, piece->seconds, loop);
}
