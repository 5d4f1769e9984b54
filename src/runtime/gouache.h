#pragma once
#include "runtime/image.h"

// Go over a drawn picture as an illustrator does who works in gouache: in strokes, large ones first, that run
// along the edges and wander a little where there are none. No stroke crosses an edge that one can see, so
// outlines, letters and thin lines stay as they were drawn, and so does the opacity. Strokes are as large as
// things seem at `density` pixels a layout unit. The same picture always gets the same strokes.
//
// `solid` is what there is to paint. `whole`, which is changed, is the same with the light and the mist that
// lie over it and have no strokes.
void PaintInGouache(const Image& solid, Image& whole, float density);
