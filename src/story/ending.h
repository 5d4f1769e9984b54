#pragma once
#include <string>

#include "runtime/task.h"
#include "story/story_video.h"

class Game;

// The last story video of a chapter: nothing else is to be heard or seen, and its room stays dark.
Task PlayEnding(Game& game, std::string video, Voice voice = Voice::None);

// The story goes on in a room of the next chapter.
void GoOnInChapter(Game& game, const std::string& chapter, const std::string& room);
