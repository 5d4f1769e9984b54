#pragma once

class Game;

constexpr const char* kStrategyGuide = "int_strategy_guide";

// The strategy guide: a book over the game that leads a stuck player on, and tells no more than the page he
// opens. It begins where he closed it. Whoever wants to open it sends Event_ButtonGuide_Click.
// While it is open, the game stands still.
void AddStrategyGuide(Game& game);
bool IsStrategyGuideOpen(Game& game);
// Shut it. False when it is not open.
bool CloseStrategyGuide(Game& game);
