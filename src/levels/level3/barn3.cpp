#include "levels/level3/level3.h"

using namespace story;

Room barn3() { return room("barn3"); }
