#include "levels/level3/level3.h"

using namespace story;

Room dressingroom3() { return room("dressingroom3"); }
