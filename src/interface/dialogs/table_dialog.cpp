/*
 * Runs a dialog from its table: Init adds the controls, and showing, drawing and closing call the
 * table's actions where it has them.
 */
#include "interface/dialogs/table_dialog.h"

#include "shell/game.h"

void TableDialog::Init() {
  Add(table_.buttons);
  Add(table_.fields);
  Add(table_.checks);
}

void TableDialog::Open() {
  if (table_.open) table_.open();
}

void TableDialog::Fill() {
  if (table_.fill) table_.fill();
}

void TableDialog::Close() {
  if (table_.close) table_.close();
  Hide();
}

void TableDialog::Accept() {
  if (table_.enter.empty()) return;
  const Ref button = game_.scene[Name("_button_" + table_.enter)];
  // The key does nothing while the button takes no input. A copy of the action runs, so it stays
  // whole even if the press changes the button.
  if (button->input) Action(button->on.press)();
}
