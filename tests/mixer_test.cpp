/*
 * Checks what the mixer puts out, sample by sample, with a maker that gives one constant tone and
 * can be held back. Play returns while Make still waits at the gate, so making goes on beside the
 * test until FinishMaking opens it. Each Next takes one part out of the mixer and so moves all
 * that plays onward, also when IsHeard calls it.
 */
#include "runtime/mixer.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace {

// Two at once make 20000, which still fits into 16 bits, so a sum can be told from a single tone.
constexpr std::int16_t kLoud = 10000;
constexpr std::size_t kPart = 2048;

// Makes one even tone, as soon as it may.
class SlowMaker : public SoundMaker {
 public:
  explicit SlowMaker(std::shared_future<void> may_go_on) : may_go_on_(std::move(may_go_on)) {}
  std::unique_ptr<SoundStream> Play(AudioOutput, const std::string&, bool) override { return nullptr; }
  Samples Make(AudioOutput, const std::string& path) override {
    // Waits for the gate, however often it is called: a shared future stays ready once it is set.
    may_go_on_.wait();
    // A short sound fills exactly one part; others last 200, longer than any test that plays them
    // once.
    return Samples(path == "short" ? kPart : 200 * kPart, kLoud);
  }

 private:
  std::shared_future<void> may_go_on_;
};

class MixerTest : public testing::Test {
 protected:
  // Once in a test: a promise can't be set twice.
  void FinishMaking() { gate_.set_value(); }
  // What the device plays next.
  Samples Next() {
    Samples samples(kPart);
    mixer.Mix(samples.data(), samples.size());
    return samples;
  }
  // Is anything heard before long? A busy machine may take its time.
  bool IsHeard(int tries = 5000) {
    for (int i = 0; i < tries; ++i) {
      // The last sample, as the first ones may still be silent while the loudness rises. The part
      // that is heard is used up.
      if (Next().back() != 0) return true;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }

 private:
  // Must stand before mixer, whose initializer takes its future from it.
  std::promise<void> gate_;

 protected:
  Mixer mixer{"", std::make_unique<SlowMaker>(gate_.get_future().share())};
};

TEST_F(MixerTest, WhatIsStillBeingMadeWaitsForTheEndOfAPause) {
  mixer.Play(AudioOutput::Soundtrack, "theme", true, 0);
  mixer.Play(AudioOutput::Voice, "stopped", true, 0);
  mixer.PauseAll(true);
  mixer.Stop("stopped", 1);
  FinishMaking();
  EXPECT_FALSE(IsHeard(50));
  mixer.PauseAll(false);
  EXPECT_TRUE(IsHeard());
  // Had the stopped voice begun too, the sum would be more than one tone.
  EXPECT_EQ(Next().back(), kLoud) << "the theme, and nothing else";

  mixer.Pause(AudioOutput::Voice, true);
  EXPECT_EQ(Next().back(), kLoud) << "it is none";
  mixer.Pause(AudioOutput::Soundtrack, true);
  // Leaves out the part in which the loudness goes down.
  Next();
  EXPECT_FALSE(IsHeard(50));
  mixer.Stop("theme", 1);
  mixer.PauseAll(false);
  EXPECT_FALSE(IsHeard(50));
}

TEST_F(MixerTest, LoudnessChangesWithoutAClick) {
  FinishMaking();
  mixer.Play(AudioOutput::Ambience, "wind", true, 0.2);
  ASSERT_TRUE(IsHeard());
  // Kept from part to part and from one glide to the next, so that a jump at a seam is caught as
  // well.
  std::int16_t last = Next().back();
  const auto expect_glide = [&](int goal) {
    for (int i = 0; i < 12; ++i) {
      for (const std::int16_t sample : Next()) {
        // Less than 100 between neighbours, so the way from 0 to 10000 takes over 100 samples.
        ASSERT_LT(std::abs(sample - last), kLoud / 100);
        last = sample;
      }
    }
    EXPECT_EQ(last, goal);
  };
  expect_glide(kLoud);
  mixer.SetVolume(AudioOutput::Ambience, 0.5);
  expect_glide(kLoud / 2);
  mixer.PauseAll(true);
  expect_glide(0);
  mixer.PauseAll(false);
  expect_glide(kLoud / 2);
  // Even a stop within 0 seconds has to glide.
  mixer.Stop("wind", 0);
  expect_glide(0);
}

TEST_F(MixerTest, AShortSoundEndsAndBeginsAtOnceTheNextTime) {
  FinishMaking();
  mixer.Play(AudioOutput::Effects, "short", false, 0);
  ASSERT_TRUE(IsHeard());
  // IsHeard has used up the only part there was.
  EXPECT_EQ(Next(), Samples(kPart, 0));
  mixer.Play(AudioOutput::Effects, "short", false, 0);
  // Full from its first sample: what was made once is neither waited for nor faded in.
  EXPECT_EQ(Next(), Samples(kPart, kLoud));
  EXPECT_EQ(Next(), Samples(kPart, 0));
}

TEST_F(MixerTest, TwoThingsTakenAtOnceAreHeardOnce) {
  FinishMaking();
  const auto take = [this] { mixer.Play(AudioOutput::Effects, "take", false, 0); };
  take();
  take();
  ASSERT_TRUE(IsHeard());
  take();
  EXPECT_EQ(Next().back(), kLoud);
  // With these, seven parts have gone by since it began, enough for another to count as a new one.
  for (int i = 0; i < 5; ++i) Next();
  take();
  EXPECT_EQ(Next().back(), 2 * kLoud) << "the next thing is heard over what rings on";
}

TEST_F(MixerTest, OnlyMusicThatIsStoppedMakesRoomAtOnce) {
  // One second has kSampleRate samples for each of two channels, so this counts the parts in a
  // second, rounded down.
  constexpr int kHalf = kSampleRate * 2 / int(kPart);  // of two seconds
  FinishMaking();
  for (const auto& [output, left] :
       {std::pair{AudioOutput::Soundtrack, 0.125}, {AudioOutput::Ambience, 0.707}}) {
    mixer.Play(output, "piece", true, 0);
    ASSERT_TRUE(IsHeard());
    mixer.Stop("piece", 2);
    for (int i = 0; i < kHalf; ++i) Next();
    // Halfway, music is at 0.5 to the third power, 1250, and ambience at the root of 0.5, 7070,
    // give or take 300.
    EXPECT_NEAR(Next().back(), kLoud * left, kLoud * 0.03);
    // With the part checked above these are 2 * kHalf + 3, which is past two seconds in spite of
    // the rounding.
    for (int i = 0; i < kHalf + 2; ++i) Next();
    EXPECT_EQ(Next().back(), 0);
  }
}

}  // namespace
