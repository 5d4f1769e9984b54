#include "levels/menu/menu.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/main_menu.h"

namespace {

// What opens once a story was won.
const struct Entry {
  const char* button;
  const char* type;     // of progress
  const char* needed;   // the type that has to be won before
  const char* locked;   // what the player is told until then
  const char* missing;  // and when the chapter is not there yet
} kEntries[] = {
    {"playextra", "ext", "std", "unlockextra", "nobonus"},
    {"secretroom", "scr", "ext", "unlocksecret", "nomode"},
    {"archive", "rpl", "ext", "unlockreplay", "nomode"},
    {"expedition", "exp", "ext", "unlockexpedition", "nomode"},
};

bool IsOpen(Game& game, const Entry& entry) {
  return game.record.Common(entry.needed).value("gamewin", false);
}

void Enter(Game& game, const Entry& entry) {
  MessageBox& box = game.interface.dialogs.common;
  const Json& common = game.record.Common(entry.type);
  if (!IsOpen(game, entry)) return box.Ask(entry.locked);
  if (!FindChapter(common["chapter"])) return box.Ask(entry.missing);
  if (common.value("gamewin", false) && !common.value("gamestart", false)) {
    return box.Ask("reset", [&game, &entry] { RestartGame(game, entry.type); });
  }
  StartGame(game, entry.type);
}

// What is still behind a veil can be told from afar.
void Refresh(Game& game) {
  for (const Entry& entry : kEntries) {
    constexpr Tint dark{0.16f, 0.13f, 0.2f};
    game.scene["spr_extra_" + std::string(entry.button)].Colour(IsOpen(game, entry) ? Tint{} : dark);
  }
}

void Open(Game& game) {
  constexpr const char* kAmbience = "audio/aud_rm_extra_env";
  game.story.sound.StopAllMus();
  game.story.sound.StopAllEnv(kAmbience);
  game.story.sound.PlayAudio("env", kAmbience, true);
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
  for (const std::string gallery : {"collectibles", "screensavers", "achievments", "music", "wallpapers"}) {
    buttons.push_back({"obj_extra_button_" + gallery, "niche",
                       [&game] { game.interface.dialogs.common.Ask("nogallery"); }});
  }
  AddButtons(game, buttons);
  game.interface.KeepAtEdge("obj_extra_button_close", 1, 976);
  Flicker(game, "obj_extra_lights");

  Module& module = game.modules["rm_extra"];
  module.pre_open = [&game] { Refresh(game); };
  module.open = [&game] { Open(game); };
  module.back = leave;
}
