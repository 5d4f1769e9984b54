#include "story/seen_things.h"

#include "shell/game.h"

namespace {

// What can be taken in a zone, by the ends of the names.
std::vector<std::string> ThingsIn(const Scene& scene, const story::Place& zone) {
  std::vector<std::string> things;
  for (const story::Step& step : zone.steps) {
    if (step.kind == story::Step::Kind::Get) things.push_back(step.item);
  }
  const std::string piece = "spr_" + zone.name + "_screensaver_";
  for (const std::string& name : scene.ChildrenOf("zz_" + zone.name)) {
    if (name.starts_with(piece)) things.push_back(name.substr(name.find("screensaver_")));
  }
  return things;
}

// The room's pictures that show a close-up as it is.
void ListWindows(const Object& object, const std::string& zone, std::vector<const Object*>& windows) {
  if (!object.visible || object.opacity == 0) return;
  if (object.shown && object.shown->place == zone) windows.push_back(&object);
  for (const Object* child : object.children) ListWindows(*child, zone, windows);
}

// Whether a window shows a thing, with all that holds it.
bool IsShownIn(const Object& window, const Object& thing) {
  for (const Object* at = &thing; at; at = at->parent) {
    if (window.shown->things.contains(at->name)) return true;
  }
  return false;
}

// From a thing to the close-up that it lies in, wherever that is right now.
Point ToCloseUp(const Object& thing, const std::string& zone, Point at) {
  for (const Object* part = &thing; part && part->name != zone; part = part->parent) {
    at = Turned({at.x * part->scale.x, at.y * part->scale.y}, part->rotation) + part->position;
  }
  return at;
}

}  // namespace

std::vector<SeenThing> ThingsSeenFromRoom(Game& game) {
  const Scene& scene = game.scene;
  std::vector<SeenThing> seen;
  for (const auto& room : game.story.stage.rooms()) {
    if ("rm_" + room->name != game.rooms.GetCurrentRoom()) continue;
    for (const story::Place& zone : room->zones) {
      const std::string close_up = "zz_" + zone.name;
      if (!scene.HasObject("gzz_" + room->name + "_" + zone.name)) continue;
      std::vector<const Object*> windows;
      ListWindows(*scene.Find("rm_" + room->name), close_up, windows);
      for (const std::string& name : ThingsIn(scene, zone)) {
        // It has a picture of its own in the room, or is seen as it lies there.
        const std::string copy = "spr_" + room->name + "_" + zone.name + "_" + name,
                          itself = "spr_" + zone.name + "_" + name;
        if (const Object* const drawn = scene.HasObject(copy) ? scene.Find(copy) : nullptr;
            drawn && drawn->opacity > 0) {
          const auto to_screen = [&](Point at) { return scene.ToLayout(*drawn, at); };
          seen.push_back({Moved(scene.HitArea(*drawn), to_screen), zone.name});
        }
        const Object* const thing = scene.HasObject(itself) ? scene.Find(itself) : nullptr;
        if (!thing || !thing->input || thing->opacity == 0) continue;
        for (const Object* const window : windows) {
          if (!IsShownIn(*window, *thing)) continue;
          const auto to_screen = [&](Point at) {
            return scene.ToLayout(*window, ToCloseUp(*thing, close_up, at) - window->shown->middle);
          };
          seen.push_back({Moved(scene.HitArea(*thing), to_screen), zone.name});
        }
      }
    }
  }
  return seen;
}
