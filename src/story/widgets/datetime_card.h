#pragma once
#include <string>

#include "runtime/task.h"

class Game;

// The story leaps in time: the room goes dark, and a card says when it goes on, until it is pressed. The
// texts are `str_datetime_<date>` and `str_datetime_<time>`; either may be left out.
//
//   co_await ShowDatetime(game, "evening", "seven");
//
// A card that comes before the last one was pressed takes its place, and what waited for that one never runs.
Task ShowDatetime(Game& game, std::string date, std::string time = "");
