#include "sounds/bands.h"

namespace sounds {

// They are as long as their films, but for the moment in which the last note dies away. Each grew out of the
// tune of its room.
const std::vector<Piece>& Films() {
  static const std::vector<Piece> films{
      // --- The town that nobody remembers
      // Mother pours tea, and asks for a name. Nobody answers.
      {{"_intro1_"},
       9.5,
       {{"F: c5 . f5 | Bb: d5 . f5 | Dm: a4 . d5 | A7/C#: e5 . . |", {{kMusicBox, Sing}, kRipples, kPad}}}},
      // The doll looks up; threads run down the stairs, and are pulled tight.
      {{"_abduction1_"},
       10.5,
       {{"Dm: a4 . . | Bb: bb4 . c#5 |", {{kMusicBox, Sing}, kPad}},
        {"Dm: f5,e5 d5,e5 f5,g5 | Gm: bb5,a5 g5,a5 bb5,a5 | A7: c#6 . . |",
         {{kMusicBox, Sing}, {kHarp, Sing, 0.6}, kPulse, kPad}}}},
      // One lamp after the other is lit.
      {{"_way1_"},
       8,
       {{"Gm: - d5 g5 | Eb: g5 . bb5 | Bb/D: f5 . d5 | F: c5 f5 a5 | Bb: bb5 . . |", kBells + kWarmth}}},
      // Costumes march. Then it is only cloth.
      {{"_monsters1_"},
       10,
       {{"Gm: g4 . bb4,a4 g4 | Gm: d5 . eb5,d5 bb4 | Cm: eb5 . g5,f5 eb5 | D7: d5 f#5 a5 - |",
         kFight + Band{{kReedOrgan, Sing}, {kReedOrgan, Sing, 0.6, -1}}},
        {"G: b5 . g5 d5 |", {{kCelesta, Sing}, kPad}}}},
      // A woman of light turns in the lens.
      {{"_alice1_"}, 9, {{"Em: b4 . e5 | Cmaj/E: g5 . b5 | G/B: d5 . g5 | A: e5 . . |", kLight}}},
      // The lullaby's two voices: a sister, a daughter.
      {{"_outro1_"},
       10,
       {{"Dm: a4 . d5 | Gm/Bb: g5 . f5 | F/C: a5 . f5 | Bb: d5 . f5 | A: e5 . . |",
         kWarmth + Band{{kMusicBox, Sing}, {kViolin, Second, 0.8, 0, -0.2}}}}},

      // --- The day that never ends
      // A wall opens like a curtain, and there is a day behind it.
      {{"_memories2_"},
       9,
       {{"F: c5 . f5 | C/E: e5 . c5 | Dm: f5 . a5 | G7: b5 . g5 | C: c6 . . |",
         kBells + Band{kPad, {kReedOrgan, Hold, 0.3, 0, 0.4}}}}},
      // Two small chairs are dusted for guests who won't know whose they are.
      {{"_peeping2_"},
       8,
       {{"Cm: g5 . eb5 | Cm: c5 . eb5 | G7: f5 . d5 | Ab: eb5 . . |",
         {{kClarinet, Sing, 1, 0, 0.1},
          {kPluckedBass, Bass, 0.6, 0, -0.2},
          {kCelesta, Answer, 0.3, 0, 0.4}}}}},
      // A doll bows, and is not recognised.
      {{"_represent2_"},
       8,
       {{"C: g5 . e5 | C: c5 . e5 | F: a5 . c6 | Fm: ab5 . . |",
         kTwoBoxes + Band{{kReedOrgan, Hold, 0.4, 0, 0.3}}}}},
      // Somebody stops in the middle of a word.
      {{"_puppeteer2_"},
       9,
       {{"Cm: g4 . c5 . | Cm: eb5 . d5 c5 | Ab: c5 . eb5 ab5 | G: g5 - - - |",
         kFight + Band{{kViolin, Sing, 1, 0, 0.2}}}}},
      // The two sisters of the waltz, until one of them is porcelain.
      {{"_transformation2_"},
       9,
       {{"Am: e5 . c5 | F: a5 . f5 |", kWarmth + Band{{kClarinet, Sing}, {kViolin, Second, 0.8}}},
        {"Dm: f5 e5 d5 | A: c#5 . . |", kGlasses + Band{kPad}}}},
      // The walls fold, the floor goes, and reeds are green.
      {{"_outro2_"},
       10,
       {{"Dm: f5 . e5 | Dm/C: d5 . c5 | Gm: bb4 . g4 | A7: a4,g4 f4,e4 c#4 | D: f#4 . . |",
         kBells + kWarmth}}},

      // --- The last birthday
      // Hundreds of small mouths whisper names.
      {{"_glowing3_"},
       8,
       {{"Em: b4 . e5 | Em: g5 . b5 | C: g5 . e5 | B7/D#: f#5 . . |",
         kGlasses + Band{{kVoice, Hold, 0.4}, {kGlassTouch, Roll, 0.3, 1, 0.4}}}}},
      // The light remembers being a woman.
      {{"_restoration3_"},
       9,
       {{"C: e5 . g5 | D: a5 . f#5 | G: g5 . b5 | B7: a5 . f#5 | E: g#5 . . |", kLight + kWarmth}}},
      // Two girls grow up, and a toy box is closed.
      {{"_larspast3_"},
       10,
       {{"D: a4 . d5 | A/C#: f#5 . e5 | Bm: f#5 . a5 |", kTwoBoxes + kWarmth},
        {"Gm/Bb: bb5 . g5 | A7: e5 . . |", {{kMusicBox, Sing}, kPad}}}},
      // The end of the story. The birthday comes to rest as the names go home. Alice puts out the kiln, a
      // chair stands empty; five notes are left, and one that goes on under them. Then there is a music box
      // at home.
      {{"_outro3_"},
       77.5,
       {{kBirthday, kWarmth + kBells},
        {"D: - f#5 . | G/D: b5 . . | D: a5 . . | G/D: g5 . . | D: f#5 . . | D: - - - | D: - - - |",
         {{kGlassTouch, Sing, 0.5}, {kStrings, Hold, 0.22, 0, 0.2}}},
        {kLamps, kTwoBoxes}}},

      // --- The third cup
      // A poster without a stamp, and a boat.
      {{"_intro4_"}, 9, {{Bars(kThirdCup, 0, 4), kBoat}}},
      // Masks step out of the walls without a sound.
      {{"_assault4_"},
       7,
       {{"Bm: - - f#4 - | Bm: - g4 - f#4 | Em: - b4 - c5 | F#7: a#4 . . - |",
         {{kClarinet, Sing, 1, 0, 0.1}, kPulse, {kTimpani, Strike, 0.3}, kPad}}}},
      // Somebody lets go of a string.
      {{"_intervention4_"},
       9,
       {{"Bm: f#5 g5 f#5 d5 | Em: g5 a5 g5 e5 |", kFight + Band{{kViolin, Sing, 1, 0, 0.2}}},
        {"F#: a#5 . - - | D: f#5 . d5 . |", {{kCelesta, Sing}, {kGlassTouch, Sing, 0.4}, kPad}}}},
      // The steps go on long after the building has ended.
      {{"_catacombs4_"},
       8,
       {{"Bm: f#5 e5 d5 | G: b4 a4 g4 | Em: g4 f#4 e4 | F#: c#4 . . |",
         {{kHarp, Sing}, kPad, {kCello, Bass, 0.7}}}}},
      // One thread after the other snaps.
      {{"_cancellation4_"},
       9,
       {{"Bm: b5 - - | G: a5 - - | Em: g5 - - | F#7: e5 - c#5 | Bm: d5 . . |",
         {{kHarp, Sing}, {kPluckedBass, Sing, 0.6, -2}, kPad}}}},
      // Corridors move to match a map.
      {{"_change4_"},
       9,
       {{"Bm: f#5,b5 f#5,d5 f#5 . | G/B: d5,g5 d5,b4 d5 . | Em/G: e5,g5 e5,b4 g5 . | F#: f#5 a#5 c#6 . |",
         kMachine + Band{{kReedOrgan, Hold, 0.4, 0, -0.4}}}}},
      // Lightning, and eight signs.
      {{"_xray4_"},
       9,
       {{"Bm: b4 . d5 . | G/B: g5 . f#5 . | Em/G: e5 . g5 . | A/C#: a5 . c#6 . | D: d6 . . . |",
         kBells + Band{{kGlassTouch, Sing, 0.6}, kPad}}}},
      // The house turns like a stage, and comes round to where it was.
      {{"_through4_"},
       8,
       {{"Bm: d5 . f#5 | G: b5 . g5 | Eb: g5 . eb5 | B: d#5 . . |", kFair + Band{kRipples}}}},
      // Strings slide out of a hand. People wake, and take off their faces; then the lake, and the third cup.
      {{"_outro4_"},
       63.5,
       {{Bars(kThirdCup, 0, 4), kGlasses + Band{{kCello, Bass, 0.6, 0, 0.3}, kPad}},
        {kLamps, kBells + Band{kPad}},
        {Bars(kThirdCup, 8, 4), kBoat},
        {kLamps, kTwoBoxes + kWarmth}}},

      // Over the years, and back.
      {{"_time_travel_"}, 5, {{"Em: b4 e5 g5 | C: e5 g5 c6 | E: b5 . . |", kLight}}},
      // What nobody has written for yet.
      {{"_mus_"}, 9, {{kDoll, kBoat}}},
  };
  return films;
}

}  // namespace sounds
