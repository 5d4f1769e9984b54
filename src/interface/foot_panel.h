#pragma once
#include "interface/reveal.h"

// How the panels of searches and puzzles come and go: they slide up in the bag's place.
inline const RevealManner kFootPanel{.property = Property::Y,
                                     .hidden = 792,
                                     .shown = 700,
                                     .seconds = 0.6,
                                     .in = Curve::Decelerating,
                                     .out = Curve::Accelerating};
