#include "levels/levelext/levelext.h"

using namespace story;

Room auditorium4() { return room("auditorium4"); }
