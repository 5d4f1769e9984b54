#include "levels/level3/level3.h"

void AddGames3(Game&) {}
