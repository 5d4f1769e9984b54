#pragma once
#include <string>

#include "runtime/geometry.h"

class Game;

// Let an object show a small picture of a room: its own one (`miniback`), or its backdrop made small.
void ShowMiniback(Game& game, const std::string& object, const std::string& room, Point size);
