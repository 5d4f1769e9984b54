/*
 * Loads a screen's file, sends its ways of closing through one guarded Close, and keeps the game
 * locked from Open until the reveal is done.
 */
#include "levels/menu/extra_screen.h"

#include "levels/menu/menu.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"

ExtraScreen::ExtraScreen(Game& game, const std::string& name) : game_(game), object_("obj_extra_" + name) {
  constexpr float kNearest = 100;
  LoadSceneFile(game.scene, game.app.pictures, game.app.assets + "/levels/menu/rm_extra/" + name + ".xml");
  game.scene[object_].Attach("rm_extra").Depth(kNearest).OnPress([this] { Close(); });
  AddButtons(game, {{object_ + "_button_close", "close", [this] { Close(); }, 23, ""}});
  reveal_.Init(game.scene, object_, {.seconds = 0.5});
}

// Until it has come, it lets presses through to the room.
void ExtraScreen::Open() {
  game_.Lock(true);
  // Opened comes before the reveal, so that a derived screen can fill its picture before anything
  // of it is seen.
  Opened();
  reveal_.Show([this] { game_.Lock(false); });
}

void ExtraScreen::Close() {
  if (!reveal_.IsOpen()) return;
  reveal_.Hide();
  Closed();
}

bool ExtraScreen::Back() {
  if (!reveal_.IsOpen()) return false;
  Close();
  return true;
}
