#include "levels/level2/level2.h"

using namespace story;

Room townsquare2() { return room("townsquare2"); }
