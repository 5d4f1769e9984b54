#pragma once
#include "interface/dialogs/dialog.h"

// What the player sets for this machine, and the ways out of the game. Mode "game" or "menu": where it was
// opened. Changes hold at once and are saved when it closes.
class OptionsDialog : public Dialog {
 public:
  explicit OptionsDialog(Game& game) : Dialog(game, "options") {}
  void Close() override;
  // Turn a switch over, also by its key. The player is told when the machine refuses.
  void Flip(const std::string& setting);

 private:
  void Init() override;
  void Open() override;
  void Fill() override;
};

// Says that the screen could not do what the options asked of it.
class ToggleScreenDialog : public Dialog {
 public:
  explicit ToggleScreenDialog(Game& game) : Dialog(game, "togglescreen", "paper") {}
  // Which setting it was: "fullscreen" or "widescreen". `then` runs once the player knows.
  void Tell(const std::string& setting, Action then = {});
  void Close() override;
  void Accept() override { Close(); }

 private:
  bool HasMode(const std::string& setting) const override { return !setting.empty(); }
  void Init() override;
  void Fill() override;

  Action then_;
};
