#include "levels/menu/extra_screen.h"
#include "levels/menu/menu.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "shell/menu_ways.h"
#include "shell/secret_record.h"

namespace {

// What opens once a story was won.
const struct Entry {
  const char* button;
  const char* type;    // its own type of progress,
  const char* needed;  // and the one that has to be won before
  const char* locked;  // what the player is told until then
} kEntries[] = {
    {"playextra", "ext", "std", "unlockextra"},
    {"secretroom", "scr", "ext", "unlocksecret"},
    {"archive", "rpl", "ext", "unlockreplay"},
    {"expedition", "exp", "ext", "unlockexpedition"},
};

bool IsOpen(Game& game, const Entry& entry) {
  return game.record.Common(entry.needed).value("gamewin", false);
}

// It goes on where it was left. One that was won begins anew, if the player wants that.
void PlayBonus(Game& game) {
  const Json& bonus = game.record.Common("ext");
  const bool is_started = bonus.value("gamestart", false), is_won = bonus.value("gamewin", false);
  if (!is_started && !is_won) game.port.Report("StartBG");
  game.port.Report("PlayPG", {{"paidgame_type", "bg"}, {"paidgame_id", "_"}});
  if (is_started || !is_won) return StartGame(game, "ext");
  game.interface.dialogs.common.Ask("reset", [&game] { RestartGame(game, "ext"); });
}

// One that is under way goes on, unless the player would rather begin anew.
void PlaySearch(Game& game) {
  const auto begin = [&game] {
    SecretRecord(game.record).Reset();
    StartGame(game, "scr");
  };
  if (!game.record.Common("scr").value("gamestart", false)) return begin();
  game.interface.dialogs.common.Ask(
      "continuesecret", [&game] { StartGame(game, "scr"); }, begin);
}

void Enter(Game& game, const Entry& entry) {
  if (!IsOpen(game, entry)) return game.interface.dialogs.common.Ask(entry.locked);
  const std::string type = entry.type;
  if (type == "ext") return PlayBonus(game);
  type == "scr" ? PlaySearch(game) : StartGame(game, type);
}

// What is still behind a veil can be told from afar.
void Refresh(Game& game) {
  for (const Entry& entry : kEntries) {
    constexpr Tint dark{0.16f, 0.13f, 0.2f};
    game.scene["spr_extra_" + std::string(entry.button)].Colour(IsOpen(game, entry) ? Tint{} : dark);
  }
}

void Open(Game& game) {
  game.story.sound.StopAllMus();
  game.story.sound.ChangeEnv("audio/aud_rm_extra_env");
}

}  // namespace

void AddExtras(Game& game) {
  LoadFrontRoom(game, "rm_extra");
  const auto leave = [&game] { game.rooms.GotoRoom("rm_menu"); };
  constexpr const char* kCloseDoor = "audio/aud_click_menu_closedoor";
  std::vector<FrontButton> buttons{{"obj_extra_button_menu", "exit", leave, 23, kCloseDoor},
                                   {"obj_extra_button_close", "close", leave, 23, kCloseDoor}};
  for (const Entry& entry : kEntries) {
    buttons.push_back(
        {"obj_extra_button_" + std::string(entry.button), "niche", [&game, &entry] { Enter(game, entry); }});
  }
  for (const auto& [button, gallery] : {std::pair{"collectibles", "collectibles"},
                                        {"screensavers", "screensavers"},
                                        {"achievments", "achievements"}}) {
    buttons.push_back({"obj_extra_button_" + std::string(button), "niche",
                       [&game, gallery = std::string(gallery)] { GotoGallery(game, gallery); }});
  }
  const std::shared_ptr<ExtraScreen> music = MakeMusicPlayer(game), wallpapers = MakeWallpapers(game);
  buttons.push_back({"obj_extra_button_music", "niche", [music] { music->Open(); }});
  buttons.push_back({"obj_extra_button_wallpapers", "niche", [wallpapers] { wallpapers->Open(); }});
  AddButtons(game, buttons);
  game.interface.KeepAtEdge("obj_extra_button_close", 1, 976);
  Flicker(game, "obj_extra_lights");

  Module& module = game.modules["rm_extra"];
  module.pre_open += [&game] { Refresh(game); };
  module.open += [&game] { Open(game); };
  module.back = [leave, music, wallpapers] {
    if (!music->Back() && !wallpapers->Back()) leave();
  };
}
