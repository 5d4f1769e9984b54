#include "levels/level2/level2.h"

using namespace story;

// The things of the chapter that open in the bag.
std::vector<Place> openables2() { return {}; }
