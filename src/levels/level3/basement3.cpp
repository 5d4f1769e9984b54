#include "levels/level3/level3.h"

using namespace story;

Room basement3() { return room("basement3"); }
