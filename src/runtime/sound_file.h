#pragma once
#include <string>

#include "runtime/sound_maker.h"

// Play a sound to its end into a WAV file. False when that can't be done.
bool SaveSound(SoundStream& sound, const std::string& path);
