/*
 * Asks the player through a message box, then passes a path in his documents folder to the
 * caller's writer and tells him how it went. After a success the platform is asked to use the
 * file, if a service was named. PaintView can serve such a writer: it lays a view out in a scene
 * of its own and saves that.
 */
#include "levels/menu/take_home.h"

#include <cstdlib>
#include <filesystem>

#include "interface/scene_view.h"
#include "runtime/files.h"
#include "runtime/renderer.h"
#include "shell/app.h"
#include "shell/game.h"

static std::filesystem::path DocumentsFolder() {
  const char* const documents = std::getenv("XDG_DOCUMENTS_DIR");
  if (documents && *documents) return documents;
  return HomeFolder() + "/Documents";
}

void TakeHome(Game& game, const std::string& question, const std::string& name,
              const std::function<bool(const std::string& path)>& write, const std::string& use) {
  MessageBox& box = game.interface.dialogs.common;
  box.Ask(question, [&game, &box, name, write, use] {
    const std::filesystem::path path = DocumentsFolder() / name;
    std::error_code fault;
    std::filesystem::create_directories(path.parent_path(), fault);
    // A folder that exists already sets no error code; with one set, `write` isn't called at all.
    const bool is_saved = !fault && write(path);
    box.Ask(is_saved ? "copied" : "notcopied", {}, {}, name);
    if (!is_saved || use.empty()) return;
    game.app.platform->Ask(use, path, [&box, name](bool is_in_use) {
      if (is_in_use) box.Ask("installed", {}, {}, name);
    });
  });
}

bool PaintView(App& app, const SceneView& view, const std::string& path) {
  constexpr int kWidth = 1920, kHeight = 1080;
  Scene scene;
  scene.Make("picture", Kind::Plain, "root").Position(kDesignCentre);
  ShowView(app, scene, "picture", view, {kWidestLayout, kDesignSize.y});
  return SavePicture(scene, kWidth, kHeight, path, app.pictures, app.fonts, app.strings);
}
