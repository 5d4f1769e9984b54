#include "levels/levelext/levelext.h"

using namespace story;

Room apartment4() { return room("apartment4"); }
