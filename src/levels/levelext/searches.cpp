#include "levels/levelext/levelext.h"

void AddSearches4(Game&) {}
