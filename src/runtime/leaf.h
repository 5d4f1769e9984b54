#pragma once
#include "runtime/geometry.h"
#include "runtime/image.h"

// The edge on which something turns: a door on its left or right, a lid on its top. Two doors part in the
// middle.
enum class Hinge { None, Left, Right, Top, Both };

// A picture that has turned on an edge, out of the place that it covered.
struct Leaf {
  Image image;
  Point corner;  // its top left one, from that of the picture when it was shut; in pixels
};

// Turn it towards the player, by `ajar` radians. Beyond a right angle it stands beside its place, slanted,
// and shows its back, which is plain.
Leaf TurnOnEdge(const Image& shut, Hinge hinge, float ajar);
