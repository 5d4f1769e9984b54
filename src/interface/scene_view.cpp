#include "interface/scene_view.h"

#include <algorithm>
#include <filesystem>

#include "interface/cursors.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kWindow = "wnd_view";
constexpr Point kLarge{640, 360};

// An object as a picture of itself: it keeps still and takes no presses.
Ref Copy(const Object& from, Scene& to, const std::string& parent) {
  Ref copy = to.Make(parent + "_" + from.name, from.kind, parent)
                 .Position(from.position)
                 .Scale(from.scale)
                 .Rotation(from.rotation)
                 .Depth(from.depth)
                 .Opacity(from.opacity)
                 .Colour(from.tint)
                 .Clip(from.clip)
                 .Input(false)
                 .Active(false);
  copy.Get()->picture = from.picture;
  copy.Get()->size = from.size;
  copy.Get()->text = from.text;
  return copy;
}

void CopyAll(const Object& from, Scene& to, const std::string& parent) {
  const std::string copy = Copy(from, to, parent)->name;
  for (const Object* const child : from.children) {
    if (child->visible && child->opacity > 0) CopyAll(*child, to, copy);
  }
}

}  // namespace

bool ShowView(App& app, Scene& scene, const std::string& object, const SceneView& view, Point size) {
  const std::string window = object + "_view", name = view.scene.substr(view.scene.find('/') + 1);
  const std::string folder = "levels/" + view.scene + "/", own = folder + "miniback";
  const std::string file = app.assets + "/" + folder + GetObjectName(name) + ".xml";
  if (scene.HasObject(window)) scene[window].Delete();
  if (!std::filesystem::exists(file)) return false;
  if (view.objects.empty() && app.pictures.HasPng(own)) {
    scene.Make(window, Kind::Plain, object).Picture(own).Size(size).Input(false);
    return true;
  }

  Scene shelf;
  LoadSceneFile(shelf, app.pictures, file);
  shelf[name].Attach("root");
  const float scale = std::max(size.x / kWidestLayout, size.y / kDesignSize.y);
  scene.Make(window, Kind::Plain, object)
      .Position(kDesignCentre * -scale)
      .Scale(scale)
      .Clip(Rect{kDesignCentre.x - size.x / scale / 2, kDesignCentre.y - size.y / scale / 2, size.x / scale,
                 size.y / scale})
      .Input(false);

  if (std::count(view.objects.begin(), view.objects.end(), name)) {
    CopyAll(*shelf.Find(name), scene, window);
    return true;
  }
  const Object* backdrop = shelf.Find(name);
  // In a search or a puzzle it is an object of its own, behind all others.
  if (backdrop->picture.empty() && !backdrop->children.empty()) backdrop = backdrop->children.front();
  Copy(*backdrop, scene, window);
  for (const std::string& shown : view.objects) {
    shelf[shown].AttachKeepingPlace("root").Opacity(1);
    CopyAll(*shelf.Find(shown), scene, window);
  }
  return true;
}

void ShowLarge(Game& game, const std::string& from, const SceneView& view) {
  Scene& scene = game.scene;
  const auto close = [&game] {
    game.story.sound.PlayAudio("sfx", "audio/aud_paper");
    game.interface.window_stack.Hide(kWindow);
  };
  if (!scene.HasObject(kWindow)) {
    game.interface.LoadWidget("view");
    scene[kWindow].OnPress(close).OnHover([&scene] { scene.SetCursor(CURSOR_DOWN); },
                                          [&scene] { scene.SetCursor(CURSOR_DEFAULT); });
  }
  ShowView(game.app, scene, "spr_view", view, kLarge);
  game.story.sound.PlayAudio("sfx", "audio/aud_paper");
  game.interface.window_stack.Show(kWindow, {close, close}, scene.ToLayout(*scene.Find(from)));
}
