#include "levels/levelext/levelext.h"

using namespace story;

Room den4() { return room("den4"); }
