#pragma once
#include "story/room.h"

class Scene;

namespace story {

// Bring what a room's scene file holds into the state that it has when these events are done, in that order,
// and no others. It follows from the declaration alone: the chapter need not be running.
void SetLook(Scene& scene, const Room& room, const Names& done);

}  // namespace story
