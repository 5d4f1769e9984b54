/*
 * Builds the frame that album rooms share, and keeps their page number in an event's record.
 * AddAlbum loads the room first and then attaches the common frame to it; a page button calls the
 * album's turn and then its refresh, and opening the room refreshes as well. Leaving by button or
 * by the module's back saves the record before going to the menu.
 */
#include <algorithm>

#include "interface/scene_view.h"
#include "levels/menu/menu.h"
#include "runtime/json.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/menu_ways.h"

Ring::Ring(Game& game, std::string event, std::string field, int count)
    : game_(game), event_(std::move(event)), field_(std::move(field)), count_(count) {}

// Pages count from 1. A missing or non-numeric entry reads as 1, and one out of range is clamped:
// 9 of 7 pages reads as 7.
int Ring::at() const {
  const Json& record = game_.progress.EventRecord(event_);
  const auto saved = record.find(field_);
  return saved != record.end() && saved->is_number() ? std::clamp(saved->get<int>(), 1, count_) : 1;
}

void Ring::Turn(int step) {
  // Adding count_ keeps the dividend from going negative on a step back: from page 1 of 7, (0 - 1
  // + 7) % 7 + 1 gives 7, and a step on from 7 gives 1.
  game_.progress.EventRecord(event_)[field_] = (at() - 1 + step + count_) % count_ + 1;
}

void AddAlbum(Game& game, const Album& album) {
  const std::string room = "rm_" + album.name, ambience = "audio/aud_" + room + "_env";
  LoadFrontRoom(game, room);
  LoadSceneFile(game.scene, game.app.pictures, game.app.assets + "/levels/menu/album.xml");
  game.scene["obj_album"].Attach(room).Depth(-1);
  game.scene["txt_album_title"].TextId("str_" + album.name + "_title");
  game.scene["txt_album_remark"].TextId("str_" + album.name + "_remark");

  const auto leave = [&game] {
    game.app.SaveRecord();
    GotoMenu(game);
  };
  // The album is copied into the callbacks, since the parameter is a reference and the buttons are
  // pressed long after AddAlbum has returned.
  const auto turn = [album](int step) {
    return [album, step] {
      album.turn(step);
      album.refresh();
    };
  };
  const std::string click = "audio/aud_" + room + "_click";
  std::vector<FrontButton> buttons{{"obj_album_exit", "exit", leave, 23, "audio/aud_click_menu_closedoor"},
                                   {"obj_album_prev", "", turn(-1), 23, click},
                                   {"obj_album_next", "", turn(1), 23, click}};
  for (FrontButton button : album.buttons) {
    button.sound = click;
    buttons.push_back(button);
  }
  AddButtons(game, buttons);

  Module& module = game.modules[room];
  module.pre_open += [&game, opened = "opn_" + album.name, refresh = album.refresh] {
    if (!game.progress.IsEventDone(opened)) game.progress.SetEventDone(opened);
    refresh();
  };
  module.open += [&game, ambience] {
    game.story.sound.StopAllMus();
    game.story.sound.ChangeEnv(ambience);
  };
  module.pre_close += [&game] { game.story.sound.StopMusEnv(); };
  module.back = leave;
}

void ShowScene(Game& game, const std::string& window, const std::string& scene, Point size) {
  const std::string file = VisitTo(scene, game.chapter).home + "/" + scene;
  const SceneView view = scene.starts_with("rm_") ? FinishedView(file) : SceneView{file, {scene}};
  ShowView(game.app, game.scene, window, view, size);
}

void ShowCounter(Game& game, int at, int count) {
  game.scene["txt_album_counter"].TextParam(0, std::to_string(at)).TextParam(1, std::to_string(count));
}
