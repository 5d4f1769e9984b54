#pragma once
#include "interface/dialogs/dialog.h"

// Which story goes on, or begins anew: a card for the main story, and one for the bonus chapter once the
// first is finished. Each shows where the player is in it.
class PlayChoiceDialog : public Dialog {
 public:
  explicit PlayChoiceDialog(Game& game) : Dialog(game, "playchoice") {}
  void Close() override;

 private:
  void Init() override;
  void Fill() override;
  void FillCard(const std::string& type);
  void Play(const std::string& type);
  void Reset(const std::string& type);
};
