#pragma once
#include "shell/chapter.h"

class Game;

// Before the curtain: a timed search for stray props, through four rooms of the first chapter.
extern const Chapter levelscr;

void AddSearch(Game& game);
