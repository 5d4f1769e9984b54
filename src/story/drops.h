#pragma once
#include <functional>
#include <string>
#include <vector>

#include "story/room.h"

class Game;

struct Object;

// What a thing that is drawn in a place belongs to there: to what its scene file says (`about`), or to what
// it is called.
story::Names BelongingsOf(const story::Place& place, const Object& thing);

// Was the dragged item dropped on that target, and may a drop count at all right now? All that is seen of the
// target counts, and a hand's breadth around it. Only targets of what is on top do (an openable item's
// close-up, a zone, or the scene), and none while that moves or a note is open.
bool ApplyObj(Game& game, const std::string& item, const std::string& target);

// The same for a place that takes no presses yet: the item came too early.
bool IsTooEarly(Game& game, const std::string& item, const std::string& place);

// Offer a drop to handlers, until one takes it. False when none does.
bool UseItem(const std::vector<std::function<bool()>>& handlers);

// An inventory item was let go: offer it to the `use_<item>` handlers of the scene and of the openable items.
// A wrong thing on a place that waits for another is refused. False when it was let go over nothing.
bool DropItem(Game& game, const std::string& item);
