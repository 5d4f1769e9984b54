#pragma once
#include "interface/reveal.h"

// Where the bag stands, or the panel that has taken its place; and where neither can be seen.
constexpr float kFootShownY = 700, kFootHiddenY = 792;

// How the panels of searches and puzzles come and go: they slide up in the bag's place.
inline const RevealManner kFootPanel{.property = Property::Y,
                                     .hidden = kFootHiddenY,
                                     .shown = kFootShownY,
                                     .seconds = 0.6,
                                     .in = Curve::Decelerating,
                                     .out = Curve::Accelerating};
