#pragma once
#include <memory>
#include <string>

#include "runtime/sound_maker.h"
#include "sounds/recorded.h"

namespace sounds {

// The kinds of sound that there are. Each has a table of its own in the file of that name.

// An effect: what the words in its name sound like.
Samples MakeEffect(const std::string& path, Props& props);
// The sound of a place, without an end: wind, water, a clock. Where nothing is, it is only still.
std::unique_ptr<SoundStream> PlayPlace(const std::string& path);
// Music: the lullaby of the main theme, and pieces that grew out of it, as that chapter has them. Null when
// the path means none.
std::unique_ptr<SoundStream> PlayMusic(const std::string& path, bool loop, int chapter);

}  // namespace sounds
