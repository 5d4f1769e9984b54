/*
 * Builds the dialogs around one Game and opens them by name for the platform. A name is tried as a
 * system message first, then looked up in by_name; one that neither knows opens nothing.
 */
#include "interface/dialogs/dialogs.h"

#include "interface/dialogs/tables.h"
#include "shell/game.h"

Dialogs::Dialogs(Game& game)
    : common(game),
      addprofile(game),
      profile(game),
      gamemode(game),
      gamemode_custom(game),
      options(game),
      togglescreen(game),
      playchoice(game),
      about(game),
      gdpr(game),
      privacy(game),
      system(game),
      shop(game),
      lesson(game),
      game_(game) {
  AddAccount(game, *this);
  AddRating(game, *this);
  AddPoster(game, *this);
  // The handler keeps this, so the Dialogs must stay where it was built.
  game.port.panels["dialog"] = [this](const std::string&, const std::string& name) { Show(name); };
}

void Dialogs::Add(const TableDialog::Table& table) { Add(std::make_unique<TableDialog>(game_, table)); }

void Dialogs::Show(const std::string& name) {
  if (SystemMessage::Has(name)) return system.Tell(name);
  const auto dialog = by_name.find(name);
  if (dialog != by_name.end()) dialog->second->Show();
}
