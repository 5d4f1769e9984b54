#pragma once
#include "interface/dialogs/dialog.h"

// A dialog that is only a table:
//
//   dialogs.Add({.name = "forgot", .buttons = {{"send", send}, {"back"}}, .fields = {{"mail"}}});
class TableDialog : public Dialog {
 public:
  struct Table {
    std::string name;
    std::string frame = "paper";
    std::vector<Button> buttons = {};
    std::vector<Field> fields = {};
    std::vector<Check> checks = {};
    std::string enter = "";  // the button that this key presses
    // What happens beyond the usual: at every showing, whenever it is drawn, and before it closes.
    Action open = {}, fill = {}, close = {};
  };
  TableDialog(Game& game, Table table) : Dialog(game, table.name, table.frame), table_(std::move(table)) {}
  void Close() override;
  void Accept() override;

 private:
  void Init() override;
  void Open() override;
  void Fill() override;

  const Table table_;
};
