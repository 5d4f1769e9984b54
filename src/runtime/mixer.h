#pragma once
#include <functional>
#include <future>
#include <map>
#include <mutex>
#include <vector>

#include "runtime/audio.h"
#include "runtime/sound_maker.h"

// Plays nothing, keeps the volumes.
class SilentAudio : public Audio {
 public:
  bool HasDevice() const override { return false; }
  void Play(AudioOutput, const std::string&, bool, double) override {}
  void Stop(const std::string&, double) override {}
  void PauseAll(bool) override {}
  void Pause(AudioOutput, bool) override {}
  double Volume(AudioOutput output) const override { return volumes_[std::size_t(output)]; }
  void SetVolume(AudioOutput output, double volume) override;

 private:
  double volumes_[4] = {1, 1, 1, 1};
};

// Mixes whatever sounds, for the device that asks for it bit by bit. Sounds are read or made aside, so that
// none holds up a frame; each begins when it is ready, unless it was stopped before.
class Mixer : public SilentAudio {
 public:
  Mixer(std::string assets, std::unique_ptr<SoundMaker> maker);
  ~Mixer() override;

  bool HasDevice() const override { return true; }
  void Play(AudioOutput output, const std::string& path, bool loop, double fade_in) override;
  void Stop(const std::string& path, double fade_out) override;
  void PauseAll(bool paused) override;
  void Pause(AudioOutput output, bool paused) override;
  void SetVolume(AudioOutput output, double volume) override;
  void BeginChapter(int number) override { maker_->BeginChapter(number); }

  // What the device plays next. It may ask from a thread of its own.
  void Mix(std::int16_t* samples, std::size_t count);

 private:
  struct Voice {
    int number;
    AudioOutput output;
    std::string path;
    double fade = 1, fade_step = 0;  // how much of it is let through, and how that changes for each sample
    std::unique_ptr<SoundStream> sound;  // null until it is ready
    double loudness = 0;                 // with which it was heard last
    std::size_t heard = 0;               // samples
    bool is_paused = false, is_over = false;
  };

  void Load(int number, AudioOutput output, const std::string& path, bool loop);
  std::unique_ptr<SoundStream> Make(AudioOutput output, const std::string& path, bool loop);
  void Begin(Voice& voice, std::unique_ptr<SoundStream> sound) const;
  static double LetThrough(const Voice& voice);
  double Loudness(const Voice& voice) const;
  void Add(Voice& voice);
  void Drop(const std::function<bool(const Voice&)>& is_over);

  const std::string assets_;
  const std::unique_ptr<SoundMaker> maker_;
  std::mutex mutex_;  // for all below
  std::vector<Voice> voices_;
  std::vector<std::unique_ptr<SoundStream>> over_;  // taking them apart takes a while
  std::map<std::string, std::shared_ptr<const Samples>> kept_;
  std::vector<std::future<void>> loading_;
  std::vector<std::int16_t> part_;
  std::vector<float> sum_;
  int last_number_ = 0;
};
