/*
 * Shows views of the game one page at a time, with arrows to turn them and a button that saves the
 * current one as a picture. All of it hangs on `shown_`: the page object's name, the title's text
 * and the view itself are derived from it. Turning puts the old page away, moves the number and
 * shows the new page, which is built on its first visit and kept in the scene.
 */
#include "interface/scene_view.h"
#include "levels/menu/extra_screen.h"
#include "levels/menu/menu.h"
#include "levels/menu/take_home.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

// The order matters: the entry at index n - 1 belongs to page n and to the text
// str_extra_wallpaper_n.
const SceneView kPapers[] = {
    {"menu/rm_menu", {"spr_menu_town"}},
    {"level1/rm_street1"},
    {"level2/rm_performanceplace2"},
    {"level3/rm_hut3"},
    // with its name whole
    {"levelext/rm_facade4", {"spr_facade4_signboard4"}, "", {"get_plate4_3", "get_shell4"}}};
constexpr int kPaperCount = std::size(kPapers);
constexpr Point kPaperSize{560, 334};
constexpr double kPaperFadeSeconds = 0.3;
constexpr float kEnd = 90;

std::string Page(int page) { return "obj_extra_wallpaper_page_" + std::to_string(page); }

// Views of the game to look at, and to take home.
class Wallpapers : public ExtraScreen {
 public:
  explicit Wallpapers(Game& game) : ExtraScreen(game, "wallpaper") {
    AddButtons(game, {{"spr_extra_button_wallpaper_arrow_left", "previous", [this] { Turn(-1); }},
                      {"spr_extra_button_wallpaper_arrow_right", "next", [this] { Turn(1); }},
                      {"obj_extra_button_setwallpaper", "exit", [this] { Save(); }}});
    // Whoever is quick presses where an arrow has just been, and doesn't want to leave.
    for (const std::string arrow : {"left", "right"}) {
      const Ref there = game.scene["spr_extra_button_wallpaper_arrow_" + arrow];
      // It has no picture and does nothing when pressed: it catches presses within a square of 90
      // around the arrow's place while the arrow itself takes no input.
      game.scene.Make("obj_extra_wallpaper_end_" + arrow, Kind::Plain, there->parent->name)
          .Position(there->position)
          .Depth(there->depth - 0.5f)
          .Hit(Rect{-kEnd / 2, -kEnd / 2, kEnd, kEnd})
          .OnPress([] {});
    }
  }

 private:
  void Opened() override { Show(); }

  // A picture is hung when somebody comes to see it.
  void Show() {
    Scene& scene = game_.scene;
    const std::string page = Page(shown_);
    if (!scene.HasObject(page)) {
      // The press looks up `shown_` when it happens, not when the page is built. That fits, since
      // a page left behind has its input off.
      scene.Make(page, Kind::Plain, "obj_extra_wallpaper_pages").Size(kPaperSize).Opacity(0).OnPress([this] {
        ShowLarge(game_, Page(shown_), Picture());
      });
      ShowView(game_.app, scene, page, Picture(), kPaperSize);
    }
    // Needed for a page seen before, whose input Turn has switched off.
    scene[page].Input(true);
    scene.Fade(page, 1, kPaperFadeSeconds);
    scene["txt_extra_wallpaper"].TextId("str_extra_wallpaper_" + std::to_string(shown_));
    // With five papers, page 1 has no left arrow and page 5 no right one. Turn checks no bounds
    // itself, so this is what keeps `shown_` from 1 to 5.
    for (const auto& [arrow, end] : {std::pair{"left", 1}, {"right", kPaperCount}}) {
      scene["spr_extra_button_wallpaper_arrow_" + std::string(arrow)]
          .Visible(shown_ != end)
          .Input(shown_ != end);
    }
  }

  void Turn(int step) {
    // The old page must be dealt with before `shown_` changes, because its name comes from that
    // number.
    game_.scene[Page(shown_)].Input(false);
    game_.scene.Fade(Page(shown_), 0, kPaperFadeSeconds);
    shown_ += step;
    Show();
  }

  void Save() {
    const std::string title = game_.app.strings["str_extra_wallpaper_" + std::to_string(shown_)];
    TakeHome(game_, "setwallpaper", "Ossmere - " + title + ".png",
             [this](const std::string& path) { return PaintView(game_.app, Picture(), path); });
  }

  const SceneView& Picture() const { return kPapers[shown_ - 1]; }

  int shown_ = 1;
};

}  // namespace

std::shared_ptr<ExtraScreen> MakeWallpapers(Game& game) { return std::make_shared<Wallpapers>(game); }
