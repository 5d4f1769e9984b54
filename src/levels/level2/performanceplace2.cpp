#include "levels/level2/level2.h"

using namespace story;

Room performanceplace2() { return room("performanceplace2"); }
