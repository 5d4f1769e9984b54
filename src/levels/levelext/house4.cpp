#include "levels/levelext/levelext.h"

using namespace story;

Room house4() { return room("house4"); }
