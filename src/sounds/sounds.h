#pragma once
#include <memory>

#include "runtime/sound_maker.h"

// What the game sounds like, where it has no recordings.
std::unique_ptr<SoundMaker> MakeSounds();
