#pragma once
#include <string>

#include "interface/dialogs/dialog.h"
#include "shell/record.h"

// The names of the game's modes, in the order of GameMode.
inline const std::string kGameModes[] = {"casual", "advanced", "hardcore", "custom"};

// How much help there is. Mode "newgame": the answer begins the game; "options": a game is under way.
class GameModeDialog : public Dialog {
 public:
  explicit GameModeDialog(Game& game) : Dialog(game, "gamemode") {}
  void Close() override;
  void Accept() override;

 private:
  void Init() override;
  void Open() override;
  void Fill() override;

  GameMode chosen_ = GameMode::Casual;
};

// What is left of the help in the custom mode. Every change is kept at once, and holds when the dialog
// closes.
class CustomModeDialog : public Dialog {
 public:
  explicit CustomModeDialog(Game& game) : Dialog(game, "gamemode_custom") {}
  void Close() override;
  void Accept() override { Close(); }

 private:
  void Init() override;
};
