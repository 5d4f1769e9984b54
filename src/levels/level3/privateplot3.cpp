#include "levels/level3/level3.h"

using namespace story;

Room privateplot3() { return room("privateplot3"); }
