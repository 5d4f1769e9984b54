#pragma once
#include <string>

class Game;

// On a phone whose screen has a notch and round corners, the widgets at the lower edge stand a little higher,
// on a strip of wood. The platform's configuration tells which phone it is; "pc" shows the same on a desk.
void FitToNotch(Game& game);
void FitToNotch(Game& game, const std::string& widget);  // as it is added
