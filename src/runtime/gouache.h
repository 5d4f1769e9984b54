#pragma once
#include "runtime/image.h"

// A drawn picture as an illustrator leaves it who works in gouache: laid down in strokes, large ones first,
// that run along the edges and wander a little where there are none. No stroke crosses an edge that one can
// see, so outlines, letters and thin lines stay as they were drawn, and so does the opacity. Strokes are as
// large as things seem at `density` pixels a layout unit. The same picture always gets the same strokes.
Image PaintInGouache(const Image& drawn, float density);
