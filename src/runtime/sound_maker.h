#pragma once
#include "runtime/audio.h"
#include "runtime/samples.h"

// Makes the sounds that have no file. Several may be asked for at once.
class SoundMaker {
 public:
  virtual ~SoundMaker() = default;
  // Nothing: it is silent.
  virtual Samples Make(AudioOutput output, const std::string& path) const = 0;
};
