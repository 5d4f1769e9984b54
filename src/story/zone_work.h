#pragma once
#include <string>

class Game;

// Is all done that a zone was there for? False for a zone that its room does not list: it stays.
bool IsAllEventsDoneZz(Game& game, const std::string& room, const std::string& zone);
// When it is, the zone's gate goes for good, and the zone closes.
void CheckZz(Game& game, const std::string& room, const std::string& zone);
