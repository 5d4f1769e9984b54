#pragma once
#include "interface/dialogs/dialog.h"

// Asks a question or tells a piece of news, on a slip as large as its text. The text is
// str_dialog_common_<kind>; which buttons there are, the table of kinds says.
class MessageBox : public Dialog {
 public:
  explicit MessageBox(Game& game) : Dialog(game, "common", "paper") {}

  // Ask, in place of what the box shows already. It closes at any answer, and then what belongs to it runs.
  void Ask(const std::string& kind, Action yes = {}, Action no = {}, const std::string& param0 = "",
           const std::string& param1 = "");

  // The back key says what the only button says, or refuses what has to be answered, or says nothing.
  void Close() override;
  void Accept() override;

 private:
  bool HasMode(const std::string& kind) const override;
  void Init() override;
  void Open() override;
  void Fill() override;
  void Answer(bool yes);

  Action yes_, no_;
};
