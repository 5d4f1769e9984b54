#include "levels/levelext/levelext.h"

using namespace story;

Room office4() { return room("office4"); }
