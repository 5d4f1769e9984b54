#pragma once
#include "interface/dialogs/dialog.h"

// Everybody who plays on this machine: choose one, add one, delete one. It opens in the menu only, where
// nobody's game is under way.
class ProfileDialog : public Dialog {
 public:
  explicit ProfileDialog(Game& game) : Dialog(game, "profile") {}
  void Created();  // there is a new player, who is chosen already
  // Somebody else is about to play: asks whether he may, if that loses the one before.
  void MakeWay(Action then);
  void Accept() override { Choose(); }

 private:
  void Init() override;
  void Open() override;
  void Fill() override;
  std::string Chosen() const;  // empty when nobody is left
  void Choose();
  void Delete();

  int current_ = 0;  // the chosen slot
};
