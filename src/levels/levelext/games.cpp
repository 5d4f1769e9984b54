#include "levels/levelext/levelext.h"

void AddGames4(Game&) {}
