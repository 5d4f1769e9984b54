#include "levels/level3/level3.h"

using namespace story;

// The things of the chapter that open in the bag.
std::vector<Place> openables3() { return {}; }
