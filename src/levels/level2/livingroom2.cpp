#include "levels/level2/level2.h"

using namespace story;

Room livingroom2() { return room("livingroom2"); }
