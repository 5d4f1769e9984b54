/*
 * Hangs a bill on the wall for each numbered game that has a web page, and tells beforehand
 * whether there is any such game. Both go through the same address lookup with the same range of
 * numbers, so a bill is made exactly for the games that count in the test. The room is loaded
 * first, because the bills are made as children of its object.
 */
#include "levels/menu/menu.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr int kCount = 20, kGamesPerRow = 5;
constexpr const char* kAmbience = "audio/aud_rm_moregames_env";

// The web page of another game: its edition follows this one's, and Macs have a shop of their own. Game 7 has
// its name in the configuration as `moregames_7`, and its pages as `moregames_7_win_ce`, `_win_se`, `_mac_ce`
// and `_mac_se`.
std::string AddressOf(const Config& config, int number) {
  const std::string shop = config.Text("platform") == "mac" ? "_mac" : "_win",
                    edition = config.Is("collectors") ? "_ce" : "_se";
  return config.Text("moregames_" + std::to_string(number) + shop + edition);
}

// A bill on the wall; what has no page hangs nowhere.
void AddBill(Game& game, int number) {
  // Bills fill rows of five from the top left. Number 7 gives column 6 % 5 = 1 and row 6 / 5 = 1,
  // so it hangs at (160 + 176, 190 + 138) = (336, 328). A number without a page leaves its place
  // empty; the others don't move up.
  constexpr Point kFirst{160, 190}, kStep{176, 138};
  constexpr int kMotifs = 10;
  const std::string address = AddressOf(game.app.config, number);
  if (address.empty()) return;
  Scene& scene = game.scene;
  const std::string bill = "btn_moregames_buttons_vk" + std::to_string(number);
  const Point place{float((number - 1) % kGamesPerRow), float((number - 1) / kGamesPerRow)};
  scene.Make(bill, Kind::Plain, "rm_moregames")
      .Position({kFirst.x + kStep.x * place.x, kFirst.y + kStep.y * place.y});
  // The address is captured as a copy, since the press comes long after this function has
  // returned.
  AddButtons(game, {{bill, "bill", [&game, address] { game.app.platform->OpenLink(address); }, 23, ""}});
  scene[bill].AddHover([&game] { game.story.sound.PlayAudio("sfx", "audio/aud_guidance"); });

  const std::string motif = "spr_" + bill, name = "txt_" + bill;
  // Ten motifs serve twenty bills: 3 and 13 share one, and 10 and 20 both use the one that ends in
  // 0.
  scene.Make(motif, Kind::Plain, bill)
      .Picture("levels/menu/rm_moregames/spr_moregames_motif_" + std::to_string(number % kMotifs))
      .Position({0, -16})
      .Input(false);
  TextLook& title = scene.Make(name, Kind::Text, bill).Position({0, 36}).Input(false).Get()->text;
  title.words = game.app.config.Text("moregames_" + std::to_string(number));
  title.size = 17;
  title.wrap = 140;
  title.colour = 0x5A1420;
}

}  // namespace

bool HasMoreGames(const Game& game) {
  for (int number = 1; number <= kCount; ++number) {
    if (!AddressOf(game.app.config, number).empty()) return true;
  }
  return false;
}

void AddMoreGames(Game& game) {
  LoadFrontRoom(game, "rm_moregames");
  for (int number = 1; number <= kCount; ++number) AddBill(game, number);
  const auto leave = [&game] { game.rooms.GotoRoom("rm_menu"); };
  AddButtons(game, {{"btn_moregames_buttons_exit", "exit", leave, 23, "audio/aud_click_menu_closedoor"}});
  game.scene["obj_moregames_ce"].Visible(game.app.config.Is("collectors"));

  Module& module = game.modules["rm_moregames"];
  module.open += [&game] { game.story.sound.ChangeEnv(kAmbience, true); };
  module.close += [&game] { game.story.sound.StopAudio("env", kAmbience); };
  // Going back does the same as the exit button.
  module.back = leave;
}
