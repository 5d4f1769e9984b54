#include "levels/levelext/levelext.h"

using namespace story;

Room lane4() { return room("lane4"); }
