#include "sounds/sounds.h"

#include <atomic>

#include "sounds/kinds.h"

namespace sounds {
namespace {

class Sounds : public SoundMaker {
 public:
  std::unique_ptr<SoundStream> Play(AudioOutput output, const std::string& path, bool loop) override {
    // Whatever the output: a film plays its music as an effect.
    if (std::unique_ptr<SoundStream> music = PlayMusic(path, loop, chapter_)) return music;
    return output == AudioOutput::Ambience ? PlayPlace(path) : nullptr;
  }
  Samples Make(AudioOutput output, const std::string& path) override {
    if (output == AudioOutput::Effects) return MakeEffect(path, things_);
    return {};  // nobody speaks without a recording
  }
  void BeginChapter(int number) override { chapter_ = number; }

 private:
  Props things_;
  std::atomic<int> chapter_ = 0;
};

}  // namespace
}  // namespace sounds

std::unique_ptr<SoundMaker> MakeSounds() { return std::make_unique<sounds::Sounds>(); }
