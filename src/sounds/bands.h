#pragma once
#include <optional>

#include "sounds/band.h"
#include "sounds/instruments.h"

namespace sounds {

// Who plays together. A melody is as loud as can be; what goes with it stays below.
using Band = std::vector<Player>;
inline Band operator+(Band band, const Band& more) {
  for (const Player& player : more) band.push_back(player);
  return band;
}

inline const Player kRipples{kHarp, Roll, 0.3, 0, -0.4}, kPad{kStrings, Hold, 0.4, 0, 0.2},
    kPulse{kPluckedBass, Drive, 0.45, 0, -0.2}, kDrum{kTimpani, Strike, 0.5};
inline const Band kTwoBoxes{{kMusicBox, Sing}, {kMusicBox, Roll, 0.3, 0, -0.3}};
inline const Band kWarmth{kPad, {kCello, Bass, 0.6, 0, 0.3}};
inline const Band kBells{{kCelesta, Sing, 1, 0, 0.1}, kRipples};
inline const Band kDetective{
    {kClarinet, Sing, 1, 0, 0.1}, {kPluckedBass, Walk, 0.5, 0, -0.2}, {kCelesta, Answer, 0.25, 0, 0.5}};
inline const Band kFair{
    {kReedOrgan, Sing, 1, 0, 0.1}, {kReedOrgan, Answer, 0.3, 0, -0.3}, {kPluckedBass, Bass, 0.6}};
inline const Band kGlasses{{kGlassHarmonica, Sing}, {kGlassTouch, Sing, 0.5}};
inline const Band kLight = kGlasses + Band{kRipples, kPad};
inline const Band kBoat{{kCello, Sing, 1, -1, 0.2}, kRipples, kPad};
inline const Band kMachine{
    {kHarp, Sing, 1, 0, 0.1}, {kPluckedBass, Bass, 0.5, 0, -0.2}, {kWoodblock, Count, 0.9, 0, 0.5}};
inline const Band kFight{kPulse, kDrum, kPad};

// A piece of music: verses one after the other, for so many seconds in all.
struct Piece {
  std::vector<std::string> names;  // any of them in a path means it
  double seconds;
  std::vector<Verse> verses;
};

// What is played at a path, as that chapter has it: the lullaby of the main theme, and what grew out of it.
std::optional<Piece> FindPiece(const std::string& path, int chapter = 0);
// What story videos are played to: each has a few bars of its own.
const std::vector<Piece>& Films();

}  // namespace sounds
