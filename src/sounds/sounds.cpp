#include "sounds/sounds.h"

#include <atomic>
#include <string_view>

#include "sounds/kinds.h"

namespace sounds {
namespace {

class Sounds : public SoundMaker {
 public:
  std::unique_ptr<SoundStream> Play(AudioOutput output, const std::string& path, bool loop) override {
    Follow(path);
    // Whatever the output: a film plays its music as an effect.
    if (std::unique_ptr<SoundStream> music = PlayMusic(path, loop, chapter_)) return music;
    return output == AudioOutput::Ambience ? PlayPlace(path) : nullptr;
  }
  Samples Make(AudioOutput output, const std::string& path) override {
    if (output == AudioOutput::Effects) return MakeEffect(path, things_);
    return {};  // nobody speaks without a recording
  }

 private:
  // Chapters have folders of their own, so whatever is asked for in its rooms tells which one is played.
  void Follow(const std::string& path) {
    constexpr std::string_view kChapters[] = {"/level1/", "/level2/", "/level3/", "/levelext/"};
    for (int i = 0; i < int(std::size(kChapters)); ++i) {
      if (path.find(kChapters[i]) != path.npos) chapter_ = i;
    }
  }

  Studio things_;
  std::atomic<int> chapter_ = 0;
};

}  // namespace
}  // namespace sounds

std::unique_ptr<SoundMaker> MakeSounds() { return std::make_unique<sounds::Sounds>(); }
