/*
 * Adds the dialog "like", with five stars and a button that leads to the store. A star reports the
 * rating, lights up with those before it and, after a moment, either closes the dialog or goes on
 * to WriteReview, which the "like" button calls at once.
 */
#include "interface/dialogs/tables.h"
#include "runtime/json.h"
#include "shell/game.h"

namespace {

constexpr int kStars = 5, kGood = 4;  // whoever likes it this much is asked to say so in the shop
constexpr double kMomentSeconds = 0.3;

std::string StarButton(int star) { return "star" + std::to_string(star); }

void WriteReview(Game& game) {
  // Only when the store's page doesn't open is "norating" asked, and its answer closes "like".
  if (game.port.OpenPage("store")) return;
  Dialogs& dialogs = game.interface.dialogs;
  dialogs.common.Ask("norating", [&dialogs] { dialogs.Get("like").Close(); });
}

void Rate(Game& game, int stars) {
  Dialog& dialog = game.interface.dialogs.Get("like");
  game.port.Report("RateUsAction", {{"star_number", stars}});
  // Every star is set anew: after 5 and then 3, stars 4 and 5 are dark again.
  for (int star = 1; star <= kStars; ++star) {
    game.scene["dialog_like_button_" + StarButton(star)].Picture(
        star <= stars ? "interface/dialogs/spr_dialog_star_light" : "interface/dialogs/spr_dialog_star");
  }
  dialog.After(kMomentSeconds,
               [&game, &dialog, stars] { stars < kGood ? dialog.Close() : WriteReview(game); });
}

}  // namespace

void AddRating(Game& game, Dialogs& dialogs) {
  std::vector<Dialog::Button> buttons{{"like", [&game] { WriteReview(game); }}, {"diss"}};
  for (int star = 1; star <= kStars; ++star) {
    buttons.push_back({StarButton(star), [&game, star] { Rate(game, star); }, "", "star"});
  }
  dialogs.Add({.name = "like", .buttons = buttons, .open = [&game] { game.port.Report("RateUsOpen"); }});
}
