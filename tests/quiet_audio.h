#pragma once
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
