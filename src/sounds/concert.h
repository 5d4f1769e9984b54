#pragma once
#include <memory>

#include "runtime/sound_maker.h"
#include "sounds/band.h"

namespace sounds {

// Play verses one after the other, so that they take that long; then what still rings, or all of it again.
std::unique_ptr<SoundStream> PlayVerses(const std::vector<Verse>& verses, double seconds, bool loop);

}  // namespace sounds
