#include <cmath>
#include <limits>
#include <map>
#include <thread>

#include "mode_player.h"
#include "quiet_audio.h"
#include "runtime/mixer.h"
#include "sounds/sounds.h"

// Plays nothing, and knows which pieces of music would be heard now.
class MusicAudio : public QuietAudio {
 public:
  void Play(AudioOutput output, const std::string& path, bool loop, double) override {
    if (IsMusic(output, path)) on_[path] = {now_, loop};
  }
  void Stop(const std::string& path, double fade) override {
    constexpr double kShort = 1.1;
    const auto playing = on_.find(path);
    if (playing == on_.end()) return;
    const double left = Lingers(fade);
    left < kShort ? void(on_.erase(playing))
                  : void(playing->second.end = std::min(playing->second.end, now_ + left));
  }

  void Listen(double seconds, const std::string& where) {
    now_ += seconds;
    if (on_.size() < 2) return;
    std::erase_if(on_, [this](const auto& piece) {
      const auto& [path, playing] = piece;
      return now_ > playing.end || (!playing.loop && now_ - playing.start > Length(path));
    });
    if (on_.size() < 2) return;
    std::string together = where + ":";
    for (const auto& piece : on_) together += " " + piece.first;
    clashes.insert(together);
  }
  std::set<std::string> clashes;

 private:
  struct Playing {
    double start;
    bool loop;
    double end = std::numeric_limits<double>::infinity();  // it was stopped, and fades
  };

  // For how long music that is stopped can still be taken for what plays: until it is 18 decibels down.
  double Lingers(double fade) {
    const auto [found, is_new] = lingers_.insert({fade, 0});
    if (!is_new) return found->second;
    static constexpr std::int16_t kLoud = 8000, kGone = 1000;
    struct EvenMaker : SoundMaker {
      std::unique_ptr<SoundStream> Play(AudioOutput, const std::string&, bool) override { return nullptr; }
      Samples Make(AudioOutput, const std::string&) override { return Samples(kSampleRate, kLoud); }
    };
    Mixer mixer("", std::make_unique<EvenMaker>());
    Samples part(kSampleRate / 50);
    const auto heard = [&] { return mixer.Mix(part.data(), part.size()), part.back(); };
    mixer.Play(AudioOutput::Soundtrack, "tone", true, 0);
    while (heard() < kLoud) std::this_thread::yield();
    mixer.Stop("tone", fade);
    while (heard() > kGone) found->second += 0.01;
    return found->second;
  }

  // Whatever is played as an effect or where a place should sound may be music all the same.
  bool IsMusic(AudioOutput output, const std::string& path) {
    if (path == "audio/aud_main_theme_rise_menu_mus") return false;  // it leads into the theme
    return output == AudioOutput::Soundtrack || lengths_.contains(path) || Piece(path);
  }
  std::unique_ptr<SoundStream>& Piece(const std::string& path) {
    const auto [found, is_new] = pieces_.insert({path, nullptr});
    if (is_new) found->second = maker_->Play(AudioOutput::Effects, path, false);
    return found->second;
  }

  // Until the last note can't be heard any more.
  double Length(const std::string& path) {
    constexpr double kStep = 0.5, kAudible = 60;
    const auto [found, is_new] = lengths_.insert({path, 0});
    if (!is_new) return found->second;
    const std::unique_ptr<SoundStream> music = std::move(Piece(path));
    Samples samples(std::size_t(kStep * kSampleRate) * 2);
    for (double at = kStep; music->Read(samples.data(), samples.size()) == samples.size(); at += kStep) {
      double power = 0;
      for (const double sample : samples) power += sample * sample;
      if (std::sqrt(power / double(samples.size())) > kAudible) found->second = at;
    }
    return found->second;
  }

  const std::unique_ptr<SoundMaker> maker_ = MakeSounds();
  std::map<std::string, Playing> on_;
  std::map<std::string, std::unique_ptr<SoundStream>> pieces_;  // null for what is no music
  std::map<std::string, double> lengths_;
  std::map<double, double> lingers_;  // by the length of the fade
  double now_ = 0;
};

class SoundtrackTest : public ModePlayer, public testing::WithParamInterface<const char*> {};

TEST_P(SoundtrackTest, NoTwoPiecesPlayTogether) {
  constexpr double kFrame = 0.05, kLongest = 8 * 3600;
  start = GetParam();
  begins_in_attic = false;
  settings["bot.game_lock_check_max"] = "100";  // the last film takes its time
  Start();
  auto listening = std::make_unique<MusicAudio>();
  MusicAudio& music = *listening;
  std::unique_ptr<Audio> other = std::exchange(app->audio, std::move(listening));
  Developer player(*app);
  for (double left = kLongest; !app->has_quit() && left > 0; left -= kFrame) {
    game().scene.Advance(kFrame);
    game().scene["obj_int_dialog_video_skip"].Input(false);  // films are seen to their end
    player.Advance(kFrame);
    app->SwitchIfAsked();
    music.Listen(kFrame, game().rooms.GetCurrentRoom());
  }
  EXPECT_EQ(music.clashes, std::set<std::string>());
  app->audio.swap(other);
}

INSTANTIATE_TEST_SUITE_P(All, SoundtrackTest,
                         testing::Values("level1", "levelext", "levelexp", "levelrpl", "levelscr"));
