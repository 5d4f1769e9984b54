#include "runtime/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <future>
#include <map>
#include <mutex>
#include <utility>
#include <vector>

#include "runtime/log.h"
#include "runtime/sound_maker.h"

namespace {

constexpr int kChannels = 48;

class SilentAudio : public Audio {
 public:
  bool HasDevice() const override { return false; }
  void Play(AudioOutput, const std::string&, bool, double) override {}
  void Stop(const std::string&, double) override {}
  void PauseAll(bool) override {}
  void Pause(AudioOutput, bool) override {}
  double Volume(AudioOutput output) const override { return volumes_[std::size_t(output)]; }
  void SetVolume(AudioOutput output, double volume) override {
    volumes_[std::size_t(output)] = std::clamp(volume, 0.0, 1.0);
  }

 private:
  std::array<double, 4> volumes_{1, 1, 1, 1};
};

// Files are decoded aside, so that a long piece of music does not hold up a frame; a sound begins when it is
// ready, unless it was stopped before.
class MixerAudio : public SilentAudio {
 public:
  MixerAudio(const std::string& assets, std::unique_ptr<SoundMaker> maker)
      : assets_(assets), maker_(std::move(maker)) {
    Mix_AllocateChannels(kChannels);
  }
  ~MixerAudio() override {
    loading_.clear();  // waits for them
    Mix_HaltChannel(-1);
    for (auto& [path, sound] : sounds_) Mix_FreeChunk(sound.chunk);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  bool HasDevice() const override { return true; }

  void Play(AudioOutput output, const std::string& path, bool loop, double fade_in) override {
    const std::lock_guard lock(mutex_);
    ForgetLongSounds();
    Sound& sound = sounds_[path];
    sound.output = output;
    sound.waiting.push_back({loop, fade_in});
    if (sound.ready) {
      Begin(sound);
    } else if (!sound.loading) {
      sound.loading = true;
      std::erase_if(loading_, [](const auto& task) {
        return task.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
      });
      loading_.push_back(std::async(std::launch::async, [this, path, output] { Load(path, output); }));
    }
  }

  void Stop(const std::string& path, double fade_out) override {
    const std::lock_guard lock(mutex_);
    const auto found = sounds_.find(path);
    if (found == sounds_.end()) return;
    found->second.waiting.clear();
    for (const int channel : ChannelsOf(found->second)) Mix_FadeOutChannel(channel, int(fade_out * 1000));
  }

  void PauseAll(bool paused) override { paused ? Mix_Pause(-1) : Mix_Resume(-1); }
  void Pause(AudioOutput output, bool paused) override {
    const std::lock_guard lock(mutex_);
    for (const auto& [path, sound] : sounds_) {
      if (sound.output != output) continue;
      for (const int channel : ChannelsOf(sound)) paused ? Mix_Pause(channel) : Mix_Resume(channel);
    }
  }

  void SetVolume(AudioOutput output, double volume) override {
    const std::lock_guard lock(mutex_);
    SilentAudio::SetVolume(output, volume);
    for (const auto& [path, sound] : sounds_) {
      if (sound.chunk && sound.output == output) Mix_VolumeChunk(sound.chunk, Loudness(output));
    }
  }

 private:
  struct Start {
    bool loop;
    double fade_in;
  };
  struct Sound {
    AudioOutput output = AudioOutput::Effects;
    Mix_Chunk* chunk = nullptr;  // null although it is ready: silence
    Samples tone;                // what the chunk plays, when there is no file
    bool loading = false, ready = false;
    std::vector<Start> waiting;
  };

  int Loudness(AudioOutput output) const { return int(std::lround(Volume(output) * MIX_MAX_VOLUME)); }

  static std::vector<int> ChannelsOf(const Sound& sound) {
    std::vector<int> channels;
    for (int i = 0; sound.chunk && i < kChannels; ++i) {
      if (Mix_Playing(i) && Mix_GetChunk(i) == sound.chunk) channels.push_back(i);
    }
    return channels;
  }

  void Load(const std::string& path, AudioOutput output) {
    const std::string file = assets_ + "/" + path + ".ogg";
    Mix_Chunk* chunk = nullptr;
    Samples tone;
    if (std::filesystem::exists(file)) {
      chunk = Mix_LoadWAV(file.c_str());
      if (!chunk) Log(file + ": " + Mix_GetError());
    } else {
      tone = maker_->Make(output, path);
    }
    const std::lock_guard lock(mutex_);
    Sound& sound = sounds_[path];
    sound.tone = std::move(tone);
    if (!sound.tone.empty()) {
      chunk = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(sound.tone.data()), Uint32(sound.tone.size() * 2));
    }
    sound.chunk = chunk;
    sound.loading = false;
    sound.ready = true;
    Begin(sound);
  }

  void Begin(Sound& sound) {
    const std::vector<Start> starts = std::exchange(sound.waiting, {});
    if (!sound.chunk) return;
    Mix_VolumeChunk(sound.chunk, Loudness(sound.output));
    for (const Start& start : starts) {
      Mix_FadeInChannel(-1, sound.chunk, start.loop ? -1 : 0, int(start.fade_in * 1000));
    }
  }

  // Effects are short and come again. Music fills memory, and does not; a film plays its own as an effect.
  void ForgetLongSounds() {
    std::erase_if(sounds_, [](const auto& item) {
      const auto& [path, sound] = item;
      const bool is_short = sound.output == AudioOutput::Effects && !path.ends_with("_mus");
      if (is_short || !sound.ready || !ChannelsOf(sound).empty()) return false;
      Mix_FreeChunk(sound.chunk);
      return true;
    });
  }

  std::string assets_;
  std::unique_ptr<SoundMaker> maker_;
  std::mutex mutex_;
  std::map<std::string, Sound> sounds_;
  std::vector<std::future<void>> loading_;
};

}  // namespace

std::unique_ptr<Audio> OpenAudio(const std::string& assets, std::unique_ptr<SoundMaker> maker) {
  constexpr int kBuffer = 1024;
  if (Mix_OpenAudioDevice(kSampleRate, MIX_DEFAULT_FORMAT, 2, kBuffer, nullptr, 0) != 0) {
    Log(std::string("no sound: ") + Mix_GetError());
    return MakeSilentAudio();
  }
  return std::make_unique<MixerAudio>(assets, std::move(maker));
}

std::unique_ptr<Audio> MakeSilentAudio() { return std::make_unique<SilentAudio>(); }
