#pragma once
#include "interface/dialogs/dialog.h"

// Asks for the name of a new player, who may type it or press the letters on the slip. Mode "new": there is
// no player yet, so there is no way round it; "add": one more.
class AddProfileDialog : public Dialog {
 public:
  explicit AddProfileDialog(Game& game) : Dialog(game, "addprofile", "paper") {}
  void Close() override;
  void Accept() override { Create(); }

 private:
  void Init() override;
  void Open() override;
  void Create();
  void Welcome(const std::string& name);

  TextField* typed_ = nullptr;
};
