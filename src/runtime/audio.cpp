#include "runtime/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <future>
#include <map>
#include <mutex>
#include <utility>
#include <vector>

#include "runtime/log.h"

namespace {

constexpr int kRate = 48000;
constexpr int kChannels = 48;

using Samples = std::vector<std::int16_t>;  // left and right in turn

// A plucked note: it begins at once and rings off.
void AddNote(Samples& samples, double start, double seconds, double pitch, double loudness) {
  const std::size_t first = std::size_t(start * kRate), count = std::size_t(seconds * kRate);
  samples.resize(std::max(samples.size(), (first + count) * 2));
  for (std::size_t i = 0; i < count; ++i) {
    const double t = double(i) / kRate;
    const double attack = std::min(1.0, t / 0.006), end = std::min(1.0, (seconds - t) / 0.02);
    const double wave = std::sin(2 * M_PI * pitch * t) + 0.25 * std::sin(4 * M_PI * pitch * t);
    const double value = wave * loudness * attack * end * std::exp(-5 * t / seconds) * 32767;
    for (std::size_t side = 0; side < 2; ++side) {
      std::int16_t& sample = samples[(first + i) * 2 + side];
      sample = std::int16_t(std::clamp(sample + value, -32768.0, 32767.0));
    }
  }
}

// A sheet of paper: noise that swells and goes.
Samples MakeRustle() {
  constexpr double kSeconds = 0.28;
  Samples samples;
  std::uint32_t noise = 1;
  double soft = 0;
  for (int i = 0; i < int(kSeconds * kRate); ++i) {
    noise = noise * 1664525 + 1013904223;
    soft += (double(noise >> 8) / double(1 << 24) - 0.5 - soft) * 0.35;
    const double t = double(i) / kRate / kSeconds;
    const double value = soft * 0.16 * std::sin(M_PI * t) * (0.6 + 0.4 * std::sin(t * 40)) * 32767;
    samples.insert(samples.end(), 2, std::int16_t(value));
  }
  return samples;
}

// What stands in for a sound that has no file: nothing, unless the player waits for an answer.
Samples MakeTone(const std::string& path) {
  const std::string name = '_' + path.substr(path.rfind('/') + 1) + '_';
  const auto speaks_of = [&](const char* word) { return name.find(word) != std::string::npos; };
  Samples samples;
  if (speaks_of("_wrongapply_")) {
    AddNote(samples, 0, 0.16, 196, 0.14);
    AddNote(samples, 0.09, 0.22, 165, 0.14);
  } else if (speaks_of("_get_inv_") || speaks_of("_take_")) {
    AddNote(samples, 0, 0.25, 659, 0.09);
    AddNote(samples, 0.07, 0.4, 988, 0.09);
  } else if (speaks_of("_win_")) {
    const double chord[] = {523, 659, 784, 1047};
    for (int i = 0; i < 4; ++i) AddNote(samples, i * 0.11, 0.9, chord[i], 0.08);
  } else if (speaks_of("_paper_")) {
    samples = MakeRustle();
  } else if (speaks_of("_click_")) {
    AddNote(samples, 0, 0.07, 520, 0.1);
  }
  return samples;
}

class SilentAudio : public Audio {
 public:
  bool HasDevice() const override { return false; }
  void Play(AudioOutput, const std::string&, bool, double) override {}
  void Stop(const std::string&, double) override {}
  void PauseAll(bool) override {}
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
  explicit MixerAudio(const std::string& assets) : assets_(assets) { Mix_AllocateChannels(kChannels); }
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
    } else if (output == AudioOutput::Effects) {
      tone = MakeTone(path);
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

  // Effects are short and come again. Music fills memory, and does not.
  void ForgetLongSounds() {
    std::erase_if(sounds_, [](const auto& item) {
      const Sound& sound = item.second;
      if (sound.output == AudioOutput::Effects || !sound.ready || !ChannelsOf(sound).empty()) return false;
      Mix_FreeChunk(sound.chunk);
      return true;
    });
  }

  std::string assets_;
  std::mutex mutex_;
  std::map<std::string, Sound> sounds_;
  std::vector<std::future<void>> loading_;
};

}  // namespace

std::unique_ptr<Audio> OpenAudio(const std::string& assets) {
  constexpr int kBuffer = 1024;
  if (Mix_OpenAudioDevice(kRate, MIX_DEFAULT_FORMAT, 2, kBuffer, nullptr, 0) != 0) {
    Log(std::string("no sound: ") + Mix_GetError());
    return MakeSilentAudio();
  }
  return std::make_unique<MixerAudio>(assets);
}

std::unique_ptr<Audio> MakeSilentAudio() { return std::make_unique<SilentAudio>(); }
