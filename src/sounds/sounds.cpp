#include "sounds/sounds.h"

#include "sounds/synth.h"

namespace {

// Two notes to try a volume by: they must be heard on every output.
bool IsToTryVolumes(const std::string& path) { return path.find("/ad_temp_") != std::string::npos; }

class Sounds : public SoundMaker {
 public:
  Samples Make(AudioOutput output, const std::string& path) const override {
    if (IsToTryVolumes(path)) {
      Samples samples;
      for (const double pitch : {523, 784}) AddNote(samples, 0, 1.2, pitch, 0.1);
      return samples;
    }
    if (output == AudioOutput::Effects) return MakeEffect(path);
    if (output == AudioOutput::Ambience) return MakeAmbience(path);
    if (output == AudioOutput::Soundtrack) return MakeMusic(path);
    return {};  // nobody speaks without a recording
  }
};

}  // namespace

std::unique_ptr<SoundMaker> MakeSounds() { return std::make_unique<Sounds>(); }
