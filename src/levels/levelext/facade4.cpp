#include "levels/levelext/levelext.h"

using namespace story;

Room facade4() { return room("facade4"); }
