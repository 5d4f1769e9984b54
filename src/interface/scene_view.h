#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/geometry.h"

class App;
class Game;
class Scene;

// A picture of a place, which may belong to a chapter that was never loaded.
struct SceneView {
  std::string scene;                 // its folder: "level2/rm_townsquare2"
  std::vector<std::string> objects;  // what stands before the backdrop; the scene's own name means everything
  std::string zone;                  // this close-up of it instead, with everything: "zz_cart2"
  std::vector<std::string> done;     // the events that have left their traces there, in their order
};

// A room as its story leaves it, with nothing left to find: "level2/rm_townsquare2".
SceneView FinishedView(const std::string& room);

// Let an object show it, in a window of that size around the object's place. A scene fills it; a close-up has
// a shape of its own, and no more is taken up than that. Answers how much. A backdrop alone can be painted
// for it, as `miniback` in the scene's folder. Nothing: there is no such scene.
std::optional<Point> ShowView(App& app, Scene& scene, const std::string& object, const SceneView& view,
                              Point size);

// What one sees through the ways of a room: wherever its scene file `shows` the next one, that stands from
// now on as it is when all that `view` names is done; it is set up when one first looks there. Through its
// own ways one sees nothing more.
void ShowNextRooms(App& app, Scene& scene, const SceneView& view);

// A picture comes near: it grows out of an object's place to the middle of the screen. A press anywhere
// or the back key sends it back there.
void ShowLarge(Game& game, const std::string& from, const SceneView& view);
