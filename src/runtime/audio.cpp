/*
 * Opens the machine's sound device and has SDL_mixer fetch its music from a Mixer through a
 * callback; if the device won't open, the caller gets silent audio instead.
 */
#include "runtime/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "runtime/log.h"
#include "runtime/mixer.h"

namespace {

struct Device {
  ~Device() {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
};

// The device is the last to go: files are read with its help.
class DeviceAudio : Device, public Mixer {
 public:
  DeviceAudio(const std::string& assets, std::unique_ptr<SoundMaker> maker)
      : Mixer(assets, std::move(maker)) {
    const auto mix = [](void* mixer, Uint8* bytes, int count) {
      // SDL counts bytes and a sample has two: 4096 bytes are 2048 samples, 1024 for each side.
      static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<std::int16_t*>(bytes), std::size_t(count) / 2);
    };
    // The callback casts the bare pointer back to a Mixer, so exactly that type must go in.
    Mix_HookMusic(mix, static_cast<Mixer*>(this));
  }
  // Unhooked before the Mixer part is destroyed, or the callback could still call into it.
  ~DeviceAudio() override { Mix_HookMusic(nullptr, nullptr); }
};

}  // namespace

std::unique_ptr<Audio> OpenAudio(const std::string& assets, std::unique_ptr<SoundMaker> maker) {
  constexpr int kBuffer = 1024;
  if (Mix_OpenAudioDevice(kSampleRate, AUDIO_S16SYS, 2, kBuffer, nullptr, 0) != 0) {
    Log(std::string("no sound: ") + Mix_GetError());
    return MakeSilentAudio();
  }
  return std::make_unique<DeviceAudio>(assets, std::move(maker));
}

std::unique_ptr<Audio> MakeSilentAudio() { return std::make_unique<SilentAudio>(); }
