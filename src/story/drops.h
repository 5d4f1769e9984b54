#pragma once
#include <functional>
#include <string>
#include <vector>

class Game;

// Was the dragged item dropped on that target, and may a drop count at all right now? Only targets of what
// is on top do (an openable item's close-up, a zone, or the scene), and none while that moves or a note is
// open.
bool ApplyObj(Game& game, const std::string& item, const std::string& target);

// Offer a drop to handlers, until one takes it. False when none does.
bool UseItem(const std::vector<std::function<bool()>>& handlers);

// An inventory item was let go: offer it to the `use_<item>` handlers of the scene and of the openable items.
// True when taken.
bool DropItem(Game& game, const std::string& item);
