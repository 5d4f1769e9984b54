#pragma once
#include "runtime/image.h"

// Everything in Ossmere is painted by one hand, whoever drew it first: in calm patches of colour, by
// candlelight from the upper left, with a thin dark line around it.

// A symbol of the font loses its gloss and its shrill colours. The picture comes back twice as large.
Image PaintOver(const Image& symbol);
// A thing that was drawn for the game has its colours already; it gets the light and the line.
Image GiveLight(const Image& drawn);
