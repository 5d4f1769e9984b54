#include <algorithm>

#include "sounds/concert.h"
#include "sounds/instruments.h"
#include "sounds/kinds.h"

namespace sounds {
namespace {

// Who plays together. A melody is as loud as can be; what goes with it stays below.
using Band = std::vector<Player>;
Band operator+(Band band, const Band& more) {
  for (const Player& player : more) band.push_back(player);
  return band;
}

const Player kRipples{kHarp, Roll, 0.3, 0, -0.4}, kPad{kStrings, Hold, 0.4, 0, 0.2};
const Band kTwoBoxes{{kMusicBox, Sing}, {kMusicBox, Roll, 0.3, 0, -0.3}};
const Band kWarmth{kPad, {kCello, Bass, 0.6, 0, 0.3}};
const Band kBells{{kCelesta, Sing, 1, 0, 0.1}, kRipples};
const Band kDetective{
    {kClarinet, Sing, 1, 0, 0.1}, {kPluckedBass, Walk, 0.5, 0, -0.2}, {kCelesta, Answer, 0.25, 0, 0.5}};
const Band kFair{
    {kReedOrgan, Sing, 1, 0, 0.1}, {kReedOrgan, Answer, 0.3, 0, -0.3}, {kPluckedBass, Bass, 0.6}};
const Band kGlasses{{kGlassHarmonica, Sing}, {kGlassTouch, Sing, 0.5}};
const Band kLight = kGlasses + Band{kRipples, kPad};
const Band kBoat{{kCello, Sing, 1, -1, 0.2}, kRipples, kPad};
const Band kMachine{
    {kHarp, Sing, 1, 0, 0.1}, {kPluckedBass, Bass, 0.5, 0, -0.2}, {kWoodblock, Count, 0.9, 0, 0.5}};
const Player kPulse{kPluckedBass, Drive, 0.7, 0, -0.2};
const Band kFight{{kPluckedBass, Drive, 0.45, 0, -0.2}, {kTimpani, Count, 0.9, -1}, kPad};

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
    // What a volume is tried by, on every output.
    {{"ad_temp_"}, 1.6, {{"D: d5 f#5 a5 .", {{kMusicBox, Sing}}}}},

    // At home, and by the lake.
    {{"_play_with_sound", "_anim_doll"}, 6.7, {{Beginning(kLullaby, 4), kTwoBoxes}}},
    {{"_main_theme_rise_"}, 1, {{kRise, {{kHarp, Sing, 0.5}, {kHarp, Sing, 0.3, -1}}}}},
    {{"_preintro_"}, 27, {{kLullaby, kTwoBoxes}}},
    {{"_maintheme_", "_main_theme_"},
     65.418,
     {{kLullaby, kTwoBoxes},
      {kLamps, kWarmth + Band{{kHarp, Sing}, kRipples, {kCelesta, Second, 0.4, 0, 0.5}}},
      {kLullaby, kTwoBoxes + kWarmth + Band{{kCello, Second, 0.6, 0, 0.3}}}}},

    // Searches and mini-games.
    {{"_mg_ho_", "_hidden_object_"},
     53.624,
     {{kClockwork, kMachine + Band{{kCelesta, Answer, 0.2, 0, -0.5}}}}},

    // The town that nobody remembers.
    {{"_detective_"}, 55.942, {{kFootsteps, kDetective}}},
    {{"_track1_"},
     132,
     {{kFootsteps, {{kCelesta, Sing}, {kPluckedBass, Bass, 0.5}, kPad}}, {kFootsteps, kDetective}}},
    {{"_track2_"}, 112, {{kSnow, kBells}, {kLullaby, kBoat}, {kSnow, kWarmth + Band{{kCelesta, Sing}}}}},

    // The day that never ends.
    {{"_track3_"}, 118, {{kCarousel, kFair}, {kCarousel, kTwoBoxes + Band{kPad}}}},
    {{"_track4_"},
     116,
     {{kDoll, {{kMusicBox, Sing}, kPad}},
      {kLamps, kFair},
      {kDoll, kBoat},
      {kLamps, {{kMusicBox, Sing}, {kReedOrgan, Hold, 0.3, 0, 0.4}}}}},

    // The last birthday.
    {{"_mystical_"}, 67.361, {{kWorkshop, kLight}}},
    {{"_track5_"},
     128,
     {{kWorkshop, kLight}, {kWorkshop, kWarmth + Band{{kCelesta, Sing}, {kGlassHarmonica, Second, 0.5}}}}},
    {{"_track6_"},
     110,
     {{kBirthday, {{kHarp, Sing}, kRipples}},
      {kBirthday, kWarmth + Band{{kClarinet, Sing, 1, 0, 0.1}, kRipples}}}},

    // The third cup.
    {{"_track7_"}, 106, {{kThirdCup, kBoat}, {kThirdCup, kWarmth + kBells}}},
    {{"_track8_"},
     120,
     {{kThirdCup, kTwoBoxes + Band{kPad}},
      {kLullaby, kGlasses + Band{{kCello, Bass, 0.6, 0, 0.3}, kRipples}}}},

    // The first steps into a room.
    {{"_first_appear_1_"}, 23, {{kSnow, kWarmth + kBells}}},
    {{"_first_appear_2_"}, 24, {{kDoll, kWarmth + kGlasses + Band{kRipples}}}},
    // What cannot be explained.
    {{"_mystic_1_"}, 72, {{kDoll, kGlasses + Band{kPad}}, {kWorkshop, kLight}}},
    {{"_mystic_2_"}, 62, {{kDoll, kBoat}, {kSnow, {{kMusicBox, Sing}, kPad}}, {kDoll, kLight}}},
    {{"_tension_"}, 57, {{kDoll, {kPulse, kPad}}, {kDoll, {{kCello, Sing, 1, -1}, kPulse, kPad}}}},
    {{"_fight_"}, 58.25, {{kDuel, kFight + Band{{kViolin, Sing, 1, 0, 0.2}, {kCello, Second, 0.7}}}}},

    // Films. Each chapter's have something of its rooms.
    // The story ends: the birthday comes to rest with the names, and later there is a music box at home.
    {{"_outro3"},
     77.5,
     {{kBirthday, kWarmth + kBells},
      {"D: - - - | D: - - - | D: - - - | D: - - - | D: - - - | D: - - - | D: - - - |", {}},
      {kLamps, kTwoBoxes}}},
    {{"_outro4"},
     65,
     {{Beginning(kThirdCup, 8), kBoat}, {kLamps, kTwoBoxes + Band{kPad}}, {kLamps, kWarmth + kBells}}},
    {{"_outro"}, 9, {{kSnow, kWarmth + kBells}}},
    {{"2_mus"}, 9, {{Beginning(kCarousel, 8), kTwoBoxes + kWarmth}}},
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

}  // namespace sounds
