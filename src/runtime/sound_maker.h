#pragma once
#include <memory>
#include <string>

#include "runtime/audio.h"
#include "runtime/samples.h"

// A sound that is under way.
class SoundStream {
 public:
  virtual ~SoundStream() = default;
  // Fill in what is heard next. Answers how many samples there were: fewer than asked for when it is over.
  virtual std::size_t Read(std::int16_t* samples, std::size_t count) = 0;
};

// Makes the sounds that have no file. Several may be asked for at once.
class SoundMaker {
 public:
  virtual ~SoundMaker() = default;
  // What is made while it is heard: music, or a place. Null when the path means neither.
  virtual std::unique_ptr<SoundStream> Play(AudioOutput output, const std::string& path, bool loop) = 0;
  // Anything else. Nothing: it is silent.
  virtual Samples Make(AudioOutput output, const std::string& path) = 0;
  virtual void BeginChapter(int) {}
};
