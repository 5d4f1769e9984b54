#include <memory>
#include <utility>

#include "interface/dialogs/tables.h"
#include "shell/game.h"

// The bill of the bonus chapter. A press opens its page, where it has one, and takes the bill away.
void AddPoster(Game& game, Dialogs& dialogs) {
  const auto press = [&game, &dialogs] {
    game.port.OpenPage("endgame");
    dialogs.Get("promovesk").Close();
  };
  // The energy panel would lie over it.
  const auto had_panel = std::make_shared<bool>(false);
  const auto open = [&game, had_panel] {
    *had_panel = *had_panel || game.interface.energy_panel.IsShown();
    if (*had_panel) game.port.Request("energy_panel", "hide");
  };
  const auto close = [&game, had_panel] {
    if (std::exchange(*had_panel, false)) game.port.Request("energy_panel", "show");
  };
  dialogs.Add({.name = "promovesk",
               .frame = "wood",
               .buttons = {{"poster", press, "", "poster"}},
               .enter = "poster",
               .open = open,
               .close = close});
}
