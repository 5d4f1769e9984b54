#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "story/hint_record.h"

class Game;

// What comes of a thing that is let go now. What is meant there (answers.h) takes it, or refuses it if it
// waits for another thing; else the nearest place within a hand takes it. An item that lies open takes its
// parts anywhere but on the places that still wait for others.
struct Dropped {
  std::optional<Want> taken_by, refused_by;
};
Dropped WhereItGoes(Game& game, const std::string& thing);

// Does it go to that target? Only targets of what is on top count (an openable item's close-up, a zone, or
// the scene), and none while that moves or a note is open.
bool ApplyObj(Game& game, const std::string& thing, const std::string& target);

// In a search, each thing has its own place, and all of them wait at once: is one let go there?
bool IsLetGoOn(Game& game, const std::string& target);

// Offer a drop to handlers, until one takes it. False when none does.
bool UseItem(const std::vector<std::function<bool()>>& handlers);

// An inventory item was let go, and goes where it is meant; rooms with code of their own have `use` handlers
// for it. A wrong thing on a place that waits for another is refused. False when it was let go over nothing.
bool DropItem(Game& game, const std::string& item);
