#include "interface/miniback.h"

#include "shell/app.h"
#include "shell/game.h"

void ShowMiniback(Game& game, const std::string& object, const std::string& room, Point size) {
  Ref view = game.scene[object];
  const std::string own = "levels/" + game.chapter.Home() + "/" + room + "/miniback";
  if (game.app.pictures.HasPng(own)) {
    view.Picture(own).Size(size).Position({}).Scale(1);
    return;
  }
  const float scale = size.y / kDesignSize.y;
  const Object* backdrop = game.scene[room].operator->();
  // In a search or a puzzle it is an object of its own, behind all others.
  if (backdrop->picture.empty() && !backdrop->children.empty()) backdrop = backdrop->children.front();
  view.Picture(backdrop->picture).Size(backdrop->size).Position(kDesignCentre * -scale).Scale(scale);
}
