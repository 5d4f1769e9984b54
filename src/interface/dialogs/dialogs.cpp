#include "interface/dialogs/dialogs.h"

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
      lesson(game) {
  game.port.panels["dialog"] = [this](const std::string&, const std::string& name) { Show(name); };
}

void Dialogs::Show(const std::string& name) {
  if (SystemMessage::Has(name)) return system.Tell(name);
  for (Dialog* const dialog : std::initializer_list<Dialog*>{&profile, &options, &about, &gdpr, &privacy}) {
    if (dialog->name() == name) dialog->Show();
  }
}
