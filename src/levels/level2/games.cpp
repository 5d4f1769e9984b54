#include "levels/level2/level2.h"

void AddGames2(Game&) {}
