#include "levels/level2/level2.h"

void AddSearches2(Game&) {}
