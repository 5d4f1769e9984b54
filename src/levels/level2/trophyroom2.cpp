#include "levels/level2/level2.h"

using namespace story;

Room trophyroom2() { return room("trophyroom2"); }
