#pragma once
#include "interface/dialogs/dialog.h"

// Behind the gear of the main menu: which game this is, the papers that belong to it, and what it keeps of
// the player.
class AboutDialog : public Dialog {
 public:
  explicit AboutDialog(Game& game) : Dialog(game, "about") {}
  void Close() override;
  void Accept() override { Close(); }

 private:
  void Init() override;
  void Open() override;
  void Fill() override;
};
