/*
 * Builds still pictures of scenes inside another scene. ShowView loads the scene file into a
 * scratch scene, where Load gives a room the look that its finished events leave, and copies from
 * there into a window object: the whole, one close-up, or a backdrop with chosen objects before
 * it. Copier also copies what close-ups show, and ShowNextRooms has to come before it, as it puts
 * scenes behind the ways to other rooms. ShowLarge frames such a picture in a window that opens
 * and closes.
 */
#include "interface/scene_view.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "interface/cursors.h"
#include "interface/frame_grid.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/scenery.h"

namespace {

constexpr const char* kWindow = "wnd_view";
constexpr Point kLarge{896, 504};
constexpr float kViewFrame = 47;

// An object as a picture of itself: it keeps still and takes no presses.
Ref Copy(const Object& from, Scene& to, const std::string& parent) {
  // The parent's name goes in front, so that copies of one object under different parents have
  // different names.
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
  copy.Get()->play = from.play;
  copy.Get()->play.playing = false;
  return copy;
}

// With what it shows of its close-ups.
class Copier {
 public:
  Copier(const Scene& shelf, Scene& to) : shelf_(shelf), to_(to) {}

  // An object that is left out takes everything below it along. With a close-up given, only the
  // things it names, and what lies below them, keep their pictures. If it names a thing inside a
  // group, the group is still copied, because it carries position, scale and clip, but without its
  // picture.
  void Copy(const Object& from, const std::string& parent, const Shown* shown = nullptr,
            bool is_chosen = true) {
    if (!from.visible || from.opacity == 0 || (shown && !IsShown(from))) return;
    is_chosen |= shown && shown->things.contains(from.name);
    const Ref copy = ::Copy(from, to_, parent);
    if (!is_chosen) copy.Get()->picture.clear();
    const std::string name = copy->name;
    // A way to another room is handed on with its scene. A close-up within the same scene is
    // copied out instead, since the shelf need not last.
    if (from.shown && from.shown->scene) {
      copy.Get()->shown = from.shown;
    } else if (from.shown) {
      CopyShown(*from.shown, name);
    }
    for (const Object* const child : from.children) Copy(*child, name, shown, is_chosen);
  }

 private:
  void CopyShown(const Shown& shown, const std::string& parent) {
    if (shown.place.empty()) return;
    const std::string moved = parent + "_shown";
    // Brings the middle of the close-up to the parent's origin: a middle of {300, 200} gives a
    // position of {-300, -200}.
    to_.Make(moved, Kind::Plain, parent).Position(shown.middle * -1).Input(false);
    const Object* const place = shelf_.Find(shown.place);
    // When the place itself is named, its children count as chosen from the start.
    for (const Object* const child : place->children) {
      Copy(*child, moved, &shown, shown.things.contains(place->name));
    }
  }

  const Scene& shelf_;
  Scene& to_;
};

std::string FileOf(const App& app, const SceneView& view) {
  const std::string name = view.scene.substr(view.scene.rfind('/') + 1);
  return app.assets + "/levels/" + view.scene + "/" + GetObjectName(name) + ".xml";
}

// The scene as it is when all that is done. Searches are shown as their files have them.
void Load(App& app, Scene& shelf, const SceneView& view) {
  LoadSceneFile(shelf, app.pictures, FileOf(app, view));
  const std::size_t slash = view.scene.rfind('/');
  // For "level2/rm_townsquare2" the chapter is looked up by "level2" and the room by
  // "rm_townsquare2". If either is not found, the look stays that of the file.
  const Chapter* const chapter = FindChapter(view.scene.substr(0, slash));
  if (!chapter) return;
  for (const auto make : chapter->rooms) {
    const story::Room room = make();
    if ("rm_" + room.name == view.scene.substr(slash + 1)) story::SetLook(shelf, room, view.done);
  }
}

// Whatever below an object shows another room, or does so in a close-up that one sees there.
void ListWindows(const Scene& scene, Object& object, std::set<Object*>& windows) {
  // A way to a room is noted and its room not entered, while a close-up is followed into its
  // place. The set keeps a window that is reached twice from being listed twice.
  if (object.shown && object.shown->IsRoom()) {
    windows.insert(&object);
  } else if (Object* const place = object.shown ? scene.Find(object.shown->place) : nullptr) {
    for (Object* const child : place->children) ListWindows(scene, *child, windows);
  }
  for (Object* const child : object.children) ListWindows(scene, *child, windows);
}

}  // namespace

SceneView FinishedView(const std::string& room) {
  constexpr int kMostPieces = 6;
  const std::size_t slash = room.rfind('/');
  const Chapter& chapter = *FindChapter(room.substr(0, slash));
  SceneView view{room, {room.substr(slash + 1)}, "", chapter.walkthrough()};
  for (int piece = 1; piece <= kMostPieces; ++piece) {
    // The braces make a string of two characters, the chapter's number and an underscore; round
    // brackets would ask for a run of underscores. Number '2' gives "get_collect_2_1" for the
    // first piece.
    const std::string name = std::string{chapter.number, '_'} + std::to_string(piece);
    view.done.insert(view.done.end(), {"get_collect_" + name, "get_screensaver_" + name});
  }
  return view;
}

std::optional<Point> ShowView(App& app, Scene& scene, const std::string& object, const SceneView& view,
                              Point size) {
  const std::string window = object + "_view", name = view.scene.substr(view.scene.rfind('/') + 1);
  const std::string folder = "levels/" + view.scene + "/", own = folder + "miniback";
  // The old window goes first, so that a scene that does not exist leaves the object empty rather
  // than with its last picture.
  if (scene.HasObject(window)) scene[window].Delete();
  if (!std::filesystem::exists(FileOf(app, view))) return {};
  const bool is_bare = view.objects.empty() && view.zone.empty();
  if (is_bare && app.pictures.HasPng(own)) {
    scene.Make(window, Kind::Plain, object).Picture(own).Size(size).Input(false);
    return size;
  }

  const bool is_puzzle = !name.starts_with("rm_") && !view.objects.empty();
  // The local scene ends with this function, so whatever is to stay has to be copied out of it.
  // The objects of a puzzle come from the rehearsed scene instead.
  Scene file, &shelf = is_puzzle ? app.Rehearse(name) : file;
  Load(app, file, view);  // which has the drawings
  const std::string shown = view.zone.empty() ? name : view.zone;
  const Object* const place = shelf[shown].Attach("root").Get();
  if (!place) return {};
  for (const std::string& part : shelf.ChildrenOf(shown)) {
    if (part.starts_with("grm_")) shelf[part].Visible(!is_puzzle);  // nobody leaves a picture
  }
  Point centre = kDesignCentre;
  // The larger ratio fills the window, and the clip below cuts off what stands over.
  float scale = std::max(size.x / kWidestLayout, size.y / kDesignSize.y);
  if (!view.zone.empty()) {
    centre = {};
    const Point whole = place->size;
    // A close-up takes the smaller ratio, so that all of it fits, and the size shrinks to its
    // shape: 400 by 400 in 896 by 504 gives a scale of 1.26 and a size of 504 by 504.
    scale = std::min(size.x / whole.x, size.y / whole.y);
    size = whole * scale;
  }
  // Half the window in the scene's own units, because the clip is scaled with the object: in that
  // example 504 * 0.5 / 1.26 = 200.
  const Point half = size * (0.5f / scale);
  scene.Make(window, Kind::Plain, object)
      .Position(centre * -scale)
      .Scale(scale)
      .Clip(Rect{centre.x - half.x, centre.y - half.y, 2 * half.x, 2 * half.y})
      .Input(false);

  if (!view.zone.empty() || std::count(view.objects.begin(), view.objects.end(), name)) {
    // Has to come before the copying: Copier hands on a way only if its scene is set, and would
    // otherwise treat it as a close-up.
    ShowNextRooms(app, shelf, view);
    Copier(shelf, scene).Copy(*place, window);
    return size;
  }
  // In a search or a puzzle the backdrop is an object of its own, behind all others.
  const bool is_own = place->picture.empty() && !place->children.empty();
  Copy(is_own ? *place->children.front() : *place, scene, window);
  for (const std::string& wanted : view.objects) {
    // Attached to the root, an object no longer depends on parents that are not copied. Its
    // opacity is set because Copier passes over whatever has 0.
    shelf[wanted].AttachKeepingPlace("root").Opacity(1);
    Copier(shelf, scene).Copy(*shelf.Find(wanted), window);
  }
  return size;
}

void ShowNextRooms(App& app, Scene& scene, const SceneView& view) {
  const std::size_t slash = view.scene.rfind('/');
  std::set<Object*> windows;
  if (Object* const room = scene.Find(view.scene.substr(slash + 1))) ListWindows(scene, *room, windows);
  // The set-ups run later, when the view may be gone, so they share one copy of its events.
  const auto done = std::make_shared<const std::vector<std::string>>(view.done);
  std::map<std::string, Late<Scene>> rooms;
  for (Object* const window : windows) {
    const std::string next = *window->shown->things.begin();
    const auto set_up = [&app, done, scene = view.scene.substr(0, slash + 1) + next] {
      const auto shelf = std::make_shared<Scene>();
      Load(app, *shelf, {.scene = scene, .done = *done});
      return shelf;
    };
    window->shown->place = next;
    // Ways to the same room share one late scene: try_emplace keeps the first and ignores a second
    // set-up.
    window->shown->scene = rooms.try_emplace(next, set_up).first->second;
  }
}

void ShowLarge(Game& game, const std::string& from, const SceneView& view) {
  Scene& scene = game.scene;
  const auto close = [&game] {
    game.story.sound.PlayAudio("sfx", "audio/aud_paper");
    game.interface.window_stack.Hide(kWindow);
  };
  // The widget is loaded and bound once, but the picture in it is built anew on every call.
  if (!scene.HasObject(kWindow)) {
    game.interface.LoadWidget("view");
    scene["obj_view"].OnPress(close).OnHover(HoverCursor(scene, CURSOR_DOWN));
  }
  // If there is no such scene, the frame still gets the full 896 by 504.
  const Point size = ShowView(game.app, scene, "spr_view", view, kLarge).value_or(kLarge);
  constexpr float kCorner = 40;
  FrameGridSet(scene, "view",
               {.grid_w = size.x + kViewFrame,
                .grid_h = size.y + kViewFrame,
                .corner_w = kCorner,
                .corner_h = kCorner});
  game.story.sound.PlayAudio("sfx", "audio/aud_paper");
  game.interface.window_stack.Show(kWindow, {close, close}, scene.ToLayout(*scene.Find(from)));
}
