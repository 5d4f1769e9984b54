#pragma once
#include <string>

#include "runtime/task.h"

class Game;

// How a thing that was found leaves the scene: it lifts out of the heap, sparkles, flies to what stands for
// it on a list, and is gone. Without a place on a list it fades where it is.
Task SeeOff(Game& game, std::string thing, std::string line, std::string sound = "audio/aud_hide_sfx");
