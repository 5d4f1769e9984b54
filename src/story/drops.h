#pragma once
#include <functional>
#include <string>
#include <vector>

class Game;

// What covers more than this is no thing but scenery: half of a close-up.
constexpr float kScenery = 700 * 245;

// Was the dragged item dropped on that target, and may a drop count at all right now? All that is seen of the
// target counts, and a hand's breadth around it. Only targets of what is on top do (an openable item's
// close-up, a zone, or the scene), and none while that moves or a note is open.
bool ApplyObj(Game& game, const std::string& item, const std::string& target);

// The same for a place that takes no presses yet: the item came too early.
bool IsTooEarly(Game& game, const std::string& item, const std::string& place);

// Anna's remark about the place that waits for something where the pointer is, on whatever thing that place
// belongs to; empty for none.
std::string WhatWaitsHere(Game& game);

// Offer a drop to handlers, until one takes it. False when none does.
bool UseItem(const std::vector<std::function<bool()>>& handlers);

// An inventory item was let go: offer it to the `use_<item>` handlers of the scene and of the openable items.
// A wrong thing on a place that waits for another is refused. False when it was let go over nothing.
bool DropItem(Game& game, const std::string& item);
