#pragma once
#include <vector>

#include "shell/progress.h"

// Another way through a chapter: what opens the next room comes first, and wherever the story leaves the
// choice, things are pressed and used before more is picked up. It leaves out what no room needs.
std::vector<ProgressRow> AlternateOrder(const std::vector<ProgressRow>& walkthrough);
