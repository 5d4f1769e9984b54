#pragma once

class Game;

// The strategy guide: a book over the game that leads a stuck player on, and tells no more than the page he
// opens. It begins where he closed it. Whoever wants to open it sends Event_ButtonGuide_Click.
void AddStrategyGuide(Game& game);
// Shut it. False when it is not open.
bool CloseStrategyGuide(Game& game);
