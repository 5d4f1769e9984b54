#pragma once
#include <memory>
#include <string>

class SoundMaker;

// The outputs that have a volume of their own.
enum class AudioOutput { Effects, Ambience, Soundtrack, Voice };

// Plays sound files (Ogg) by their path below the assets folder, without extension. What has no file is made
// when it is first played.
class Audio {
 public:
  virtual ~Audio() = default;

  virtual bool HasDevice() const = 0;
  virtual void Play(AudioOutput output, const std::string& path, bool loop, double fade_in) = 0;
  virtual void Stop(const std::string& path, double fade_out) = 0;
  virtual void PauseAll(bool paused) = 0;
  virtual void Pause(AudioOutput output, bool paused) = 0;  // what sounds there now
  virtual double Volume(AudioOutput output) const = 0;      // 0 to 1
  virtual void SetVolume(AudioOutput output, double volume) = 0;
  virtual void BeginChapter(int) {}  // from 0: what all share may be heard in another way in each
};

// The machine's sound. Without a device it plays nothing and says so.
std::unique_ptr<Audio> OpenAudio(const std::string& assets, std::unique_ptr<SoundMaker> maker);
// Plays nothing, keeps the volumes: for headless runs.
std::unique_ptr<Audio> MakeSilentAudio();
