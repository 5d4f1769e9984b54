#pragma once
#include <string>

class Game;

// The ways between the main menu and the game.

// Begin a type of progress, or go on with it, in the chapter that it has reached.
void StartGame(Game& game, const std::string& type);

// The menu is no chapter yet. Until it is, everything that leads there ends in these functions, and the
// player stays in the game.
bool HasMenu();
void GotoMenu(Game& game);
// Another player was chosen. In the menu he would press Play now; without it, his game begins at once.
void PlayAsCurrentProfile(Game& game);
