#include <algorithm>

#include "sounds/bands.h"
#include "sounds/concert.h"
#include "sounds/kinds.h"

namespace sounds {
namespace {

// What searches and mini-games share. Each chapter begins with another of its verses.
const std::vector<Verse> kSearch{
    {kClockwork, kMachine + Band{{kCelesta, Answer, 0.2, 0, -0.5}}},
    {kDrawers, {{kMusicBox, Sing}, kRipples, {kPluckedBass, Bass, 0.5, 0, -0.2}, {kClarinet, Second, 0.5}}},
    {kKeyhole, kDetective + Band{{kWoodblock, Count, 0.5, 0, 0.5}}},
    {kDaylight,
     kBells + Band{{kClarinet, Second, 0.5, 0, 0.3}, {kReedOrgan, Hold, 0.3}, {kPluckedBass, Bass, 0.5}}}};
constexpr double kSearchSeconds = 137;

// A track begins with the chords of its first bars. It may have to go again at once, and whoever hears only
// those won't miss it.
Verse Opening(const std::string& tune) {
  return {Bars(tune, 0, 2), {{kStrings, Hold, 0.2}, {kCello, Bass, 0.2}}};
}

// The first that fits is played. Any track may follow any other, and all that the story plays: none begins
// with a tune that another piece ends with, and none has the tunes of the first steps into a room.
const Piece kPieces[] = {
    // What a volume is tried by, on every output.
    {{"_ad_temp_"}, 1.6, {{"D: d5 f#5 a5 .", {{kMusicBox, Sing}}}}},

    // At home, and by the lake.
    {{"_play_with_sound_", "_anim_doll_"}, 6.7, {{Bars(kLullaby, 0, 4), kTwoBoxes}}},
    {{"_main_theme_rise_"}, 1, {{kRise, {{kHarp, Sing, 0.5}, {kHarp, Sing, 0.3, -1}}}}},
    {{"_preintro_"}, 27, {{kLullaby, kTwoBoxes}}},
    {{"_maintheme_", "_main_theme_"},
     65.418,
     {{kLullaby, kTwoBoxes},
      {kLamps, kWarmth + Band{{kHarp, Sing}, kRipples, {kCelesta, Second, 0.4, 0, 0.5}}},
      {kLullaby, kTwoBoxes + kWarmth + Band{{kCello, Second, 0.6, 0, 0.3}}}}},

    // Searches and mini-games, on a record.
    {{"_hidden_object_"}, 53.624, {kSearch[0], {Bars(kDrawers, 0, 8), kSearch[1].band}}},

    // The town that nobody remembers.
    {{"_detective_"}, 55.942, {{kFootsteps, kDetective}}},
    {{"_track1_"},
     140.2,
     {Opening(kFootsteps),
      {kFootsteps, {{kCelesta, Sing}, {kPluckedBass, Bass, 0.5}, kPad}},
      {kKeepsakes, {{kClarinet, Sing, 1, 0, 0.1}, {kCelesta, Second, 0.5, 0, -0.2}, kPad}},
      {Bars(kFootsteps, 4, 20), kDetective}}},
    {{"_track2_"},
     148,
     {Opening(kKeepsakes),
      {kKeepsakes, kBells},
      {Bars(kLullaby, 0, 15), kBoat},
      {kKeepsakes, kWarmth + Band{{kHarp, Sing}, {kCelesta, Second, 0.5, 0, 0.3}}}}},

    // The day that never ends.
    {{"_track3_"},
     149,
     {Opening(kCarousel),
      {kCarousel, kFair},
      {kCarousel, kTwoBoxes + Band{kPad}},
      {kCarousel, {{kClarinet, Sing}, {kReedOrgan, Answer, 0.3, 0, -0.3}, {kPluckedBass, Bass, 0.6}, kPad}}}},
    {{"_track4_"},
     145.8,
     {Opening(kLamps),
      {kLamps, {{kMusicBox, Sing}, kPad}},
      {Bars(kCarousel, 16, 8), kWarmth + Band{{kMusicBox, Sing}, kRipples}},
      {Bars(kCarousel, 0, 8), {{kReedOrgan, Sing, 0.9}, kRipples, kPad}},
      {kLamps, kFair},
      {Bars(kLullaby, 8, 8), kBoat},
      {kLamps, {{kMusicBox, Sing}, {kReedOrgan, Hold, 0.3, 0, 0.4}}}}},

    // The last birthday.
    {{"_mystical_"}, 67.361, {{kWorkshop, kLight}}},
    {{"_track5_"},
     133.3,
     {Opening(kWorkshop),
      {kWorkshop, kLight},
      {kWorkshop, kWarmth + Band{{kCelesta, Sing}, {kGlassHarmonica, Second, 0.5}}}}},
    {{"_track6_"},
     143.8,
     {Opening(kBirthday),
      {kBirthday, {{kHarp, Sing}, kRipples}},
      {kBirthday, kWarmth + Band{{kClarinet, Sing, 1, 0, 0.1}, kRipples}},
      {kBirthday, kTwoBoxes + Band{kPad, {kClarinet, Second, 0.5, 0, 0.3}}}}},

    // The third cup.
    {{"_track7_"},
     148,
     {Opening(kThirdCup),
      {kThirdCup, kBoat},
      {Bars(kThirdCup, 0, 15), kWarmth + kBells},  // its last note is the first of the next verse
      {kThirdCup, {{kClarinet, Sing, 1, 0, 0.1}, kRipples, {kCello, Bass, 0.6, 0, 0.3}}}}},
    {{"_track8_"},
     145,
     {Opening(kLullaby),
      {kLullaby, kGlasses + Band{{kCello, Bass, 0.6, 0, 0.3}, kRipples}},
      {Bars(kThirdCup, 0, 12), kTwoBoxes + Band{kPad}},
      {kLullaby, kWarmth + Band{{kHarp, Sing}, {kCelesta, Second, 0.4, 0, 0.5}}}}},

    // The first steps into a room.
    {{"_first_appear_1_"}, 23, {{kSnow, kWarmth + kBells}}},
    {{"_first_appear_2_"}, 24, {{kDoll, kWarmth + kGlasses + Band{kRipples}}}},
    // What cannot be explained.
    {{"_mystic_1_"},
     72,
     {{kDoll, kGlasses + Band{kPad}}, {Bars(kWorkshop, 4, 16), kLight}, {kDoll, {{kMusicBox, Sing}, kPad}}}},
    {{"_mystic_2_"}, 62, {{kDoll, kBoat}, {kSnow, {{kMusicBox, Sing}, kPad}}, {kDoll, kLight}}},
    {{"_tension_"},
     57,
     {{Bars(kThreads, 0, 8), {{kCello, Sing, 1, -1, 0.2}, kPulse, kPad}},
      {Bars(kThreads, 8, 8), {{kClarinet, Sing, 1, 0, 0.1}, {kCello, Second, 0.6, 0, 0.3}, kPulse, kPad}},
      {Bars(kThreads, 16, 8),
       {{kClarinet, Sing, 1, 0, 0.1}, {kCello, Sing, 0.9, -1, 0.2}, kPulse, kDrum, kPad}}}},
    {{"_fight_"}, 58.25, {{kDuel, kFight + Band{{kViolin, Sing, 1, 0, 0.2}, {kCello, Second, 0.7}}}}},
};

bool IsMeant(const Piece& piece, const std::string& name) {
  return std::any_of(piece.names.begin(), piece.names.end(),
                     [&](const std::string& part) { return name.find(part) != name.npos; });
}

}  // namespace

std::optional<Piece> FindPiece(const std::string& path, int chapter) {
  const std::string name = '_' + path.substr(path.rfind('/') + 1) + '_';
  if (name.find("_mg_ho_") != name.npos) {
    Piece search{{}, kSearchSeconds, kSearch};
    std::rotate(search.verses.begin(), search.verses.begin() + chapter % std::ssize(kSearch),
                search.verses.end());
    return search;
  }
  for (const Piece& piece : kPieces) {
    if (IsMeant(piece, name)) return piece;
  }
  if (!name.ends_with("_mus_")) return std::nullopt;  // what is spoken in the films has their names, too
  const auto film = std::find_if(Films().begin(), Films().end(),
                                 [&name](const Piece& piece) { return IsMeant(piece, name); });
  return film == Films().end() ? std::nullopt : std::optional(*film);
}

std::unique_ptr<SoundStream> PlayMusic(const std::string& path, bool loop, int chapter) {
  const std::optional<Piece> piece = FindPiece(path, chapter);
  return piece ? PlayVerses(piece->verses, piece->seconds, loop) : nullptr;
}

}  // namespace sounds
