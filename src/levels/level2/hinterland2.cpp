#include "levels/level2/level2.h"

using namespace story;

Room hinterland2() { return room("hinterland2"); }
