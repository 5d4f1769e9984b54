#pragma once
#include <set>
#include <string>

#include "runtime/audio.h"

// Plays nothing. Tests override what they listen for.
class QuietAudio : public Audio {
 public:
  bool HasDevice() const override { return true; }
  void Play(AudioOutput, const std::string&, bool, double) override {}
  void Stop(const std::string&, double) override {}
  void PauseAll(bool) override {}
  void Pause(AudioOutput, bool) override {}
  double Volume(AudioOutput) const override { return 1; }
  void SetVolume(AudioOutput, double) override {}
};

// Writes down which effects it was asked for.
class EffectsAudio : public QuietAudio {
 public:
  void Play(AudioOutput output, const std::string& path, bool, double) override {
    if (output == AudioOutput::Effects && !path.ends_with("_mus")) effects.insert(path);
  }
  std::set<std::string> effects;
};
