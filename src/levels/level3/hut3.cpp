#include "levels/level3/level3.h"

using namespace story;

Room hut3() { return room("hut3"); }
