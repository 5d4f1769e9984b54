#pragma once
#include "runtime/image.h"

// Every thing in Ossmere comes from one hand, whoever drew it first: it lies in candlelight from the upper
// left, with a thin dark line around it. In the world a brush goes over it as well (gouache.h).

// A symbol of the font loses its shrill colours. The picture comes back twice as large.
Image PaintOver(const Image& symbol);
// A thing that was drawn for the game has its colours already; it gets the light and the line.
Image GiveLight(const Image& drawn);
