#include <gtest/gtest.h>

#include <cmath>
#include <future>
#include <set>

#include "sounds/sounds.h"
#include "sounds/tunes.h"

TEST(MusicTest, ASheetTellsWhatIsPlayedWhen) {
  const Tune tune = ReadTune("Dm: a4 . d5,e5 | A7/C#: - c#5 .,bb4 |");
  EXPECT_EQ(tune.beats, 6);
  ASSERT_EQ(tune.bars.size(), 2u);
  EXPECT_EQ(tune.bars[1].chord.bass % 12, 1);
  EXPECT_EQ(tune.bars[1].chord.voices.size(), 4u);
  std::vector<std::array<double, 3>> notes;
  for (const Note& note : tune.melody) notes.push_back({note.at, note.beats, double(note.pitch)});
  EXPECT_EQ(notes, (std::vector<std::array<double, 3>>{
                       {0, 2, 69}, {2, 0.5, 74}, {2.5, 0.5, 76}, {4, 1.5, 73}, {5.5, 0.5, 70}}));
}

// The record player goes round with them.
TEST(MusicTest, ThePiecesOfThePlayerDifferAndGoRoundWithoutABreak) {
  const std::pair<const char*, double> pieces[] = {{"main_theme", 65.418},
                                                   {"hidden_object_theme", 53.624},
                                                   {"mystical", 67.361},
                                                   {"detective_calm", 55.942},
                                                   {"fight_against_evil", 58.250}};
  std::vector<std::future<Samples>> made;
  for (const auto& [name, seconds] : pieces) {
    made.push_back(std::async(std::launch::async, MakeMusic, "content/aud_" + std::string(name) + "_mus"));
  }
  std::set<Samples> different;
  for (std::size_t i = 0; i < made.size(); ++i) {
    SCOPED_TRACE(pieces[i].first);
    const Samples samples = made[i].get();
    EXPECT_NEAR(double(samples.size()) / 2 / kSampleRate, pieces[i].second, 0.001);
    // From the last sample to the first is no larger step than those before it.
    int largest = 0, peak = 0;
    for (std::size_t k = samples.size() - 2000; k < samples.size(); k += 2) {
      largest = std::max(largest, std::abs(samples[k] - samples[k - 2]));
    }
    for (const int sample : samples) peak = std::max(peak, std::abs(sample));
    EXPECT_LE(std::abs(samples.front() - samples[samples.size() - 2]), largest + 20);
    EXPECT_GT(peak, 1000);
    EXPECT_LT(peak, 32000);
    different.insert({samples.begin(), samples.begin() + kSampleRate});
  }
  EXPECT_EQ(different.size(), made.size());
}
