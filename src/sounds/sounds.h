#pragma once
#include <memory>
#include <string>

#include "runtime/sound_maker.h"

// What the game sounds like, where it has no recordings.
std::unique_ptr<SoundMaker> MakeSounds();

// An effect: what the words in its name sound like.
Samples MakeEffect(const std::string& path);
// The sound of a place, as a loop: wind, water, a clock. Where nothing is, it is only still.
Samples MakeAmbience(const std::string& path);
// Music: the lullaby of the main theme, and pieces that grew out of it.
Samples MakeMusic(const std::string& path);
