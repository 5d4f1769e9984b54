#pragma once
#include <string>

class Game;

// Some things of the bag open into a close-up, where parts are used on them and something is taken out: an
// old brick, a smoker tin. They are declared like zones (story::openable); here is what their icons do.

// An openable item's icon was pressed, or a part was dropped on it: open its close-up, or close the one that
// is open. Searches and puzzles have no room for it.
void ShowDeployInv(Game& game, const std::string& item);

// Was something dropped on that openable item's icon in the bar?
bool ShowByInv(Game& game, const std::string& item);

// What an item of the bag has come to be: itself, or the thing that its parts have made.
std::string WhatIsIn(const Game& game, const std::string& item);

// Put the plus on an openable item's icon that is lit while something can be done inside.
void CreateDeployPlus(Game& game, const std::string& item);

// After every change of the bar: the icons show what has been put in, the plus is lit where a step waits, and
// an item in which nothing is left to do leaves the bar.
void CheckDeployInvPlus(Game& game);

// Close the close-up when nothing is left to do in it.
void CheckDeployInvClose(Game& game);
