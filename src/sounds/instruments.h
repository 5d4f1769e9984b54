#pragma once
#include "sounds/orchestra.h"

namespace sounds {

// What the sound font has: bank, preset, what makes it as loud as the others, how long it rings on, and where
// it was recorded louder or softer than elsewhere.

inline constexpr Instrument::Step kHarpSteps[] = {{0, 2},    {47, 4},    {60, 7},  {63, 3},  {69, 6},
                                                  {72, 1.5}, {76, -2.5}, {82, -8}, {86, -9}, {89, -10}};
inline constexpr Instrument::Step kPizzicatoSteps[] = {{0, -0.5}, {49, 1.5}, {53, 0}, {60, 1}, {64, -1}};
inline constexpr Instrument::Step kTimpaniSteps[] = {{0, 3}, {43, -1}, {50, -3}};
inline constexpr Instrument::Step kCelloSteps[] = {{0, 0.5},  {39, -2}, {45, -0.5}, {49, 1},   {53, -0.5},
                                                   {61, 2.5}, {66, 1},  {70, -0.5}, {73, -2.5}};
inline constexpr Instrument::Step kGlassSteps[] = {{0, 0}, {62, 1.5}, {68, 4.5}, {70, -0.5}};

// --- Plucked or struck
inline constexpr Instrument kMusicBox{0, 10, 1, 2.5};
inline constexpr Instrument kCelesta{0, 8, 0.5, 1.2};
inline constexpr Instrument kHarp{0, 46, 0.58, 1.5, kHarpSteps};
inline constexpr Instrument kPluckedBass{0, 45, 0.6, 0.5, kPizzicatoSteps};
inline constexpr Instrument kPiano{0, 2, 0.67, 0.5};
inline constexpr Instrument kChurchBell{8, 14, 0.33, 4};
inline constexpr Instrument kTimpani{0, 47, 0.25, 1, kTimpaniSteps};
inline constexpr Instrument kWoodblock{0, 115, 0.37, 0.3};
inline constexpr Instrument kCastanets{8, 115, 0.43, 0.1};

// --- Bowed or blown: a note reaches a little into the next
inline constexpr Instrument kStrings{17, 49, 0.13, 0.15};
inline constexpr Instrument kViolin{17, 40, 0.19, 0.03};
inline constexpr Instrument kCello{17, 42, 0.125, 0.05, kCelloSteps};
inline constexpr Instrument kClarinet{17, 71, 0.175, 0.02};
inline constexpr Instrument kHorn{17, 60, 0.17, 0.02};
inline constexpr Instrument kGlassTouch{17, 92, 0.3, 0,
                                        kGlassSteps};  // it begins like a glass harmonica, and dies away
inline constexpr Instrument kGlassHarmonica{17, 91, 0.13, 0.1};
inline constexpr Instrument kReedOrgan{17, 20, 0.21, 0.05};
inline constexpr Instrument kVoice{17, 53, 0.25, 0.1};

// --- Out of doors
inline constexpr Instrument kSeashore{0, 122, 0.1, 2};
inline constexpr Instrument kBird{0, 123, 0.1, 0.5};

}  // namespace sounds
