#include "levels/levelext/levelext.h"

using namespace story;

// The things of the chapter that open in the bag.
std::vector<Place> openables4() { return {}; }
