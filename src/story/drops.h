#pragma once
#include <functional>
#include <string>
#include <vector>

class Game;

// Was the dragged item dropped on that target, and may a drop count at all right now? Only targets of the
// scene or zone on screen do, and none while a zone moves or a note is open.
bool ApplyObj(Game& game, const std::string& item, const std::string& target);

// Offer a drop to handlers, until one takes it. False when none does.
bool UseItem(const std::vector<std::function<bool()>>& handlers);

// An inventory item was let go over the scene: offer it to the scene's `use_<item>` handlers. True when
// taken.
bool DropItem(Game& game, const std::string& item);

void GetObjectSfx(Game& game);     // an item was taken from the scene
void GetInvObjectSfx(Game& game);  // an openable item opens
void GetObjectInvSfx(Game& game);  // a part was taken inside one
