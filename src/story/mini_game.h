#pragma once
#include <string>

class Game;

// While a mini-game is played, the hint button gives way to the skip button and the bag to the panel that
// tells how it is played (`ifo_<name>`), and a stopwatch runs. `name` is that of its event: "cashier1" is won
// as `win_cashier1`.

// Call it when the mini-game starts, and whenever it comes into view again. True the first time.
bool MiniGameShow(Game& game, const std::string& name);
// It is left, or about to be won. The skip button remembers how far it has recharged. False when it wasn't
// being played.
bool MiniGameHide(Game& game, const std::string& name);
bool IsMiniGameRunning(const Game& game, const std::string& name);
