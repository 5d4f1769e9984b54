#pragma once
#include <functional>
#include <string>

#include "runtime/task.h"

class Game;

// Show a remark (a `bbt_` or `sub_` text) unless the game's mode has none. With a count above 1 the text has
// variants `<id>_1` and so on, shown in turn or at random, never one twice in a row.
void ShowBbt(Game& game, const std::string& id, int count = 1, bool random = false);

// What Anna has to say about something in a place, `bbt_<place>_<thing>`; empty for nothing.
std::string FindRemark(const Game& game, const std::string& place, const std::string& thing);

// A place is pressed without the thing that belongs there: it shows that it doesn't give, and Anna says what
// would help.
Task ShowMissing(Game& game, std::string animation, std::string sound, std::string remark);

// An item was dropped where it does not belong: one of three remarks, with a sound.
void WrongApply(Game& game);
