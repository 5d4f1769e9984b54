/*
 * Checks music, ambience, effects and volumes by what the game asks of its audio, then the made
 * sounds themselves. RecordingAudio takes the place of the app's audio and turns calls into lines
 * such as "loop a 1.0", the last number being the fade. Heard() hands the lines over and empties
 * the list, so a check sees what came since the one before. The tests at the end need no game:
 * they read samples from a SoundMaker and compare them round by round.
 */
#include <map>

#include "quiet_audio.h"
#include "runtime/json.h"
#include "shell/menu_ways.h"
#include "small_game.h"
#include "sounds/sounds.h"

// Plays nothing and writes down what it was asked for.
class RecordingAudio : public QuietAudio {
 public:
  explicit RecordingAudio(std::vector<std::string>& lines) : lines_(lines) {}

  bool HasDevice() const override { return has_device; }
  void Play(AudioOutput, const std::string& path, bool loop, double fade) override {
    lines_.push_back((loop ? "loop " : "play ") + path + Seconds(fade));
  }
  void Stop(const std::string& path, double fade) override {
    lines_.push_back("stop " + path + Seconds(fade));
  }
  double Volume(AudioOutput output) const override { return volumes.at(output); }
  void SetVolume(AudioOutput output, double volume) override { volumes[output] = volume; }

  bool has_device = true;
  std::map<AudioOutput, double> volumes;

 private:
  static std::string Seconds(double fade) {
    char text[16];
    std::snprintf(text, sizeof text, " %.1f", fade);
    return text;
  }
  std::vector<std::string>& lines_;
};

class SoundTest : public SmallGameTest {
 protected:
  void SetUp() override {
    Begin();
    // Put in after Begin(), so the sounds of the opening aren't in the list. The app owns it;
    // `audio` is just a way to reach its fields.
    auto made = std::make_unique<RecordingAudio>(lines);
    audio = made.get();
    app->audio = std::move(made);
  }
  void TearDown() override { app->audio = MakeSilentAudio(); }  // the game falls silent after `lines` is gone
  Sound& sound() { return game().story.sound; }
  // What was asked for since the last time.
  Lines Heard() { return std::exchange(lines, {}); }
  // The ambient track that is on; 0 for none.
  int Track() {
    const Lines on = sound().GetAudio("mus_env");
    // Reads the digit behind the prefix, so mus_env/aud_track3_mus_env gives 3. Numbers of two
    // digits would be cut short.
    return on.empty() ? 0 : on.front().at(std::string("mus_env/aud_track").size()) - '0';
  }

  Lines lines;
  RecordingAudio* audio = nullptr;
};

TEST_F(SoundTest, ARoomsAmbienceRunsOnWithoutABreak) {
  sound().PlayAudio("env", "a", true);
  sound().PlayAudio("env", "b", true, 5);
  sound().PlayAudio("env", "c_mus", true);
  EXPECT_EQ(Heard(), (Lines{"loop a 1.0", "loop b 1.0", "loop c_mus 1.0"}));
  // Spares "a" by its name and c_mus as well, so just b is stopped; asking for "a" again while it
  // runs adds nothing.
  sound().StopAllEnv("a", true);
  sound().PlayAudio("env", "a", true);
  EXPECT_EQ(Heard(), Lines{"stop b 1.0"});

  // A video silences everything and puts it back.
  const Lines before = sound().GetCurrentEnv();
  sound().StopAllEnv();
  EXPECT_EQ(sound().GetCurrentEnv(), Lines{});
  sound().PlayAudio("env", "b", true);
  Heard();
  sound().EnvPlay(before, 2);
  EXPECT_EQ(Heard(), (Lines{"stop b 2.0", "loop a 2.0", "loop c_mus 2.0"}));
  EXPECT_EQ(sound().GetCurrentEnv(), before);
}

TEST_F(SoundTest, OnlyTheMainThemeSharesTheStage) {
  sound().PlayAudio("mus", "story", true);
  sound().PlayAudio("mus", "audio/aud_maintheme_mus", true);
  sound().PlayAudio("mus", "audio/aud_maintheme_mus", true);
  EXPECT_EQ(Heard(), (Lines{"loop story 0.0", "loop audio/aud_maintheme_mus 0.0"}));
  sound().PlayAudio("mus", "next");
  EXPECT_EQ(Heard(), (Lines{"stop story 0.5", "stop audio/aud_maintheme_mus 0.5", "play next 0.0"}));
}

TEST_F(SoundTest, AmbientMusicComesBackAfterAPieceOfItsOwn) {
  sound().PlayMusEnv(3);
  sound().PlayAudio("mus", "story", false, 0, 26);
  EXPECT_EQ(Heard(), (Lines{"play audio/mus_env/aud_track3_mus_env 0.0",
                            "stop audio/mus_env/aud_track3_mus_env 2.0", "play story 0.0"}));
  // The piece is said to last 26 seconds: at 25.9 nothing may happen, at 26.1 the ambient track is
  // back.
  Run(25.9);
  EXPECT_EQ(Heard(), Lines{});
  Run(0.2);
  EXPECT_NE(Track(), 0);
  EXPECT_EQ(Heard().size(), 1u);
  Run(150);
  EXPECT_EQ(Heard().size(), 2u) << "the next track has taken over";

  sound().PlayAudio("mus", "story", false, 0, 26);
  // Starting a track by hand settles the return that was due after 26 seconds; otherwise a second
  // start would be heard.
  sound().PlayMusEnv(5);
  Heard();
  Run(30);
  EXPECT_EQ(Heard(), Lines{}) << "it is back already";
  sound().StopMusEnv();
  Run(200);
  EXPECT_EQ(Track(), 0);

  audio->has_device = false;
  sound().PlayMusEnv();
  EXPECT_EQ(Track(), 0);
}

TEST_F(SoundTest, AllTracksTakeTurnsButForThoseThatAreLocked) {
  std::set<int> heard;
  for (int i = 0; i < 100; ++i) {
    const int last = Track();
    sound().PlayMusEnv();
    ASSERT_NE(Track(), last);
    heard.insert(Track());
  }
  EXPECT_EQ(heard, (std::set{1, 2, 3, 4, 5, 6, 7, 8}));
  // Locks are counted. Track 1 is locked twice, so one unlocking leaves it locked and the second
  // frees it, after which it starts by itself within 150 seconds.
  sound().LockMusEnv({1, 2, 3, 4, 5, 6, 7, 8, 1});
  sound().UnLockMusEnv({1});
  sound().PlayMusEnv();
  EXPECT_EQ(Track(), 0) << "nothing is left to play";
  sound().UnLockMusEnv({1});
  Run(150.1);
  EXPECT_EQ(Track(), 1);
  sound().PlayMusEnv();
  EXPECT_EQ(Track(), 1) << "the same again rather than none";
}

TEST_F(SoundTest, TheVoiceStandsOut) {
  using Volumes = std::map<AudioOutput, double>;
  const auto volumes = [](double voice, double soundtrack, double ambience) {
    return Volumes{{AudioOutput::Voice, voice},
                   {AudioOutput::Soundtrack, soundtrack},
                   {AudioOutput::Ambience, ambience}};
  };
  // What happens depends on the soundtrack: from 0.8 it drops to 0.2, from 0.5 to 0.3, and at 0.1
  // nothing changes. An ambience of 1 comes down to 0.6 in the first row; 0.5 stays in the second
  // and rises to 0.6 in the third.
  const struct {
    Volumes before, during;
  } cases[] = {
      {volumes(1, 0.8, 1), volumes(0.7, 0.2, 0.6)},
      {volumes(1, 0.8, 0.5), volumes(0.7, 0.2, 0.5)},
      {volumes(1, 0.5, 0.5), volumes(0.8, 0.3, 0.6)},
      {volumes(1, 0.1, 1), volumes(1, 0.1, 1)},
  };
  for (const auto& test : cases) {
    audio->volumes = test.before;
    sound().VolumeFadingOn();
    EXPECT_EQ(audio->volumes, test.during);
    sound().VolumeFadingOff();
    EXPECT_EQ(audio->volumes, test.before);
  }
  sound().VolumeFadingOff();
  EXPECT_EQ(audio->volumes, cases[3].before) << "it never silences a player who asked for nothing";
}

TEST_F(SoundTest, EffectsAreFoundByTheirNames) {
  // A bare name is looked up among the effects of the running chapter, one with "audio/" is taken
  // as it is, and the one from level2 isn't heard here.
  sound().Effect("aud_use_keyg1");
  sound().Effect("audio/aud_click");
  sound().Effect("level2/aud_use_hose2");
  EXPECT_EQ(Heard(), (Lines{"play audio/level1/sfx/aud_use_keyg1 0.0", "play audio/aud_click 0.0"}));
}

class ComingBackTest : public GameTest {
 protected:
  // Did an ambient track begin since the last time?
  bool HearsTrack() {
    const std::vector<std::string> lines = std::exchange(lines_, {});
    return std::any_of(lines.begin(), lines.end(),
                       [](const std::string& line) { return line.starts_with("play audio/mus_env/"); });
  }
  void ContinueIn(const std::string& chapter) {
    app->AskForChapter(chapter);
    app->SwitchIfAsked();
    Run(3);
  }
  std::vector<std::string> lines_;
};

TEST_F(ComingBackTest, TheMusicOfTheStoryGoesOn) {
  Start();
  Run(3);
  // The recorder writes to a member of this test, so the app's own audio is kept aside and swapped
  // back at the end. The checks in between are EXPECTs, which don't leave the test before that.
  std::unique_ptr<Audio> other = std::exchange(app->audio, std::make_unique<RecordingAudio>(lines_));
  ContinueIn("level1");
  EXPECT_TRUE(HearsTrack()) << "after Continue";
  GotoCredits(game());
  Run(3);
  EXPECT_FALSE(HearsTrack()) << "the credits have music of their own";
  game().modules["rm_credits"].back();
  Run(3);
  EXPECT_TRUE(HearsTrack()) << "after a look at the credits";

  const auto look_at_gallery = [this] {
    GotoGallery(game(), "collectibles");
    Run(3);
    game().modules["rm_collectibles"].back();
    Run(3);
  };
  look_at_gallery();
  EXPECT_FALSE(HearsTrack()) << "that one is still playing";
  // The piece would last 60 seconds and the visit takes six, so a track heard afterwards was
  // started because the gallery broke the piece off.
  game().story.sound.PlayAudio("mus", "story", false, 0, 60);
  look_at_gallery();
  EXPECT_TRUE(HearsTrack()) << "after a gallery that broke off a piece of the story";

  // Twice each: once coming from elsewhere, once from the same chapter.
  for (const char* silent : {"levelrpl", "levelrpl", "levelexp", "levelexp"}) {
    ContinueIn(silent);
    EXPECT_FALSE(HearsTrack()) << silent;
  }
  app->audio.swap(other);
}

TEST(SoundsTest, PlacesGoRoundWithoutAClick) {
  const std::string chapter = "audio/level1/env/aud_";
  const std::string loops[] = {
      chapter + "attic1_env",          chapter + "street1_env",       chapter + "theaterhall1_env",
      chapter + "museum1_env",         chapter + "featshall1_env",    chapter + "mysteryroom1_env",
      chapter + "zz_cashier1_env",     chapter + "zz_statue1_env",    chapter + "rm_mysteryroom1_water_env",
      chapter + "zz_magicmirror1_env", chapter + "somewhereelse_env", "audio/aud_rm_menu_env",
  };
  const std::unique_ptr<SoundMaker> sounds = MakeSounds();
  for (const std::string& path : loops) {
    SCOPED_TRACE(path);
    // Two samples make one moment, one for each channel in turn. A round is 16 seconds and kNear a
    // fiftieth of a second.
    constexpr std::size_t kRound = 16 * kSampleRate * 2, kNear = kSampleRate / 50 * 2;
    const std::unique_ptr<SoundStream> place = sounds->Play(AudioOutput::Ambience, path, true);
    ASSERT_TRUE(place);
    Samples heard(2 * kRound);
    ASSERT_EQ(place->Read(heard.data(), heard.size()), heard.size());
    const auto [lowest, highest] = std::minmax_element(heard.begin(), heard.end());
    EXPECT_GT(*highest, 500) << "it can hardly be heard";
    EXPECT_LT(std::max(-*lowest, int(*highest)), 32767 / 4) << "too loud to be mixed with others";

    // The step into the next round is one like those before and after it.
    const auto step = [&heard](std::size_t to) { return std::abs(heard[to] - heard[to - 2]); };
    int largest = 0;
    // Starts at 2 to leave out the two samples at the seam, kRound and kRound + 1, one for each
    // channel; they are what the largest step nearby is held against.
    for (std::size_t i = 2; i < kNear; ++i) largest = std::max({largest, step(kRound - i), step(kRound + i)});
    EXPECT_LE(step(kRound), largest);
    EXPECT_LE(step(kRound + 1), largest);
  }
}

// A bell that tolls in every round is a clock.
TEST(SoundsTest, WhatCallsLeavesOutSomeRounds) {
  // The maker is gone at the end of this statement, so the stream has to work without it.
  const auto street = MakeSounds()->Play(AudioOutput::Ambience, "audio/level1/env/aud_street1_env", true);
  std::vector<Samples> rounds(4, Samples(16 * kSampleRate * 2));
  for (Samples& round : rounds) street->Read(round.data(), round.size());
  // Rounds 0 and 3 are alike and so are 1 and 2, so whatever else sounds in them has to repeat to
  // the sample.
  EXPECT_NE(rounds[0], rounds[1]);
  EXPECT_EQ(rounds[1], rounds[2]);
  EXPECT_EQ(rounds[0], rounds[3]);
}
