#include "levels/levelext/levelext.h"

using namespace story;

Room yard4() { return room("yard4"); }
