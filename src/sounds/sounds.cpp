#include "sounds/sounds.h"

#include "sounds/kinds.h"

namespace sounds {
namespace {

class Sounds : public SoundMaker {
 public:
  // Whatever the output: a film plays its music as an effect.
  std::unique_ptr<SoundStream> Play(AudioOutput, const std::string& path, bool loop) override {
    return PlayMusic(path, loop);
  }
  Samples Make(AudioOutput output, const std::string& path) override {
    if (output == AudioOutput::Effects) return MakeEffect(path, things_);
    if (output == AudioOutput::Ambience) {
      Studio studio;  // an effect doesn't wait for the sound of a place
      return MakeAmbience(path, studio);
    }
    return {};  // nobody speaks without a recording
  }

 private:
  Studio things_;
};

}  // namespace
}  // namespace sounds

std::unique_ptr<SoundMaker> MakeSounds() { return std::make_unique<sounds::Sounds>(); }
