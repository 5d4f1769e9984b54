#include "levels/level3/level3.h"

using namespace story;

Room workshop3() { return room("workshop3"); }
