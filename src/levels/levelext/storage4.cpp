#include "levels/levelext/levelext.h"

using namespace story;

Room storage4() { return room("storage4"); }
