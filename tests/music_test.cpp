/*
 * Checks the music from sheet text to finished sound. One test reads a tune into timed notes and
 * compares start, length and pitch. Others play verses or named pieces as a stream, read samples
 * from it and judge them by loudness, length or difference. The rest compares the tunes that
 * pieces sing, without playing them, so that neighbours in the running order do not repeat each
 * other. A stream moves on with every read, so successive reads hear successive stretches of the
 * same music.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "sounds/bands.h"
#include "sounds/concert.h"
#include "sounds/instruments.h"
#include "sounds/sounds.h"

namespace sounds {

TEST(MusicTest, ASheetTellsWhatIsPlayedWhen) {
  // A space parts the beats and a comma halves one: d5 and e5 share beat 2 and start at 2 and 2.5.
  // A dot prolongs the note before it, also for half a beat, so c#5 starts at 4 and lasts 1.5. The
  // dash is a silent beat: nothing starts at 3, and e5 is not drawn out over it.
  const Tune tune = ReadTune("Dm: a4 . d5,e5 | A7/C#: - c#5 .,bb4 |");
  EXPECT_EQ(tune.beats, 6);
  ASSERT_EQ(tune.bars.size(), 2u);
  // The remainder by 12 drops the octave: 1 is C#, the note after the slash, and not the root A.
  EXPECT_EQ(tune.bars[1].chord.bass % 12, 1);
  EXPECT_EQ(tune.bars[1].chord.voices.size(), 4u);
  std::vector<std::array<double, 3>> notes;
  for (const Note& note : tune.melody) notes.push_back({note.at, note.beats, double(note.pitch)});
  EXPECT_EQ(notes, (std::vector<std::array<double, 3>>{
                       {0, 2, 69}, {2, 0.5, 74}, {2.5, 0.5, 76}, {4, 1.5, 73}, {5.5, 0.5, 70}}));
}

// How loud parts of a piece are, in decibels; each is that long.
static std::vector<double> Loudness(SoundStream& music, double seconds, int parts) {
  std::vector<double> loudness;
  // Two samples per moment, left and right. The buffer is used again for each part, so the parts
  // follow one another in the music without a gap.
  Samples samples(std::size_t(seconds * kSampleRate) * 2);
  for (int i = 0; i < parts; ++i) {
    EXPECT_EQ(music.Read(samples.data(), samples.size()), samples.size());
    double power = 0;
    for (const double sample : samples) power += sample * sample;
    // Mean square against full scale: a steady level of 3276.8, a tenth of 32768, gives -20 dB.
    // The tiny addend keeps the logarithm finite, so that pure silence comes out as -120.
    loudness.push_back(10 * std::log10(power / double(samples.size()) / (32768.0 * 32768) + 1e-12));
  }
  return loudness;
}

TEST(MusicTest, ALoopGoesRoundWithoutAHole) {
  const std::vector<Verse> verses{{"Dm: d4 . f4 . | A: e4 . c#4 . |", {{kStrings, Sing}, {kStrings, Hold}}}};
  const auto music = PlayVerses(verses, 2, true);
  const std::vector<double> loudness = Loudness(*music, 0.1, 60);
  // The first two seconds are left out, as they have no earlier round to sound on into them. The
  // loop below starts at 40 for the same reason: its earliest comparison is with part 20.
  for (int i = 20; i < 60; ++i) {
    EXPECT_GT(loudness[i], -40) << "a hole after " << i / 10.0 << " seconds";
  }
  for (int i = 40; i < 60; ++i)
    EXPECT_NEAR(loudness[i], loudness[i - 20], 1.5) << "each round is like the last";
}

TEST(MusicTest, APieceEndsWhenItsLastNoteHasDiedAway) {
  const auto music = PlayVerses({{"Dm: d4 . . |", {{kHarp, Sing}}}}, 1, false);
  Samples samples(10 * kSampleRate * 2);
  // Ten seconds are asked for, and Read tells how many samples the piece really gave. Without the
  // cut the untouched zeros behind it would pass for a quiet end.
  samples.resize(music->Read(samples.data(), samples.size()));
  EXPECT_LT(samples.size(), std::size_t(6 * kSampleRate * 2));
  EXPECT_GT(*std::max_element(samples.begin(), samples.end()), 500);
  // The last samples must be close to zero, or the end would be heard as a click.
  for (std::size_t i = samples.size() - 1000; i < samples.size(); ++i) ASSERT_LT(std::abs(samples[i]), 20);
}

// They take turns: nobody should have to reach for the volume, or wonder whether there is music.
TEST(MusicTest, AllPiecesAreAboutAsLoud) {
  const std::unique_ptr<SoundMaker> maker = MakeSounds();
  for (const std::string name :
       {"vid_preintro", "maintheme", "mg_ho_1", "mystical", "fight_or_danger_loop", "track1", "track3",
        "track6", "track7", "first_appear_1", "tension", "vid_street1"}) {
    const auto music = maker->Play(AudioOutput::Soundtrack, "audio/aud_" + name + "_mus", true);
    ASSERT_TRUE(music) << name;
    const bool is_track = name.starts_with("track");  // they begin softly
    // Only the last part counts: seconds 8 to 16 of a track, the first 5 seconds of any other
    // piece. Anything from -33 to -21 dB passes.
    EXPECT_NEAR(Loudness(*music, is_track ? 8 : 5, is_track ? 2 : 1).back(), -27, 6) << name;
  }
  EXPECT_TRUE(maker->Play(AudioOutput::Voice, "levels/common/ad_temp_voc", true)) << "to try a volume by";
  for (const char* other :
       {"audio/aud_click", "audio/level1/env/aud_museum1_env", "audio/level1/sfx/aud_rm_museum1_open_cell",
        "audio/level1/voc/aud_vid_mysteryroom1_alice1_voc"}) {
    // Clicks, surroundings, effects and spoken lines have no music to give, and the maker answers
    // with an empty pointer.
    EXPECT_FALSE(maker->Play(AudioOutput::Effects, other, false)) << other;
  }
}

// Tracks come at random, after anything that the story plays, and may have to stop for it at any time.
TEST(MusicTest, NoTrackBringsTheSameTuneAgain) {
  // Lists the tunes that a piece sings, in the order of its verses. Verses in which no player has
  // the Sing role are passed over. The callers take front and back of the list, so each piece
  // named here needs at least one sung verse.
  const auto tunes = [](const std::string& name) {
    const Piece piece = FindPiece("audio/aud_" + name + "_mus").value();
    std::vector<std::string> sung;
    for (const Verse& verse : piece.verses) {
      const bool is_sung = std::any_of(verse.band.begin(), verse.band.end(),
                                       [](const Player& player) { return player.role == Sing; });
      for (const char* tune : {kLullaby, kLamps, kSnow, kDoll, kFootsteps, kKeepsakes, kCarousel, kWorkshop,
                               kBirthday, kThirdCup, kThreads}) {
        // A verse may sing just a stretch of a tune, so it is looked up inside the whole tunes and
        // counted under the one that contains it.
        if (is_sung && std::string(tune).find(verse.tune) != std::string::npos) sung.push_back(tune);
      }
    }
    return sung;
  };
  const std::vector<std::string> story{"first_appear_1", "first_appear_2", "mystic_1", "mystic_2", "tension"};
  for (int number = 1; number <= 8; ++number) {
    const std::string track = "track" + std::to_string(number);
    const std::vector<std::string> own = tunes(track);
    for (int other = 1; other <= 8; ++other) {
      if (other == number) continue;  // none follows itself
      EXPECT_NE(tunes("track" + std::to_string(other)).back(), own.front()) << track;
    }
    for (const std::string& piece : story) {
      EXPECT_NE(tunes(piece).back(), own.front()) << track << " after " << piece;
      // The story can break in after any verse of the track, so its opening tune must not occur
      // anywhere in the track, not just at its end.
      EXPECT_EQ(std::count(own.begin(), own.end(), tunes(piece).front()), 0) << piece << " after " << track;
    }
  }
}

// Whoever has heard the search's music for a whole chapter hears it begin in another way in the next.
TEST(MusicTest, ChaptersBeginTheirSearchesWithVersesOfTheirOwn) {
  const std::unique_ptr<SoundMaker> maker = MakeSounds();
  // Equal beginnings fall together in a set, so four entries at the end mean that no two chapters
  // begin alike.
  std::set<Samples> beginnings;
  for (int chapter = 0; chapter < 4; ++chapter) {
    maker->BeginChapter(chapter);
    const auto music = maker->Play(AudioOutput::Soundtrack, "audio/aud_mg_ho_1_mus", true);
    Samples samples(3 * kSampleRate * 2);
    music->Read(samples.data(), samples.size());
    beginnings.insert(samples);
  }
  EXPECT_EQ(beginnings.size(), 4u);
}

}  // namespace sounds
