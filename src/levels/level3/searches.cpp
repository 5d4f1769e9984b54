#include "levels/level3/level3.h"

void AddSearches3(Game&) {}
