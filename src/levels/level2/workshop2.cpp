#include "levels/level2/level2.h"

using namespace story;

Room workshop2() { return room("workshop2"); }
